// Refrigerant pipes on the plan: from the unit to the middle of a room's coolers and on to each of them,
// always along x or y.
import { type PlanRect, pointInRooms, TINY } from '../plan/rects.ts';
import type { PlanPoint } from '../records.ts';
import { isAlongX } from '../room/surfaces.ts';
import { roundTo, sumOf } from '../text/numbers.ts';
import type { CoolerSpot } from './coolerSpots.ts';
import type { UnitCandidate } from './unitSpots.ts';
import { center, pipeDistance } from './wallRuns.ts';

/** Rise from the coolers to a unit on the roof, m. */
const ROOF_RISE_M = 2.5;
/** Length beyond the height of the room, for the pipe down to a unit beside it, m. */
export const RISE_OVER_ROOM_M = 1;
/** Distance sideways between the pipes of different rooms, m. */
const ROUTE_LANE = 0.4;
/** A pipe steps aside by so many lanes, the first free one counts. */
const LANES = [1, -1, 2, -2, 3, -3];
/** Points that differ by less lie on one line, m. */
const ON_LINE = 0.01;

export type Path = PlanPoint[];

export interface PipeRoute {
  /** The trunk, which a unit on the roof lacks, then one branch for each cooler. */
  route: Path[];
  /** Length to the farthest cooler, with the rise, m. */
  routeM: number;
  /** Length of all pipes with the rise; what several share counts once, m. */
  pipeM: number;
  /** Length of the pipes beyond the trunk, m. */
  branchM: number;
}

export interface PipedCoolers {
  coolers: CoolerSpot[];
  unit: UnitCandidate;
}

/** The set of coolers and the place of the unit with the shortest route; of equal ones the first. */
export function shortestRoute(
  sets: readonly CoolerSpot[][],
  height: number,
  candidatesFor: (target: PlanPoint) => readonly UnitCandidate[],
): PipedCoolers {
  let best: PipedCoolers | undefined;
  let shortest = Infinity;
  for (const coolers of sets) {
    const target = center(coolers);
    for (const unit of candidatesFor(target)) {
      const length = lengthTo(unit, coolers, target, height);
      if (length >= shortest) continue;
      shortest = length;
      best = { coolers, unit };
    }
  }
  return best!;
}

/** Length of the pipe from the unit to the farthest cooler, m. */
function lengthTo(unit: UnitCandidate, coolers: readonly CoolerSpot[], target: PlanPoint, height: number) {
  const farthest = Math.max(...coolers.map((cooler) => pipeDistance(target, cooler)));
  return roundTo(pipeDistance(unit, target) + farthest + riseOf(unit, height), 0.1);
}

function riseOf({ kind }: UnitCandidate, height: number): number {
  return kind === 'roof' ? ROOF_RISE_M : height + RISE_OVER_ROOM_M;
}

/** `built`: rooms and buildings, which the pipes run over. */
export function routeOf(
  { unit, coolers }: PipedCoolers,
  height: number,
  built: readonly PlanRect[],
): PipeRoute {
  const target = center(coolers);
  const trunk = unit.kind === 'roof' ? [] : [trunkOf(unit, target, built)];
  const isStraight = coolers.every((cooler) => pathBetween(target, cooler).length === 2);
  // Branches to one wall share the pipe along it, when they bend there and not on the way.
  const ways = (isStraight ? [false] : [false, true]).map((alongYFirst) => [
    ...trunk,
    ...coolers.map((cooler) => pathBetween(target, cooler, alongYFirst)),
  ]);
  const [route, length] = ways
    .map((paths) => [paths, netLength(paths)] as const)
    .reduce((best, way) => (way[1] < best[1] - ON_LINE ? way : best));
  const rise = riseOf(unit, height);
  const pipe = length + rise;
  return {
    route,
    routeM: lengthTo(unit, coolers, target, height),
    pipeM: roundTo(pipe, 0.1),
    branchM: roundTo(Math.max(0, pipe - pipeDistance(unit, target) - rise), 0.1),
  };
}

/**
 * The trunk of the pipes: it leaves a wall at a right angle. From elsewhere it takes the bend with less pipe in the open
 * air, where there is no such one the longer way first.
 */
function trunkOf({ x, y, wall }: UnitCandidate, target: PlanPoint, built: readonly PlanRect[]): Path {
  const alongYFirst = wall ? isAlongX(wall) : Math.abs(y - target.y) > Math.abs(x - target.x);
  const bends = [
    { x, y: target.y },
    { x: target.x, y },
  ];
  const [usual, other] = (alongYFirst ? bends : bends.toReversed()).map((bend) => [{ x, y }, bend, target]);
  return wall || pointsInOpen(usual!, built) <= pointsInOpen(other!, built) + TINY ? usual! : other!;
}

/** How many of some points along the pipes lie over no room. */
function pointsInOpen(path: Path, built: readonly PlanRect[]): number {
  const points = segmentsOf(path).flatMap(([p, q]) =>
    SAMPLES.map((share) => ({ x: p.x + (q.x - p.x) * share, y: p.y + (q.y - p.y) * share })),
  );
  return points.filter((point) => !pointInRooms(point, built, 0)).length;
}

const SAMPLES = [0.1, 0.3, 0.5, 0.7, 0.9];

/** The path between two points, along x first if not asked otherwise. */
export function pathBetween({ x, y }: PlanPoint, to: PlanPoint, alongYFirst = false): Path {
  const end = { x: to.x, y: to.y };
  const isStraight = Math.abs(x - to.x) < ON_LINE || Math.abs(y - to.y) < ON_LINE;
  return isStraight ? [{ x, y }, end] : [{ x, y }, alongYFirst ? { x, y: to.y } : { x: to.x, y }, end];
}

/** A stretch of pipe on a line along x or y. */
interface Stretch {
  /** The line's y or x. */
  at: number;
  from: number;
  to: number;
}

function stretchOf(p: PlanPoint, q: PlanPoint, alongX: boolean): Stretch {
  return alongX
    ? { at: p.y, from: Math.min(p.x, q.x), to: Math.max(p.x, q.x) }
    : { at: p.x, from: Math.min(p.y, q.y), to: Math.max(p.y, q.y) };
}

function segmentsOf(path: Path): [PlanPoint, PlanPoint][] {
  return path.slice(1).map((point, i) => [path[i]!, point]);
}

/** Length of the pipes where what lies on one line counts once, m. */
function netLength(paths: readonly Path[]): number {
  const lines = new Map<string, Stretch[]>();
  for (const [p, q] of paths.flatMap(segmentsOf)) {
    const alongX = Math.abs(p.y - q.y) < ON_LINE;
    const stretch = stretchOf(p, q, alongX);
    const line = `${alongX ? 'y' : 'x'}${roundTo(stretch.at, ON_LINE)}`;
    lines.set(line, [...(lines.get(line) ?? []), stretch]);
  }
  return sumOf([...lines.values()].map(coveredLength));
}

function coveredLength(stretches: Stretch[]): number {
  let covered = 0;
  let end = -Infinity;
  for (const { from, to } of stretches.sort((a, b) => a.from - b.from)) {
    covered += Math.max(0, to - Math.max(from, end));
    end = Math.max(end, to);
  }
  return covered;
}

/**
 * Moves the pipes of each plan beside those of the plans before it, in place. Pipes of one plan may lie on
 * one line, and the lengths stay those of the shortest way.
 */
export function separateRoutes(plans: readonly { route: Path[] }[]): void {
  const done = new Lanes();
  for (const plan of plans) {
    plan.route = plan.route.map((path) => besideOthers(path, done));
    for (const segment of plan.route.flatMap(segmentsOf)) done.add(...segment);
  }
}

/** The pipes already laid. */
class Lanes {
  private readonly alongX: Stretch[] = [];
  private readonly alongY: Stretch[] = [];

  add(p: PlanPoint, q: PlanPoint): void {
    const alongX = isLevel(p, q);
    (alongX ? this.alongX : this.alongY).push(stretchOf(p, q, alongX));
  }

  isTaken(p: PlanPoint, q: PlanPoint): boolean {
    const alongX = isLevel(p, q);
    const { at, from, to } = stretchOf(p, q, alongX);
    return (alongX ? this.alongX : this.alongY).some(
      (other) =>
        Math.abs(other.at - at) < ROUTE_LANE - 0.05 - TINY &&
        Math.min(other.to, to) - Math.max(other.from, from) > 0.1 + TINY,
    );
  }
}

function isLevel(p: PlanPoint, q: PlanPoint): boolean {
  return Math.abs(p.y - q.y) < 0.05;
}

function besideOthers(path: Path, done: Lanes): Path {
  const points = [...path];
  for (let i = 0; i < points.length - 1; i += 1) {
    const [p, q] = [points[i]!, points[i + 1]!];
    if (!done.isTaken(p, q)) continue;
    const shifted = LANES.map((lane) => sideways(p, q, lane * ROUTE_LANE));
    const free = shifted.find((segment) => !done.isTaken(...segment)) ?? shifted.at(-1)!;
    // The ends of a path stay where they are; a corner between two pipes moves along.
    const isFirst = i === 0;
    const isLast = i === points.length - 2;
    points.splice(i, 2, ...(isFirst ? [p] : []), ...free, ...(isLast ? [q] : []));
    if (isLast) break;
    if (isFirst) i += 1;
  }
  return points.flatMap((point, i) => {
    const before = points[i - 1] ?? point;
    const isOblique = Math.abs(before.x - point.x) > ON_LINE && Math.abs(before.y - point.y) > ON_LINE;
    return isOblique ? [{ x: point.x, y: before.y }, point] : [point];
  });
}

function sideways(p: PlanPoint, q: PlanPoint, by: number): [PlanPoint, PlanPoint] {
  const move = ({ x, y }: PlanPoint) => (isLevel(p, q) ? { x, y: y + by } : { x: x + by, y });
  return [move(p), move(q)];
}
