// What is left of a band of goods where something else needs the floor.
import { bandW } from './bands.ts';
import { meet } from './floor.ts';
import type { StorageAisle, StorageBlock, UnitGeometry } from './storageLayout.ts';

/** Rows of a band from one to before another. */
export type Span = readonly [from: number, to: number];

/** Where the place of each row stands, in one column of a band. */
export type Column = (row: number) => StorageAisle;

/** The band as whole rectangles of the places that are kept of each column. */
export function piecesOf(
  band: StorageBlock,
  { pitchU, sizeU, pitchV, sizeV }: UnitGeometry,
  kept: (column: Column) => readonly Span[],
): StorageBlock[] {
  const pieces: { from: number; cols: number; span: Span }[] = [];
  let open: typeof pieces = [];
  for (let col = 0; col < band.cols; col++) {
    const column = (row: number) => ({
      x: band.x + col * pitchU,
      y: band.y + row * pitchV,
      l: sizeU,
      w: sizeV,
    });
    open = kept(column).map((span) => {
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
    x: band.x + from * pitchU,
    y: band.y + first * pitchV,
    l: bandW(cols, pitchU, sizeU),
    w: bandW(end - first, pitchV, sizeV),
    cols,
    rows: end - first,
  }));
}

/** The rows of a column that stand on no floor which has to stay free. */
export function rowsLeft(column: Column, rows: number, free: readonly StorageAisle[]): Span[] {
  const spans: Span[] = [];
  let from = 0;
  for (let row = 0; row <= rows; row++) {
    if (row < rows && !free.some((one) => meet(one, column(row)))) continue;
    if (row > from) spans.push([from, row]);
    from = row + 1;
  }
  return spans;
}

export function widened({ x, y, l, w }: StorageAisle, by: number): StorageAisle {
  return { x: x - by, y: y - by, l: l + 2 * by, w: w + 2 * by };
}
