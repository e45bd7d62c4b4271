// Price lists of suppliers, read from their CSV files.
import { delimitersFor, parseCsv } from './csv.ts';
import type { PriceCurrency, PriceItem } from './priceBook.ts';
import { currencyIn, decimalSignOf, parsePrice, unitIn, vatIn, type WrittenCurrency } from './priceCells.ts';
import { findHeader, type Header } from './priceTables.ts';

export interface PriceList {
  items: PriceItem[];
  /** Those with nothing but a name come last: they may be headings between the articles. */
  skipped: SkippedRow[];
  /** Which columns were read, for the user. */
  columns: string;
  /** Whether the tax is in the prices; nothing when the list does not say. */
  withVat: boolean | undefined;
  /** Currencies without a rate, as they are written: the default one stands in. */
  unknownCurrencies: string[];
}

/** A row without a name or a price. */
export interface SkippedRow {
  /** Its first text, where it has no name. */
  name: string;
  why: string;
}

/** Stops with a text for the user where no row names the columns. */
export function parsePriceList(
  text: string,
  supplier: string,
  defaultCurrency: PriceCurrency = 'RUB',
): PriceList {
  const content = text.replace(/^\uFEFF/, '');
  let best: PriceList | undefined;
  // Names may hold more commas than a list has columns: the delimiter that gives articles counts.
  for (const delimiter of delimitersFor(content)) {
    const rows = parseCsv(content, delimiter);
    const header = findHeader(rows);
    const list = header && readRows(rows, header, supplier, defaultCurrency);
    if (list && (!best || list.items.length > best.items.length)) best = list;
    if (best && best.items.length > best.skipped.length) break;
  }
  if (!best) throw new Error('Не нашёл строку заголовков: нужны столбцы с наименованием и ценой.');
  return best;
}

function readRows(
  rows: readonly string[][],
  { line, titles, at, rowsLong }: Header,
  supplier: string,
  defaultCurrency: PriceCurrency,
): PriceList {
  const above = rows.slice(0, line).map((row) => row.join(' '));
  const priceTitle = titles[at.price] ?? '';
  const below = rows.slice(line + rowsLong);
  const prices = below.map((row) => row[at.price] ?? '');
  const decimal = decimalSignOf(prices);
  const items: PriceItem[] = [];
  const skipped: SkippedRow[] = [];
  const headings: SkippedRow[] = [];
  const unknown = new Set<string>();
  const currencyOf = (...texts: (WrittenCurrency | undefined)[]) => {
    const written = texts.filter((one) => one !== undefined);
    const known = written.find(({ currency }) => currency)?.currency;
    if (!known && written[0]) unknown.add(written[0].text);
    return known ?? defaultCurrency;
  };
  const inTitle = currencyIn(priceTitle) ?? currencyAbove(above);
  const thousands = /тыс\S*\s*(?:р|₽)/i.test(priceTitle) ? 1000 : 1;
  for (const row of below) {
    const cellAt = (column = -1) => row[column]?.trim() ?? '';
    const name = cellAt(at.name);
    const written = cellAt(at.price);
    const price = parsePrice(written, decimal) ?? 0;
    if (name !== '' && price > 0) {
      const column = cellAt(at.currency);
      const inColumn = column === '' ? undefined : (currencyIn(column) ?? { text: column });
      const currency = currencyOf(currencyIn(written), inColumn, inTitle);
      const unit = cellAt(at.unit) || unitIn(written) || unitIn(priceTitle) || 'шт';
      items.push({ supplier, sku: cellAt(at.sku), name, unit, price: price * thousands, currency });
      continue;
    }
    const filled = row.filter((cell) => cell.trim() !== '');
    if (filled.length === 0) continue;
    const why = name === '' ? 'нет наименования' : written === '' ? 'нет цены' : `«${written}»`;
    const isHeading = filled.length === 1 && written === '';
    (isHeading ? headings : skipped).push({ name: name || filled[0]!.trim(), why });
  }
  const title = (column: number | undefined, text: string) =>
    column === undefined ? undefined : `${text}: «${titles[column]}»`;
  const currencies = [...new Set(items.map(({ currency }) => currency))];
  const columns = [
    title(at.name, 'наименование'),
    title(at.price, 'цена'),
    title(at.sku, 'артикул') ?? 'артикула нет',
    title(at.currency, 'валюта') ?? `валюта ${currencies.join(' и ') || defaultCurrency}`,
  ];
  return {
    items: withOwnNumbers(items),
    skipped: [...skipped, ...headings],
    columns: columns.join(', '),
    withVat: [priceTitle, ...above, ...prices].map(vatIn).find((isIn) => isIn !== undefined),
    unknownCurrencies: [...unknown],
  };
}

/** "Цены в евро", "Валюта: EUR" above the table. Other currencies there may be those of a rate. */
function currencyAbove(lines: readonly string[]): WrittenCurrency | undefined {
  const texts = lines.flatMap((text) => /(?:цены|валюта|prices)[\s:].*/i.exec(text)?.[0] ?? []);
  return texts.map(currencyIn).find((found) => found !== undefined);
}

/** No number: blank or a sign, "б/н", or a long code that a spreadsheet has rounded to "4,60711E+12". */
const NO_NUMBER = /^[^\p{L}\d]*$|^б\s*\/?\s*н\.?$|^нет$|^\d[.,]?\d*e\+\d+$/iu;

/** A choice is stored by the number of its article: where several names share one, the name stands in. */
function withOwnNumbers(items: PriceItem[]): PriceItem[] {
  const names = new Map<string, string>();
  const shared = new Set<string>();
  for (const { sku, name } of items) {
    if ((names.get(sku) ?? name) !== name) shared.add(sku);
    names.set(sku, name);
  }
  return items.map((item) =>
    NO_NUMBER.test(item.sku) || shared.has(item.sku) ? { ...item, sku: item.name } : item,
  );
}
