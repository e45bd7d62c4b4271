import { expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { brief } from '../../../tools/testing/remarks.ts';
import { DEFAULT_SITE_BUILDING } from '../plan/building.ts';
import { syncLinks } from '../plan/links.ts';
import { applySite } from '../plan/site.ts';
import type {
  AnyChamber,
  Chamber,
  ChamberInput,
  EquipmentInput,
  Site,
  Steel,
  SurfaceId,
} from '../records.ts';
import { WALLS } from '../room/surfaces.ts';
import { workingChambers } from './coolerLoads.ts';
import { resolveEquipment } from './resolvedEquipment.ts';
import { planWarehouse, type UnitPlan } from './units.ts';
import { NO_STEEL } from './warehouse.ts';

type Size = [number, number, number];

/** A room without doors. */
function chamber(
  name: string,
  at: [number, number],
  size: Size,
  equipment: EquipmentInput = {},
  changes: Partial<ChamberInput> = {},
): Chamber {
  return room(name, at, size, { noDoors: true, equipment, ...changes });
}

function machineRoom(at: [number, number], size: Size): Chamber {
  return chamber('агрегатная', at, size, {}, { existingRoom: true, machineRoom: true });
}

/** The rooms with only these walls facing the street, written "room.wallB". */
function withStreet(chambers: Chamber[], ...outer: `${string}.${SurfaceId}`[]): Chamber[] {
  return syncLinks(chambers).map((one) => ({
    ...one,
    input: {
      ...one.input,
      surfaces: one.input.surfaces.map((surface) => ({
        ...surface,
        adjacency: outer.includes(`${one.id}.${surface.id}`) ? 'outdoor' : 'corridor',
      })),
    },
  }));
}

function plansOf(chambers: readonly AnyChamber[]): readonly UnitPlan[] {
  return planWarehouse(chambers).plans;
}

/** Remarks by code and figures. */
const said = ({ remarks }: UnitPlan) => remarks.map(brief);
const near = (value: number) => expect.closeTo(value, 9);
const at = (x: number, y: number) => expect.objectContaining({ x: near(x), y: near(y) });
const atWall = (x: number, y: number, pos: number) =>
  expect.objectContaining({ kind: 'wall', x: near(x), y: near(y), anchor: expect.objectContaining({ pos }) });

it('plans no rooms', () => {
  expect(planWarehouse([])).toEqual({ places: [], plans: [] });
});

it('moves a cooler off the door, and the unit with it', () => {
  const [plan] = plansOf(syncLinks([room('к', [0, 0], [12, 6, 4])]));
  expect(plan).toMatchObject({
    coolers: [at(0.5, 5)],
    outdoor: atWall(-1, 5, 0.17),
    routeM: 6.5,
    throwM: 12,
  });
});

it('blows along a blast freezer, wherever its door is', () => {
  const equipment = { cooler: { purpose: 'blastFreeze' } } as const;
  const throws = WALLS.flatMap((wall) =>
    (
      [
        [6, 3, 3],
        [3, 6, 3],
      ] satisfies Size[]
    ).map((size) => {
      const freezer = room('к', [0, 0], size, { equipment });
      freezer.input.door.wall = wall;
      return plansOf(syncLinks([freezer]))[0]!.throwM;
    }),
  );
  expect(new Set(throws)).toEqual(new Set([6]));
});

it('lays one pipe along the wall of several coolers, whichever way the room lies', () => {
  const branchesOf = (size: Size) => plansOf(syncLinks([chamber('к', [0, 0], size)]))[0]!;
  // Three coolers 6 m apart at each end: 17.75 m from the middle to both, and 12 m along them.
  expect(branchesOf([18, 36.5, 6])).toMatchObject({ branchM: 59.5 });
  expect(branchesOf([36.5, 18, 6])).toMatchObject({ branchM: 59.5 });
  for (let length = 6; length < 60; length += 4.5) {
    const { pipeM, routeM } = branchesOf([length, 19, 6]);
    expect(branchesOf([19, length, 6]), `${length} m`).toMatchObject({ pipeM, routeM });
  }
});

it('keeps two units apart on the only outer wall', () => {
  const rooms = [chamber('а', [0, 0], [12, 6, 4]), chamber('б', [0, 6], [12, 6, 4])];
  expect(plansOf(withStreet(rooms, 'а.wallB'))).toMatchObject([
    { outdoor: at(0.5, -1), routeM: 9, remarks: [] },
    { outdoor: atWall(9.72, -1, 0.81), routeM: 16.8, remarks: [] },
  ]);
});

it('plans around what was placed by hand, and runs pipes side by side', () => {
  const coolers = [{ wall: 'wallD', pos: 0.5 }] as const;
  const rooms = [
    chamber('а', [0, 0], [12, 6, 4], { coolers: [...coolers] }),
    chamber('б', [0, 6], [12, 6, 4], { coolers: [...coolers], outdoorUnit: { x: 6, y: -9 } }),
  ];
  const [first, second] = plansOf(withStreet(rooms, 'а.wallB'));
  expect(second).toMatchObject({
    outdoor: { kind: 'free' },
    routeM: 20.5,
    auto: { coolers: false, outdoor: false },
  });
  expect(first).toMatchObject({ outdoor: at(6, -1), routeM: 11.5, auto: { coolers: false, outdoor: true } });
  expect(first!.route[0]).toEqual([at(6, -1), at(6.4, -1), at(6.4, 5.5), at(6, 5.5)]);
});

it('blows from both ends of a long room, and stretches the pipes to a length set by hand', () => {
  const rooms = syncLinks([chamber('к', [0, 0], [30, 10, 6], { pipeAuto: false, pipeLength: 45 })]);
  const [plan] = plansOf(rooms);
  expect(plan!.coolers.map(({ wall }) => wall)).toEqual(['wallA', 'wallA', 'wallC', 'wallC']);
  expect(plan).toMatchObject({ throwM: 15, routeM: 30, pipeM: 52, branchM: 39 });
  expect(resolveEquipment(rooms, 'к')).toMatchObject({
    refrigerant: 'R507A',
    evaporators: 4,
    planThrowM: 15,
    unitPlace: 'outdoor',
    pipeLength: 45,
    pipeTotalM: 78,
    pipeBranchM: 58.5,
  });
});

it.each([
  { model: 'BSF-350/135B7', reach: 25.3, far: undefined },
  { model: 'SBE-66-250L', reach: 17, far: 'throwTooLong 24 20' },
])('lets $model blow over 24 m if it reaches $reach m', ({ model, far }) => {
  const tooLong = (limit: { throwM?: number }) => {
    const coolers = [{ wall: 'wallA' as const, pos: 0.5 }];
    const equipment = { cooler: { catalogModel: model }, coolers, ...limit };
    const [plan] = plansOf(syncLinks([chamber('к', [0, 0], [24, 6, 6], equipment)]));
    return said(plan!).filter((one) => one.startsWith('throwTooLong'));
  };
  expect(tooLong({})).toEqual(far ? [far] : []);
  expect(tooLong({ throwM: 20 })).toHaveLength(1);
});

it.each([
  { what: 'as many as the room needs', size: [18, 30, 6], rows: { 4.5: 5, 13.5: 5 }, throwM: 4.5 },
  { what: 'five', size: [18, 30, 6], evaporators: 5, rows: { 4.5: 3, 13.5: 2 }, throwM: 4.5 },
  // Three full rows reach just as far as they may; of four coolers none is left for the third row.
  { what: 'just enough', size: [48, 48, 6], rows: { 8: 8, 24: 8, 40: 8 }, throwM: 8 },
  {
    what: 'four where three rows are needed',
    size: [48, 48, 6],
    evaporators: 4,
    rows: { 8: 2, 24: 2 },
    throwM: 24,
    note: 'throwTooLong 24 8',
  },
] as { what: string; size: Size; evaporators?: number; rows: object; throwM: number; note?: string }[])(
  'hangs coolers in rows under the ceiling: $what',
  ({ size, evaporators, rows, throwM, note }) => {
    const equipment = { cooler: { purpose: 'dispatch' }, ...(evaporators && { evaporators }) } as const;
    const [plan] = plansOf(syncLinks([chamber('к', [0, 0], size, equipment)]));
    const across = plan!.coolers.map(({ x, y, wall }) => (wall === 'wallA' ? x : y));
    const counted = Object.fromEntries(
      Object.keys(rows).map((row) => [
        row,
        across.filter((value) => Math.abs(value - Number(row)) < 1e-9).length,
      ]),
    );
    expect(counted).toEqual(rows);
    expect(plan!.throwM).toBeCloseTo(throwM, 9);
    expect(said(plan!).filter((one) => one.startsWith('throwTooLong'))).toEqual(note ? [note] : []);
  },
);

it.each([
  // BS-350/70A10 is 2.82 m long.
  { evaporators: 3, model: 'BS-350/70A10' },
  { evaporators: 4, model: 'BS-350/70A10', note: 'coolersMeet 350 70 10 2,82 2,25' },
  { evaporators: 5 },
  { evaporators: 6, note: 'coolersMeet 1,6 1,5' },
])('says that $evaporators coolers on 9 m reach into each other: $note', ({ evaporators, model, note }) => {
  const cooler = model ? { catalogModel: model } : {};
  const [plan] = plansOf(syncLinks([chamber('к', [0, 0], [12, 9, 4], { evaporators, cooler })]));
  expect(said(plan!)).toEqual(note ? [note] : []);
});

it('fills a small machine room and says when it is full', () => {
  const rooms = [0, 12, 24].map((x) => chamber(`к${x}`, [x, 0], [12, 6, 4]));
  const small = { code: 'machineRoomFull', level: 'warn' };
  expect(plansOf(syncLinks([...rooms, machineRoom([12, 6], [3, 2.4, 3])]))).toMatchObject([
    { outdoor: at(12.8, 6.8), remarks: [], machine: { condenser: at(11, 6.8), routeM: 3.8 } },
    { outdoor: at(13.5, 7.2), remarks: [small] },
    { outdoor: at(13.5, 7.2), remarks: [small] },
  ]);
});

it('puts condensers onto the roof once the walls of the machine room are full', () => {
  const rooms = [0, 12, 24, 36].flatMap((x) => [
    chamber(`н${x}`, [x, 0], [12, 6, 4]),
    chamber(`в${x}`, [x, 6], [12, 6, 4]),
  ]);
  const all = [...rooms, machineRoom([48, 0], [6, 4, 3])];
  const plans = plansOf(syncLinks(all));
  expect(plans.map(({ machine }) => machine!.condenser.kind)).toEqual([
    ...Array(6).fill('wall'),
    'roof',
    'roof',
  ]);
  expect(plans[7]!.machine!.routeM).toBe(4);
  // It says why: no place at the walls, or no wall to the street.
  const reason = ({ remarks }: UnitPlan) => remarks.find(({ code }) => code === 'unitOnRoof')!.text;
  expect(reason(plans[7]!)).not.toBe(reason(plansOf(withStreet(all))[0]!));
});

it('uses the roof where no wall faces the street', () => {
  const planWith = (equipment: EquipmentInput) =>
    plansOf(withStreet([chamber('к', [0, 0], [12, 12, 4], equipment)]))[0]!;
  const plan = planWith({});
  // From the middle of two coolers 6 m apart, and 2.5 m up.
  expect(plan).toMatchObject({
    outdoor: { kind: 'roof', x: 0.5, y: 6 },
    routeM: 5.5,
    pipeM: 8.5,
    branchM: 6,
  });
  expect(plan.route).toHaveLength(2);
  expect(plan.remarks).toMatchObject([{ code: 'unitOnRoof', level: 'info' }]);
  expect(planWith({ outdoorUnit: 'roof' })).toMatchObject({ outdoor: plan.outdoor, remarks: [] });
});

it('names a unit on a room under the canopy or in a hall, where it warms its own air', () => {
  const rooms = syncLinks([chamber('к', [0, 0], [12, 12, 4], { outdoorUnit: 'roof' })]);
  const saidWith = (site?: Site, steel: Partial<Steel> = {}) =>
    said(plansOf(workingChambers(rooms, site, { ...NO_STEEL, ...steel }))[0]!);
  expect(saidWith()).toEqual([]);
  expect(saidWith(undefined, { covered: [{ x: 0, y: 0, length: 12, width: 12 }] })).toEqual(['unitOnRoof']);
  expect(saidWith({ kind: 'reconstruction', building: DEFAULT_SITE_BUILDING })).toEqual(['unitOnRoof']);
});

it('puts no unit before a door or into a wall that meets its own', () => {
  // The unit belongs in the middle of wall A, before the gate, or at the end of the neighbour's wall B.
  const gate = room('к', [0, 0], [12, 9, 4]);
  expect(plansOf(withStreet([gate], 'к.wallA'))[0]!.outdoor).toEqual(atWall(-1, 2.7, 0.7));
  const corner = [chamber('а', [0, 0], [12, 6, 4]), chamber('б', [12, -6], [12, 6, 4])];
  expect(plansOf(withStreet(corner, 'а.wallB'))[1]!.outdoor).toEqual(atWall(10.2, -1, 0.85));
});

it.each([
  { where: 'inside a room', outdoorUnit: { x: 3, y: 3 }, spot: [15, 3], note: 'unitInRoom' },
  { where: 'at another unit', outdoorUnit: { x: -6, y: -1 }, spot: [6, -1], note: 'unitAtUnit' },
  { where: 'far away', outdoorUnit: { x: 3, y: -30 }, spot: [15, -30], note: 'pipesLong 41,5 30' },
  {
    where: 'at a wall of a room that is gone',
    outdoorUnit: { chamberId: '?', wall: 'wallB', pos: 0.5 },
    spot: [18, -1],
  },
] as const)(
  'leaves a unit where the engineer put it: $where',
  ({ outdoorUnit, spot: [x, y], ...expected }) => {
    const first = chamber('а', [0, 0], [12, 6, 4], {
      outdoorUnit: { chamberId: 'а', wall: 'wallB', pos: 0.5 },
    });
    const plan = plansOf(syncLinks([first, chamber('б', [12, 0], [12, 6, 4], { outdoorUnit })]))[1]!;
    expect(plan.outdoor).toEqual(at(x, y));
    expect(said(plan)).toEqual('note' in expected ? [expected.note] : []);
  },
);

it('lays the pipes from the machine room over rooms, not through the open air', () => {
  const long = chamber('а', [0, 0], [30, 6, 4], { coolers: [{ wall: 'wallC', pos: 0.5 }] });
  const [plan] = plansOf(syncLinks([long, machineRoom([0, 6], [6, 6, 3])]));
  expect(plan!.route[0]).toEqual([at(4.4, 6.8), at(4.4, 3), at(29.5, 3)]);
});

it('hangs coolers clear of doors, walls, each other and a box, or says so', () => {
  const ceiling = { cooler: { purpose: 'dispatch' } } as const;
  // Two coolers, 5 and 15 m along; the box takes 3 to 7 m, and the next free place lies towards the start.
  const hall = [
    chamber('а', [0, 0], [20, 12, 6], { ...ceiling, evaporators: 2 }),
    room('б', [3, 4], [4, 4, 3]),
  ];
  const [over] = plansOf(syncLinks(hall));
  expect(over!.coolers.map(({ x }) => x)).toEqual([near(2), 15]);
  // The door is in the middle of wall A.
  const clashesAt = (pos: number) => {
    const byHand = room('к', [0, 0], [12, 6, 3], { equipment: { coolers: [{ wall: 'wallA', pos }] } });
    return said(plansOf(syncLinks([byHand]))[0]!);
  };
  expect(clashesAt(0.6)).toEqual(['coolerOverDoor 1']);
  expect(clashesAt(0.95)).toEqual(['coolerInWall 1']);
  expect(clashesAt(0.85)).toEqual([]);
  // Across the room, too.
  const acrossAt = (across: number) => {
    const coolers = [{ wall: 'wallB' as const, pos: 0.5, across }];
    const byHand = room('к', [0, 0], [12, 8, 5], { equipment: { cooler: { purpose: 'dispatch' }, coolers } });
    return said(plansOf(syncLinks([byHand]))[0]!);
  };
  expect(acrossAt(0.02)).toEqual(['coolerInWall 1']);
  expect(acrossAt(0.1)).toEqual([]);
});

it('counts the height over a door from the trusses on which the coolers hang', () => {
  const roof = { kind: 'gable', highM: 6.5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  const equipment = { coolers: [{ wall: 'wallA' as const, pos: 0.55 }], throwM: 24 };
  const hall = syncLinks([room('к', [0, 0], [24, 18, 4.5], { roof, equipment })]); // its door is 2.5 m high
  const clashesUnder = (z: number) =>
    said(
      plansOf(workingChambers(hall, undefined, { ...NO_STEEL, over: { к: [{ from: 0, to: 18, z }] } }))[0]!,
    );
  expect(clashesUnder(4.3)).toEqual([]);
  expect(clashesUnder(3.7)).toEqual(['coolerOverDoor 1']);
});

it('gives a unit a new place where a room was drawn at its wall, and a condenser the roof', () => {
  const outdoorUnit = { chamberId: 'а', wall: 'wallB', pos: 0.5 } as const;
  const rooms = [chamber('а', [0, 0], [12, 6, 4], { outdoorUnit }), room('б', [3, -6.5], [12, 6, 4])];
  const [moved] = plansOf(syncLinks(rooms));
  expect(moved).toMatchObject({
    outdoor: { anchor: { wall: 'wallA' } },
    auto: { outdoor: true },
    remarks: [],
  });
  // The only free wall of the machine room has a room half a metre before it.
  const beside = [machineRoom([12, 0], [6, 6, 3]), room('г', [18.5, 0], [6, 6, 4])];
  const around = [room('в', [12, 6], [6, 6, 4]), room('д', [12, -6], [6, 6, 4])];
  const [remote] = plansOf(syncLinks([chamber('а', [0, 0], [12, 6, 4]), ...beside, ...around]));
  expect(remote!.machine!.condenser.kind).toBe('roof');
});

it('takes a unit out of an old building through its nearest wall', () => {
  const building = { ...DEFAULT_SITE_BUILDING, length: 40, width: 20 };
  const rooms = syncLinks([chamber('к', [10, 8], [12, 6, 4], { coolers: [{ wall: 'wallB', pos: 0.5 }] })]);
  const [plan] = plansOf(applySite(rooms, { kind: 'reconstruction', building }));
  // Counted from the room's corner; the wall is 0.15 m thick.
  expect(plan!.outdoor).toEqual({ kind: 'wall', x: near(6), y: near(-9.15) });
});
