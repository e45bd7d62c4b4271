// Where the air coolers of a room hang: as the engineer put them, or evenly on one wall, on two that face
// each other, or in rows under the ceiling, clear of doors and of rooms inside the room.
import { resolveCooler } from '../coolers/settings.ts';
import type { ChamberRect } from '../plan/places.ts';
import { type PlanRect, pointInRooms, TINY } from '../plan/rects.ts';
import type { ChamberInput, CoolerPlace, PlanPoint, WallId } from '../records.ts';
import {
  type CeilingLayout,
  type CoolerLayout,
  ceilingLayout,
  coolerLayouts,
  depthOf,
} from '../refrigeration/coolerLayouts.ts';
import { type CoolerMount, DEFAULT_ZONE_M, type Equipment } from '../refrigeration/equipment.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { OPPOSITE } from '../room/surfaces.ts';
import { roundTo } from '../text/numbers.ts';
import { pointBeside, wallSeg } from './wallRuns.ts';

/** Distance from the wall to the point that stands for a wall cooler, m. */
export const COOLER_INSET = 0.5;
/**
 * Half of a cooler's place: its middle keeps this distance from door edges, inner rooms and the ends of its wall, m.
 */
export const COOLER_HALF = 0.8;
/** A cooler in the way steps aside by this, m. */
const SIDESTEP = 0.25;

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
  input: ChamberInput,
  equipment: Equipment,
  mount: CoolerMount,
  rect: ChamberRect,
  innerRooms: readonly PlanRect[],
): CoolerSpot[][] {
  const { coolers = [], evaporators, zoneM = DEFAULT_ZONE_M } = equipment;
  if (coolers.length > 0) {
    const acrossOf = ({ across = 0.5 }: CoolerPlace) => (mount.ceiling ? across : undefined);
    return [coolers.map((place) => coolerAt(rect, place.wall, place.pos, acrossOf(place)))];
  }
  const wanted = evaporators === undefined ? undefined : Math.max(1, roundTo(evaporators, 1));
  if (mount.ceiling) return [ceilingSpots(rect, ceilingLayout(input.room, mount.throwM, zoneM, wanted))];
  const sets = layoutsWorthTrying(coolerLayouts(input.room, mount.throwM, zoneM), wanted).map((layout) =>
    dodge(spread(layout, wanted ?? layout.count, rect), input, rect, innerRooms),
  );
  const isBlast = resolveCooler(input, equipment.cooler).type.id === 'shock';
  return isBlast ? withLeastAir(sets, rect, mount.throwM) : sets;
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

/** Moves wall coolers along their wall until no door and no inner room is in their way. */
function dodge(
  spots: CoolerSpot[],
  input: ChamberInput,
  rect: PlanRect,
  innerRooms: readonly PlanRect[],
): CoolerSpot[] {
  const doors = doorsOf(input);
  if (doors.length === 0 && innerRooms.length === 0) return spots;
  const isBlocked = (spot: CoolerSpot) => {
    const { len } = wallSeg(rect, spot.wall);
    const atDoor = doors.some(
      ({ wall = 'wallA', position = 0.5, width }) =>
        wall === spot.wall && Math.abs(position - spot.pos) * len < width / 2 + COOLER_HALF - TINY,
    );
    return atDoor || pointInRooms(spot, innerRooms, -COOLER_HALF);
  };
  const placed: CoolerSpot[] = [];
  for (const spot of spots) {
    const stays = spot.mount === 'ceiling' || !isBlocked(spot);
    placed.push(stays ? spot : (freeBeside(spot, rect, placed, isBlocked) ?? spot));
  }
  return placed;
}

/** The nearest free place on the same wall, of two equally near the one towards the wall's start. */
function freeBeside(
  { wall, pos }: CoolerSpot,
  rect: PlanRect,
  placed: readonly CoolerSpot[],
  isBlocked: (spot: CoolerSpot) => boolean,
): CoolerSpot | undefined {
  const { len } = wallSeg(rect, wall);
  const step = SIDESTEP / Math.max(len, 1);
  for (let k = 1; k * step < 1; k += 1) {
    for (const tried of [pos - k * step, pos + k * step]) {
      const along = tried * len;
      if (along < COOLER_HALF - TINY || along > len - COOLER_HALF + TINY) continue;
      const spot = coolerAt(rect, wall, tried);
      const hasRoom = placed.every(
        (other) => other.wall !== wall || Math.abs(other.pos - tried) * len > 2 * COOLER_HALF + TINY,
      );
      if (hasRoom && !isBlocked(spot)) return spot;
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
