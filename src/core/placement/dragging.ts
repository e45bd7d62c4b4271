// Equipment and doors that the engineer drags on the plan: the point where he lets go, as the record that the
// next plan reads. What he did not touch stays where it is.
import type { ChamberRect } from '../plan/places.ts';
import { cornerDistance, type PlanRect } from '../plan/rects.ts';
import type {
  AnyChamber,
  CoolerPlace,
  Door,
  EquipmentInput,
  PlanPoint,
  WallAnchor,
  WallId,
} from '../records.ts';
import { depthOf } from '../refrigeration/coolerLayouts.ts';
import { type EquipmentPatch, editEquipment } from '../refrigeration/equipment.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { WALLS } from '../room/surfaces.ts';
import { roundTo } from '../text/numbers.ts';
import { buildingCandidates, canStand, nearest, outdoorCandidates, unitOffset } from './unitSpots.ts';
import { planWarehouse, type UnitPlan } from './units.ts';
import { alongRun, clampAlong, keepDoorOnWall, pointBeside, wallSeg } from './wallRuns.ts';
import { type Warehouse, warehouseOf } from './warehouse.ts';

/** A unit or a condenser let go this near to a place beside a wall takes that place, m. */
const DROP_SNAP_M = 2.5;

/** The equipment of a room after one of its coolers was dragged; from then on all of them stay in place. */
export function dropCooler(
  chambers: readonly AnyChamber[],
  id: string,
  index: number,
  point: PlanPoint,
): EquipmentInput | undefined {
  return editPlanned(chambers, id, ({ rect, plan, kept }) => {
    const cooler = plan.coolers[index];
    if (!cooler) return undefined;
    const isOnCeiling = cooler.mount === 'ceiling';
    const coolers = coolersToPositions(plan);
    coolers[index] = isOnCeiling ? ceilingCoolerAt(rect, cooler.wall, point) : nearestWallPos(rect, point);
    return { ...kept, coolers };
  });
}

/** The equipment of a room after its condensing unit was dragged. */
export function dropUnit(
  chambers: readonly AnyChamber[],
  id: string,
  point: PlanPoint,
): EquipmentInput | undefined {
  return editPlanned(chambers, id, ({ rect, plan, kept, offset }) => ({
    outdoorUnit: plan.machine
      ? offsetIn(rect, point)
      : unitDropAnchor(warehouseOf(chambers), point, offset, rect),
    coolers: kept.coolers,
  }));
}

/** The equipment of a room after its remote condenser was dragged; nothing where the unit stands outside. */
export function dropCondenser(
  chambers: readonly AnyChamber[],
  id: string,
  point: PlanPoint,
): EquipmentInput | undefined {
  return editPlanned(chambers, id, ({ rect, plan, kept, offset }) =>
    plan.machine
      ? { ...kept, condenserSpot: condenserDropSpot(warehouseOf(chambers), point, offset, rect) }
      : undefined,
  );
}

/** A door of a room after it was dragged, by its number among the room's own doors. */
export function dropDoor(
  chambers: readonly AnyChamber[],
  id: string,
  index: number,
  point: PlanPoint,
): Door | undefined {
  const rect = planWarehouse(chambers).places.find((place) => place.id === id);
  const chamber = chambers.find((one) => one.id === id);
  const door = chamber && doorsOf(chamber.input)[index];
  if (!rect || !door) return undefined;
  const { wall, pos } = nearestWallPos(rect, point);
  const position = keepDoorOnWall(pos, door.width, wallSeg(rect, wall).len);
  return { ...door, wall, position: roundTo(position, 0.01) };
}

interface Planned {
  rect: ChamberRect;
  plan: UnitPlan;
  /**
   * What holds the rest in place: as stored, else where the plan has it. In a machine room nothing holds a unit but that
   * room, which may move.
   */
  kept: Pick<EquipmentInput, 'coolers' | 'outdoorUnit'>;
  /** Distance from the walls to the unit or the condenser. */
  offset: number;
}

function editPlanned(
  chambers: readonly AnyChamber[],
  id: string,
  patchFor: (planned: Planned) => EquipmentPatch | undefined,
): EquipmentInput | undefined {
  const { places, plans } = planWarehouse(chambers);
  const rect = places.find((place) => place.id === id);
  const plan = plans.find(({ chamberId }) => chamberId === id);
  if (!rect || !plan) return undefined;
  const stored = chambers.find((chamber) => chamber.id === id)?.input.equipment ?? {};
  const outdoorUnit = stored.outdoorUnit ?? (plan.machine ? undefined : outdoorUnitSpot(plan, rect));
  const kept = {
    coolers: stored.coolers?.length ? stored.coolers : coolersToPositions(plan),
    ...(outdoorUnit && { outdoorUnit }),
  };
  const patch = patchFor({ rect, plan, kept, offset: unitOffset(stored) });
  return patch && editEquipment(stored, patch);
}

/** The coolers of a plan as the equipment record holds them. */
export function coolersToPositions({ coolers }: Pick<UnitPlan, 'coolers'>): CoolerPlace[] {
  return coolers.map(({ wall, pos, across }) => ({
    wall,
    pos: roundTo(pos, 0.01),
    ...(across !== undefined && { across: roundTo(across, 0.01) }),
  }));
}

/** The unit of a plan as the equipment record holds it. */
export function outdoorUnitSpot({ outdoor }: UnitPlan, rect: PlanRect): 'roof' | WallAnchor | PlanPoint {
  if (outdoor.kind === 'roof') return 'roof';
  return outdoor.anchor ?? offsetIn(rect, outdoor);
}

/** The wall nearest to a point, of equally near ones the first, and where along it. */
export function nearestWallPos(rect: PlanRect, point: PlanPoint): { wall: WallId; pos: number } {
  const feet = WALLS.map((wall) => {
    const run = wallSeg(rect, wall);
    const along = clampAlong(run, alongRun(run, point));
    return { ...pointBeside(run, along, 0), wall, pos: shareOf(along, run.len) };
  });
  const { wall, pos } = nearest(feet, point, cornerDistance)!;
  return { wall, pos };
}

/** A ceiling cooler keeps the wall from which its row is measured. */
function ceilingCoolerAt(rect: PlanRect, wall: WallId, point: PlanPoint): Required<CoolerPlace> {
  const run = wallSeg(rect, wall);
  const inside = (run.a.x - point.x) * run.out.x + (run.a.y - point.y) * run.out.y;
  return {
    wall,
    pos: shareOf(alongRun(run, point), run.len),
    across: shareOf(inside, depthOf(wall, rect)),
  };
}

/** A pointer never puts anything into the corner of a room. */
function shareOf(metres: number, length: number): number {
  return roundTo(Math.min(0.95, Math.max(0.05, metres / length)), 0.01);
}

/** Where a unit that is let go stands: beside the outer wall of any room where one can, else just there. */
function unitDropAnchor(
  { outerWalls, building, built, obstacles }: Warehouse,
  point: PlanPoint,
  offset: number,
  rect: PlanRect,
): WallAnchor | PlanPoint {
  const spots = outdoorCandidates(outerWalls, building, point, offset);
  const spot = snapped(
    spots.filter((one) => canStand(one, offset, { built, obstacles })),
    point,
  );
  return spot?.anchor ?? offsetIn(rect, point);
}

/**
 * Where a condenser that is let go stands: beside a wall of the machine room or of the old building, else just there.
 */
function condenserDropSpot(
  { outerWalls, building, machineRoom }: Warehouse,
  point: PlanPoint,
  offset: number,
  rect: PlanRect,
): PlanPoint {
  const walls = outerWalls.filter(({ chamberId }) => chamberId === machineRoom?.id);
  const spots = [
    ...outdoorCandidates(walls, building, point, offset),
    ...buildingCandidates(building, point, offset),
  ];
  return offsetIn(rect, snapped(spots, point) ?? point);
}

function snapped<Spot extends PlanPoint>(spots: readonly Spot[], point: PlanPoint): Spot | undefined {
  const spot = nearest(spots, point, cornerDistance);
  return spot && cornerDistance(spot, point) < DROP_SNAP_M ? spot : undefined;
}

/** A point counted from the corner of the room, to 0.1 m. */
function offsetIn(rect: PlanRect, { x, y }: PlanPoint): PlanPoint {
  return { x: roundTo(x - rect.x, 0.1), y: roundTo(y - rect.y, 0.1) };
}
