// Price lists of suppliers, read from their CSV files.
import { parseDecimal } from '../text/numbers.ts';
import { parseCsv } from './csv.ts';
import type { PriceCurrency, PriceItem } from './priceBook.ts';

/** The number in a price cell: "1 234,56 ₽", "1,234.56". Nothing where there is none. */
export function parsePrice(text: string): number | undefined {
  const digits = text.replace(/\s|[₽$€]|руб\.?/gi, '');
  const isDecimalComma = digits.lastIndexOf(',') > digits.lastIndexOf('.');
  return parseDecimal(digits.replaceAll(isDecimalComma ? '.' : ',', ''));
}

export interface PriceList {
  items: PriceItem[];
  /** Rows without a name or a price. */
  skipped: number;
  /** Which columns were read, for the user. */
  columns: string;
  /** The title of the prices says that the tax is in them. */
  withVat: boolean;
}

type Column = 'name' | 'price' | 'sku' | 'unit' | 'currency';

/**
 * What the title of a column looks like, and what looks like it but is something else. Columns are found in this
 * order, each for one thing only.
 */
const TITLES: readonly { column: Column; is: RegExp; not: RegExp }[] = [
  { column: 'name', is: /наимен|назв|name/, not: /^(?:код|дат)|валют|единиц|изм/ },
  {
    column: 'name',
    is: /номенкл|описан|товар/,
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

const CURRENCY_WORDS: readonly [RegExp, PriceCurrency][] = [
  [/eur|€|евро/, 'EUR'],
  [/usd|\$|долл/, 'USD'],
  [/cny|юан|¥/, 'CNY'],
  [/rub|руб|₽/, 'RUB'],
];

/** Stops with a text for the user where no row names the columns. */
export function parsePriceList(
  text: string,
  supplier: string,
  defaultCurrency: PriceCurrency = 'RUB',
): PriceList {
  const rows = parseCsv(text.replace(/^\uFEFF/, ''));
  const headerAt = headerLine(rows);
  const header = rows[headerAt];
  if (!header) throw new Error('Не нашёл строку заголовков: нужны столбцы с наименованием и ценой.');
  const at = columnsOf(header);
  const items: PriceItem[] = [];
  let skipped = 0;
  for (const row of rows.slice(headerAt + 1)) {
    const cellAt = (column = -1) => row[column]?.trim() ?? '';
    const name = cellAt(at.name);
    const price = parsePrice(cellAt(at.price)) ?? 0;
    if (name !== '' && price > 0) {
      const written = cellAt(at.currency).toLowerCase();
      const currency = CURRENCY_WORDS.find(([words]) => words.test(written))?.[1] ?? defaultCurrency;
      const sku = cellAt(at.sku) || name;
      items.push({ supplier, sku, name, unit: cellAt(at.unit) || 'шт', price, currency });
    } else if (row.some((cell) => cell.trim() !== '')) {
      skipped += 1;
    }
  }
  const title = (column: number | undefined, text: string) =>
    column === undefined ? undefined : `${text}: «${header[column]}»`;
  const columns = [
    title(at.name, 'наименование'),
    title(at.price, 'цена'),
    title(at.sku, 'артикул') ?? 'артикула нет',
    title(at.currency, 'валюта') ?? `валюта ${defaultCurrency}`,
  ];
  const withVat = /(?:с|вкл\S*)\s+ндс/i.test(header[at.price!]!);
  return { items, skipped, columns: columns.join(', '), withVat };
}

/** −1 where no line names both names and prices. */
function headerLine(rows: readonly string[][]): number {
  const columnsIn = (row: string[]) => {
    const at = columnsOf(row);
    return at.name === undefined || at.price === undefined ? 0 : Object.keys(at).length;
  };
  const first = rows.findIndex((row) => columnsIn(row) > 0);
  const near = rows.slice(first, first + LINES_TO_HEADER).map(columnsIn);
  return first < 0 ? first : first + near.indexOf(Math.max(...near));
}

function columnsOf(header: readonly string[]): Partial<Record<Column, number>> {
  const titles = header.map((cell) => cell.trim().toLowerCase().slice(0, TITLE_CHARS));
  const at: Partial<Record<Column, number>> = {};
  for (const { column, is, not } of TITLES) {
    if (at[column] !== undefined) continue;
    const taken = Object.values(at);
    const found = titles.findIndex((title, i) => !taken.includes(i) && is.test(title) && !not.test(title));
    if (found >= 0) at[column] = found;
  }
  return at;
}
