import { describe, expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { brief } from '../../../../tools/testing/remarks.ts';
import { syncLinks } from '../../plan/links.ts';
import { applySite } from '../../plan/site.ts';
import type {
  BuildSettings,
  ChamberInput,
  RoofInput,
  Surface,
  WallId,
  WorkingChamber,
} from '../../records.ts';
import { buildRemarks } from '../buildChecks.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import { designFrame } from './frame.ts';
import { frameGeometry } from './frameGeometry.ts';
import { frameElements } from './frameModel.ts';
import { designFrames, frameSupportDelta } from './frames.ts';
import { panelWeight, roofPanelCapacity } from './roofPurlins.ts';

type Walls = Partial<Record<WallId, Pick<Surface, 'noPanels' | 'bearing'>>>;
const old = { noPanels: true as const };
const build: BuildSettings = { ...DEFAULT_BUILD, enabled: true, frostMt: 10, bearingDepthM: 1.5 };

function chamber(
  size: [length: number, width: number, height: number],
  roof: Partial<RoofInput> & { highM: number },
  walls: Walls = {},
  tRoom = 2,
) {
  const one = room('К', [0, 0], size, {
    tRoom,
    roof: { kind: 'gable', lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1, ...roof },
  });
  for (const surface of one.input.surfaces) Object.assign(surface, walls[surface.id as WallId]);
  return applySite(syncLinks([one]))[0]!;
}

const remarks = (rooms: readonly WorkingChamber[], changes: Partial<BuildSettings> = {}) =>
  buildRemarks(rooms, { ...build, ...changes }).map(brief);

const columnRow = (design: ReturnType<typeof designFrame>) =>
  design.members.find(({ role }) => role === 'Колонны');

it('is sized for a store of 24 × 12 m', () => {
  const design = designFrame(chamber([24, 12, 6], { highM: 7 }), build);
  expect(design).toMatchObject({
    panel: { kgM2: 14, qKgf: 143, allowKgf: 192, twoSpan: true },
    purlinAt: [0, 2, 4, 5.9, 6.1, 8, 10, 12],
    bays: 4,
    columns: 10,
    remarks: [],
    purlin: { name: '[180×70×5' },
    rafter: { kind: 'beam', section: '45Б1' },
    column: { name: '□200×8', embed: 0.6 },
  });
  expect(design.rows.map(({ colH }) => colH)).toEqual([5.38, 5.38]);
  expect(columnRow(design)!.force).toBe('N = 65 кН, M = 56,6 кН·м');
  expect(columnRow(design)!.use).toBeCloseTo(0.81, 2);
});

it('has a gate between its columns', () => {
  const store = chamber([24, 12, 6], { highM: 7 });
  Object.assign(store.input.door, { wall: 'wallB', width: 3 });
  const design = designFrame(store, build);
  expect(design).toMatchObject({ bays: 5, step: 4.8, columns: 12 }); // not 4 of 6 m, with a column in the middle
  // An old wall has no columns.
  const annexe = chamber([24, 12, 6], { highM: 7 }, { wallB: old });
  Object.assign(annexe.input.door, { wall: 'wallB', width: 3 });
  expect(designFrame(annexe, build).bays).toBe(4);
  // A row under the ridge stands before a gate in the middle of the gable.
  expect(remarks([chamber([24, 30, 6], { highM: 8 })])).toContain('columnInDoorway 1'); // axis 1/Б
});

describe('walls of an existing building', () => {
  it('carry the rafters at the eaves', () => {
    const design = designFrame(chamber([24, 12, 6], { highM: 7 }, { wallB: old }), build);
    expect(design).toMatchObject({ columns: 5, supports: { rafter: 5, purlin: 0 } });
    expect(design.remarks.map(brief)).toEqual(['frameOnOldWalls']);
    expect(columnRow(design)).toMatchObject({ section: '□200×8', force: 'N = 65 кН, M = 71,0 кН·м' });
  });

  it('carry the purlins at the gables, where no frame is needed', () => {
    const design = designFrame(chamber([24, 12, 6], { highM: 7 }, { wallA: old }), build);
    expect(design.frames.map(({ kept }) => kept)).toEqual([false, true, true, true, true]);
    expect(design).toMatchObject({ columns: 8, supports: { rafter: 0, purlin: 8 } });
  });

  it('save columns and footings, unless the user rules them out', () => {
    const one = chamber([30, 10, 5], { highM: 6 }, { wallD: old, wallC: { ...old, bearing: false } });
    expect(designFrame(one, build)).toMatchObject({ columns: 6, supports: { rafter: 6 }, steelKg: 8072 });
    expect(frameSupportDelta(one, build)).toEqual({
      columns: 6,
      foundations: 6,
      steelKg: 952,
      concreteM3: 8.34, // 12 of 1.5 × 1.5 m in place of 6 of 1.7 × 1.7 m
      supports: 6,
    });
    expect(frameSupportDelta(chamber([30, 10, 5], { highM: 6 }), build)).toBeUndefined();
  });

  it('do so whichever way the room lies', () => {
    const figures = (size: [number, number, number], lowWall: WallId, walls: Walls) => {
      const design = designFrame(chamber(size, { highM: 7, lowWall }, walls), build);
      const { members, foundations, loads, purlinAt, supports, remarks } = design;
      const kept = design.frames.map((frame) => frame.kept);
      const colH = design.rows.map((row) => row.colH);
      return { members, foundations, loads, purlinAt, supports, remarks, kept, colH };
    };
    expect(figures([12, 24, 6], 'wallA', { wallA: old, wallD: old })).toEqual(
      figures([24, 12, 6], 'wallB', { wallB: old, wallC: old }),
    );
  });

  it('on both sides leave no columns', () => {
    const design = designFrame(chamber([24, 12, 6], { highM: 7 }, { wallB: old, wallD: old }, -20), build);
    expect(design).toMatchObject({ columns: 0, foundations: [] });
    expect(columnRow(design)).toBeUndefined();
    expect(design.remarks.map(brief)).toEqual(['frameOnOldWalls', 'frameOnOldWalls']);
  });
});

it.each([
  { what: 'gable over 30 m', size: [20, 30, 6], roof: { highM: 7 }, spans: 2, kind: 'truss' },
  { what: 'gable over 50 m', size: [20, 50, 6], roof: { highM: 7 }, spans: 4, kind: 'truss' },
  { what: 'shed over 50 m', size: [20, 50, 6], roof: { kind: 'shed', highM: 9 }, spans: 3, kind: 'truss' },
  { what: 'shed over 12 m', size: [20, 12, 6], roof: { kind: 'shed', highM: 7 }, spans: 1, kind: 'beam' },
] as const)('a $what has $spans spans of $kind', ({ size: [length, width, height], roof, spans, kind }) => {
  const design = designFrame(chamber([length, width, height], roof), build);
  expect([design.spans, design.rafter.kind]).toEqual([spans, kind]);
});

it('lays purlins from the low wall up', () => {
  const shed = { kind: 'shed', highM: 7, lowWall: 'wallD' } as const;
  const { purlinAt, rows } = designFrame(chamber([24, 7, 6], shed), build);
  expect(purlinAt).toEqual([0, 2.33, 4.67, 7]);
  expect(rows.map(({ wall, h }) => [wall, h])).toEqual([
    ['wallB', 7],
    ['wallD', 6],
  ]);
  const trusses = designFrame(chamber([30, 16, 6], { highM: 7.5 }), build);
  expect(trusses.purlinAt).toEqual([0, 2, 4, 6, 7.9, 8.1, 10, 12, 14, 16]);
  expect([trusses.rafter.kind, trusses.steelKg]).toEqual(['truss', 12_552]);
});

interface Doubt {
  what: string;
  said: string;
  settings?: Partial<BuildSettings>;
  tRoom?: number;
  width?: number;
  height?: number;
}

it.each<Doubt>([
  {
    what: 'a panel too thin for the snow',
    settings: { sgKPa: 4 },
    width: 8,
    said: 'roofPanelTooWeak 100 571 1,5 409',
  },
  {
    what: 'a rafter at the end of its catalogue',
    settings: { sgKPa: 2.7 },
    said: 'steelAtLimit 60 1 12,0',
  },
  {
    what: 'purlins over 12 m',
    settings: { stepM: 12 },
    said: 'steelAtLimit 300 100 8 12,0',
  },
  {
    what: 'columns in a freezer',
    tRoom: -20,
    said: 'columnThroughColdFloor 20,0',
  },
  {
    what: 'high walls',
    height: 7,
    said: 'wallGirts 6,5 7,0',
  },
])('names $what', ({ settings = {}, tRoom = 0, width = 12, height = 6, said }) => {
  const one = chamber([24, width, height], { highM: height + 1 }, {}, tRoom);
  expect(designFrame(one, { ...build, ...settings }).remarks.map(brief)).toEqual([said]);
});

it('names a truss whose chord is the heaviest one', () => {
  const hall = chamber([27, 30, 6], { highM: 7 });
  const { remarks } = designFrame(hall, { ...build, maxSpanM: 30, stepM: 9, sgKPa: 2.8 });
  expect(remarks.map(brief)).toEqual(['wideRafters 30,0 12 0,6', 'steelAtLimit']);
});

it('knows what roof panels weigh and carry', () => {
  expect([panelWeight('PIR', 100), panelWeight('Минвата', 100), panelWeight('EPS', 200)]).toEqual([
    14, 21.5, 13,
  ]);
  expect([60, 80, 110, 250].map((mm) => roofPanelCapacity(mm, 3, true))).toEqual([118.5, 158, 209.5, 340]);
  expect([1, 2.25, 3.6].map((span) => roofPanelCapacity(100, span, false))).toEqual([578, 381.5, 0]);
});

it('names the rooms once there are several', () => {
  const roof = { kind: 'gable', highM: 6, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  const rooms = applySite(
    syncLinks([
      room('Север', [0, 0], [12, 8, 5], { roof, tRoom: -18 }),
      room('Юг', [0, 20], [12, 8, 5], { roof }),
      room('Двор', [40, 0], [12, 8, 5]),
    ]),
  );
  expect(designFrames(rooms, build).items[0]!.spec).toMatch(/^Север: ригели .*; Юг: ригели /);
  const ofNorth = buildRemarks(rooms, DEFAULT_BUILD).filter(({ text }) => text.startsWith('Север: '));
  expect(ofNorth.map(brief)).toEqual(['columnThroughColdFloor 18,0']); // the ground is one for all
});

describe('as a model', () => {
  const one = chamber([24, 12, 6], { highM: 7, lowWall: 'wallA' }, { wallA: old, wallB: old });
  const design = designFrame(one, build);

  it('turns with its ridge', () => {
    // Water runs to walls A and C: rafters lie along x, frames follow one another along y.
    const geometry = frameGeometry(design, one);
    expect(geometry).toMatchObject({ axis: 'x', S: 24, F: 12, sWalls: ['wallA', 'wallC'] });
    expect([geometry.overhang('wallA'), geometry.overhang('wallC'), geometry.overhang('wallD')]).toEqual([
      ...[0, 0.25, 0.1],
    ]);
    // The frame at wall B is left out, wall A carries the others: columns stand at wall C, half a column inside.
    const { h } = design.column;
    expect(geometry.columns.map(({ x, y, frame, row, mark }) => [x, y, frame, row, mark])).toEqual([
      [24 - h / 2000, 6, 1, 1, 'ФК1'],
      [24 - h / 2000, 12 - h / 2000, 2, 1, 'ФК1'],
    ]);
    expect(geometry.supports.filter(({ kind }) => kind === 'rafter')).toMatchObject([
      { x: 0, y: 6, wall: 'wallA' },
      { x: 0, y: 12, wall: 'wallA' },
    ]);
  });

  it('has every piece once', () => {
    const elements = frameElements(design, one);
    const count = (title: string) => elements.filter((element) => element.title.startsWith(title)).length;
    expect(
      ['Ось', 'ФК1', 'Колонна', 'Ригель', 'Прогон', 'Опорный столик ОС1', 'Стена', 'Скат', 'Пол'].map(count),
    ).toEqual([5, 4, 2, 74, design.purlinAt.length, 2, 4, 2, 1]); // 37 bars in each of two trusses
    expect(count('Опорный столик ОС2')).toBe(design.purlinAt.length);
    for (const element of elements) {
      if (element.kind === 'box') {
        for (const i of [0, 1, 2] as const) expect(element.min[i]).toBeLessThan(element.max[i]);
      }
    }
  });
});

// A row of columns under the ridge, a frame every 6 m: one stands at 6 × 15 m, another at 6 × 0.1 m.
it.each([
  { what: 'around a column', at: [4, 13], said: ['columnInRoom 1'] },
  { what: 'with a column at its wall', at: [5.8, 13], said: [] },
  { what: 'at a wall of the hall', at: [4, 0], said: [] },
] as const)('looks at a box $what', ({ at: [x, y], said }) => {
  const roof = { kind: 'gable', highM: 9, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  const rooms = [room('Склад', [0, 0], [18, 30, 6], { roof }), room('Бокс', [x, y], [4, 4, 3])];
  const found = remarks(applySite(syncLinks(rooms)));
  expect(found.filter((one) => one.startsWith('columnInRoom'))).toEqual(said);
});

it('names the footings of a frame that lie over those of another one, or of a canopy', () => {
  const roof = { kind: 'gable', highM: 6, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  const remarksAt = (y: number, changes: Partial<ChamberInput>) => {
    const rooms = [room('Север', [0, 0], [12, 8, 5], { roof }), room('Юг', [0, y], [12, 8, 5], changes)];
    return remarks(applySite(syncLinks(rooms)));
  };
  expect(remarksAt(8, { roof })).toContain('footingsMeet');
  expect(remarksAt(10, { roof })).not.toContain('footingsMeet');
  // The axis of the canopy's columns runs 1.1 m before the room.
  expect(remarksAt(9.5, {})).toContain('footingsMeet');
  expect(remarksAt(11, {})).not.toContain('footingsMeet');
});

it('names snow and water that gather between a roof and a room beside it', () => {
  const shed = (highWall: WallId): RoofInput => {
    const lowWall = highWall === 'wallA' ? 'wallC' : 'wallA';
    return { kind: 'shed', highM: 6, lowWall, eaveM: 0.25, vergeM: 0.1 };
  };
  const beside = (roof: RoofInput, height: number, changes: Partial<ChamberInput> = {}) => {
    const rooms = [room('А', [0, 0], [12, 9, 4], { roof }), room('Б', [12, 0], [9, 9, height], changes)];
    const codes = buildRemarks(applySite(syncLinks(rooms)), build).map(({ code }) => code);
    return codes.filter((code) => code === 'roofToRoom' || code === 'snowAtRoom');
  };
  expect(beside(shed('wallA'), 9)).toEqual(['roofToRoom', 'snowAtRoom']);
  expect(beside(shed('wallA'), 3.5)).toEqual([]);
  expect(beside(shed('wallC'), 9)).toEqual(['snowAtRoom']);
  expect(beside(shed('wallC'), 6)).toEqual([]);
  // Two roofs that slope towards each other.
  expect(beside(shed('wallA'), 4, { roof: shed('wallC') })).toEqual(['roofToRoom', 'roofToRoom']);
});
