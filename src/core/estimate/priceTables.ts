// Where the table of a price list begins, and which column holds what.
import { parsePrice } from './priceCells.ts';

export interface Header {
  /** Its place among the rows. */
  line: number;
  /** It may go over two rows. */
  rowsLong: number;
  titles: string[];
  at: Columns & Record<'name' | 'price', number>;
}

type Columns = Partial<Record<Column, number>>;

type Column = 'name' | 'price' | 'sku' | 'unit' | 'currency';

/**
 * What the title of a column looks like, and what looks like it but is something else. Columns are found in this
 * order, each for one thing only.
 */
const TITLES: readonly { column: Column; is: RegExp; not: RegExp }[] = [
  { column: 'name', is: /наимен|назв|name/, not: /^(?:код|дат)|валют|единиц|изм/ },
  {
    column: 'name',
    is: /номенкл|описан|товар|descr/,
    not: /^(?:код|артик|арт\.|sku|№|номер|дат|групп|категор|вид|тип)|валют|цен|стоим|(?:номенклатурн|товарн)\S* (?:код|артик|номер|№|групп)|\.\s*(?:код|артик)/,
  },
  // Neither per cents nor a rating.
  { column: 'price', is: /цен(?![тк])|price|стоим/, not: /^(?:код|вид|тип)|валют|currency|дат|date/ },
  { column: 'price', is: /^(?:цен(?![тк])|price|стоим)/, not: /currency|date/ },
  {
    column: 'sku',
    is: /артик|код|sku|арт\.|модел|part|номенклатурн\S* номер/,
    not: /валют|единиц|ед\.|изм|дат/,
  },
  { column: 'unit', is: /^ед|единиц|unit|изм/, not: /^(?:код|дат)|цен|price/ },
  { column: 'currency', is: /валют|currency|cur/, not: /^(?:код|курс)/ },
];

/** Longer cells tell nothing more, and some would keep the patterns busy for minutes. */
const TITLE_CHARS = 200;

/** A line of the title may name goods and prices too: the header is the one that names the most columns. */
const LINES_TO_HEADER = 10;

/** Nothing where no line names both names and prices. */
export function findHeader(rows: readonly string[][]): Header | undefined {
  const first = rows.findIndex((row) => headerOf(row) !== undefined);
  if (first < 0) {
    // Names in the one row, prices in the other.
    const split = rows.findIndex((row, i) => headerOf(bothRows(row, rows[i + 1])) !== undefined);
    return split < 0
      ? undefined
      : { line: split, rowsLong: 2, ...headerOf(bothRows(rows[split]!, rows[split + 1]))! };
  }
  const near = rows.slice(first, first + LINES_TO_HEADER).map(headerOf);
  const most = Math.max(...near.map(columnsIn));
  const line = first + near.findIndex((header) => columnsIn(header) === most);
  const single = { line, rowsLong: 1, ...headerOf(rows[line]!)! };
  const next = rows[line + 1] ?? [];
  const both = headerOf(bothRows(rows[line]!, next));
  if (!both || parsePrice(next[both.at.price] ?? '') !== undefined) return single;
  const saysMore = columnsIn(both) > most || (!next[both.at.name]?.trim() && next[both.at.price]?.trim());
  return saysMore ? { line, rowsLong: 2, ...both } : single;
}

function bothRows(upper: readonly string[], lower: readonly string[] = []): string[] {
  const length = Math.max(upper.length, lower.length);
  return Array.from({ length }, (_, i) => `${upper[i] ?? ''} ${lower[i] ?? ''}`.trim());
}

function headerOf(titles: string[]): Pick<Header, 'titles' | 'at'> | undefined {
  if (!titles.some((title) => /цен|стоим|price/i.test(title))) return undefined; // most rows are articles
  const { name, price, ...others } = columnsOf(titles);
  return name === undefined || price === undefined ? undefined : { titles, at: { ...others, name, price } };
}

function columnsIn(header: Pick<Header, 'at'> | undefined): number {
  return header ? Object.keys(header.at).length : 0;
}

function columnsOf(header: readonly string[]): Columns {
  const titles = header.map((cell) => cell.trim().toLowerCase().slice(0, TITLE_CHARS));
  const at: Columns = {};
  for (const { column, is, not } of TITLES) {
    if (at[column] !== undefined) continue;
    const taken = Object.values(at);
    const found = titles.findIndex((title, i) => !taken.includes(i) && is.test(title) && !not.test(title));
    if (found >= 0) at[column] = found;
  }
  return at;
}
