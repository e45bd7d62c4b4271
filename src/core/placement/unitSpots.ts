// Where condensing units and remote condensers can stand: beside the outer walls of rooms and of the old
// building, in the machine room, and far enough from each other.
import { type PlanRect, pointInRoom, pointInRooms, TINY } from '../plan/rects.ts';
import type { PlanPoint, WallAnchor, WallId } from '../records.ts';
import { DEFAULT_UNIT_OFFSET_M, type PlannedEquipment } from '../refrigeration/equipment.ts';
import { roundTo } from '../text/numbers.ts';
import { alongRun, clampAlong, pipeDistance, pointBeside, type WallRun } from './wallRuns.ts';
import type { BuildingOnPlan, OuterWall } from './warehouse.ts';

/** Distance between two units as a pipe runs, m: the step of their shift along a wall. */
const UNIT_GAP = 1.8;
/** Distance between two units inside the machine room, m. */
const MACHINE_GAP = 1.8;
/** Two units this much closer still stand apart, m. */
const GAP_SLACK = 0.01;
/** What a unit that steps aside keeps from the ends of its wall, m. */
const WALL_END = 0.7;
const LEAST_OFFSET_M = 0.3;
/** Half the length of a unit, m. */
const UNIT_HALF = 0.7;
/** Routes are compared to the tenth of a metre. */
const LENGTH_STEP = 0.1;
/** Steps along a wall, the nearest first. */
const SHIFTS = [0, 1, -1, 2, -2, 3, -3, 4, -4, 5, -5];

export interface UnitSpot extends PlanPoint {
  /** Where the unit stands: beside an outer wall, where the engineer put it, on the roof, or in the machine room. */
  kind: 'wall' | 'free' | 'roof' | 'machine';
  /** Place along the wall; only for a spot beside the outer wall of a room. */
  anchor?: WallAnchor;
}

/** A spot with the wall beside which it lies: the pipe leaves at a right angle to it. */
export interface UnitCandidate extends UnitSpot {
  wall?: WallId;
  run?: WallRun;
}

/** What a unit keeps its distance from. */
interface Surroundings {
  /** Units and condensers already placed. */
  taken: readonly PlanPoint[];
  /** Rooms and the old building. */
  built: readonly PlanRect[];
  /** Doorways and steel, with the space that a unit needs beside them. */
  obstacles: readonly PlanRect[];
}

export function plainSpot({ kind, x, y, anchor }: UnitCandidate): UnitSpot {
  return { kind, x, y, ...(anchor && { anchor }) };
}

/** Distance from the wall to a unit outside, m. */
export function unitOffset({ unitOffsetM = DEFAULT_UNIT_OFFSET_M }: PlannedEquipment): number {
  return Math.max(LEAST_OFFSET_M, unitOffsetM);
}

/** Whether a unit at this point keeps its distance from those already placed. */
export function isFree(point: PlanPoint, taken: readonly PlanPoint[], gap = UNIT_GAP): boolean {
  return taken.every((other) => pipeDistance(point, other) >= gap - GAP_SLACK - TINY);
}

/** Whether a unit at this point stands so far from all of these. */
export function isClear(point: PlanPoint, obstacles: readonly PlanRect[], apartM = LEAST_OFFSET_M): boolean {
  return !pointInRooms(point, obstacles, GAP_SLACK - apartM);
}

/**
 * Whether a unit `offset` from its wall can stand at this point: in no room, before no door and in no wall that meets its
 * own. `slack`: how far its place may have been rounded, m.
 */
export function canStand(
  point: PlanPoint,
  offset: number,
  { built, obstacles }: Omit<Surroundings, 'taken'>,
  slack = 0,
): boolean {
  return (
    isClear(point, obstacles, LEAST_OFFSET_M - slack) &&
    isClear(point, built, Math.min(offset, UNIT_HALF) - slack)
  );
}

/** The nearest spot beside every wall, without those inside the old building. */
export function outdoorCandidates(
  walls: readonly OuterWall[],
  building: BuildingOnPlan | undefined,
  target: PlanPoint,
  offset: number,
): UnitCandidate[] {
  return walls.flatMap((outer) => {
    const along = clampAlong(outer.run, alongRun(outer.run, target));
    const anchor = { chamberId: outer.chamberId, wall: outer.wall, pos: shareOf(along, outer.run) };
    const spot = besideWall(outer.run, along, offset, anchor);
    return building && pointInRoom(spot, building.hall, 0.05) ? [] : [spot];
  });
}

/** The unit moved along its wall until nothing is in its way; where no place is free it stays. */
function freeSpot(spot: UnitCandidate, offset: number, around: Surroundings): UnitCandidate {
  const { anchor, run } = spot;
  if (!anchor || !run || (around.taken.length === 0 && canStand(spot, offset, around))) return spot;
  const along = firstFree(run, anchor.pos * run.len, offset, offset, around);
  if (along === undefined) return spot;
  return besideWall(run, along, offset, { ...anchor, pos: shareOf(along, run) });
}

function besideWall(run: WallRun, along: number, offset: number, anchor: WallAnchor): UnitCandidate {
  return { kind: 'wall', ...pointBeside(run, along, offset), anchor, wall: anchor.wall, run };
}

function shareOf(along: number, { len }: WallRun): number {
  return len > 0 ? roundTo(along / len, 0.01) : 0.5;
}

/** One free spot beside each wall of the old building that has one. */
export function buildingCandidates(
  building: BuildingOnPlan | undefined,
  target: PlanPoint,
  offset: number,
  around: Surroundings = { taken: [], built: [], obstacles: [] },
): UnitCandidate[] {
  if (!building) return [];
  const outside = building.wallM + offset;
  return building.walls.flatMap(({ wall, run }): UnitCandidate[] => {
    const from = clampAlong(run, alongRun(run, target), WALL_END);
    const along = firstFree(run, from, outside, offset, around);
    return along === undefined ? [] : [{ kind: 'wall', wall, ...pointBeside(run, along, outside) }];
  });
}

/** Metres along the run to the nearest free place, never at the wall's ends. */
function firstFree(
  run: WallRun,
  from: number,
  outside: number,
  offset: number,
  around: Surroundings,
): number | undefined {
  return SHIFTS.map((k) => from + k * UNIT_GAP).find((along) => {
    if (along < WALL_END - TINY || along > run.len - WALL_END + TINY) return false;
    const point = pointBeside(run, along, outside);
    return isFree(point, around.taken) && canStand(point, offset, around);
  });
}

/** The free places of the machine room's grid, clear of the rooms inside it. */
export function machineSpots(
  room: PlanRect,
  taken: readonly PlanPoint[],
  innerRooms: readonly PlanRect[],
): PlanPoint[] {
  const margin = Math.min(0.8, room.length / 2, room.width / 2);
  const grid = (from: number, length: number) => {
    const steps = Math.floor((length - 2 * margin + 1e-6) / MACHINE_GAP);
    return Array.from({ length: steps + 1 }, (_, i) => roundTo(from + margin + i * MACHINE_GAP, 0.1));
  };
  const ys = grid(room.y, room.width);
  const points = grid(room.x, room.length).flatMap((x) => ys.map((y) => ({ x, y })));
  return points.filter((point) => isFree(point, taken, MACHINE_GAP) && isClear(point, innerRooms, UNIT_HALF));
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

/** Spots beside these walls and those of the old building, those with the fewest faults. */
export function unitCandidates(
  walls: readonly OuterWall[],
  building: BuildingOnPlan | undefined,
  target: PlanPoint,
  offset: number,
  around: Surroundings,
): UnitCandidate[] {
  const spots = outdoorCandidates(walls, building, target, offset);
  const all = [
    ...freeSpots(spots, target, offset, around),
    ...buildingCandidates(building, target, offset, around),
  ];
  const outside = preferred(all, (spot) => canStand(spot, offset, around));
  return preferred(outside, (spot) => isFree(spot, around.taken));
}

/**
 * The spots, each moved to a free place. Moving takes them farther away, so that those farther than a free place is
 * already are left out: with hundreds of rooms nearly all.
 */
function freeSpots(
  spots: readonly UnitCandidate[],
  target: PlanPoint,
  offset: number,
  around: Surroundings,
): UnitCandidate[] {
  let enough = Infinity;
  const freed = (spot: UnitCandidate) => {
    const free = freeSpot(spot, offset, around);
    if (canStand(free, offset, around) && isFree(free, around.taken)) {
      enough = Math.min(enough, pipeDistance(free, target) + LENGTH_STEP);
    }
    return free;
  };
  const first = nearest(spots, target);
  if (first) freed(first);
  return spots.flatMap((spot) => (pipeDistance(spot, target) > enough ? [] : [freed(spot)]));
}

/** The items that pass; all of them when none does. */
function preferred<Item>(items: Item[], passes: (item: Item) => boolean): Item[] {
  const passing = items.filter(passes);
  return passing.length > 0 ? passing : items;
}
