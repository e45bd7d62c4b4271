// What is left of bands and aisles where something else stands on the floor.
import { bandW } from './bands.ts';
import { meet } from './floor.ts';
import type { StorageAisle, StorageBlock, UnitGeometry } from './storageLayout.ts';

/** Rows of a band from one to before another. */
export type Span = readonly [from: number, to: number];

/** The band without the places that stand on floor which has to stay free. */
export function clearOf(
  band: StorageBlock,
  place: UnitGeometry,
  free: readonly StorageAisle[],
): StorageBlock[] {
  return piecesOf(band, place, (x) => rowsLeft(band, place, x, free));
}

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
export function piecesOf(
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
export function stretchesBeside(aisle: StorageAisle, boxes: readonly StorageAisle[]): StorageAisle[] {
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

export function widened({ x, y, l, w }: StorageAisle, by: number): StorageAisle {
  return { x: x - by, y: y - by, l: l + 2 * by, w: w + 2 * by };
}
