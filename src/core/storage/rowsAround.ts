// Rows of goods around the rooms inside a room, and clear of all its doors: every place has a way to them.
import { memoByText } from '../memo.ts';
import { sumOf } from '../text/numbers.ts';
import { type Bands, bandsAcross, bandW, fit, isDense } from './bands.ts';
import { type Doorway, type Floor, meet, turned } from './floor.ts';
import { reachOf } from './reach.ts';
import { DOOR_SIDE, type Ends, layRows, opensInto, placesOf, type Rows } from './rows.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { StorageAisle, StorageBlock, UnitGeometry } from './storageLayout.ts';

/** A way to lay the rows out: how deep, past which ends, and how much of the spare width lies before the first. */
interface Way {
  bands: Bands;
  ends: Ends;
  before: number;
}

/** Every edit asks again for all rooms, in two directions, and few of them have changed. */
const KEPT = 200;

/** The fullest rows that leave a way to every door; where none do, those that hold any goods at all. */
export const rowsAround = memoByText(KEPT, (floor: Floor, settings: ResolvedStorage, place: UnitGeometry) => {
  const { aisle, wallGap } = settings;
  const dense = isDense(settings);
  // Beside a box more may fit where the rows stand at one of the walls.
  const shares = floor.boxes.length > 0 ? [0.5, 0, 1] : [0.5];
  const ways = bandsAcross(settings, place, floor.width - 2 * wallGap).flatMap((bands) =>
    (dense ? [NO_ENDS] : endsFor(floor)).flatMap((ends) => {
      const rowLen = floor.length - 2 * wallGap - aisle * ends.filter(Boolean).length;
      const most = fit(rowLen, place.pitchU, place.sizeU) * sumOf(bands.depths);
      return shares.map((before) => ({ bands, ends, before, most }));
    }),
  );
  const empty = layRows(floor, settings, place, { depths: [], notes: [] }, () => NO_ENDS);
  // Right before some doors stands a box: no rows can help them.
  const lost = new Set(reachOf(empty, aisle).cutOff);
  let [best, bestWithoutWay] = [empty, empty];
  for (const way of ways.sort((a, b) => b.most - a.most)) {
    if (way.most <= placesOf(best)) break;
    const rows = clearRows(floor, settings, place, way);
    if (!rows || placesOf(rows) <= placesOf(best)) continue;
    if (dense) {
      best = rows;
      continue;
    }
    const { cutOff, isServed } = reachOf(rows, aisle);
    const blocks = rows.blocks.flatMap((block) =>
      piecesOf(block, place, (x) => (isServed(block, x) ? [[0, block.rows]] : [])),
    );
    const served = { ...rows, blocks };
    if (cutOff.every((door) => lost.has(door))) best = fuller(best, served);
    else bestWithoutWay = fuller(bestWithoutWay, served);
  }
  return placesOf(best) > 0 ? best : bestWithoutWay;
});

/** The rows that hold more; of equal ones the first. */
export function fuller(a: Rows, b: Rows): Rows {
  return placesOf(b) > placesOf(a) ? b : a;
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
  { bands, ends, before }: Way,
): Rows | undefined {
  const rows = layRows(floor, settings, place, bands, () => ends, before);
  const { aisle, wallGap } = settings;
  const dense = isDense(settings);
  const leadsOn = (door: Doorway) =>
    door.toX === 0 || ends[door.toX > 0 ? 0 : 1] || rows.aisles.some((one) => opensInto(door, one));
  if (!dense && !floor.doors.every(leadsOn)) return undefined;
  const beside = (one: StorageAisle) => stretchesBeside(one, floor.boxes);
  const aisles = rows.aisles.flatMap(beside);
  const doors = [...floor.doors.filter(({ toX }) => toX === 0), ...floor.boxes.flatMap((box) => box.doors)];
  const free = [
    ...floor.boxes.map((box) => widened(box, wallGap)),
    ...(dense ? waysThroughGoods(floor) : doors.map((door) => wayToAisle(door, aisles, aisle))),
  ];
  return {
    ...rows,
    blocks: rows.blocks.flatMap((block) => piecesOf(block, place, (x) => rowsLeft(block, place, x, free))),
    aisles,
    crossAisles: rows.crossAisles.flatMap((one) =>
      stretchesBeside(turned(one), floor.boxes.map(turned)).map(turned),
    ),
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

/** Where no aisles are: the shortest way from each box to a door, as wide as the box needs and with one bend at most. */
function waysThroughGoods({ doors, boxes }: Floor): StorageAisle[] {
  return boxes.flatMap((box) =>
    box.doors.flatMap((from) => {
      const ways = doors.flatMap((to) => bends(from, to));
      const free = ways.filter((way) => !way.some((part) => boxes.some((one) => meet(part, one))));
      const [shortest = []] = free.toSorted((a, b) => areaOf(a) - areaOf(b));
      return shortest;
    }),
  );
}

function bends(from: Doorway, to: Doorway): StorageAisle[][] {
  const side = from.half + DOOR_SIDE;
  const [a, b] = [from, to].map(({ x, y, toX, toY }) => ({ x: x + toX * side, y: y + toY * side }));
  const strip = (p: { x: number; y: number }, q: { x: number; y: number }): StorageAisle => ({
    x: Math.min(p.x, q.x) - side,
    y: Math.min(p.y, q.y) - side,
    l: Math.abs(p.x - q.x) + 2 * side,
    w: Math.abs(p.y - q.y) + 2 * side,
  });
  return [
    { x: a!.x, y: b!.y },
    { x: b!.x, y: a!.y },
  ].map((corner) => [strip(a!, corner), strip(corner, b!)]);
}

function areaOf(way: readonly StorageAisle[]): number {
  return sumOf(way.map(({ l, w }) => l * w));
}

// ---------------------------------------------------------------- what is left of a band

/** Rows of a band from one to before another. */
type Span = readonly [from: number, to: number];

/** The rows that stay free of goods nowhere, in the column that begins at x. */
function rowsLeft(
  { y, rows }: StorageBlock,
  { sizeU, pitchV, sizeV }: UnitGeometry,
  x: number,
  free: readonly StorageAisle[],
): Span[] {
  const here = free.filter((one) => meet(one, { x, y: one.y, l: sizeU, w: one.w }));
  const left: [number, number][] = [];
  for (let row = 0; row < rows; row++) {
    const place = { x, y: y + row * pitchV, l: sizeU, w: sizeV };
    if (here.some((one) => meet(one, place))) continue;
    const last = left.at(-1);
    if (last?.[1] === row) last[1]++;
    else left.push([row, row + 1]);
  }
  return left;
}

/** The band as whole rectangles of the places that are kept of each column. */
function piecesOf(
  band: StorageBlock,
  place: UnitGeometry,
  kept: (x: number) => readonly Span[],
): StorageBlock[] {
  const pieces: { from: number; cols: number; span: Span }[] = [];
  let open: typeof pieces = [];
  for (let col = 0; col < band.cols; col++) {
    open = kept(band.x + col * place.pitchU).map((span) => {
      const before = open.find((one) => one.span[0] === span[0] && one.span[1] === span[1]);
      if (before) {
        before.cols++;
        return before;
      }
      const piece = { from: col, cols: 1, span };
      pieces.push(piece);
      return piece;
    });
  }
  return pieces.map(({ from, cols, span: [first, end] }) => ({
    x: band.x + from * place.pitchU,
    y: band.y + first * place.pitchV,
    l: bandW(cols, place.pitchU, place.sizeU),
    w: bandW(end - first, place.pitchV, place.sizeV),
    cols,
    rows: end - first,
  }));
}

/** The stretches of an aisle along x that have their whole width beside boxes. */
function stretchesBeside(aisle: StorageAisle, boxes: readonly StorageAisle[]): StorageAisle[] {
  const end = aisle.x + aisle.l;
  const stretches: StorageAisle[] = [];
  let from = aisle.x;
  for (const box of boxes.filter((one) => meet(one, aisle)).sort((a, b) => a.x - b.x)) {
    if (box.x > from) stretches.push({ ...aisle, x: from, l: box.x - from });
    from = Math.max(from, box.x + box.l);
  }
  if (end > from) stretches.push({ ...aisle, x: from, l: end - from });
  return stretches;
}

function widened({ x, y, l, w }: StorageAisle, by: number): StorageAisle {
  return { x: x - by, y: y - by, l: l + 2 * by, w: w + 2 * by };
}
