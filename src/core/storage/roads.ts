// Where a forklift drives between goods: along the aisles, and from the doors to them.
import { TOLERANCE } from '../text/numbers.ts';
import { type Doorway, type Floor, meet } from './floor.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { StorageAisle } from './storageLayout.ts';

export interface Roads {
  /** What can be driven to of the aisles, where boxes leave them their whole width. */
  aisles: StorageAisle[];
  /** The floor from each door to the next aisle. */
  fromDoors: StorageAisle[];
  /** Doors from which no road leads to the first one. */
  closedDoors: number;
}

/** Width that a forklift needs to pass, m. */
const FORKLIFT_M = 1;

/** Two things this close to each other touch, m. */
export const NEAR = 0.05 + TOLERANCE;

/** Width kept free on both sides of a door, m. */
export const DOOR_SIDE = 0.3;

export function roadsOn(
  floor: Floor,
  aisles: readonly StorageAisle[],
  { aisle: aisleM, wallGap }: ResolvedStorage,
): Roads {
  // A hand truck fits into narrower aisles.
  const passage = Math.min(FORKLIFT_M, aisleM) - NEAR;
  const isWide = (one: StorageAisle, least: number) => Math.min(one.l, one.w) > least;
  const parts = floor.boxes
    .reduce((left, box) => left.flatMap((one) => without(one, box)), [...aisles])
    .filter((one) => isWide(one, passage));
  const doors = [...floor.doors, ...floor.boxes.flatMap((box) => box.doors)];
  const fromDoors = doors.flatMap((door) => {
    const way = wayToAisle(door, parts, wallGap + aisleM);
    if (!way || floor.boxes.some((box) => meet(box, way))) return [];
    return [door.toX === 0 ? { ...way, x: way.x - DOOR_SIDE, l: way.l + 2 * DOOR_SIDE } : way];
  });
  // From one road to the next a truck stands on both.
  const [first] = fromDoors;
  const reached = first ? connected(first, [...fromDoors, ...parts], passage / 2) : new Set(parts);
  return {
    aisles: parts.filter((one) => reached.has(one) && (aisles.includes(one) || isWide(one, aisleM - NEAR))),
    fromDoors,
    closedDoors: doors.length - fromDoors.filter((way) => reached.has(way)).length,
  };
}

/** The floor that leads from a door to the next aisle and across it. */
function wayToAisle(
  { x, y, toX, toY, half }: Doorway,
  aisles: readonly StorageAisle[],
  /** How far a cross aisle reaches into the room. */
  deep: number,
): StorageAisle | undefined {
  if (toX === 0) {
    const depths = aisles
      .filter((one) => one.x < x + half && x - half < one.x + one.l)
      .map((one) => (toY > 0 ? one.y + one.w - y : y - one.y))
      .filter((depth) => depth > 0);
    const w = Math.min(...depths);
    return depths.length > 0 ? { x: x - half, y: toY > 0 ? y : y - w, l: 2 * half, w } : undefined;
  }
  // Past the ends of the rows, as a cross aisle that ends at the first aisle.
  const from = toX > 0 ? x : x - deep;
  const [low, high] = [y - half + NEAR, y + half - NEAR];
  const distance = (one: StorageAisle) => Math.max(one.y - low, high - one.y - one.w, 0);
  const [next] = aisles
    .filter((one) => one.x < from + deep && from < one.x + one.l)
    .sort((a, b) => distance(a) - distance(b));
  if (!next) return undefined;
  const start = Math.min(low, next.y);
  return { x: from, y: start, l: deep, w: Math.max(high, next.y + next.w) - start };
}

/** The largest rectangles that a box leaves of a piece of floor. */
function without(area: StorageAisle, box: StorageAisle): StorageAisle[] {
  if (!meet(area, box)) return [area];
  const { x, y, l, w } = area;
  return [
    { x, y, l: box.x - x, w },
    { x: box.x + box.l, y, l: x + l - box.x - box.l, w },
    { x, y, l, w: box.y - y },
    { x, y: box.y + box.w, l, w: y + w - box.y - box.w },
  ].filter((one) => one.l > 0 && one.w > 0);
}

/** A road and all others to which it leads, over floor that they share. */
function connected(first: StorageAisle, roads: readonly StorageAisle[], least: number): Set<StorageAisle> {
  const reached = new Set([first]);
  // The set grows while it is gone through.
  for (const one of reached) {
    for (const other of roads) if (meet(one, other, least)) reached.add(other);
  }
  return reached;
}
