// Rows of goods around the rooms inside a room, and clear of all its doors: every place has a way to them.
import { memoByText } from '../memo.ts';
import { sumOf } from '../text/numbers.ts';
import { type Bands, bandsAcross, fit } from './bands.ts';
import { type Doorway, type Floor, turned } from './floor.ts';
import { clearOf, piecesOf, stretchesBeside, widened } from './pieces.ts';
import { reachOf } from './reach.ts';
import { DOOR_SIDE, type Ends, fuller, layRows, mirrored, opensInto, placesOf, type Rows } from './rows.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { StorageAisle, UnitGeometry } from './storageLayout.ts';

/** A way to lay the rows out. */
interface Way {
  bands: Bands;
  ends: Ends;
  /** Share of the spare width before the first band. */
  before: number;
  /** A single band with its aisle before it. */
  isMirrored: boolean;
  /** Places that it would hold without doors and boxes. */
  most: number;
}

/** Every edit asks again for all rooms, in two directions, and few of them have changed. */
const KEPT = 200;

/** The fullest rows that leave a way to every door; where none do, those that hold any goods at all. */
export const rowsAround = memoByText(KEPT, (floor: Floor, settings: ResolvedStorage, place: UnitGeometry) => {
  const empty = layRows(floor, settings, place, { depths: [], notes: [] }, () => NO_ENDS);
  // Right before some doors stands a box: no rows can help them.
  const lost = new Set(reachOf(empty, settings).cutOff);
  let [best, bestWithoutWay] = [empty, empty];
  for (const way of waysToLay(floor, settings, place)) {
    if (way.most <= placesOf(best)) break;
    const rows = clearRows(floor, settings, place, way);
    if (!rows || placesOf(rows) <= placesOf(best)) continue;
    const { cutOff, servedRows } = reachOf(rows, settings);
    const blocks = rows.blocks.flatMap((block) => piecesOf(block, place, (x) => servedRows(block, x)));
    const served = { ...rows, blocks };
    if (cutOff.every((door) => lost.has(door))) best = fuller(best, served);
    else bestWithoutWay = fuller(bestWithoutWay, served);
  }
  return placesOf(best) > 0 ? best : bestWithoutWay;
});

/** All ways, first those that could hold most. */
function waysToLay(floor: Floor, settings: ResolvedStorage, place: UnitGeometry): Way[] {
  const { aisle, wallGap } = settings;
  // Beside a box more may fit where the rows stand at one of the walls.
  const shares = floor.boxes.length > 0 ? [0.5, 0, 1] : [0.5];
  const ways = bandsAcross(settings, place, floor.width - 2 * wallGap).flatMap((bands) =>
    endsFor(floor).flatMap((ends) => {
      const rowLen = floor.length - 2 * wallGap - aisle * ends.filter(Boolean).length;
      const most = fit(rowLen, place.pitchU, place.sizeU) * sumOf(bands.depths);
      const sides = bands.depths.length === 1 ? [false, true] : [false];
      return sides.flatMap((isMirrored) =>
        shares.map((before) => ({ bands, ends, before, isMirrored, most })),
      );
    }),
  );
  return ways.sort((a, b) => b.most - a.most);
}

const NO_ENDS: Ends = [false, false];

/** Where cross aisles may run, of equal ways first the one at the first door. */
function endsFor({ doors }: Floor): Ends[] {
  const atFirst: Ends = doors[0]?.toX === -1 ? [false, true] : [true, false];
  return [NO_ENDS, atFirst, [atFirst[1], atFirst[0]], [true, true]];
}

/**
 * Rows without the places that stand in a box or on the way from a door to the next aisle. Nothing where a door in an
 * end wall looks at the end of a row.
 */
function clearRows(
  floor: Floor,
  settings: ResolvedStorage,
  place: UnitGeometry,
  { bands, ends, before, isMirrored }: Way,
): Rows | undefined {
  const laid = layRows(floor, settings, place, bands, () => ends, before);
  const rows = isMirrored ? mirrored(laid) : laid;
  const { aisle, wallGap } = settings;
  const leadsOn = (door: Doorway) =>
    door.toX === 0 || ends[door.toX > 0 ? 0 : 1] || rows.aisles.some((one) => opensInto(door, one));
  if (!floor.doors.every(leadsOn)) return undefined;
  const aisles = rows.aisles.flatMap((one) => stretchesBeside(one, floor.boxes));
  const crossAisles = rows.crossAisles.flatMap((one) =>
    stretchesBeside(turned(one), floor.boxes.map(turned)).map(turned),
  );
  const doors = [...floor.doors.filter(({ toX }) => toX === 0), ...floor.boxes.flatMap((box) => box.doors)];
  const free = [
    ...floor.boxes.map((box) => widened(box, wallGap)),
    ...doors.map((door) => wayToAisle(door, aisles, aisle)),
  ];
  return {
    ...rows,
    blocks: rows.blocks.flatMap((block) => clearOf(block, place, free)),
    aisles,
    crossAisles,
  };
}

/** The floor that a door needs before it, up to the aisle that leads on. */
function wayToAisle(
  { x, y, toX, toY, half }: Doorway,
  aisles: readonly StorageAisle[],
  aisleM: number,
): StorageAisle {
  const side = half + DOOR_SIDE;
  if (toX === 0) {
    const ahead = aisles
      .filter((one) => one.x < x && x < one.x + one.l)
      .map((one) => (toY > 0 ? one.y - y : y - one.y - one.w))
      .filter((m) => m > -aisleM);
    const w = ahead.length > 0 ? Math.max(0, Math.min(...ahead)) : 0;
    return { x: x - side, y: toY > 0 ? y : y - w, l: 2 * side, w };
  }
  // Along the rows: as deep as a forklift needs to turn, and past their ends to the nearest aisle.
  const from = toX > 0 ? x : x - aisleM;
  const apart = (one: StorageAisle) => Math.max(one.y - y - side, y - side - one.y - one.w, 0);
  const [next = { y, w: 0 }] = aisles
    .filter((one) => one.x < from + aisleM && from < one.x + one.l)
    .sort((a, b) => apart(a) - apart(b));
  const low = Math.min(y - side, next.y);
  return { x: from, y: low, l: aisleM, w: Math.max(y + side, next.y + next.w) - low };
}
