import { describe, expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { brief } from '../../../../tools/testing/remarks.ts';
import { DEFAULT_SITE_BUILDING } from '../../plan/building.ts';
import { syncLinks } from '../../plan/links.ts';
import { applySite } from '../../plan/site.ts';
import type { BuildSettings, Chamber, ChamberInput, Site } from '../../records.ts';
import { sumOf } from '../../text/numbers.ts';
import { buildRemarks } from '../buildChecks.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import { designCanopy, spanList } from './canopy.ts';

function canopy(rooms: Chamber[], changes: Partial<BuildSettings> = {}) {
  return designCanopy(applySite(syncLinks(rooms)), { ...DEFAULT_BUILD, enabled: true, ...changes });
}

function remarks(rooms: Chamber[], changes: Partial<BuildSettings> = surveyed, site?: Site): string[] {
  const build = { ...DEFAULT_BUILD, enabled: true, ...changes };
  return buildRemarks(applySite(syncLinks(rooms), site), build).map(brief);
}

const surveyed = { frostMt: 10, bearingDepthM: 1.5 }; // no doubts about the ground

it.each([
  { cooler: {}, ceiling: 'Подвесной потолок камер: панели, воздухоохладители, свет на подвесах' },
  { cooler: { purpose: 'none' }, ceiling: 'Подвесной потолок помещений: панели, свет на подвесах' },
] as const)('carries the ceilings of what stands below: $ceiling', ({ cooler, ceiling }) => {
  const { loads } = canopy([room('К', [0, 0], [20, 12, 4], { equipment: { cooler } })]);
  expect(loads.map(({ name, note }) => `${name}: ${note}`)).toContain(ceiling);
});

it('is sized over one chamber', () => {
  const rooms = [room('К', [0, 0], [12, 6, 4])];
  const design = canopy(rooms);
  expect(design).toMatchObject({
    L: 14.2,
    B: 8.2,
    spans: 1,
    span: 8.2,
    bays: 3,
    step: 4.73,
    H: 4.9,
    ridge: 6.37,
    roofArea: 141.2,
    columns: 8,
    steelKg: 4782,
    hangersKg: 0,
    ceilings: [{ lines: 0 }],
    base: { areaM2: 75.64, m3: 7.56, sandM3: 11.35 },
    floor: { area: 72, xpsM3: 7.2, slabM3: 12.96 },
    plinth: {
      run: 36,
      height: 1.67,
      concreteM3: 21.23,
      rebarKg: 1486,
      excavationM3: 69.12,
      backfillM3: 46.8,
    },
    earth: { stripAreaM2: 115.64, stripM3: 34.69, cutM3: 0, fillFloorM3: 15.73, fillPitsM3: 75.95 },
    design: { purlinLines: 11, truss: { nP: 4, p: 2.05, mass: 316 }, column: { embed: 0.6, length: 6 } },
  });
  expect(design.members.map(({ section, massKg }) => `${section} ${massKg}`)).toEqual([
    ...['□100×4 488', '□100×4 431', '□60×40×3 111', '□60×40×3 128', '□60×40×3 107'],
    ...['[140×60×4 1389', '□180×6 1616', '12 % от каркаса 512'],
  ]);
  expect(design.foundations).toEqual([
    {
      mark: 'Ф1',
      qty: 8,
      B: 1.2,
      hPlate: 0.3,
      bColumn: 0.9,
      depth: 1.5,
      concreteM3: 1.34,
      rebarKg: 94,
      excavationM3: 5.18,
      pressure: 'p = 52 кПа, pmax = 87 кПа при R = 200 кПа',
      uplift: 'отрыв 7,8 кН < 0,9·G = 41,2 кН',
    },
  ]);
  expect(remarks(rooms, {})).toEqual(['frostNotKnown 1,5', 'soilNotKnown']);
});

it('takes a setting with zeros too many for the usual one', () => {
  const rooms = [room('К', [0, 0], [12, 6, 4])];
  expect(canopy(rooms, { offsetM: 1e6 }).L).toBe(canopy(rooms).L);
});

it('follows snow, and hangs a wide ceiling on its trusses', () => {
  expect(canopy([room('К', [0, 0], [24, 10, 5])], { snow: 'III', frostMt: 20 })).toMatchObject({
    L: 26.2,
    B: 12.2,
    bays: 5,
    steelKg: 10_229,
    hangersKg: 214,
    design: { purlin: { name: '[160×80×4' }, column: { name: '□200×6' } },
    ceilings: [{ lines: 1, hangers: 4 }],
  });
});

it('has purlins that carry what lies between them, not what would at the step asked for', () => {
  const rooms = [room('К', [0, 0], [12, 5.5, 4])]; // two panels of 3.85 m: purlins 1.925 m apart
  const purlin = (changes: Partial<BuildSettings>) =>
    canopy(rooms, { sgKPa: 2.5, ...changes }).design.purlin.name;
  expect(purlin({})).toBe(purlin({ purlinStepM: 1.925 }));
});

it.each(['stepM', 'maxSpanM', 'purlinStepM', 'maxCeilingSpanM', 'trussEndM'] as const)(
  'is not led astray by %s while it is being typed',
  (key) => {
    for (const value of [0, 0.05, Number.NaN]) {
      expect(canopy([room('К', [0, 0], [12, 8, 4])], { [key]: value }).steelKg).toBe(5096);
    }
  },
);

it.each([
  { what: 'a length of two steps', size: [10, 5, 4], settings: { offsetM: 0.9 }, bays: 2, said: [] },
  { what: 'a slope of 8 %', size: [10, 5, 4], settings: { slopePct: 8 }, bays: 3, said: [] },
  {
    what: 'a slope of 7 %',
    size: [10, 5, 4],
    settings: { slopePct: 7 },
    bays: 3,
    said: ['sheetSlopeLow 8'],
  },
  {
    what: 'purlins over 12 m',
    size: [21.8, 5, 4],
    settings: { stepM: 12, sgKPa: 2 },
    bays: 2,
    said: ['steelAtLimit 300 100 8 12,0'],
  },
  {
    what: 'a span that no chord carries',
    size: [40, 36, 4],
    settings: { maxSpanM: 60, sgKPa: 6 },
    bays: 8,
    said: ['steelAtLimit'],
  },
  {
    what: 'a storm',
    size: [12, 6, 12],
    settings: { w0KPa: 3 },
    bays: 3,
    said: ['steelAtLimit 300 12 106', 'wallGirts 6,5 12,0'],
  },
  { what: 'rooms of 6,5 m', size: [12, 6, 6.5], settings: {}, bays: 3, said: [] },
  { what: 'rooms of 7,9 m', size: [12, 6, 7.9], settings: {}, bays: 3, said: ['wallGirts 6,5 7,9'] },
  {
    what: 'rooms of 8 m', // columns of 8.9 m may sway over 17.8 m: 1780 / 11.77 cm
    size: [12, 6, 8],
    settings: {},
    bays: 3,
    said: ['steelAtLimit 300 10 150,3 150', 'wallGirts 6,5 8,0'],
  },
] as const)('$what: $said', ({ size: [length, width, height], settings, bays, said }) => {
  const rooms = [room('К', [0, 0], [length, width, height])];
  const changes = { ...surveyed, ...settings };
  expect([canopy(rooms, changes).bays, remarks(rooms, changes)]).toEqual([bays, said]);
});

describe('middle columns', () => {
  // Chambers on both sides of a corridor 3 m wide, under a canopy of 23 m.
  const plan = (corridor = 3) => [
    room('Левая', [0, 0], [30, 9, 4]),
    room('Коридор', [0, 9], [30, corridor, 4], { noDoors: true }),
    room('Правая', [0, 9 + corridor], [30, 9, 4]),
  ];

  it('stand along the walls of a corridor, under one truss', () => {
    const design = canopy(plan(), { ...surveyed, colRoom: 'Коридор' });
    // 1 m of offset, 0.1 of the outer wall, 9 m, and 0.3 m inside the outline on the middle of the walls.
    expect(design).toMatchObject({ B: 23.2, spans: 1, span: 23.2, rows: [10.35, 12.85], columns: 4 * 7 });
    expect(spanList(design)).toEqual([10.35, 2.5, 10.35]);
    expect(design.design.truss.sup).toEqual([10.35, 12.85]);
    expect(design.foundations.map(({ mark, qty }) => `${mark} ${qty}`)).toEqual(['Ф1 14', 'Ф2 14']);
    expect(remarks(plan(), { ...surveyed, colRoom: 'Коридор' })).toEqual([]);
    expect(canopy(plan(0.9), { ...surveyed, colRoom: 'Коридор' }).rows).toEqual([10.55]); // too narrow for two
  });

  it('leave out the outer wall of a corridor at the edge, where the edge columns stand', () => {
    const [left, corridor] = plan();
    const design = canopy([left!, corridor!], { ...surveyed, colRoom: 'Коридор' });
    expect(design).toMatchObject({ B: 14.2, rows: [10.35], columns: 3 * 7 }); // not 12.9 m
  });

  it('have footings that hold them where a long span lifts the truss off a short one', () => {
    const rooms = [room('Зал', [0, 0], [30, 18, 4]), room('Коридор', [0, 18], [30, 3, 4])];
    const { rows, step, loads, foundations } = canopy(rooms, { ...surveyed, colRoom: 'Коридор' });
    expect(rows).toEqual([19.35]);
    // Spans of 19.35 and 3.85 m: over the row −(19.35³ + 3.85³) / 8 / 23.2 = −39.34 kN·m, at the end 3.85 / 2 −
    // 39.34 / 3.85 = −8.29 m, less 0.5 m of overhang.
    const load = sumOf(loads.filter(({ name }) => name !== 'Ветер').map(({ design }) => design));
    const [, uplift] = foundations[0]!.uplift!.match(/^отрыв ([\d,]+) кН/)!;
    expect(Number(uplift!.replace(',', '.')) / (7.79 * step * load)).toBeCloseTo(1, 2);
  });

  it.each([
    {
      what: 'inside rooms',
      rooms: plan(),
      settings: { maxSpanM: 12 },
      said: ['columnInRoom 5'],
    },
    {
      what: 'between rooms',
      settings: { maxSpanM: 12 },
      rooms: [room('Левая', [0, 0], [30, 9, 4]), room('Правая', [0, 9], [30, 9, 4])],
      said: ['middleColumns 20,2 12 1'],
    },
    {
      what: 'too far apart',
      rooms: plan(),
      settings: { maxSpanM: 10, colRoom: 'Коридор' },
      said: ['columnSpan 10,4 10'],
    },
    {
      what: 'on footings that lie over each other',
      rooms: plan(1.6),
      settings: { colRoom: 'Коридор' },
      said: ['footingsMeet'],
    },
    {
      what: 'along a room that runs across',
      settings: { colRoom: 'Тамбур' },
      rooms: [...plan(), room('Тамбур', [30, 0], [2, 9, 4])],
      said: ['corridorWithoutColumns'],
    },
  ])('are looked at when they stand $what', ({ rooms, settings, said }) => {
    expect(remarks(rooms, { ...surveyed, ...settings })).toEqual(said);
  });
});

describe('edge columns', () => {
  const roof = { kind: 'gable', highM: 6, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  const chamber = room('К', [0, 0], [12, 6, 4]);

  it('are named when they stand in a room beside the canopy', () => {
    // The trusses stand at −1.1, 3.63, 8.37 and 13.1 m, the columns 1.05 m behind the common wall.
    // Its ridge stands at 6 m, the trusses begin at 4.9 m.
    expect(remarks([chamber, room('Склад', [3, 6], [9, 8, 5], { roof })])).toEqual([
      'columnInRoom 2',
      'footingsMeet',
      'trussesInRoom',
    ]);
  });

  it('are named when they stand in the hall of the old building', () => {
    const building = { ...DEFAULT_SITE_BUILDING, length: 30, width: 20 };
    const site: Site = { kind: 'reconstruction', building };
    const remarksAt = (x: number) => remarks([room('К', [x, 4], [12, 6, 4])], surveyed, site);
    expect(remarksAt(30.5)).toEqual(['columnInRoom 2']);
    // Its wall is 150 mm thick, the first footings reach 0.6 m beyond their axis at 30.4 m.
    expect(remarksAt(31.5)).toEqual(['footingUnderOldWall 1 1']); // axes 1/А and 1/Б
    expect(remarksAt(32)).toEqual([]);
  });

  it('do not take a new machine room for an old building', () => {
    const beside = (changes: Partial<ChamberInput>, site?: Site) => {
      const rooms = [room('К', [0, 20], [12, 6, 4]), room('А', [13.5, 18], [4, 4, 3], changes)];
      return remarks(rooms, surveyed, site).some((one) => one.startsWith('footingUnderOldWall'));
    };
    const building = { ...DEFAULT_SITE_BUILDING, length: 12, width: 12 };
    expect(beside({ existingRoom: true })).toBe(true);
    expect(beside({ existingRoom: true, machineRoom: true })).toBe(false);
    expect(beside({ existingRoom: true, machineRoom: true }, { kind: 'reconstruction', building })).toBe(
      true,
    );
  });
});

describe('doors to the street', () => {
  const row = (width: number, lengths: number[]) =>
    lengths.map((length, i) => {
      const one = room(`К${i + 1}`, [sumOf(lengths.slice(0, i)), 0], [length, 12, 5]);
      Object.assign(one.input.door, { wall: 'wallB', width });
      return one;
    });

  it('lie within bays, and the columns are crossed beside them', () => {
    const { trussAt, crossed, step } = canopy(row(2.5, [8, 8, 8]), surveyed);
    for (const middle of [5.1, 13.1, 21.1]) {
      const bay = trussAt!.findLastIndex((at) => at < middle);
      expect(trussAt![bay]).toBeLessThan(middle - 1.25);
      expect(trussAt![bay + 1]).toBeGreaterThan(middle + 1.25);
      expect(crossed[0]).not.toBe(bay);
    }
    expect(crossed[1]).toBe(3); // no door on that side: in the middle
    expect(step).toBeLessThanOrEqual(6);
    expect(remarks(row(2.5, [8, 8, 8]))).toEqual([]);
  });

  it('are named where one is wider than a bay, and where every bay has one', () => {
    expect(remarks(row(10, [14]))).toEqual(['columnInDoorway 1 3']); // «К1», axis 3/А
    expect(remarks(row(2, [4, 4, 4]))).toEqual(['crossInDoorway 2']); // «К2»
  });
});

it('is the same canopy when the whole plan is turned by a quarter', () => {
  const plan = [
    room('Левая', [0, 0], [30, 9, 4]),
    room('Коридор', [0, 9], [30, 3, 4]),
    room('Правая', [0, 12], [20, 9, 4]),
    room('Склад', [20, 12], [6, 14, 5]),
  ];
  const turned = plan.map(({ name, input: { room: size, door }, place }) => {
    const { x, y } = place as { x: number; y: number };
    const turnedDoor = { door: { ...door, wall: 'wallB' as const } };
    return room(name, [-y - size.width, x], [size.width, size.length, size.height], turnedDoor);
  });
  for (const settings of [{ colRoom: 'Коридор' }, { maxSpanM: 12 }, { ceiling: 'contour' as const }]) {
    const [one, other] = [plan, turned].map((rooms) => {
      const { plan: _, design, ...figures } = canopy(rooms, { ...surveyed, ...settings });
      const hangers = design.hangers.map(({ chamber, at, x1, y1, x2, y2 }) => [
        ...[chamber, at.length, Math.hypot(x2 - x1, y2 - y1).toFixed(6)],
      ]);
      return { ...figures, truss: design.truss, hangers };
    });
    expect(other).toEqual(one);
  }
});

it('is not lifted by the wind when its walls are clad', () => {
  const rooms = [room('К', [0, 0], [12, 6, 4])];
  expect(canopy(rooms, { cladWalls: true }).foundations[0]!.uplift).toBeUndefined();
});
