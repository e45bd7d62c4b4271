// The equipment in figures: what it gives, what was checked, where it stands and what the customer provides.
import { expect, it } from 'vitest';
import {
  PRICES,
  potatoes,
  project,
  proposalObjects,
  twoFreezers,
} from '../../../../tools/objects/proposalObjects.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_BUILD } from '../../construction/buildSettings.ts';
import { DEFAULT_SITE_BUILDING } from '../../plan/building.ts';
import { kpModelOf } from '../../project/derived.ts';
import type { Chamber, CoolerSettings, ProjectState } from '../../records.ts';
import { defaultRoof } from '../../room/roof.ts';
import { customerDuties } from './facts.ts';
import { customerNeeds } from './needs.ts';

/**
 * Prices and an otherwise plain project are fixed here; tests that need a site or a construction
 * part call kpModelOf themselves.
 */
const modelOf = (rooms: readonly Chamber[]) => kpModelOf(project('', rooms), PRICES);

// 2.8 of 9.6 kW leaves 6.8 missing, which is 71 %. The shortage has to appear in the summary,
// among the failed checks and beside the unit, so that no part contradicts another.
it('never sells a compressor that falls short as a reserve', () => {
  const { summary, checks, equipment } = modelOf([potatoes({ brand: 'Bitzer', model: '2KES-05Y' })]);
  expect(summary).toMatchObject([
    { need: '9,6 кВт', comp: '2,8 кВт', compNote: 'не хватает 71 %', bad: true },
  ]);
  expect(checks.bad).toContain('компрессор Bitzer 2KES-05Y даёт 2,8 кВт при нужных 9,6 кВт.');
  expect(equipment[0]!.unit).toContainEqual(['Холод в режиме', '**2,8 кВт** при нужных 9,6 кВт']);
});

it('requires for every room what it needs, not what the most loaded one does', () => {
  const rooms = twoFreezers();
  // The higher safety factor makes the needs of two otherwise equal rooms differ.
  rooms[1]!.input.safetyFactor = 1.3;
  const { equipment, summary } = modelOf(rooms);
  const units = equipment.map(({ unit }) => unit.find(([title]) => title === 'Компрессор')![1]);
  // Each unit is held against the need of its own room, in the same order. The last check is the
  // control: unchanged, the two rooms share a single entry.
  expect(units).toEqual(summary.map(({ need }) => expect.stringContaining(`не меньше ${need} в режиме`)));
  expect(modelOf(twoFreezers()).equipment).toHaveLength(1);
});

it('gives a room the options that it has, not those of its like', () => {
  const rooms = twoFreezers();
  // The rest of the equipment is spread in, so the rooms differ in the oil separator alone. That
  // one option has to split the entry in two.
  rooms[1]!.input.equipment = { ...rooms[1]!.input.equipment, options: { oilSeparator: false } };
  const parts = modelOf(rooms).equipment.map(
    ({ unit }) => unit.find(([title]) => title === 'Узлы агрегата')![1],
  );
  expect(parts).toEqual(['маслоотделитель и отделитель жидкости', 'отделитель жидкости']);
});

it('never passes estimated rows of a catalogue for figures of the maker', () => {
  const { sources, limits, equipment } = kpModelOf(proposalObjects()['пять разных и агрегатная']!, PRICES);
  // Repeated as a literal instead of imported, so a change of the wording has to be made here as
  // well.
  const estimate = 'оценка по ряду, не данные производителя';
  // Makers with measured rows share one line, while the estimated model gets a line of its own
  // with the caveat as its description.
  expect(sources.filter(({ name }) => /Каталоги|Copeland/.test(name))).toEqual([
    {
      name: 'Каталоги Bitzer, Sarbuz',
      what: 'производительность компрессоров и воздухоохладителей в режиме камеры',
    },
    { name: 'Copeland ZB45KQE', what: estimate },
  ]);
  expect(limits).toContain(`Компрессор Copeland ZB45KQE: ${estimate}.`);
  // The caveat must stand beside the capacity of the estimated compressor and not beside the
  // other. The list of two also fixes how many capacities are printed.
  const capacities = equipment.flatMap(({ unit }) => unit.filter(([title]) => title === 'Холод в режиме'));
  expect(capacities.map(([, value]) => value.includes(estimate))).toEqual([false, true]);
});

// Fins exactly at the minimum pass: 7 mm at -18 °C and 5 mm at +1 °C. One millimetre less fails at
// -18 °C, and 7 mm is no longer enough for blast freezing.
it.each<{ tRoom: number; cooler: CoolerSettings; fins?: string }>([
  { tRoom: -18, cooler: { finMm: 7 }, fins: 'шаг ламелей 7 мм при минимуме 7 мм' },
  { tRoom: -18, cooler: { finMm: 6 } },
  { tRoom: 1, cooler: { finMm: 5 }, fins: 'шаг ламелей 5 мм при минимуме 5 мм' },
  { tRoom: -30, cooler: { purpose: 'blastFreeze', finMm: 7 } },
])('checks fins of $cooler.finMm mm at $tRoom °C', ({ tRoom, cooler, fins }) => {
  const { ok } = modelOf([room('Камера 1', [0, 0], [6, 6, 4], { tRoom, equipment: { cooler } })]).checks;
  // In cases without an expected text the search finds nothing and gives undefined, the same as
  // the missing field.
  expect(ok.find((text) => text.includes('ламелей'))).toBe(fins);
});

// 144 m² × 15 W = 2.16 kW, printed as 2,2; over 24 hours that is 51.84, so up to 52 kWh a day, or
// 26 for each of the two rooms. A lower temperature limit or a construction part that is off must
// remove the heating from the needs and from the consumption alike.
it.each([
  // 144 m² at 15 W.
  {
    build: {},
    need: /^Греющий кабель 2,2 кВт, до 52 кВт·ч в сутки\. К отдельному щиту .* 3,1 А, /,
    each: 26,
  },
  { build: { heatBelowC: -20 } },
  { build: { enabled: false } },
])('asks for the power of the floor heating that is sold: $build', ({ build, need, each }) => {
  const rooms = project('', twoFreezers(), { build: { ...DEFAULT_BUILD, enabled: true, ...build } });
  const { needs, equipment } = kpModelOf(rooms, PRICES);
  const heating = needs.filter(({ title }) => title === 'Обогрев основания пола').map(({ text }) => text);
  expect(heating).toEqual(need ? [expect.stringMatching(need)] : []);
  const perDay = equipment[0]!.unit.find(([title]) => title === 'Электричество')![1];
  // Without heating the pattern does not match, and both sides are undefined.
  expect(/обогрев основания пола до (\d+)/.exec(perDay)?.[1]).toBe(each?.toString());
});

// Heat recovery in one of the two rooms is enough to take it off the list of offers.
it('offers what no room has yet', () => {
  const [first, second] = twoFreezers();
  Object.assign(first!.input.equipment!, { options: { heatRecovery: true } });
  expect(modelOf([first!, second!]).onRequest.map(({ title }) => title)).toEqual([
    'Удалённый мониторинг температуры',
    'Шумозащитный кожух агрегата',
  ]);
});

// Lengths of 12 and 12.04 m print alike and are given as one figure; 12 and 15 m become a range.
it.each([
  { widths: [12, 12.04], throws: '12 м' },
  { widths: [12, 15], throws: 'от 12 до 15 м по камерам' },
])('says how far the air of rooms $widths m long goes', ({ widths, throws }) => {
  const coolers = [{ wall: 'wallA', pos: 0.5 }] as const;
  // Starting 30 m apart, rooms of up to 15 m do not touch, so neighbours have no influence on the
  // facts.
  const rooms = widths.map((length, i) =>
    room(`Камера ${i + 1}`, [i * 30, 0], [length, 6, 4], { equipment: { coolers: [...coolers] } }),
  );
  const facts = Object.fromEntries(modelOf(rooms).planFacts.map(({ k, v }) => [k, v]));
  expect(facts).toMatchObject({
    Воздухоохладители: 'по 1 на камеру, на стене А',
    Продув: throws,
    Агрегаты: 'снаружи, в 1 м от стены',
  });
});

it('asks of the customer only what is not included', () => {
  // The two empty maps complete the model to the context that customerNeeds takes: no heated
  // floors and no slabs poured by the construction part.
  const context = { ...modelOf(twoFreezers()), floorHeating: new Map<string, number>(), slabs: new Map() };
  const needs = (excluded: string[], oneSystem = true) =>
    customerNeeds(context, customerDuties(excluded), { goods: ['panels'], cold: true }, oneSystem);
  // With nothing excluded the power supply is the one need that remains.
  const [power, ...others] = needs([]);
  expect(others).toEqual([]);
  expect(power!.text).toMatch(/^На каждую камеру: компрессор около 8,5 кВт, .*К каждому щиту управления/);
  // The same two systems added up.
  expect(needs([], false)[0]!.text).toMatch(
    /^На весь склад: компрессоры около 17,0 кВт, .*Щитов управления 2/,
  );
  // The power supply comes first and is cut off. Floor and drain are merged into one item, and a
  // room below 0 °C adds the insulated floor as another.
  expect(needs(['Площадки под агрегаты', 'Полы', 'Слив']).slice(1)).toEqual([
    {
      title: 'Площадки под агрегаты',
      text: '2 места у наружных стен, по одному на камеру, в 1 м от стены.',
    },
    {
      title: 'Пол и слив',
      text: 'Готовое основание под панели и точка слива талой воды в каждой камере.',
    },
    {
      title: 'Пол под камерой ниже 0 °C',
      text: 'Утеплённый, с обогревом основания: иначе грунт под ним промёрзнет и поднимет пол.',
    },
  ]);
  // The customer has the panels himself.
  const ownPanels = customerNeeds(context, customerDuties(['Полы']), { goods: [], cold: true }, true);
  expect(ownPanels.find(({ title }) => title === 'Пол')!.text).toBe('Готовый пол.');
});

// One decimal would print 0.02 kW as 0,0, as if the fans drew nothing.
it('names the power of the smallest fans', () => {
  const cooler = { purpose: 'chilled', catalogModel: 'FHA 14-80' } as const;
  const { needs } = modelOf([room('Камера 1', [0, 0], [2.4, 2, 2.3], { equipment: { cooler } })]);
  expect(needs[0]!.text).toContain('вентиляторы воздухоохладителей 0,02 кВт');
});

it('tells the customer what his building needs', () => {
  const needsOf = (rooms: readonly Chamber[], parts: Pick<ProjectState, 'site'> = {}) =>
    kpModelOf(project('Склад', rooms, parts), PRICES).needs.map(({ title, text }) => `${title}: ${text}`);
  const roof = defaultRoof({ height: 4 }, 'gable');
  // The whole list is compared: a store without cooling needs its frame and foundations, and
  // nothing about power or drains may slip in.
  expect(
    needsOf([room('Склад', [0, 0], [9, 6, 4], { roof, equipment: { cooler: { purpose: 'none' } } })]),
  ).toEqual([
    'Каркас и фундаменты: Склад: каркас под кровлю из сэндвич-панелей, фундаменты и пол — силами заказчика по его проекту, в цену не входят.',
  ]);
  // Ceilings lie on their walls up to 6 m.
  const site = { kind: 'reconstruction', building: { ...DEFAULT_SITE_BUILDING, length: 40 } } as const;
  // The length stays at 12 m, so the width decides: 8 m exceeds what a ceiling spans between its
  // walls, 5 m does not. The same narrow room at -18 °C asks for a heated floor instead.
  const inHall = (width: number, tRoom: number) =>
    needsOf([room('Камера 1', [1, 1], [12, width, 4], { tRoom })], { site }).join('\n');
  expect(inHall(8, 4)).toMatch(/\(камера 1\) подвешивается к покрытию: .* на нагрузку 0,3 кПа\./);
  expect(inHall(5, 4)).not.toMatch(/покрыти|обогревом/);
  expect(inHall(5, -18)).toMatch(/^Пол под камерой ниже 0 °C/m);
  const machine = room('Агрегатная', [0, 6], [6, 4, 3], { existingRoom: true, machineRoom: true });
  // The needs are joined by line breaks, so the flag m lets the pattern match at the start of any
  // of them.
  expect(needsOf([room('Камера 1', [0, 0], [9, 6, 4]), machine]).join('\n')).toMatch(
    /^Вентиляция агрегатной/m,
  );
});
