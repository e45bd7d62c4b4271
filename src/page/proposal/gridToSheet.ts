// A table of values as a worksheet.
import type { CellObject, WorkSheet } from '@e965/xlsx';

/** A cell: nothing, a text, a number, or a formula (without "=") with the value that it gives now. */
export type GridCell = null | string | number | { f: string; v: number };
export type GridRow = readonly GridCell[];

const WHOLE = '#,##0';
/** Characters that a cell takes. */
const LONGEST = 32_767;

/** A sheet of a workbook. Widths are in characters. Columns count from 0; sums of money have their digits grouped. */
export function gridToSheet(
  grid: readonly GridRow[],
  widths: readonly number[],
  moneyColumns: readonly number[] = [],
): WorkSheet {
  const sheet: WorkSheet = { '!cols': widths.map((wch) => ({ wch })) };
  let lastColumn = 0;
  for (const [r, row] of grid.entries()) {
    for (const [c, value] of row.entries()) {
      if (value === null || value === '') continue;
      sheet[cellName(r, c)] = cellOf(value, moneyColumns.includes(c));
      lastColumn = Math.max(lastColumn, c);
    }
  }
  sheet['!ref'] = `A1:${cellName(Math.max(0, grid.length - 1), lastColumn)}`;
  return sheet;
}

/** A text stays a text, whatever it begins with: a customer's "=СУММ(1)" is no formula. */
function cellOf(value: NonNullable<GridCell>, isMoney: boolean): CellObject {
  if (typeof value === 'string') return { t: 's', v: value.slice(0, LONGEST) };
  if (typeof value === 'number') return { t: 'n', v: Math.round(value), ...(isMoney && { z: WHOLE }) };
  return { t: 'n', v: Math.round(value.v), f: value.f, z: WHOLE };
}

/** "D12" of the row 11 and the column 3; our tables have few columns. */
function cellName(row: number, column: number): string {
  return `${String.fromCharCode(65 + column)}${row + 1}`;
}
