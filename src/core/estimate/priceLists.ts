// Price lists of suppliers, read from their CSV files.
import { decimalText } from '../text/numbers.ts';
import { delimitersFor, parseCsv } from './csv.ts';
import { NAME_JOINT, type PriceCurrency, type PriceItem } from './priceBook.ts';
import {
  currencyIn,
  currencyNoted,
  type DecimalSign,
  decimalSignOf,
  isManifold,
  parsePrice,
  unitIn,
  vatIn,
  type WrittenCurrency,
} from './priceCells.ts';
import { type Cells, type Columns, columnsText, type PriceTable, priceTables } from './priceTables.ts';

export interface PriceList {
  items: PriceItem[];
  /** Rows that were left out. Those with nothing but a name come last: they may be headings between the articles. */
  skipped: SkippedRow[];
  /** Which columns were read, and which other prices were not, for the user. */
  columns: string;
  /** Whether the tax is in the prices; nothing when the list does not say. */
  withVat: boolean | undefined;
  /** Currencies without a rate, as they are written: the default one stands in. */
  unknownCurrencies: string[];
}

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
  // Names may hold more commas than a list has columns: the delimiter that gives the most articles counts.
  const [list] = delimitersFor(content)
    .map((delimiter) => parseCsv(content, delimiter).map((row) => row.map((cell) => cell.trim())))
    .flatMap((lines) => readList(lines, supplier, defaultCurrency) ?? [])
    .sort((a, b) => b.items.length - a.items.length);
  if (list) return list;
  throw new Error(
    'Не нашёл строку заголовков: нужны столбцы с наименованием и ценой. Назовите их в файле «Наименование» и «Цена».',
  );
}

function readList(
  lines: readonly Cells[],
  supplier: string,
  defaultCurrency: PriceCurrency,
): PriceList | undefined {
  const tables = priceTables(lines);
  const first = tables.find(({ at }) => at);
  if (!first?.at) return undefined;
  // What a note says holds for the articles below it; at the end of the list it holds for all of them.
  const end = lines.findLastIndex((row) => row.some((cell) => parsePrice(cell))) + 1;
  const rows = rowsOf(tables, currencyNoted(lines.slice(end).map(textOf)));
  const decimal = decimalSignOf(rows.flatMap(writtenIn));
  const read = rows.map((row) => ({ row, found: articlesIn(row, decimal) }));
  const { articles, repeated } = withOwnNumbers(read.flatMap(({ found }) => found));
  const items = articles.map(({ details, heading, currency, ...article }) => {
    return { supplier, ...article, currency: currency?.currency ?? defaultCurrency };
  });
  const unknown = articles.flatMap(({ currency }) => (currency && !currency.currency ? currency.text : []));
  const others = read
    .slice(tables[0]!.rows.length)
    .flatMap(({ row, found }) => (found.length > 0 ? [] : row));
  const priced = read.flatMap(({ row, found }) => (found.length > 0 ? writtenIn(row) : []));
  return {
    items,
    skipped: [
      ...others.filter(({ note }) => note === '').map(skippedRow),
      ...repeated,
      ...others.filter(({ note }) => note !== '').map(skippedRow),
    ],
    columns: columnsText(
      first.titles,
      first.at,
      [...new Set(items.map(({ currency }) => currency))].join(' и ') || defaultCurrency,
    ),
    withVat: [first.at.prices[0]!.title, ...rows.map(({ note }) => note), ...priced]
      .map(vatIn)
      .find((isIn) => isIn !== undefined),
    unknownCurrencies: [...new Set(unknown)],
  };
}

function textOf(cells: Cells): string {
  return cells.join(' ').trim();
}

// ---------------------------------------------------------------- rows

interface ListRow extends Pick<PriceTable, 'at'> {
  cells: Cells;
  /** A text alone or behind its number, "2;Двери низкотемпературные", or the tax in a sum; "" for most rows. */
  note: string;
  /** The last such text down to here. */
  heading: string;
  /** The currency that was last stated down to here. */
  noted: WrittenCurrency | undefined;
}

function rowsOf(tables: readonly PriceTable[], notedBelow: WrittenCurrency | undefined): ListRow[] {
  let heading = '';
  let noted = notedBelow;
  let cells: Cells = [];
  return tables.flatMap(({ at, rows }) =>
    rows.map((row) => {
      const note = at ? noteIn(row) : textOf(row);
      if (at && note) heading = note;
      noted = currencyNoted([note]) ?? noted;
      cells = at ? withMerged(row, cells, at) : row;
      return { at, cells, note, heading, noted };
    }),
  );
}

function noteIn(row: Cells): string {
  const [text = '', number = '1', ...others] = row.filter(Boolean).toReversed();
  const isAlone = others.length === 0 && /\p{L}/u.test(text) && /^[\d\s.]+$/.test(number);
  return isAlone && !TOTAL.test(text)
    ? text
    : (row.find((cell) => /^в\s?(?:т\.?\s?ч|том числе)/i.test(cell)) ?? '');
}

/** Of texts that were merged over several sizes only the first row has them: the others get them, too. */
function withMerged(row: Cells, above: Cells, { name, sizes, prices }: Columns): Cells {
  const isMerged = !row[name] && sizes.some((i) => row[i]) && prices.some(({ column }) => row[column]);
  return isMerged ? row.map((cell, i) => cell || ((i === name || sizes.includes(i)) && above[i]) || '') : row;
}

function writtenIn({ at, cells }: ListRow): string[] {
  return at?.prices.flatMap(({ column }) => cells[column] || []) ?? [];
}

/** A sum of the articles above it, or the tax in one. */
const TOTAL =
  /^(?:итого|всего|подытог|сумма(?!\p{L})|к оплате|(?:в\s?т\.?\s?ч\.?\s*)?ндс[\s\d%,.:]*$|(?:sub)?total:?$)|(?:^|\s)итог:?$/iu;

/** What is told of a row without articles. */
function skippedRow(row: ListRow): SkippedRow {
  const { at, cells } = row;
  const text = cells.find(Boolean)!;
  if (!at) return { name: text, why: 'у таблицы нет столбца «Наименование» или «Цена»' };
  const name = cells[at.name];
  const [written] = writtenIn(row);
  if (!name) return { name: text, why: 'нет наименования' };
  if (TOTAL.test(name)) return { name, why: 'это сумма' };
  return { name, why: written ? `«${written}»` : 'нет цены' };
}

// ---------------------------------------------------------------- articles

interface Article extends Pick<PriceItem, 'sku' | 'name' | 'unit' | 'price'> {
  /** Nothing where neither the price nor a note above it names one. */
  currency: WrittenCurrency | undefined;
  /** What belongs to the name only where several prices share it. */
  details: Cells;
  heading: string;
}

/** The articles of a row: one for each of its prices. */
function articlesIn({ at, cells, heading, noted }: ListRow, decimal: DecimalSign | undefined): Article[] {
  const name = at && cells[at.name];
  if (!name || TOTAL.test(name)) return [];
  return at.prices.flatMap(({ column, title, size }) => {
    const written = cells[column] ?? '';
    const price = parsePrice(written, decimal) ?? 0;
    if (price <= 0) return [];
    const unit = unitIn(written) ?? unitIn(title);
    const own = cells[at.currency];
    return {
      sku: cells[at.sku] ?? '',
      name: nameOf([name, size, ...at.sizes.map((i) => cells[i] ?? '')]),
      // A price for a pack or a hundred is for these, whatever the column of units says.
      unit: (isManifold(unit) ? unit : cells[at.unit] || unit) || 'шт',
      price: price * (/тыс\S*\s*(?:р|₽)/i.test(title) ? 1000 : 1),
      currency:
        currencyIn(written) ?? (own ? (currencyIn(own) ?? { text: own }) : currencyIn(title)) ?? noted,
      details: at.details.map((i) => cells[i] ?? ''),
      heading,
    };
  });
}

/** No number: blank or a sign, "б/н", or a long code that a spreadsheet has rounded to "4,60711E+12". */
const NO_NUMBER = /^[^\p{L}\d]*$|^б\s*\/?\s*н\.?$|^нет$|^\d[.,]?\d*e\+\d+$/iu;
/** "1200х2000", "3х2,5", "80 мм" */
const ONLY_SIZE = /^\d[\d\s.,/"″хx×*·]*(?:мм)?$/i;

/**
 * A choice is stored by the number of its article, or by its name where it has none of its own. Where several prices share
 * a name, the details belong to it, and then the heading, which a mere size always takes. What still looks the same could
 * not be chosen.
 */
function withOwnNumbers(all: readonly Article[]): { articles: Article[]; repeated: SkippedRow[] } {
  const detailed = toldApart(all, ({ name, details }) => [name, ...details]);
  const named = toldApart(detailed, ({ heading, name }) => [heading, name], ONLY_SIZE);
  const sharedNumbers = sharedKeys(named.map(({ sku, name }) => [sku, name]));
  const known = new Map<string, Article>();
  const repeated: SkippedRow[] = [];
  for (const one of named) {
    const { name, price } = one;
    const sku = NO_NUMBER.test(one.sku) || sharedNumbers.has(one.sku) ? name : one.sku;
    const first = known.get(sku);
    if (!first) known.set(sku, { ...one, sku });
    else if (first.price !== price)
      repeated.push({ name, why: `повторяется с другой ценой, ${decimalText(price)}` });
  }
  return { articles: [...known.values()], repeated };
}

/**
 * Longer names for the articles of each kind, "Панель стеновая", of which several prices share one, and for those that say
 * too little by themselves.
 */
function toldApart(
  articles: readonly Article[],
  partsOf: (article: Article) => Cells,
  tooLittle?: RegExp,
): Article[] {
  const kindOf = (name: string) => name.split(NAME_JOINT)[0]!;
  const kinds = new Set([...sharedKeys(articles.map(({ name, price }) => [name, price]))].map(kindOf));
  return articles.map((one) =>
    kinds.has(kindOf(one.name)) || tooLittle?.test(one.name) ? { ...one, name: nameOf(partsOf(one)) } : one,
  );
}

function nameOf(parts: Cells): string {
  return parts.filter(Boolean).join(NAME_JOINT);
}

/** The keys that stand for different things. */
function sharedKeys(entries: readonly (readonly [key: string, thing: string | number])[]): Set<string> {
  const things = new Map(entries);
  return new Set(entries.filter(([key, thing]) => things.get(key) !== thing).map(([key]) => key));
}
