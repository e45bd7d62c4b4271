import { expect, it } from 'vitest';
import { named, room, surface } from '../../../../tools/objects/testRooms.ts';
import { syncLinks } from '../../plan/links.ts';
import type { Chamber, ChamberInput } from '../../records.ts';
import { defaultRoof } from '../../room/roof.ts';
import { newProject } from '../file/projectFile.ts';
import type { EditChange, EditOp, EditState } from './editState.ts';
import { applyEdit, applyEdits, fieldsHelp } from './projectEdits.ts';

/** What a list of changes says, as the user reads it. */
const said = (changes: readonly EditChange[]) =>
  changes.map(({ chamber, field, from, to }) => `${chamber ? `${chamber}: ` : ''}${field}: ${from} → ${to}`);
const edits = (...ops: EditOp[]) => applyEdits(newProject(), ops);
const stateOf = (...chambers: Chamber[]): EditState => ({
  ...newProject(),
  chambers: syncLinks(chambers),
  activeId: chambers[0]!.id,
});

it('tells the consequences of an edit, and not what the user did not see', () => {
  const { changes, state } = edits(
    ...['freezing', 'cooling', 'storage'].map((value) => ({ field: 'mode', value })),
  );
  expect(said(changes)).toEqual([
    'Камера 1: Обработка продукта: хранение → шоковая заморозка',
    'Камера 1: Температура в камере, °C: 1,5 → -30',
    'Камера 1: Конечная t продукта, °C: 1,5 → -18',
    'Камера 1: Обработка продукта: шоковая заморозка → охлаждение',
    'Камера 1: Температура в камере, °C: -30 → 1,5',
    'Камера 1: Конечная t продукта, °C: -18 → 3',
    'Камера 1: Обработка продукта: охлаждение → хранение',
    'Камера 1: Конечная t продукта, °C: 3 → 1,5',
  ]);
  expect(state.chambers[0]!.input.products[0]!.tIn).toBe(4);
});

it.each([
  { op: { field: 'purpose', value: 'workshop' }, lines: 4 },
  { op: { field: 'room.tRoom', value: 3 }, lines: 2 }, // the goods follow
  { op: { field: 'room.rhRoom', value: 80 }, lines: 1 },
  { op: { field: 'product.tOut', value: 3 }, lines: 1 },
  { op: { field: 'product', value: 'яблоки' }, lines: 1 }, // the same product: its regime is set anew
  { op: { field: 'surface.insulationMm', value: 100, target: 'walls' }, lines: 0 },
  { op: { field: 'meta.name', value: 'Новый расчёт' }, lines: 1 },
])('$op.field $op.value is told in $lines lines', ({ op, lines }) => {
  const { changes, errors } = edits(op);
  expect(errors).toEqual([]);
  expect(changes).toHaveLength(lines);
});

it('goes on after a refused edit, which leaves nothing behind', () => {
  const { changes, errors, ops, state } = edits(
    { field: 'room.length', value: '12,5' },
    { field: 'room.length', value: '12 м' },
    { field: 'door.width', value: 3, target: '2' },
    { field: 'room.height', value: 5 },
    { field: 'surface.existingWall', value: 'да', target: 'все' },
  );
  expect(said(changes)).toEqual([
    'Камера 1: Длина, м: 12 → 12,5',
    'Камера 1: Высота, м (у скатной кровли — внизу, у карниза): 4 → 5',
  ]);
  expect(errors).toEqual([
    { index: 1, error: 'Нужно число, получено «12 м».' },
    { index: 2, error: 'Нет двери №2: в камере 1 двер(ь/и), target — номер от 1.' },
    { index: 4, error: 'Только для стен А–Г.' },
  ]);
  expect(ops).toHaveLength(2);
  expect(state.chambers[0]!.input.surfaces.some(({ noPanels }) => noPanels)).toBe(false);
});

it('takes the whole object to another city', () => {
  const before = stateOf(room('А', [0, 0], [6, 6, 4]), room('Б', [6, 0], [6, 6, 4]));
  const { changes, state } = applyEdit(before, { field: 'city', value: 'сочи' });
  expect(said(changes)).toEqual(['Город (климат всех камер): Москва → Сочи: tнар 28 °C, φ 74 %']);
  expect(state.chambers.map(({ input }) => input.climate.tOutside)).toEqual([28, 28]);
  expect(surface(state.chambers, 'Б', 'ceiling').tOutside).toBe(33);
  expect(state.build).toMatchObject({ enabled: false, city: 'Сочи', frostMt: 0 });
  expect(state.build).not.toHaveProperty('sgKPa');
  const { error } = applyEdits(before, [{ field: 'city', value: 'Сочиново' }]).errors[0]!;
  expect(error).toBe('Города «Сочиново» нет в справочнике (СП 131). Уточните название.');
});

it.each([
  ['Б', 'wallB'],
  ['стена В', 'wallC'],
  ['B', 'wallB'], // Latin
  ['c', 'wallC'], // Latin
  ['wallD', 'wallD'],
  ['Потолок', 'ceiling'],
])('finds the surface "%s"', (target, id) => {
  const { state, errors } = edits({ field: 'surface.insulationMm', value: 150, target });
  expect(errors).toEqual([]);
  const changed = state.chambers[0]!.input.surfaces.filter(
    ({ layers }) => layers.at(-1)!.thicknessMm === 150,
  );
  expect(changed.map((one) => one.id)).toEqual([id]);
});

it('finds a room by id, name or number, and the open one without any', () => {
  const state = stateOf(
    room('c7', [0, 0], [6, 6, 4]),
    room('2', [6, 0], [6, 6, 4]),
    room('Склад', [12, 0], [6, 6, 4]),
  );
  const nameOf = (chamber?: string) =>
    applyEdit(state, { field: 'room.tRoom', value: 9, ...(chamber !== undefined && { chamber }) }).changes[0]!
      .chamber;
  expect([undefined, '', ' склад ', '2', '3'].map(nameOf)).toEqual(['c7', 'c7', 'Склад', '2', 'Склад']);
  expect(() => nameOf('0')).toThrow(new Error('Нет камеры «0». Камеры проекта: c7, 2, Склад.'));
});

// What the plan knows better cannot be set by name.
const linked = () => stateOf(room('А', [0, 0], [6, 6, 4]), room('Б', [6, 0], [6, 6, 4]));
const boxInHall = () => stateOf(room('Бокс', [2, 2], [3, 3, 3]), room('Цех', [0, 0], [12, 9, 6]));
const flatRoof = () => stateOf(room('А', [0, 0], [6, 6, 4], { roof: defaultRoof({ height: 4 }, 'flat') }));
const onePanel = () => stateOf(room('А', [0, 0], [6, 6, 4], { sameInsulation: true }));
it.each([
  [
    linked(),
    { field: 'surface.adjacency', value: 'улица', target: 'walls' },
    'Стена В (ширина): смежная камера проекта, температура берётся из её режима. Связи камер меняются в интерфейсе.',
  ],
  [
    boxInHall(),
    { field: 'surface.tOutside', value: 9, target: 'потолок' },
    /^Потолок: смежная камера проекта/,
  ],
  [
    onePanel(),
    { field: 'surface.insulationMm', value: 80, target: 'г' },
    'Стена Г (длина): в камере одна толщина изоляции на все панели, её задаёт «Стена А (ширина)».',
  ],
  [
    linked(),
    { field: 'surface.adjacency', value: 'ground', target: 'ceiling' },
    'Грунт может быть только под полом.',
  ],
  [linked(), { field: 'surface.baseMm', value: 80 }, /^Укажите target: wallA,/],
  [linked(), { field: 'surface.baseMm', value: 80, target: 'стена Д' }, /^Нет поверхности «стена Д»/],
  [
    linked(),
    { field: 'constructor', value: 1 },
    /^Нет поля «constructor»\. Поля камеры: room\.length, .*, noDoors; поля проекта: city, method, meta\.name, meta\.customer\.$/,
  ],
  [linked(), { field: 'roof.highM', value: 6 }, 'Сначала задайте скатную кровлю (поле roof.kind).'],
  [flatRoof(), { field: 'roof.eaveM', value: 1 }, /^Сначала задайте скатную кровлю/],
  [linked(), { field: 'surface.bearing', value: 1, target: 'а' }, /^Сначала отметьте стену/],
])('refuses %#', (state, op, reason) => {
  expect(() => applyEdit(state, op)).toThrow(reason);
});

it('sets one thickness for all panels by that of the first', () => {
  const { state } = applyEdit(onePanel(), { field: 'surface.insulationMm', value: 80, target: 'walls' });
  expect(surface(state.chambers, 'А', 'ceiling').layers.at(-1)!.thicknessMm).toBe(80);
});

it('changes what was set by hand beyond a surface, which the balance reads', () => {
  const state = stateOf(room('А', [0, 0], [6, 6, 4]));
  const { changes, state: next } = [
    { field: 'surface.tOutside', value: 45, target: 'б' },
    { field: 'surface.adjacency', value: 'corridor', target: 'б' },
  ].reduce((result, op) => applyEdit(result.state, op), { state, changes: [] as EditChange[], op: {} });
  expect(said(changes)).toEqual(['А: Стена Б (длина): За ограждением: outdoor → corridor']);
  expect(surface(next.chambers, 'А', 'wallB').manual).toEqual({ adjacency: 'corridor', tOutside: 25 });
});

it('knows the hall behind a wall that is to be one of the building', () => {
  const hall = room('Цех', [0, 0], [12, 9, 6], { tRoom: 15 });
  const state = stateOf(room('Бокс', [2, 2], [3, 3, 3]), hall);
  const op = { field: 'surface.existingWall', value: 'да', target: 'а' };
  const { chambers } = applyEdit(state, op).state;
  expect(surface(chambers, 'Бокс', 'wallA')).toMatchObject({ tOutside: 15, adjacentName: 'Цех' });
});

it('keeps a typed mass against the layout of the goods', () => {
  const stored = stateOf(room('А', [0, 0], [24, 18, 9], { storage: { kind: 'racks' } }));
  const { state } = applyEdit(stored, { field: 'product.storedMass', value: 5000 });
  expect(state.chambers[0]!.input.products[0]!.storedMass).toBe(5000);
});

it('numbers the doors of a room, and removes all but the pattern', () => {
  const { door } = newProject().chambers[0]!.input;
  const three = stateOf(room('А', [0, 0], [6, 6, 4], { moreDoors: [{ ...door }, { ...door }] }));
  const { changes, state } = applyEdits(three, [
    { field: 'door.protection', value: 'без защиты', target: '3' },
    { field: 'noDoors', value: 'да' },
    { field: 'door.width', value: 3 },
    { field: 'noDoors', value: 'нет' },
  ]);
  expect(said(changes.slice(0, 1))).toEqual(['А: Дверь 3: Защита проёма: ПВХ-завеса → без защиты']);
  const { input } = state.chambers[0]!;
  expect([input.noDoors, input.moreDoors, input.door.width]).toEqual([undefined, undefined, 2]);
});

it('leaves no cooled machine room', () => {
  const machine: Partial<ChamberInput> = { existingRoom: true, machineRoom: true };
  const { state } = applyEdit(stateOf(room('А', [0, 0], [6, 6, 4], machine)), {
    field: 'existingRoom',
    value: 0,
  });
  expect(state.chambers[0]!.input).not.toHaveProperty('machineRoom');
});

it('leaves the state it is given and the records of untouched rooms as they were', () => {
  const state = stateOf(room('А', [0, 0], [6, 6, 4]), room('Б', [40, 0], [6, 6, 4]));
  const before = structuredClone(state);
  const { state: next } = applyEdit(state, { field: 'room.length', value: 8 });
  expect(state).toEqual(before);
  expect(named(next.chambers, 'Б')).toBe(named(state.chambers, 'Б'));
});

it('marks texts of the proposal as written by the assistant', () => {
  const at = '2026-01-15T00:00:00.000Z';
  const { state, ops } = edits(
    { op: 'kp', field: 'pitch.lead', value: 'Для сада', at, basis: 'Q0 20 кВт' },
    { op: 'kp', field: 'extra', value: { title: 'Кран', price: 5 }, id: 'x1' },
  );
  expect(state.kp!.pitch).toEqual({ lead: 'Для сада', by: 'ai', at, basis: 'Q0 20 кВт' });
  expect([state.kp!.extra![0]!.id, ops[1]!.id]).toEqual(['x1', 'x1']);
  const { pitch } = applyEdit(state, { op: 'kp', field: 'pitch.reset', value: 'lead' }).state.kp!;
  expect(pitch).toEqual({ by: 'ai', at, basis: 'Q0 20 кВт' });
});

it('tells the assistant what it can edit', () => {
  const lines = fieldsHelp().split('\n');
  expect(lines[1]).toBe('- room.length: Длина, м; число 0.5…300');
  expect(lines).toContain(
    '- door.passesPerDay: Проходов в сутки; число 0…5000; target: номер двери (по умолчанию 1)',
  );
  expect(lines.at(-3)).toBe('- method: Методика (все камеры); modern=современная | tbal=как TBAL 2.05');
  const about = (key: string) => lines.find((line) => line.startsWith(`- ${key}:`))!;
  expect(about('purpose').split(' | ')).toHaveLength(9);
  expect(about('surface.baseMaterial')).toMatch(/; название из списка; target: wallA\|.*\|all$/);
  expect(about('product')).toMatch(/; текст \(название или ключ справочника; /);
});
