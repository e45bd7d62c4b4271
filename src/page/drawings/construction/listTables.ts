// Tables one under the other, in rows low enough for all of them.
import { sumOf } from '../../../core/text/numbers.ts';
import type { SheetTableProps } from '../sheet/SheetTable.tsx';

export interface ListTable extends Pick<SheetTableProps, 'cols' | 'head' | 'rows' | 'align'> {
  title: string;
  /** Makes the last row of a table that is cut, from the number of rows left out. Without it a table stays whole. */
  rest?: (count: number) => string[];
}

export interface PlacedTable extends ListTable {
  /** Baseline of the title; the table begins 2 mm below it. */
  y: number;
  rowH: number;
}

/** Height of rows: as they are, and the least at which letters can be read. */
const ROW_MM = 5.2;
const LEAST_ROW_MM = 3.2;
const TITLE_MM = 2;
const GAP_MM = 9;

/** Places the tables below each other. `from`: baseline of the first title. */
export function placeTables(tables: readonly ListTable[], from: number, to: number): PlacedTable[] {
  const room = to - from - tables.length * (TITLE_MM + GAP_MM) + GAP_MM;
  const rowsOf = (all: readonly ListTable[]) => sumOf(all.map(({ rows }) => rows.length + 1));
  const most = Math.floor(room / LEAST_ROW_MM);
  const fitting = shortened(tables, rowsOf(tables) - most);
  const rowH = Math.min(ROW_MM, room / rowsOf(fitting));
  let y = from;
  return fitting.map((table) => {
    const placed = { ...table, y, rowH };
    y += TITLE_MM + (table.rows.length + 1) * rowH + GAP_MM;
    return placed;
  });
}

/** Takes so many rows from the longest table that may be cut. */
function shortened(tables: readonly ListTable[], excess: number): readonly ListTable[] {
  if (excess <= 0) return tables;
  const cuttable = tables.filter(({ rest }) => rest);
  const longest = cuttable.toSorted((a, b) => b.rows.length - a.rows.length)[0];
  if (!longest?.rest) return tables;
  const kept = Math.max(1, longest.rows.length - excess - 1);
  const rows = [...longest.rows.slice(0, kept), longest.rest(longest.rows.length - kept)];
  return tables.map((table) => (table === longest ? { ...table, rows } : table));
}
