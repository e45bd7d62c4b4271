/*
 * Draws a table from column widths and rows of equal height: a grey heading, the grids, then the
 * texts over them. Heading and body go through one loop, with the heading as row 0, so a column's
 * alignment and the squeezing of long texts work alike in both. The height of a row also limits
 * the size of the letters.
 */
import { INK, LINE_WEIGHTS, TEXT_SIZES } from './paper.ts';
import { SheetText } from './SheetText.tsx';

export interface SheetTableProps {
  x: number;
  y: number;
  /** Widths, mm. */
  cols: readonly number[];
  head: readonly string[];
  rows: readonly (readonly (string | number)[])[];
  rowH?: number;
  /** One letter a column: "l" stands left, "c" in the middle. */
  align?: string;
}

/** Letters of the heading. */
const HEAD_SIZE = 2.2;
const INSET_MM = 1.2;

export function SheetTable({ x, y, cols, head, rows, rowH = 6, align = '' }: SheetTableProps) {
  // Left edges as a running sum: x = 10 with widths 8, 30 and 20 gives 10, 18 and 48, and the
  // right edge is then 58 + 10 = 68. At least one column is needed, or the right edge is not a
  // number.
  const starts = cols.map((_, i) => cols.slice(0, i).reduce((sum, width) => sum + width, x));
  // Lower rows take smaller letters.
  const size = Math.min(TEXT_SIZES.s, 0.68 * rowH);
  const right = starts.at(-1)! + cols.at(-1)!;
  // Lines around rows from up to, but not including, to: two body rows take grid(1, 3), which has
  // three level lines.
  const grid = (from: number, to: number) => {
    const upright = [...starts, right].map((at) => `M${at} ${y + from * rowH}V${y + to * rowH}`);
    const level = Array.from({ length: to - from + 1 }, (_, i) => `M${x} ${y + (from + i) * rowH}H${right}`);
    return [...upright, ...level].join('');
  };
  return (
    <g fill="none" stroke={INK}>
      <rect x={x} y={y} width={right - x} height={rowH} fill="#f3f4f6" stroke="none" />
      {rows.length > 0 && <path d={grid(1, rows.length + 1)} strokeWidth={LINE_WEIGHTS.thin} />}
      <path d={grid(0, 1)} strokeWidth={0.3} />
      <g stroke="none">
        {[head, ...rows].flatMap((row, i) =>
          row.map((value, column) => {
            const text = String(value);
            if (text === '') return null;
            // Without align, the second column and strings of more than 12 characters stand left.
            // With it, columns past its end are centred.
            const isLeft = align
              ? align[column] === 'l'
              : column === 1 || (typeof value === 'string' && text.length > 12);
            const [start, width] = [starts[column]!, cols[column]!];
            return (
              <SheetText
                key={`${i} ${column}`}
                x={isLeft ? start + INSET_MM : start + width / 2}
                y={y + (i + 0.5) * rowH + 0.36 * size}
                size={i === 0 ? Math.min(HEAD_SIZE, size) : size}
                anchor={isLeft ? 'start' : 'middle'}
                width={width - 2 * INSET_MM}
              >
                {text}
              </SheetText>
            );
          }),
        )}
      </g>
    </g>
  );
}
