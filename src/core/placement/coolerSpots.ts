// Where the air coolers of a room hang: as the engineer put them, or evenly on one wall, on two that face
// each other, or in rows under the ceiling, clear of doors and of rooms inside the room.
import { coolerType } from '../coolers/settings.ts';
import type { ChamberRect } from '../plan/places.ts';
import { type PlanRect, pointInRoom, pointInRooms, TINY } from '../plan/rects.ts';
import type { CoolerPlace, Opening, PlacedInput, PlanPoint, WallId } from '../records.ts';
import {
  type CeilingLayout,
  type CoolerLayout,
  ceilingLayout,
  coolerLayouts,
  depthOf,
} from '../refrigeration/coolerLayouts.ts';
import { type CoolerMount, DEFAULT_ZONE_M, type Equipment } from '../refrigeration/equipment.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { OPPOSITE, OUT } from '../room/surfaces.ts';
import { hangingHeight, type RoofTruss } from '../room/underRoof.ts';
import { roundTo } from '../text/numbers.ts';
import { DOOR_WAY, doorwayOf } from './doorway.ts';
import { pointBeside, wallSeg } from './wallRuns.ts';

/** Distance from the wall to the point that stands for a wall cooler, m. */
export const COOLER_INSET = 0.5;
/** Half of a cooler's place: its middle keeps this distance from doors, inner rooms and the ends of its wall, m. */
const COOLER_HALF = DOOR_WAY.wallCooler.side;
/** Length of a ceiling cooler before a model is chosen, m. */
const CEILING_COOLER_M = 1.8;
/** A cooler in the way steps aside by this, m. */
const SIDESTEP = 0.25;
/** A wall this near before a cooler turns its air back, m. */
const JET_M = 1.5;
/** Depth under the ceiling at which wall coolers blow, m. */
const COOLER_DROP_M = 0.7;

/** A cooler on the plan. One under the ceiling belongs to the wall from which its row is measured. */
export interface CoolerSpot extends CoolerPlace, PlanPoint {
  mount?: 'ceiling';
}

/**
 * The place of a cooler on the plan. `across` is the share of the way to the opposite wall; without it the cooler hangs
 * at the wall.
 */
function coolerAt(rect: PlanRect, wall: WallId, pos: number, across?: number): CoolerSpot {
  const run = wallSeg(rect, wall);
  const inside = across === undefined ? COOLER_INSET : across * depthOf(wall, rect);
  const { x, y } = pointBeside(run, run.len * pos, -inside);
  return { wall, pos, x, y, ...(across !== undefined && { mount: 'ceiling', across }) };
}

/** The arrangements among which the shortest pipes decide; each has a cooler at least. */
export function coolerSets(
  input: PlacedInput,
  equipment: Equipment,
  mount: CoolerMount,
  around: CoolerSurroundings,
): CoolerSpot[][] {
  const { rect } = around;
  const { coolers = [], evaporators, zoneM = DEFAULT_ZONE_M } = equipment;
  if (coolers.length > 0) {
    const acrossOf = ({ across = 0.5 }: CoolerPlace) => (mount.ceiling ? across : undefined);
    return [coolers.map((place) => coolerAt(rect, place.wall, place.pos, acrossOf(place)))];
  }
  const wanted = evaporators === undefined ? undefined : Math.max(1, roundTo(evaporators, 1));
  if (mount.ceiling) {
    return [dodge(ceilingSpots(rect, ceilingLayout(input.room, mount.throwM, zoneM, wanted)), around)];
  }
  const sets = layoutsWorthTrying(coolerLayouts(input.room, mount.throwM, zoneM), wanted).map((layout) =>
    dodge(spread(layout, wanted ?? layout.count, rect), around),
  );
  const isBlast = coolerType(equipment.cooler ?? {}).id === 'shock';
  return clearest(isBlast ? withLeastAir(sets, rect, mount.throwM) : sets, around);
}

/**
 * The arrangements with the longest throw that is allowed: the air of a blast freezer passes the goods over the whole
 * cross-section, and its fans weigh more in the load than the pipes do in the price.
 */
function withLeastAir(sets: CoolerSpot[][], rect: PlanRect, allowedM: number): CoolerSpot[][] {
  const throws = sets.map((set) => throwOf(set, rect));
  const allowed = throws.filter((throwM) => throwM <= allowedM + TINY);
  const best = allowed.length > 0 ? Math.max(...allowed) : Math.min(...throws);
  return sets.filter((_, i) => Math.abs(throws[i]! - best) < TINY);
}

function layoutsWorthTrying(layouts: CoolerLayout[], wanted?: number): CoolerLayout[] {
  const best = layouts[0]!;
  return layouts.filter(
    (layout) =>
      layout === best ||
      (wanted === undefined
        ? layout.overThrow === best.overThrow && layout.count === best.count
        : !layout.overThrow),
  );
}

/** Ceiling coolers in rows from wall B or A onwards, filled one after the other. */
function ceilingSpots(
  rect: PlanRect,
  { axisX, rows, perRow, count }: Pick<CeilingLayout, 'axisX' | 'rows' | 'perRow' | 'count'>,
): CoolerSpot[] {
  const wall = axisX ? 'wallB' : 'wallA';
  return Array.from({ length: rows }, (_, row) => {
    const inRow = Math.max(0, Math.min(perRow, count - row * perRow));
    return evenly(inRow).map((pos) => coolerAt(rect, wall, pos, (row + 0.5) / rows));
  }).flat();
}

/** The coolers shared out among the walls of a layout. */
function spread({ walls }: CoolerLayout, count: number, rect: PlanRect): CoolerSpot[] {
  return walls.flatMap((wall, i) => {
    const onWall = Math.floor(count / walls.length) + (i < count % walls.length ? 1 : 0);
    return evenly(onWall).map((pos) => coolerAt(rect, wall, pos));
  });
}

/** The middles of so many equal parts of a wall, 0 … 1. */
function evenly(count: number): number[] {
  return Array.from({ length: count }, (_, i) => (i + 0.5) / count);
}

/** What a cooler of a room can be in the way of. */
export interface CoolerSurroundings {
  rect: ChamberRect;
  /** The room's own doors and those of its neighbours. */
  doors: readonly Opening[];
  innerRooms: readonly ChamberRect[];
  /** Height of what a cooler hangs from at a point of the plan. */
  hangingAt: (point: PlanPoint) => number;
}

export function coolerSurroundings(
  input: PlacedInput,
  rect: ChamberRect,
  innerRooms: readonly ChamberRect[],
  trusses?: readonly RoofTruss[],
): CoolerSurroundings {
  const heightAt = hangingHeight(input, trusses, CEILING_COOLER_M / 2);
  return {
    rect,
    doors: [...doorsOf(input), ...(input.sharedDoors ?? [])],
    innerRooms,
    hangingAt: ({ x, y }) => heightAt({ x: x - rect.x, y: y - rect.y }),
  };
}

/** The doors over which a cooler hangs. */
export function doorsUnder(spot: CoolerSpot, { rect, doors }: CoolerSurroundings): Opening[] {
  const under = spot.mount === 'ceiling' ? DOOR_WAY.ceilingCooler : DOOR_WAY.wallCooler;
  return doors.filter((door) => {
    const run = wallSeg(rect, door.wall ?? 'wallA');
    return pointInRoom(spot, doorwayOf(door, run, under), TINY);
  });
}

/** Whether a cooler hangs over a room inside the room. */
export function isOverRoom(spot: CoolerSpot, { innerRooms }: CoolerSurroundings): boolean {
  return pointInRooms(spot, innerRooms, -coolerLengthM(spot.across) / 2);
}

/** Whether a wall cooler blows at the wall of a room inside the room, and not over its roof. */
export function blowsAtRoom(spot: CoolerSpot, { innerRooms, hangingAt }: CoolerSurroundings): boolean {
  const { wall, mount, x, y } = spot;
  const out = OUT[wall];
  const before = { x: x - out.x * JET_M, y: y - out.y * JET_M };
  const high = innerRooms.filter(({ height }) => height > hangingAt(spot) - COOLER_DROP_M);
  return mount !== 'ceiling' && pointInRooms(before, high, 0);
}

/** About how long a cooler of no chosen model is; one under the ceiling has a place across the room. */
export function coolerLengthM(across: number | undefined): number {
  return across === undefined ? 2 * COOLER_HALF : CEILING_COOLER_M;
}

/** The arrangements with the fewest coolers in the way. */
function clearest(sets: CoolerSpot[][], around: CoolerSurroundings): CoolerSpot[][] {
  const faults = sets.map(
    (set) => set.filter((spot) => isBlocked(spot, around) || blowsAtRoom(spot, around)).length,
  );
  return sets.filter((_, i) => faults[i] === Math.min(...faults));
}

function isBlocked(spot: CoolerSpot, around: CoolerSurroundings): boolean {
  return doorsUnder(spot, around).length > 0 || isOverRoom(spot, around);
}

/** Moves coolers along their wall or row until no door and no inner room is in their way. */
function dodge(spots: CoolerSpot[], around: CoolerSurroundings): CoolerSpot[] {
  const placed: CoolerSpot[] = [];
  for (const [i, spot] of spots.entries()) {
    const staying = spots.slice(i + 1).filter((other) => !isBlocked(other, around));
    const isMoved = isBlocked(spot, around);
    placed.push((isMoved && freeBeside(spot, [...placed, ...staying], around)) || spot);
  }
  return placed;
}

/** The nearest free place on the same wall or in the same row, of two equally near the one towards the wall's start. */
function freeBeside(
  { wall, pos, across }: CoolerSpot,
  others: readonly CoolerSpot[],
  around: CoolerSurroundings,
): CoolerSpot | undefined {
  const { len } = wallSeg(around.rect, wall);
  const step = SIDESTEP / Math.max(len, 1);
  const inLine = others.filter((other) => other.wall === wall && other.across === across);
  const apartM = coolerLengthM(across);
  for (let k = 1; k * step < 1; k += 1) {
    for (const tried of [pos - k * step, pos + k * step]) {
      const along = tried * len;
      if (along < COOLER_HALF - TINY || along > len - COOLER_HALF + TINY) continue;
      const spot = coolerAt(around.rect, wall, tried, across);
      const hasRoom = inLine.every((other) => Math.abs(other.pos - tried) * len > apartM + TINY);
      if (hasRoom && !isBlocked(spot, around)) return spot;
    }
  }
  return undefined;
}

/** The longest way that the air has to go, m; from ceiling coolers to either side. */
export function throwOf(spots: readonly CoolerSpot[], rect: PlanRect): number {
  const [first] = spots as [CoolerSpot, ...CoolerSpot[]];
  const depth = depthOf(first.wall, rect);
  if (first.mount === 'ceiling') return ceilingThrow(spots, depth);
  return spots.some(({ wall }) => wall === OPPOSITE[first.wall]) ? depth / 2 : depth;
}

/**
 * The longest way of the air from ceiling coolers: from the outer rows to the walls, from rows beside each other to the
 * middle between them.
 */
function ceilingThrow(spots: readonly CoolerSpot[], depth: number): number {
  // Rounded only to tell the rows apart: a sixth of 48 m is 8 m, not 8.016.
  const byRow = new Map(spots.map(({ across = 0.5 }) => [roundTo(across, 0.001), across]));
  const rows = [...byRow.values()].sort((a, b) => a - b);
  const gaps = rows.slice(1).map((row, i) => (row - rows[i]!) / 2);
  return depth * Math.max(rows[0]!, 1 - rows.at(-1)!, ...gaps);
}
