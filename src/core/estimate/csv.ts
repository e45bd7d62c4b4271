// Tables as text, as spreadsheets and suppliers write them.
import { sumOf } from '../text/numbers.ts';

/** Delimiters of a table; of equally likely ones the first wins. */
const DELIMITERS = [';', '\t', ','];
/** Lines that show which delimiter a file has. */
const SAMPLE_LINES = 20;

/** The likeliest delimiter of a text first. */
export function delimitersFor(text: string): string[] {
  const sample = text.split(/\r\n|\r|\n/, SAMPLE_LINES);
  const cellsBy = (delimiter: string) => sumOf(sample.map((line) => line.split(delimiter).length));
  return DELIMITERS.toSorted((a, b) => cellsBy(b) - cellsBy(a));
}

export function parseCsv(text: string, delimiter = delimitersFor(text)[0]!): string[][] {
  // A cell is quoted only where it begins with a quote: elsewhere that is the sign of an inch.
  const cell = new RegExp(
    `(?:"([^"]*(?:""[^"]*)*)"?)?([^${delimiter}\\r\\n]*)(${delimiter}|\\r\\n|\\r|\\n|$)`,
    'y',
  );
  const rows: string[][] = [];
  let row: string[] = [];
  while (cell.lastIndex < text.length || row.length > 0) {
    const [, quoted = '', rest = '', end = ''] = cell.exec(text)!;
    row.push(quoted.replaceAll('""', '"') + rest);
    if (end === delimiter) continue;
    rows.push(row);
    row = [];
  }
  return rows;
}
