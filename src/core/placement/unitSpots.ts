// Where condensing units and remote condensers can stand: beside the outer walls of rooms and of the old
// building, in the machine room, and far enough from each other.
import { type PlanRect, TINY } from '../plan/rects.ts';
import type { PlanPoint, WallAnchor, WallId } from '../records.ts';
import { DEFAULT_UNIT_OFFSET_M, type PlannedEquipment } from '../refrigeration/equipment.ts';
import { roundTo } from '../text/numbers.ts';
import { alongRun, clampAlong, insideRoom, pipeDistance, pointBeside, type WallRun } from './wallRuns.ts';
import type { BuildingOutline, OuterWall, Warehouse } from './warehouse.ts';

/** Between two units as a pipe runs, m: the step of their shift along a wall. */
export const UNIT_GAP = 1.8;
/** The same inside the machine room. */
export const MACHINE_GAP = 1.8;
/** Two units this much closer still stand apart, m. */
const GAP_SLACK = 0.01;
/** What a unit that steps aside keeps from the ends of its wall, m. */
const WALL_END = 0.7;
const LEAST_OFFSET_M = 0.3;
/** Steps along a wall, the nearest first. */
const SHIFTS = [0, 1, -1, 2, -2, 3, -3, 4, -4, 5, -5];

export interface UnitSpot extends PlanPoint {
  /** Beside an outer wall, where the engineer put it, on the roof, or in the machine room. */
  kind: 'wall' | 'free' | 'roof' | 'machine';
  /** Only beside the outer wall of a room. */
  anchor?: WallAnchor;
}

/** A spot with the wall beside which it lies: the pipe leaves at a right angle to it. */
export interface UnitCandidate extends UnitSpot {
  wall?: WallId;
}

export function plainSpot({ kind, x, y, anchor }: UnitCandidate): UnitSpot {
  return { kind, x, y, ...(anchor && { anchor }) };
}

/** From the wall to a unit outside, m. */
export function unitOffset({ unitOffsetM = DEFAULT_UNIT_OFFSET_M }: PlannedEquipment): number {
  return Math.max(LEAST_OFFSET_M, unitOffsetM);
}

/** Whether a unit at this point keeps its distance from those already placed. */
export function isFree(point: PlanPoint, taken: readonly PlanPoint[], gap = UNIT_GAP): boolean {
  return taken.every((other) => pipeDistance(point, other) >= gap - GAP_SLACK - TINY);
}

/** The nearest spot beside every wall, without those inside the old building. */
export function outdoorCandidates(
  walls: readonly OuterWall[],
  building: BuildingOutline | undefined,
  target: PlanPoint,
  offset: number,
  taken: readonly PlanPoint[] = [],
): UnitCandidate[] {
  return walls.flatMap((outer) => {
    const along = clampAlong(outer.run, alongRun(outer.run, target));
    const spot = besideWall(outer, along, offset);
    if (building && insideRoom([building.hall], spot)) return [];
    return [taken.length > 0 ? freeSpot(spot, outer, offset, taken) : spot];
  });
}

/** The unit moved along its wall until it keeps its distance; where no place is free it stays. */
export function freeSpot(
  spot: UnitCandidate,
  outer: OuterWall,
  offset: number,
  taken: readonly PlanPoint[],
): UnitCandidate {
  const along = firstFree(outer.run, spot.anchor!.pos * outer.run.len, offset, taken);
  return along === undefined ? spot : besideWall(outer, along, offset);
}

function besideWall({ chamberId, wall, run }: OuterWall, along: number, offset: number): UnitCandidate {
  const pos = run.len > 0 ? roundTo(along / run.len, 0.01) : 0.5;
  return { kind: 'wall', ...pointBeside(run, along, offset), anchor: { chamberId, wall, pos }, wall };
}

/** One free spot beside each wall of the old building that has one. */
export function buildingCandidates(
  building: BuildingOutline | undefined,
  target: PlanPoint,
  offset: number,
  taken: readonly PlanPoint[] = [],
): UnitCandidate[] {
  if (!building) return [];
  const outside = building.wallM + offset;
  return building.walls.flatMap(({ wall, run }): UnitCandidate[] => {
    const from = clampAlong(run, alongRun(run, target), WALL_END);
    const along = firstFree(run, from, outside, taken);
    return along === undefined ? [] : [{ kind: 'wall', wall, ...pointBeside(run, along, outside) }];
  });
}

/** Metres along the run to the nearest free place, never at the wall's ends. */
function firstFree(
  run: WallRun,
  from: number,
  outside: number,
  taken: readonly PlanPoint[],
): number | undefined {
  return SHIFTS.map((k) => from + k * UNIT_GAP).find(
    (along) =>
      along >= WALL_END - TINY &&
      along <= run.len - WALL_END + TINY &&
      isFree(pointBeside(run, along, outside), taken),
  );
}

/** The free place of the machine room's grid that is nearest the target. */
export function machineSpot(
  room: PlanRect,
  target: PlanPoint,
  taken: readonly PlanPoint[],
): PlanPoint | undefined {
  const margin = Math.min(0.8, room.length / 2, room.width / 2);
  const grid = (from: number, length: number) => {
    const steps = Math.floor((length - 2 * margin + 1e-6) / MACHINE_GAP);
    return Array.from({ length: steps + 1 }, (_, i) => roundTo(from + margin + i * MACHINE_GAP, 0.1));
  };
  const ys = grid(room.y, room.width);
  const points = grid(room.x, room.length).flatMap((x) => ys.map((y) => ({ x, y })));
  return nearest(
    points.filter((point) => isFree(point, taken, MACHINE_GAP)),
    target,
  );
}

/** The point with the shortest pipe to the target, of equal ones the first. */
export function nearest<Point extends PlanPoint>(
  points: readonly Point[],
  target: PlanPoint,
  distance: (p: PlanPoint, q: PlanPoint) => number = pipeDistance,
): Point | undefined {
  let best: Point | undefined;
  for (const point of points) {
    if (!best || distance(point, target) < distance(best, target) - TINY) best = point;
  }
  return best;
}

/** Every spot outside at which a unit may stand by itself, those with the fewest faults. */
export function unitCandidates(
  { outerWalls, building, places }: Warehouse,
  target: PlanPoint,
  offset: number,
  taken: readonly PlanPoint[],
): UnitCandidate[] {
  const all = [
    ...outdoorCandidates(outerWalls, building, target, offset, taken),
    ...buildingCandidates(building, target, offset, taken),
  ];
  const outside = preferred(all, (spot) => !insideRoom(places, spot));
  return preferred(outside, (spot) => isFree(spot, taken));
}

/** Those that pass; all when none does. */
function preferred<Item>(items: Item[], passes: (item: Item) => boolean): Item[] {
  const passing = items.filter(passes);
  return passing.length > 0 ? passing : items;
}
