import { describe, expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_BUILD } from '../../construction/buildSettings.ts';
import { DEFAULT_COST_SETTINGS } from '../../estimate/cost.ts';
import { syncLinks } from '../../plan/links.ts';
import { DEFAULT_KP } from '../../proposal/kpDefaults.ts';
import type { ProjectState, StorageSettings } from '../../records.ts';
import { defaultInput, productLoad } from '../../room/defaultInput.ts';
import { numFixed } from '../../text/numbers.ts';
import { setPurpose } from '../edits/regimeSetters.ts';
import { isBlankProject } from '../newProjectForm.ts';
import {
  newProject,
  newProjectCost,
  normalizePlace,
  parseProject,
  projectFileName,
  toProjectFile,
} from './projectFile.ts';

/** The project of a file that somebody wrote, with what it does not name left out. */
const opened = (file: object, remembered = {}) =>
  parseProject(JSON.stringify({ format: 'nivalo-calc', ...file }), remembered);
const saved = (project: ProjectState) => JSON.stringify(toProjectFile(project));

it('opens what it saved, its keys in the order of the file', () => {
  // What waits for another purpose is saved as well.
  const [store, freezer] = [room('Склад', [0, 0], [12, 6, 4]), room('Цех', [12, 0], [6, 6, 4])];
  store.input.storage = { kind: 'racks' };
  Object.assign(store.input.room, { tRoom: 1.5, rhRoom: 93 }); // as apples are stored
  freezer.input.products[0]!.tIn = 38;
  setPurpose(freezer.input, 'frozen');
  for (const { input } of [store, freezer]) setPurpose(input, 'dispatch');
  const project: ProjectState = {
    ...newProject(),
    chambers: syncLinks([store, freezer]),
    activeId: 'Цех',
    cost: { ...newProjectCost(), choices: { 'eq|c1|3': { manualPrice: 0 } } },
    build: { ...DEFAULT_BUILD, city: 'Москва', frostMt: 20.5 },
    site: { kind: 'new' },
  };
  const file = toProjectFile(project, undefined, new Date(Date.UTC(2026, 0, 15)));
  expect(Object.keys(file).join(' ')).toBe('format version savedAt meta chambers activeId cost build site');
  expect(file.savedAt).toBe('2026-01-15T00:00:00.000Z');
  expect(parseProject(JSON.stringify(file))).toEqual(project);
  expect(store.input.typed).toMatchObject({ storage: { value: { kind: 'racks' } } });
  expect(freezer.input.products[0]!.typed).toMatchObject({ tIn: { value: 38 } });
});

// A room of an old file: what it does not name comes from the defaults.
const unit = { equipment: { outdoorUnit: { chamberId: 'c1', wall: 'wallA', pos: 0.5 }, coolers: [] } };
const linkedTo = (wall: string, id: string) => ({
  surfaces: defaultInput().surfaces.map((surface) =>
    surface.id === wall ? { ...surface, adjacentChamberId: id } : surface,
  ),
});
const monitoring = /^Удалённый мониторинг теперь опция/;
const onFrost = /^Строительная часть: сумма морозов Mt = 35,8 — по городу «Казань»/;

it.each([
  {
    version: 1,
    file: { meta: { name: 'Сад' }, input: { room: { length: 9 } } },
    rooms: ['Камера 1 (0; 0)'],
    notes: [monitoring],
  },
  {
    version: 2,
    file: {
      chambers: [
        { id: 'c1', name: 'Камера 1', input: unit },
        {
          id: 'c2',
          name: 'Камера 1',
          input: { ...unit, climate: { region: 'Сочи', tOutside: 28, rhOutside: 74 } },
        },
      ],
      build: { enabled: true, city: 'Казань', foundationDepthM: 1.5 },
    },
    rooms: ['Камера 1 (0; 0)', 'Камера 2 (12; 0)'],
    notes: [
      '«Камера 1» была не связана — пристроена к стене В камеры «Камера 1».',
      'Наружный воздух у камер был разный — у всех теперь как у «Камера 1»: Москва, 28 °C, 64 %.',
      'Камеры с одинаковыми номерами перенумерованы по порядку.',
      '«Камера 2»: агрегат стоял на месте агрегата другой камеры — поставлен автоматически.',
      monitoring,
      /^Строительная часть: пол поднят над землёй/,
      onFrost,
    ],
  },
  {
    version: 3,
    file: {
      chambers: [
        { id: 'c1', name: 'А', input: linkedTo('wallD', 'c2') },
        { id: 'c2', name: 'Б', input: linkedTo('wallB', 'c1') },
      ],
      build: { enabled: true, city: 'Казань', soil: 'sand' },
    },
    rooms: ['А (0; 0)', 'Б (0; 6)'],
    notes: [onFrost],
  },
  {
    version: 4,
    file: {
      chambers: [
        { id: 'c1', name: 'А', place: { x: 0, y: 0 } },
        { id: 'c2', name: 'Б', place: { x: 5, y: 5 }, at: { x: 90, y: 90 } },
      ],
      build: { enabled: true, city: 'Казань', soil: 'sand', foundationDepthM: 1.5 },
    },
    rooms: ['А (0; 0)', 'Б (5; 5)'],
    notes: ['«А» и «Б» стоят на плане друг на друге — передвиньте одну из них на плане «Помещения».'],
  },
])(
  'opens version $version with its notes in order, and silently once saved',
  ({ version, file, rooms, notes }) => {
    const { fixes = [], ...project } = opened({ version, ...file });
    expect(project.chambers.map(({ name, at }) => `${name} (${at!.x}; ${at!.y})`)).toEqual(rooms);
    expect(fixes).toEqual(notes.map((note) => expect.stringMatching(note)));
    const again = parseProject(saved(project));
    // An overlap is for the user to mend.
    expect(again.fixes ?? []).toEqual(fixes.filter((fix) => fix.includes('друг на друге')));
    expect(again.chambers).toEqual(project.chambers);
  },
);

it('leaves a door where a colleague with an older program has placed it', () => {
  const { chambers, ...project } = newProject();
  const { input } = chambers[0]!;
  const { home, ...door } = { ...input.door, wall: 'wallD' }; // it was made in wall A
  const doorOf = (stored: object) =>
    opened({ ...project, version: 4, chambers: [{ input: { ...input, door: stored } }] }).chambers[0]!.input
      .door;
  expect([doorOf({ ...door, home }), doorOf(input.door)]).toEqual([door, input.door]);
});

it('takes a project for blank that an older program has begun, and for none with another door', () => {
  const { chambers, ...project } = newProject();
  const { input } = chambers[0]!;
  const { home: _, ...door } = input.door;
  const isBlank = (stored: object) => {
    const room = { ...chambers[0], input: { ...input, door: { ...door, ...stored } } };
    return isBlankProject(opened({ ...project, version: 4, chambers: [room] }));
  };
  expect([isBlank({}), isBlank({ wall: 'wallD' })]).toEqual([true, false]);
});

it('says where the racks of an old file now hold other tonnes', () => {
  const input = defaultInput();
  const openedWith = (storage: StorageSettings) => {
    const chambers = [{ name: 'Склад', input: { ...input, storage } }];
    const { fixes, ...project } = opened({ version: 4, chambers });
    expect(parseProject(saved(project)).fixes).toBeUndefined();
    return { fixes, kg: project.chambers[0]!.input.products[0]!.storedMass };
  };
  const { fixes, kg } = openedWith({ kind: 'racks' });
  expect(fixes).toEqual([
    `Масса на хранении посчитана по расстановке товара заново: «Склад» ${numFixed(kg / 1000, 1)} т вместо 20,0 т.`,
  ]);
  expect(openedWith({ kind: 'racks', massManual: true })).toEqual({ fixes: undefined, kg: 20_000 });
});

it('takes a version that is not a number for the first one, whose places do not count', () => {
  const chambers = [
    { name: 'А', place: { x: 0, y: 0 } },
    { name: 'Б', place: { x: 30, y: 0 } },
  ];
  const { chambers: rooms, fixes } = opened({ version: '4', chambers });
  expect(rooms[1]!.at).toEqual({ x: 12, y: 0 });
  expect(fixes).toEqual([expect.stringMatching(/^«Б» была не связана/), expect.stringMatching(monitoring)]);
});

it('gives every room an id of its own and leaves the first the id that others name', () => {
  const ids = (...chambers: object[]) => opened({ version: 4, chambers }).chambers.map(({ id }) => id);
  expect(ids({ id: 'c2' }, {}, { id: 'c2' })).toEqual(['c2', 'c1', 'c3']);
  expect(ids({ id: 'a' }, { id: 'a' }, { id: 'c1' })).toEqual(['a', 'c2', 'c1']);
  const { activeId, fixes } = opened({ version: 4, chambers: [{ id: 'c2' }, {}], activeId: 'c9' });
  expect([activeId, fixes]).toEqual(['c2', undefined]);
});

it('renumbers default names only', () => {
  const names = (name: string) =>
    opened({ version: 4, chambers: [{ name }, { name }] }).chambers.map((chamber) => chamber.name);
  expect(names('Камера 2')).toEqual(['Камера 1', 'Камера 2']);
  expect(names('Склад')).toEqual(['Склад', 'Склад']);
});

it('keeps remote monitoring where it had a price', () => {
  const chambers = [
    { id: 'c1' },
    { id: 'c2', input: { equipment: { options: { remoteMonitoring: false } } } },
  ];
  const optionOf = (cost?: object, remembered?: object) => {
    const { chambers: rooms, fixes } = opened({ version: 2, chambers, cost }, remembered);
    expect(rooms[1]!.input.equipment!.options).toEqual({ remoteMonitoring: false });
    return [rooms[0]!.input.equipment?.options, fixes!.some((fix) => monitoring.test(fix))];
  };
  const kept = [{ remoteMonitoring: true }, false];
  expect(optionOf({ choices: { 'eq|c1|23': { manualPrice: 0 } } })).toEqual(kept);
  expect(optionOf(undefined, { 'eq|Модуль удалённого мониторинга': { sku: 'M-1' } })).toEqual(kept);
  expect(optionOf({ choices: { 'eq|c1|23': {} } })).toEqual([undefined, true]);
  // Chosen since in a newer project.
  const since = { 'eq|Модуль удалённого мониторинга': { sku: 'M-1', before: {} } };
  expect(optionOf(undefined, since)).toEqual([undefined, true]);
});

it('keeps of old cost settings what has not changed its meaning', () => {
  const costOf = (settings: object) => opened({ version: 4, chambers: [{}], cost: { settings } }).cost!;
  const { settings, kp } = costOf({ vatPct: 20, rates: { EUR: 110 }, markup: { doors: 1 } });
  expect(settings.markup).toEqual(DEFAULT_COST_SETTINGS.markup);
  expect([settings.vatPct, settings.rates.EUR, settings.rates.USD]).toEqual([20, 110, 90]);
  expect(kp).toEqual(DEFAULT_KP);
  const today = costOf({ overheadPct: 7, markup: { doors: 1 }, installPanels: [] }).settings;
  expect(today).toMatchObject({ overheadPct: 7, markup: { doors: 1, panels: 35 }, installPanels: [] });
});

it.each([
  ['{', 'Файл не является JSON.'],
  ['[]', 'Это не файл проекта Кельвора.'],
  ['{"format":"other"}', 'Это не файл проекта Кельвора.'],
  ['{"format":"nivalo-calc","version":4}', 'Это не файл проекта Кельвора.'],
  [
    '{"format":"nivalo-calc","version":5,"chambers":[{}]}',
    'Файл сохранён более новой версией Кельвора. Обновите программу.',
  ],
  ['{"format":"nivalo-calc","chambers":[1]}', 'В файле повреждён список камер.'],
  ['{"format":"nivalo-calc","chambers":[]}', 'В проекте нет камер.'],
  ...['5', '{"surfaces":{}}', '{"products":[null]}', '{"surfaces":[{"id":"wallA"}]}'].map((input) => [
    `{"format":"nivalo-calc","chambers":[{"input":${input}}]}`,
    'В файле повреждены данные камеры.',
  ]),
])('refuses %s', (text, reason) => {
  expect(() => parseProject(text!)).toThrow(new Error(reason));
});

it('mends what is of another kind than it should be', () => {
  const project = opened({
    version: 4,
    meta: { name: 5, customer: 'Сад' },
    chambers: [{ id: 7, name: null, named: 1, input: { climate: 'Москва', fans: null, disabled: 0 } }],
    cost: { kp: null },
    build: { city: 3 },
    site: { kind: 'old' },
  });
  expect(project.meta).toMatchObject({ name: 'Новый расчёт', customer: 'Сад' });
  expect(project.chambers[0]).toMatchObject({ id: 'c1', name: 'Камера 1' });
  const { climate, fans, disabled } = defaultInput();
  expect(project.chambers[0]!.input).toMatchObject({ climate, fans, disabled });
  expect([project.cost!.kp, project.build!.city]).toEqual([DEFAULT_KP, DEFAULT_BUILD.city]);
  expect(project).not.toHaveProperty('site');
});

describe('what is damaged in a file', () => {
  const openedRoom = (input: object) => {
    const { chambers, fixes } = opened({ version: 4, chambers: [{ name: 'Склад', input }] });
    return { input: chambers[0]!.input, fixes };
  };
  const withWallB = (change: object) => ({
    surfaces: defaultInput().surfaces.map((one) => (one.id === 'wallB' ? { ...one, ...change } : one)),
  });
  const panel = defaultInput().surfaces[1]!.layers[0]!;
  const cooler = { wall: 'wallA', pos: 0.5 };
  const { respiration: _, ...potatoes } = productLoad('tbal:Картофель');

  it.each([
    { damaged: { equipment: { coolers: 'x', throwM: 15 } }, as: { equipment: { throwM: 15 } } },
    {
      damaged: { equipment: { coolers: [cooler, { ...cooler, wall: 'x' }, 5] } },
      as: { equipment: { coolers: [cooler] } },
    },
    { damaged: { equipment: { outdoorUnit: {} } }, as: { equipment: {} } },
    {
      damaged: { equipment: { evaporators: 1e6, compressor: { count: 1e7 } } },
      as: { equipment: { evaporators: 24, compressor: { count: 6 } } },
    },
    { damaged: { panels: 5, panelsOff: ['floor', 'x'] }, as: { panelsOff: ['floor'] } },
    { damaged: { room: { length: 1e7, width: 'x', height: 5 } }, as: { room: { height: 5 } } },
    {
      damaged: { roof: { kind: 'gable' } },
      as: { roof: { kind: 'gable', highM: 5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } },
    },
    { damaged: withWallB({ layers: [{ ...panel, lambda: {} }] }), as: withWallB({}) },
    {
      damaged: withWallB({ layers: [{ ...panel, thicknessMm: 1e9 }] }),
      as: withWallB({ layers: [{ ...panel, thicknessMm: 100 }] }),
    },
    { damaged: { runHours: 0, operations: { shiftHours: 0 } }, as: {} },
    { damaged: { like: { store: { people: 'x' } } }, as: { like: { store: {} } } },
    { damaged: { typed: { people: { value: 5 } } }, as: { typed: {} } },
    { damaged: { ventilation: { airChangesPerDay: 'x' }, internal: { peopleHours: 'x' } }, as: {} },
    { damaged: { door: { protection: 'x' } }, as: { door: { protection: 'none' } } },
    { damaged: { products: [{ ...potatoes, respiration: [20, 'x', 60] }] }, as: { products: [potatoes] } },
  ])('$damaged is read as $as, and the user is told', ({ damaged, as }) => {
    const { input, fixes } = openedRoom(damaged);
    expect(input).toEqual(openedRoom(as).input);
    expect(fixes).toEqual([
      'В данных «Склад» были повреждённые значения — вместо них взяты обычные, проверьте помещение.',
    ]);
  });

  it.each([
    {
      written: withWallB({ layers: [{ ...panel, thicknessMm: '150' }] }),
      as: withWallB({ layers: [{ ...panel, thicknessMm: 150 }] }),
    },
    { written: { panels: null, equipment: { evaporators: null } }, as: { equipment: {} } },
    { written: withWallB({ id: 'x' }), as: withWallB({}) },
  ])('$written says the same as $as', ({ written, as }) => {
    expect(openedRoom(written)).toEqual({ ...openedRoom(as), fixes: undefined });
  });

  it('in prices and proposal leaves the rest of them', () => {
    const line = { id: 'x1', title: null, qty: 2, unit: 'шт', price: 'x' };
    const { cost, fixes } = opened({
      version: 4,
      chambers: [{}],
      cost: { settings: { overheadPct: 7, vatPct: '20' }, kp: { extra: [line, 5], hidden: 'x' } },
    });
    expect(cost!.settings).toMatchObject({ overheadPct: 7, vatPct: 20 });
    expect(cost!.kp).toEqual({ ...DEFAULT_KP, extra: [{ ...line, title: '', price: 0 }] });
    expect(fixes).toEqual([expect.stringMatching(/^В ценах и КП были повреждённые значения/)]);
  });
});

it('does not let a file say what a record inherits', () => {
  const { chambers } = parseProject(
    '{"format":"nivalo-calc","chambers":[{"input":{"__proto__":{"noDoors":true}}}]}',
  );
  expect(chambers[0]!.input.noDoors).toBeUndefined();
});

it.each([
  [
    { to: 'c1', wall: 'wallC', offset: 1, x: 2 },
    { to: 'c1', wall: 'wallC', offset: 1 },
  ],
  [
    { to: 'c1', wall: 'ceiling', offset: 1, x: 2, y: 3 },
    { x: 2, y: 3 },
  ],
  [
    { to: 'c1', wall: 'wallC', offset: null, x: 2, y: 3 },
    { x: 2, y: 3 },
  ],
  [{ x: 2 }, undefined],
  [{ x: 1e6, y: 3 }, undefined],
])('reads the place %o', (stored, place) => {
  expect(normalizePlace(stored)).toEqual(place);
});

it.each([
  [' .Цех: №1/2? ', 'Цех №1 2'],
  ['  ..a/b:c  ', 'a b c'],
  ['', 'расчёт'],
  ['?', 'расчёт'],
  ['я'.repeat(150), 'я'.repeat(100)],
])('names the file of "%s"', (name, base) => {
  expect(projectFileName({ name })).toBe(`${base}.nivalocalc.json`);
});
