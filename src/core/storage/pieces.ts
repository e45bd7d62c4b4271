// What is left of a band of places where boxes and ways take the floor, and where no road leads.
import { clamp } from '../text/numbers.ts';
import { stretchesMeet } from './floor.ts';
import { bandW, fit } from './places.ts';
import { NEAR } from './roads.ts';
import type { StorageAisle, StorageBlock, UnitGeometry } from './storageLayout.ts';

export interface Access {
  roads: readonly StorageAisle[];
  /** How many places deep a column is loaded from a road. */
  deep: number;
}

/** Rows of a band from one to before another. */
type Span = readonly [from: number, to: number];

/** Whole rectangles of the places that stand on no `taken` floor. Without `access` nobody needs a road to them. */
export function piecesOf(
  band: StorageBlock,
  place: UnitGeometry,
  taken: readonly StorageAisle[],
  access?: Access,
): StorageBlock[] {
  const { pitchU, sizeU, pitchV, sizeV } = place;
  const roads = access?.roads ?? [];
  const edges = [...taken, ...roads].flatMap((one) => [one.x, one.x + one.l]);
  const pieces: { col: number; cols: number; span: Span }[] = [];
  // Those that reach up to this column.
  let open: typeof pieces = [];
  for (let col = 0, cols = 1; col < band.cols; col += cols) {
    const x = band.x + col * pitchU;
    // All columns before the next edge are alike.
    const edge = Math.min(...edges.filter((at) => at > x - NEAR));
    cols = clamp(fit(edge - NEAR - x, pitchU, sizeU), 1, band.cols - col);
    const takenHere = taken.filter((one) => stretchesMeet(one.x, one.l, x, sizeU));
    const roadsHere = roads.filter((one) => one.x < x + NEAR && x + sizeU < one.x + one.l + NEAR);
    const free = freeRows(band, place, takenHere);
    const spans = access
      ? free.flatMap((span) => rowsAtRoads(band, place, span, roadsHere, access.deep))
      : free;
    open = spans.map((span) => {
      const piece = open.find((one) => one.span[0] === span[0] && one.span[1] === span[1]);
      if (piece) {
        piece.cols += cols;
        return piece;
      }
      pieces.push({ col, cols, span });
      return pieces.at(-1)!;
    });
  }
  return pieces.map(({ col, cols, span: [from, to] }) => ({
    x: band.x + col * pitchU,
    y: band.y + from * pitchV,
    l: bandW(cols, pitchU, sizeU),
    w: bandW(to - from, pitchV, sizeV),
    cols,
    rows: to - from,
  }));
}

function freeRows(band: StorageBlock, place: UnitGeometry, taken: readonly StorageAisle[]): Span[] {
  const spans: Span[] = [];
  let from = 0;
  for (let row = 0; row <= band.rows; row++) {
    if (row < band.rows && !standsOn(taken, band, place, row)) continue;
    if (row > from) spans.push([from, row]);
    from = row + 1;
  }
  return spans;
}

/** The rows of a span that are loaded from the roads at its two ends. */
function rowsAtRoads(
  band: StorageBlock,
  place: UnitGeometry,
  [from, to]: Span,
  roads: readonly StorageAisle[],
  deep: number,
): Span[] {
  const first = standsOn(roads, band, place, from - 1) ? Math.min(from + deep, to) : from;
  const last = standsOn(roads, band, place, to) ? Math.max(to - deep, first) : to;
  if (first === last) return [[from, to]];
  const ends: Span[] = [
    [from, first],
    [last, to],
  ];
  return ends.filter(([start, end]) => end > start);
}

/** Whether the place in that row, or the one that would be next to the band, stands on one of these. */
function standsOn(
  areas: readonly StorageAisle[],
  band: StorageBlock,
  { pitchV, sizeV }: UnitGeometry,
  row: number,
): boolean {
  return areas.some((one) => stretchesMeet(one.y, one.w, band.y + row * pitchV, sizeV));
}
