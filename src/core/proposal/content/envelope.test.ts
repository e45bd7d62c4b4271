// What the proposal says of panels, walls and doors.
import { expect, it } from 'vitest';
import { PRICES, potatoes, project } from '../../../../tools/objects/proposalObjects.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_BUILD } from '../../construction/buildSettings.ts';
import { DEFAULT_COST_SETTINGS } from '../../estimate/cost.ts';
import { kpModelOf } from '../../project/derived.ts';
import type { Chamber, ChamberInput, ProjectCost, RoofKind } from '../../records.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { DEFAULT_KP } from '../kpDefaults.ts';

/**
 * Without a cost nothing is spread, so the project keeps the settings that it came with.
 */
const modelOf = (rooms: readonly Chamber[], cost?: ProjectCost) =>
  kpModelOf({ ...project('', rooms), ...(cost && { cost }) }, PRICES);
const cardsOf = (id: string, ...args: Parameters<typeof modelOf>) =>
  modelOf(...args).envelope.filter((card) => card.id === id);

/**
 * The first layer of walls and ceiling is changed in place in a room made for this call. The floor
 * is skipped, as its layers are not panels.
 */
function withPanels(thicknessMm: number, ceilingMm = thicknessMm): Chamber {
  const store = potatoes();
  for (const { id, layers } of store.input.surfaces) {
    if (id !== 'floor') layers[0]!.thicknessMm = id === 'ceiling' ? ceilingMm : thicknessMm;
  }
  return store;
}

// The array also fixes the number of cards at one. The sums depend on the shared prices and on the
// heat balance, so a change to either shows here.
it('tells what the next thinner and thicker panels would cost and change', () => {
  expect(cardsOf('panels', [potatoes()])).toMatchObject([
    {
      val: 'PIR 100 мм, k = 0,23 Вт/(м²·К)',
      alt: '80 мм: дешевле на 67 тыс. ₽, но +0,3 кВт постоянных теплопритоков. 120 мм: дороже на 193 тыс. ₽, снимает 0,2 кВт.',
    },
  ]);
});

// Both alternatives lose their price, although the wall panel alone is hidden; the changes in heat
// stay, since they do not depend on the estimate.
it('names no money when a panel is taken out of the proposal', () => {
  const hidden = ['panel|Стеновая|PIR|100'];
  const cost = { settings: DEFAULT_COST_SETTINGS, choices: {}, kp: { ...DEFAULT_KP, hidden } };
  // Proves that the key names a panel of this proposal. A key that matches nothing would hide
  // nothing, and the test would fail for a reason hard to see.
  expect(modelOf([potatoes()]).spec.map(({ kind, filler }) => `panel|${kind}|${filler}|100`)).toContain(
    hidden[0],
  );
  expect(cardsOf('panels', [potatoes()], cost)[0]!.alt).toBe(
    '80 мм: +0,3 кВт постоянных теплопритоков. 120 мм: снимает 0,2 кВт.',
  );
});

it('promises neither panels nor doors that are taken out of the proposal', () => {
  // A ceiling of 9 × 6 m and 120 m² of walls, bought in whole panels.
  const areaWith = (...hidden: string[]) => {
    const cost = { settings: DEFAULT_COST_SETTINGS, choices: {}, kp: { ...DEFAULT_KP, hidden } };
    const { cover } = modelOf([potatoes()], cost);
    // Both values are taken from the end of their lists, so a fact or a line added after them
    // would break this helper.
    return { area: Number(cover.facts.at(-1)!.v), envelope: cover.gets.at(-1)!.v };
  };
  const [all, walls] = [areaWith(), areaWith('panel|Потолочная|PIR|100')];
  // The ceiling is 9 × 6 = 54 m², but whole panels make the bought area differ from that, so a
  // lower bound is checked instead of an exact figure.
  expect(all.area - walls.area).toBeGreaterThan(50);
  expect(all.envelope).toBe('Панели PIR 100 мм, откатная дверь');
  expect(areaWith('door|СТ|ОД|80|2x2.5').envelope).toBe('Панели PIR 100 мм');
  // With no panels left the door opens the sentence and has to take the capital letter.
  expect(areaWith('panel|Потолочная|PIR|100', 'panel|Стеновая|PIR|100').envelope).toBe('Откатная дверь');
});

// 60 mm has just a thicker neighbour and 200 mm just a thinner one. A thickness of 90 mm gets no
// comparison, nor do walls and ceiling of different thickness.
it.each([
  { walls: 60, others: ['80'] },
  { walls: 200, others: ['150'] },
  { walls: 90, others: [] },
  { walls: 100, ceiling: 120, others: [] },
])('compares panels of $walls and $ceiling mm with $others', ({ walls, ceiling, others }) => {
  const alt = cardsOf('panels', [withPanels(walls, ceiling)])[0]?.alt ?? '';
  // A missing card or alternative gives an empty list here, which is what the last two cases
  // expect.
  expect([...alt.matchAll(/(\d+) мм:/g)].map(([, mm]) => mm)).toEqual(others);
});

// The cases follow the order of the rules: 5 m² is over the limit of area, 3 m² is within it but
// 1.5 m wide, and 1.2 m passes both limits.
it.each([
  { width: 2.5, height: 2, reason: 'больше 4 м² ставим откатную дверь' },
  { width: 1.5, height: 2, reason: 'шире 1,4 м ставим распашную двустворчатую дверь' },
  { width: 1.2, height: 2.1, reason: 'достаточно распашной одностворчатой двери' },
])('explains a door of $width × $height m', ({ width, height, reason }) => {
  const store = potatoes();
  Object.assign(store.input.door, { width, height });
  expect(cardsOf('doors', [store])[0]!.why).toContain(reason);
});

// The description of the series mentions heating, which has to vanish at +4 °C, where the heaters
// of the gate draw nothing, and stay at -18 °C.
it.each([
  { tRoom: 4, seals: 'уплотнение по контуру' },
  { tRoom: -18, seals: 'уплотнение и обогрев по контуру' },
])('sells a gate at $tRoom °C with $seals', ({ tRoom, seals }) => {
  const store = potatoes();
  store.input.room.tRoom = tRoom;
  Object.assign(store.input.door, { kind: 'СВ', width: 3, height: 3 });
  expect(cardsOf('doors', [store])[0]!.why).toContain(`терморазрыв, ${seals}, электропривод`);
});

it('draws a surface again only where its panels are cut otherwise', () => {
  // The rooms are 9 m long and start 20 m apart, so no walls are shared and the notes tell of
  // equal cutting alone.
  const under = (name: string, x: number, kind: RoofKind) =>
    room(name, [x, 0], [9, 6, 4], { roof: { kind, highM: 6, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } });
  const rooms = [
    under('Камера 1', 0, 'gable'),
    under('Камера 2', 20, 'shed'),
    under('Камера 3', 40, 'gable'),
  ];
  const [first, second, third] = modelOf(rooms).cuts;
  // Four walls and two slopes make six drawings; the shed roof has one slope and so makes five.
  expect(first!.draw).toHaveLength(6); // both slopes, although they are alike
  expect(second).toMatchObject({ notes: [] }); // its gables are trimmed along another slope
  expect(second!.draw).toHaveLength(5);
  // The third room is compared with the first and not merely with the one before it, which is cut
  // otherwise.
  expect(third).toMatchObject({
    draw: [],
    notes: [
      'Стена А, стена Б, стена В, стена Г, кровля (скат к стене Б) и кровля (скат к стене Г) раскроены так же, как у камеры 1.',
    ],
  });
});

it('tells of every stretch of a wall that others build, and of walls that stand already', () => {
  const cold = room('Камера 1', [0, 0], [9, 6, 4]);
  const corridor = room('Коридор', [0, 6], [9, 4, 4], { existingRoom: true });
  // This room is 10 m deep and stands against both others at x = 9: 6 m of its wall A belong to
  // the first room and the remaining 4 m to the corridor.
  const long = room('Камера 2', [9, 0], [6, 10, 4]);
  surfaceOf(long.input, 'wallC')!.noPanels = true;
  expect(modelOf([cold, corridor, long]).cuts.at(-1)!.notes).toEqual([
    'Стена А: 6 м — панели камеры 1, 4 м — стена помещения «Коридор»; своих панелей нет.',
    'Стена В — стена существующего здания, панели по ней не ставятся.',
  ]);
});

it('says who builds a common wall, and tells of it once', () => {
  // The rooms stand in a row, 9 m each, so every start is the end of the one before and neighbours
  // share a wall.
  const cold = (name: string, x: number, changes: Partial<ChamberInput> = {}) =>
    room(name, [x, 0], [9, 6, 4], changes);
  const corridor = cold('Коридор', 27, { existingRoom: true });
  const { cuts, constructions } = modelOf([
    cold('Камера 1', 0),
    cold('Камера 2', 9, { partitionOff: ['Камера 3'] }),
    cold('Камера 3', 18),
    corridor,
  ]);
  // Remarks about equal cutting are filtered out, as another test covers them. The first room
  // keeps no note: the wall it shares is told of at the second.
  expect(cuts.map(({ notes }) => notes.filter((note) => !note.includes('так же')))).toEqual([
    [],
    ['Стена А общая с камерой 1 и учтена у неё.', 'Стена В — перегородка с камерой 3 убрана, панелей нет.'],
    [
      'Стена А — перегородка с камерой 2 убрана, панелей нет.',
      'Стена В — стена существующего помещения «Коридор», панели по ней не ставятся.',
    ],
  ]);
  expect(constructions[1]!.comp).toBe('существующая'); // its panels are not ours
  expect(constructions.map(({ title, note }) => [title, note])).toEqual([
    ['Стены наружные и потолок', 'улица +31 °C, над кровлей +36 °C'],
    ['Стена существующего помещения', 'панели не ставятся; коридор +2 °C'],
    ['Перегородки между камерами', 'за стеной тот же режим'],
    ['Пол', 'грунт +16 °C'],
    // That of the partition that is left out has no wall.
    ['Двери откатные герметичные (РГС)', '2 шт, 2,0 × 2,5 м, без обогрева'],
  ]);
});

// The office lies inside the outline of the hall, from the same corner, so their walls coincide
// there. That must not produce a construction of existing building walls.
it('counts the wall at which an office stands with the hall around it', () => {
  const { constructions } = modelOf([
    room('Цех', [0, 0], [20, 10, 6]),
    room('Офис', [0, 0], [4, 3, 3], { equipment: { cooler: { purpose: 'none' } } }),
  ]);
  expect(constructions.map(({ title }) => title)).not.toContain('Стены существующего здания');
});

it('names the slab that the construction part pours, everywhere alike', () => {
  const build = { ...DEFAULT_BUILD, enabled: true, slabMm: 220 };
  // Reads the floor from two places, the list of constructions and the assumed inputs, since both
  // have to name the same slab.
  const texts = ({ enabled }: { enabled: boolean }) => {
    const { constructions, inputs } = kpModelOf(
      { ...project('', [potatoes()]), build: { ...build, enabled } },
      PRICES,
    );
    const assumed = inputs.flatMap(({ rows }) => rows).find(({ k }) => k === 'Пол');
    return [constructions.find(({ title }) => title === 'Пол')!.comp, assumed!.v];
  };
  expect(texts({ enabled: true })).toEqual([
    'ж/б 220 мм + XPS 100 мм',
    'ж/б 220 мм и XPS 100 мм по грунту, грунт +16 °C',
  ]);
  // With the construction part switched off its 220 mm are ignored, though still set, and the
  // floor keeps the thickness of its own layer.
  expect(texts({ enabled: false })[0]).toBe('ж/б 200 мм + XPS 100 мм');
});
