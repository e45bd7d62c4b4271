// How many air coolers reach every part of a room, on which walls or in which rows under the ceiling, and
// how far each has to blow.
import type { RoomInput, WallId } from '../records.ts';
import { isAlongX, OPPOSITE, WALLS, wallLen } from '../room/surfaces.ts';
import { roundUp, TOLERANCE } from '../text/numbers.ts';
import { coolerMount, DEFAULT_THROW_M, DEFAULT_ZONE_M, type PlannedEquipment } from './equipment.ts';

type Plan = Pick<RoomInput, 'length' | 'width'>;

/** Coolers on one wall, or on two that face each other. */
export interface CoolerLayout {
  walls: [WallId] | [WallId, WallId];
  count: number;
  /** What each cooler has to reach, m. */
  throwM: number;
  /** Length of a wall with coolers, m. */
  spanM: number;
  /** Even coolers on both walls do not reach the middle. */
  overThrow: boolean;
}

/** Narrower jets and shorter throws count as this, m. */
const LEAST_M = 0.5;

/** One arrangement for each wall, the best first: within the throw, with the fewest coolers. */
export function coolerLayouts(
  room: Plan,
  throwM: number = DEFAULT_THROW_M,
  zoneM: number = DEFAULT_ZONE_M,
): CoolerLayout[] {
  return WALLS.map((wall): CoolerLayout => {
    const spanM = wallLen(wall, room);
    const depth = depthOf(wall, room);
    const perWall = stepsIn(spanM, zoneM);
    if (depth <= throwM + TOLERANCE) {
      return { walls: [wall], count: perWall, throwM: depth, spanM, overThrow: false };
    }
    return {
      walls: [wall, OPPOSITE[wall]],
      count: 2 * perWall,
      throwM: depth / 2,
      spanM,
      overThrow: depth / 2 > throwM + TOLERANCE,
    };
  }).sort((a, b) => Number(a.overThrow) - Number(b.overThrow) || a.count - b.count);
}

/** Rows of ceiling coolers, each blowing to both sides. */
export interface CeilingLayout {
  /** The rows run along the room's length. */
  axisX: boolean;
  rows: number;
  /** The last row may be shorter. */
  perRow: number;
  count: number;
  /** Throw to each side of a row, m. */
  throwM: number;
  /** Length of a row, m. */
  spanM: number;
  /** Size of the room across the rows, m. */
  depthM: number;
}

/** The rows of ceiling coolers for a room. `count` is a number of coolers that somebody asked for. */
export function ceilingLayout(
  { length, width }: Plan,
  throwSideM: number,
  stepM: number = DEFAULT_ZONE_M,
  count?: number,
): CeilingLayout {
  const spanM = Math.max(length, width);
  const depthM = Math.min(length, width);
  const rows = stepsIn(depthM, 2 * Math.max(throwSideM, LEAST_M));
  const perRow = count === undefined ? stepsIn(spanM, stepM) : Math.max(1, Math.ceil(count / rows));
  return {
    axisX: length >= width,
    rows,
    perRow,
    count: count ?? rows * perRow,
    throwM: depthM / (2 * rows),
    spanM,
    depthM,
  };
}

/** The number of coolers while nobody has set one. */
export function autoCoolerCount(room: Plan, equipment: PlannedEquipment = {}): number {
  const { ceiling, throwM } = coolerMount(equipment);
  const zoneM = equipment.zoneM || DEFAULT_ZONE_M;
  return ceiling ? ceilingLayout(room, throwM, zoneM).count : coolerLayouts(room, throwM, zoneM)[0]!.count;
}

/** The throw that the specification of the coolers asks for, m. */
export function coolerThrow(room: Plan, equipment: PlannedEquipment): number {
  const { planThrowM, coolers = [], throwM, zoneM } = equipment;
  if (planThrowM !== undefined) return planThrowM;
  const [first] = coolers;
  if (!first) return coolerLayouts(room, throwM || DEFAULT_THROW_M, zoneM || DEFAULT_ZONE_M)[0]!.throwM;
  const depth = depthOf(first.wall, room);
  return coolers.some(({ wall }) => wall === OPPOSITE[first.wall]) ? depth / 2 : depth;
}

/** The room's dimension across a wall. */
export function depthOf(wall: WallId, { length, width }: Plan): number {
  return isAlongX(wall) ? width : length;
}

function stepsIn(spanM: number, stepM: number): number {
  return Math.max(1, roundUp(spanM / Math.max(stepM, LEAST_M), 1));
}
