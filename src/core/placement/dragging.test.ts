import { describe, expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../plan/building.ts';
import { syncLinks } from '../plan/links.ts';
import { applySite } from '../plan/site.ts';
import type { AnyChamber, Chamber, EquipmentInput, PlanPoint } from '../records.ts';
import { workingChambers } from './coolerLoads.ts';
import { dropCondenser, dropCooler, dropDoor, dropUnit, nearestWallPos } from './dragging.ts';
import { planWarehouse } from './units.ts';
import { NO_STEEL } from './warehouse.ts';

/** Two rooms side by side without doors; whatever the test is about is in the second. */
function rooms(equipment: EquipmentInput = {}): Chamber[] {
  const input = { noDoors: true } as const;
  return syncLinks([
    room('а', [0, 0], [12, 6, 4], input),
    room('б', [12, 0], [12, 6, 4], { ...input, equipment }),
  ]);
}

function withMachineRoom(equipment: EquipmentInput = {}): Chamber[] {
  const machine = room('м', [24, 0], [6, 6, 4], { noDoors: true, existingRoom: true, machineRoom: true });
  return syncLinks([...rooms(equipment), machine]);
}

function unitPlan(chambers: readonly AnyChamber[], id = 'б') {
  return planWarehouse(chambers).plans.find(({ chamberId }) => chamberId === id)!;
}

it.each([
  { point: { x: 0, y: 0 }, wall: 'wallA', pos: 0.95 }, // the corner of A and B: the earlier wall
  { point: { x: 12, y: 6 }, wall: 'wallC', pos: 0.95 },
  { point: { x: 3, y: 0.5 }, wall: 'wallB', pos: 0.25 },
  { point: { x: 3, y: 7 }, wall: 'wallD', pos: 0.75 },
  { point: { x: -40, y: 1.5 }, wall: 'wallA', pos: 0.75 },
])('finds $wall at $pos for $point', ({ point, ...expected }) => {
  expect(nearestWallPos({ x: 0, y: 0, length: 12, width: 6 }, point)).toEqual(expected);
});

describe('a unit outside', () => {
  it.each([
    { id: 'а', point: { x: 15, y: -3 }, stored: { chamberId: 'б', wall: 'wallB', pos: 0.25 } },
    { id: 'б', point: { x: 15, y: -4.04 }, stored: { x: 3, y: -4 } },
  ])('let go at $point is stored as $stored', ({ id, point, stored }) => {
    expect(dropUnit(rooms(), id, point)).toMatchObject({
      refrigerant: 'R507A',
      pipeLength: 15,
      outdoorUnit: stored,
      // The coolers of the room would follow the shorter pipe.
      coolers: unitPlan(rooms(), id).coolers.map(({ wall, pos }) => ({ wall, pos })),
    });
  });
});

it('draws a unit to a place at the wall that no column takes', () => {
  const column = { x: 15, y: -1, length: 0, width: 0 };
  const beside = (equipment: EquipmentInput, columns = [column]) =>
    workingChambers(rooms(equipment), undefined, { ...NO_STEEL, beside: columns });
  const droppedAmong = (columns: (typeof column)[]) => dropUnit(beside({}, columns), 'б', { x: 15, y: -3 })!;
  expect(unitPlan(beside(droppedAmong([column]))).remarks).toEqual([]);
  expect(unitPlan(beside(droppedAmong([]))).remarks).toMatchObject([{ code: 'unitAtSteel' }]);
});

it('keeps the other coolers and the unit where they are when a cooler is dragged', () => {
  const before = rooms({ evaporators: 2 });
  const dropped = dropCooler(before, 'б', 1, { x: 13, y: 5.9 })!;
  expect(dropped).toMatchObject({
    coolers: [
      { wall: 'wallC', pos: 0.25 },
      { wall: 'wallD', pos: 0.92 },
    ],
    outdoorUnit: unitPlan(before).outdoor.anchor,
  });
  const after = unitPlan(rooms(dropped));
  expect(after.coolers[0]).toEqual(unitPlan(before).coolers[0]);
  expect(after.outdoor).toEqual(unitPlan(before).outdoor);
  expect(after.auto).toEqual({ coolers: false, outdoor: false });
});

it('moves a ceiling cooler along its row and across it, never out of the room', () => {
  const ceiling = { cooler: { purpose: 'workshop' } } as const;
  const dropped = dropCooler(rooms(ceiling), 'б', 0, { x: 15, y: 20 })!;
  expect(dropped.coolers![0]).toEqual({ wall: 'wallB', pos: 0.25, across: 0.95 });
});

it('stores a unit beside the old building by its distance from the room', () => {
  const building = { ...DEFAULT_SITE_BUILDING, length: 40, width: 20 };
  const hall = [room('к', [10, 8], [12, 6, 4], { noDoors: true, equipment: { evaporators: 1 } })];
  const inHall = applySite(syncLinks(hall), { kind: 'reconstruction', building });
  expect(unitPlan(inHall, 'к').outdoor.anchor).toBeUndefined();
  const { x, y } = unitPlan(inHall, 'к').outdoor;
  const { outdoorUnit } = dropCooler(inHall, 'к', 0, { x: 6, y: 0 })!;
  expect(outdoorUnit).toEqual({ x: expect.closeTo(x, 1), y: expect.closeTo(y, 1) });
});

describe('in the machine room', () => {
  it('takes the unit to the very point, with a note when that lies outside', () => {
    const { outdoorUnit } = dropUnit(withMachineRoom(), 'б', { x: 26.04, y: -1.5 })!;
    expect(outdoorUnit).toEqual({ x: 14, y: -1.5 });
    const plan = unitPlan(withMachineRoom({ outdoorUnit: outdoorUnit! }));
    expect(plan.remarks).toMatchObject([{ code: 'unitOutsideMachineRoom' }]);
  });

  it.each([
    { point: { x: 28, y: -3.4 }, spot: { x: 16, y: -1 } },
    { point: { x: 28, y: -3.6 }, spot: { x: 16, y: -3.6 } },
    { point: { x: 3, y: -1 }, spot: { x: -9, y: -1 } }, // a wall of another room does not attract it
  ])('draws a condenser at $point to the walls of the machine room only', ({ point, spot }) => {
    const dropped = dropCondenser(withMachineRoom(), 'б', point)!;
    expect(dropped.condenserSpot).toEqual(spot);
    const plan = unitPlan(withMachineRoom(dropped));
    expect(plan.machine!.condenser).toMatchObject({ kind: 'free', y: spot.y });
    expect(plan.outdoor).toEqual(unitPlan(withMachineRoom()).outdoor);
  });

  it('leaves the unit to that room, which may move, when a cooler or the condenser is dragged', () => {
    const point = { x: 13, y: 5 };
    expect(dropCooler(withMachineRoom(), 'б', 0, point)).not.toHaveProperty('outdoorUnit');
    expect(dropCondenser(withMachineRoom(), 'б', point)).not.toHaveProperty('outdoorUnit');
  });
});

it('holds a door within its wall', () => {
  const narrow = syncLinks([room('к', [0, 0], [12, 3, 4])]);
  const drop = (point: PlanPoint) => dropDoor(narrow, 'к', 0, point);
  expect(drop({ x: 0, y: 3 })).toMatchObject({ wall: 'wallA', position: 0.34, width: 2 });
  expect(drop({ x: 12, y: 2.9 })).toMatchObject({ wall: 'wallC', position: 0.66 });
  expect(drop({ x: 3, y: 0 })).toMatchObject({ wall: 'wallB', position: 0.25 });
});

it('does nothing for a room, a cooler or a door that is not there', () => {
  expect(dropUnit(rooms(), '?', { x: 0, y: 0 })).toBeUndefined();
  expect(dropCondenser(rooms(), 'б', { x: 0, y: 0 })).toBeUndefined();
  expect(dropCooler(rooms(), 'б', 7, { x: 0, y: 0 })).toBeUndefined();
  expect(dropDoor(rooms(), 'б', 0, { x: 0, y: 0 })).toBeUndefined();
});
