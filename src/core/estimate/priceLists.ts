// Price lists of suppliers, read from their CSV files.
import { decimalText } from '../text/numbers.ts';
import { delimitersFor, parseCsv } from './csv.ts';
import type { PriceCurrency, PriceItem } from './priceBook.ts';
import { currencyIn, decimalSignOf, parsePrice, unitIn, vatIn, type WrittenCurrency } from './priceCells.ts';
import { type PriceTable, priceTables } from './priceTables.ts';

export interface PriceList {
  items: PriceItem[];
  /** Rows that were left out. Those with nothing but a name come last: they may be headings between the articles. */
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
  /** Name of the row, or its first text where it has none. */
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
    const { above, tables } = priceTables(parseCsv(content, delimiter));
    if (tables.length === 0) continue;
    const list = readTables(tables, above.map(textOf), supplier, defaultCurrency);
    if (!best || list.items.length > best.items.length) best = list;
    if (best.items.length > best.skipped.length) break;
  }
  if (!best) throw new Error('Не нашёл строку заголовков: нужны столбцы с наименованием и ценой.');
  return best;
}

/** The columns that the user is told are those of the first table. */
function readTables(
  tables: readonly PriceTable[],
  above: readonly string[],
  supplier: string,
  defaultCurrency: PriceCurrency,
): PriceList {
  const { titles, at: columnsAt } = tables[0]!;
  const rows = tables.flatMap((table) => table.rows.map((row) => ({ row, table })));
  const prices = rows.map(({ row, table }) => row[table.at.price] ?? '');
  const decimal = decimalSignOf(prices);
  const articles: Article[] = [];
  const skipped: SkippedRow[] = [];
  const headings: SkippedRow[] = [];
  const unknown = new Set<string>();
  const currencyOf = (...texts: (WrittenCurrency | undefined)[]) => {
    const written = texts.filter((one) => one !== undefined);
    const known = written.find(({ currency }) => currency)?.currency;
    if (!known && written[0]) unknown.add(written[0].text);
    return known ?? defaultCurrency;
  };
  const isPrice = (text: string) => parsePrice(text, decimal) !== undefined;
  const notes = rows.map(({ row }) => noteIn(row));
  const below = notes.slice(prices.findLastIndex(isPrice) + 1);
  // What a note says holds for the articles below it; at the end of the list it holds for all of them.
  let noted = currencyNoted(above) ?? currencyNoted(below);
  for (const [i, { row, table }] of rows.entries()) {
    const { at } = table;
    const cellAt = (column = -1) => row[column]?.trim() ?? '';
    const priceTitle = table.titles[at.price]!;
    const name = cellAt(at.name);
    const written = cellAt(at.price);
    const price = parsePrice(written, decimal) ?? 0;
    const isTotal = TOTAL.test(name);
    if (name !== '' && price > 0 && !isTotal) {
      const column = cellAt(at.currency);
      const inColumn = column === '' ? undefined : (currencyIn(column) ?? { text: column });
      const currency = currencyOf(currencyIn(written), inColumn, currencyIn(priceTitle) ?? noted);
      const unit = cellAt(at.unit) || unitIn(written) || unitIn(priceTitle) || 'шт';
      const thousands = /тыс\S*\s*(?:р|₽)/i.test(priceTitle) ? 1000 : 1;
      const item = { supplier, sku: cellAt(at.sku), name, unit, price: price * thousands, currency };
      articles.push({
        item,
        size: textOf(row.slice(at.name + 1, at.price).filter((cell) => cell !== row[at.unit ?? -1])),
      });
      continue;
    }
    noted = currencyNoted([notes[i]!]) ?? noted;
    const filled = row.filter((cell) => cell.trim() !== '');
    if (filled.length === 0) continue;
    const why = name === '' ? 'нет наименования' : written === '' ? 'нет цены' : `«${written}»`;
    const isHeading = filled.length === 1 && written === '';
    (isHeading ? headings : skipped).push({
      name: name || filled[0]!.trim(),
      why: isTotal ? 'это сумма' : why,
    });
  }
  const title = (column: number | undefined, text: string) =>
    column === undefined ? undefined : `${text}: «${titles[column]}»`;
  const { items, repeated } = withOwnNumbers(articles);
  const currencies = [...new Set(items.map(({ currency }) => currency))];
  const columns = [
    title(columnsAt.name, 'наименование'),
    title(columnsAt.price, 'цена'),
    title(columnsAt.sku, 'артикул') ?? 'артикула нет',
    title(columnsAt.currency, 'валюта') ?? `валюта ${currencies.join(' и ') || defaultCurrency}`,
  ];
  return {
    items,
    skipped: [...skipped, ...repeated, ...headings],
    columns: columns.join(', '),
    withVat: [titles[columnsAt.price]!, ...above, ...prices.filter(isPrice), ...notes]
      .map(vatIn)
      .find((isIn) => isIn !== undefined),
    unknownCurrencies: [...unknown],
  };
}

function textOf(row: readonly string[]): string {
  return row.join(' ').trim();
}

/** A sum of the articles above it, or the tax in one. */
const TOTAL = /^(?:итого|всего|подытог|(?:в\s?т\.?\s?ч\.?\s*)?ндс[\s\d%,.:]*$|(?:sub)?total:?$)/i;

/** What a row says of the prices: a text of its own, or the tax within a sum. */
function noteIn(row: readonly string[]): string {
  const [text = '', ...others] = row.map((cell) => cell.trim()).filter((cell) => cell !== '');
  const isNote = others.length === 0 && !TOTAL.test(text);
  return isNote || /^в\s?(?:т\.?\s?ч|том числе)/i.test(text) ? text : '';
}

/** "Цены в евро", "Валюта: EUR", "Клапаны, EUR" outside the table. Other currencies there may be those of a rate. */
function currencyNoted(texts: readonly string[]): WrittenCurrency | undefined {
  const named = texts.flatMap((text) => CURRENCY_NOTE.exec(text.replace(AMOUNT, ''))?.[0] ?? []);
  return named.map(currencyIn).find((found) => found !== undefined);
}

/** "Цены действительны при заказе от 100 000 руб." says nothing of their currency. */
const AMOUNT = /\d\s*[\p{L}₽€$]+/gu;
const CURRENCY_NOTE =
  /(?:цен[аы]|валюта|prices?|currency)[\s:].*|[(,]\s*(?:eur|usd|cny|rub|руб\.?|[€$¥₽])\)?$/i;

/** No number: blank or a sign, "б/н", or a long code that a spreadsheet has rounded to "4,60711E+12". */
const NO_NUMBER = /^[^\p{L}\d]*$|^б\s*\/?\s*н\.?$|^нет$|^\d[.,]?\d*e\+\d+$/iu;

interface Article {
  item: PriceItem;
  /** What stands between its name and its price. */
  size: string;
}

/**
 * A choice is stored by the number of its article: where several names share one, the name stands in, and where several
 * prices share a name, the size belongs to it. What then still looks the same could not be chosen.
 */
function withOwnNumbers(articles: readonly Article[]): { items: PriceItem[]; repeated: SkippedRow[] } {
  const sharedNumbers = sharedKeys(articles, ({ item }) => [item.sku, item.name]);
  const isNamed = ({ sku }: PriceItem) => NO_NUMBER.test(sku) || sharedNumbers.has(sku);
  const named = articles.filter(({ item }) => isNamed(item));
  const sharedNames = sharedKeys(named, ({ item }) => [item.name, item.price]);
  const items = articles.map(({ item, size }) => {
    if (!isNamed(item)) return item;
    const name = sharedNames.has(item.name) ? `${item.name} ${size}`.trim() : item.name;
    return { ...item, sku: name, name };
  });
  const first = new Map(items.toReversed().map((item) => [item.sku, item]));
  const isFirst = ({ sku, price }: PriceItem) => first.get(sku)!.price === price;
  return {
    items: items.filter(isFirst),
    repeated: items
      .filter((item) => !isFirst(item))
      .map(({ name, price }) => ({ name, why: `повторяется с другой ценой, ${decimalText(price)}` })),
  };
}

/** The keys that stand for different things. */
function sharedKeys(
  articles: readonly Article[],
  entry: (article: Article) => [key: string, thing: string | number],
): Set<string> {
  const things = new Map<string, string | number>();
  const shared = new Set<string>();
  for (const [key, thing] of articles.map(entry)) {
    if ((things.get(key) ?? thing) !== thing) shared.add(key);
    things.set(key, thing);
  }
  return shared;
}
