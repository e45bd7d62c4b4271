// Rows of goods with aisles: of all ways to lay them the fullest in which a forklift gets from the doors to every place.
import { memoByText } from '../memo.ts';
import { sumOf } from '../text/numbers.ts';
import { type Bands, bandsAcross, bandW, fit } from './bands.ts';
import { type Floor, meet } from './floor.ts';
import { type Column, piecesOf, rowsLeft, type Span, widened } from './pieces.ts';
import { NEAR, roadsOn } from './roads.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { StorageAisle, StorageBlock, UnitGeometry } from './storageLayout.ts';

/** Everything lies in the frame of the floor. */
export interface Rows {
  floor: Floor;
  place: UnitGeometry;
  blocks: StorageBlock[];
  /** Aisles between the bands, then the one along their ends. */
  aisles: StorageAisle[];
  /** Doors from which nobody gets to the others. */
  closedDoors: number;
  notes: string[];
}

/** A way to lay the rows out. */
interface Way extends Bands {
  /** Whether a cross aisle runs past the beginning and past the end of the rows. */
  crosses: readonly [atStart: boolean, atEnd: boolean];
  /** Share of the spare width before the first band. */
  before: number;
  /** Places that it would hold without doors and boxes. */
  most: number;
}

/** Every edit asks again for all rooms, in two directions, and few of them have changed. */
const KEPT = 200;

export const fullestRows = memoByText(
  KEPT,
  (floor: Floor, settings: ResolvedStorage, place: UnitGeometry) => {
    let best: Rows = { floor, place, blocks: [], aisles: [], closedDoors: 0, notes: [] };
    for (const way of waysToLay(floor, settings, place)) {
      if (way.most <= worthOf(best)) break;
      best = better(best, layRows(floor, settings, place, way));
    }
    return best;
  },
);

export function placesOf({ blocks }: Pick<Rows, 'blocks'>): number {
  return sumOf(blocks.map(({ cols, rows }) => cols * rows));
}

/** Places, but no number of them makes up for a closed door. */
export function worthOf(rows: Rows): number {
  return placesOf(rows) / 1e6 ** rows.closedDoors;
}

/** Of equal ones the first. */
export function better(a: Rows, b: Rows): Rows {
  return worthOf(b) > worthOf(a) ? b : a;
}

/** All ways, first those that could hold most. */
function waysToLay(floor: Floor, settings: ResolvedStorage, place: UnitGeometry): Way[] {
  const { aisle, wallGap } = settings;
  const isAtEnd = floor.doors[0]?.toX === -1;
  const crossings = [
    [false, false],
    [!isAtEnd, isAtEnd],
    [isAtEnd, !isAtEnd],
    [true, true],
  ] as const;
  // Beside a box more may fit where the rows stand at one of the walls.
  const shares = floor.boxes.length > 0 ? [0.5, 0, 1] : [0.5];
  return bandsAcross(settings, place, floor.width - 2 * wallGap)
    .flatMap((bands) =>
      crossings.flatMap((crosses) => {
        const rowLen = floor.length - 2 * wallGap - aisle * crosses.filter(Boolean).length;
        const most = fit(rowLen, place.pitchU, place.sizeU) * sumOf(bands.depths);
        return shares.map((before) => ({ ...bands, crosses, before, most }));
      }),
    )
    .sort((a, b) => b.most - a.most);
}

/** Rows without the places that stand in a box, on the way to a door or where no road leads. */
function layRows(floor: Floor, settings: ResolvedStorage, place: UnitGeometry, way: Way): Rows {
  const { wallGap, kind, depthWall, depthInner } = settings;
  const { bands, aisles } = fillFloor(floor, settings, place, way);
  const roads = roadsOn(floor, aisles, settings);
  const free = [...floor.boxes.map((box) => widened(box, wallGap)), ...roads.fromDoors];
  // Stacks are taken down from either end; on racks each place has its own aisle.
  const deep = kind.deepen ? Infinity : Math.max(depthWall, Math.ceil(depthInner / 2));
  const blocks = bands.flatMap((band) =>
    piecesOf(band, place, (column) =>
      rowsLeft(column, band.rows, free).flatMap((span) => rowsServed(column, span, roads.reached, deep)),
    ),
  );
  return { floor, place, blocks, aisles: roads.aisles, closedDoors: roads.closedDoors, notes: way.notes };
}

/** The rows of a column that a forklift gets at from the roads at its two ends. */
function rowsServed(column: Column, [from, to]: Span, roads: readonly StorageAisle[], deep: number): Span[] {
  const isRoad = (row: number) => {
    const at = column(row);
    return roads.some((one) => meet(one, at) && one.x < at.x + NEAR && at.x + at.l < one.x + one.l + NEAR);
  };
  const first = isRoad(from - 1) ? Math.min(from + deep, to) : from;
  const last = isRoad(to) ? Math.max(to - deep, first) : to;
  if (first === last) return [[from, to]];
  const ends: Span[] = [
    [from, first],
    [last, to],
  ];
  return ends.filter(([start, end]) => end > start);
}

/** The bands and aisles of an empty floor, in the middle between its walls. */
function fillFloor(
  floor: Floor,
  { aisle, wallGap: gap }: ResolvedStorage,
  place: UnitGeometry,
  { depths, crosses: [atStart, atEnd], before }: Way,
): { bands: StorageBlock[]; aisles: StorageAisle[] } {
  const [length, width] = [floor.length - 2 * gap, floor.width - 2 * gap];
  const from = gap + (atStart ? aisle : 0);
  const to = gap + length - (atEnd ? aisle : 0);
  const cols = fit(to - from, place.pitchU, place.sizeU);
  const l = bandW(cols, place.pitchU, place.sizeU);
  const x = (from + to - l) / 2;
  const widths = depths.map((rows) => bandW(rows, place.pitchV, place.sizeV));
  const spare = width - sumOf(widths) - (depths.length - 1) * aisle;
  const bands: StorageBlock[] = [];
  const aisles: StorageAisle[] = [];
  let y = gap + spare * before;
  for (const [i, rows] of depths.entries()) {
    const w = widths[i]!;
    if (rows > 0) bands.push({ x, y, l, w, cols, rows });
    y += w;
    if (i < depths.length - 1) aisles.push({ x: gap, y, l: length, w: aisle });
    y += aisle;
  }
  if (atStart) aisles.push({ x: gap, y: gap, l: aisle, w: width });
  if (atEnd) aisles.push({ x: to, y: gap, l: aisle, w: width });
  return { bands, aisles };
}
