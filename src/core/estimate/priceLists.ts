// Price lists of suppliers, read from their CSV files: the tables of a list (priceTables.ts), the articles of their rows with
// their prices (priceCells.ts) and names (articleNames.ts), and what holds for all prices (priceTerms.ts).
import { fullName, type ListedArticle, namedArticles, type SkippedRow } from './articleNames.ts';
import { delimitersFor, parseCsv } from './csv.ts';
import type { PriceCurrency, PriceItem } from './priceBook.ts';
import {
  currencyIn,
  currencyStated,
  type DecimalSign,
  decimalSignOf,
  isCurrency,
  isOfRate,
  parsePrice,
  TAX_WITHIN,
  timesIn,
  unitIn,
  type WrittenCurrency,
} from './priceCells.ts';
import {
  type Cells,
  type Columns,
  columnsText,
  type PriceTable,
  priceAt,
  pricesAt,
  priceTables,
} from './priceTables.ts';
import { type PriceTerms, termsOf } from './priceTerms.ts';
import { isOne } from './units.ts';

export interface PriceList extends PriceTerms {
  items: PriceItem[];
  /** Rows that were left out. Those with nothing but a name come last: they may be headings between the articles. */
  skipped: SkippedRow[];
  /** Which columns were read, and which other prices were not, for the user. */
  columns: string;
  /** Currencies without a rate, as they are written: the default one stands in. */
  unknownCurrencies: string[];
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
  // Another sign that splits the titles into more cells divides the rest, too: "Товар;Ед.;С НДС, руб."
  if (!first?.at || first.titles.join('').split(/[;\t]/).length > first.titles.length) return undefined;
  const rows = rowsOf(tables, statedForAll(lines));
  const decimal = decimalSignOf(rows.flatMap(({ at, cells }) => (at ? pricesAt(cells, at) : [])));
  const read = rows.map((row) => ({ ...row, articles: articlesIn(row, decimal) }));
  const articles = read.flatMap((row) => row.articles);
  const { items, repeated } = namedArticles(
    articles.map(({ money, ...one }) => ({ ...one, currency: money?.currency ?? defaultCurrency })),
  );
  const others = read.slice(tables[0]!.rows.length).filter((row) => row.articles.length === 0);
  const currencies = new Set(items.map(({ currency }) => currency));
  const unknown = articles.flatMap(({ money }) => (money && !money.currency ? money.text : []));
  return {
    items: items.map((item) => ({ supplier, ...item })),
    skipped: [
      ...others.filter(({ note }) => note === '').map(skippedRow),
      ...repeated,
      ...others.filter(({ note }) => note !== '').map(skippedRow),
    ],
    columns: columnsText(first.titles, first.at, [...currencies].join(' и ') || defaultCurrency),
    unknownCurrencies: [...new Set(unknown)],
    ...termsOf(tables, read, decimal, currencies),
  };
}

/** The currency that a note below all prices states for them, or else a total. */
function statedForAll(lines: readonly Cells[]): WrittenCurrency | undefined {
  const end = lines.findLastIndex((row) => row.some((cell) => parsePrice(cell))) + 1;
  const notes = lines.slice(end).map((row) => currencyStated(textOf(row)));
  const totals = lines.flatMap((row) => {
    const total = row.find(isTotal);
    // Of titles only that of the sums speaks for all: "Сумма, EUR".
    return total && row.some((cell) => parsePrice(cell)) ? textOf(row) : (total ?? []);
  });
  const summed = totals.map((text) => (isOfRate(text) ? undefined : currencyIn(text)));
  // Above "Итого, тыс. руб." the prices may be in roubles.
  return notes.find(Boolean) ?? summed.find((money) => money && timesIn(money) === 1);
}

function textOf(cells: Cells): string {
  return cells.filter(Boolean).join(', ');
}

// ---------------------------------------------------------------- rows

interface ListRow extends Pick<PriceTable, 'at'> {
  cells: Cells;
  /** A text alone or behind its number, "2;Двери низкотемпературные", or the tax in a sum; "" for most rows. */
  note: string;
  /** The last such text down to here; "80 мм" with the one above it. */
  heading: string;
  /** The currency that a title or a note has stated last down to here. */
  stated: WrittenCurrency | undefined;
}

/** What a note says holds for the articles below it; `forAll` holds until one says something else. */
function rowsOf(tables: readonly PriceTable[], forAll: WrittenCurrency | undefined): ListRow[] {
  let section = '';
  let heading = '';
  let noted = forAll;
  let cells: Cells = [];
  return tables.flatMap(({ at, rows }) => {
    let stated = meantBy(at && currencyIn(at.prices[0]!.title), noted);
    return rows.map((row) => {
      const note = at ? noteIn(row) : textOf(row);
      if (at && note) {
        heading = fullName(note, section);
        if (heading === note) section = note;
      }
      const said = currencyStated(note);
      if (said) noted = stated = said;
      cells = at ? withMerged(row, cells, at) : row;
      return { at, cells, note, heading, stated };
    });
  });
}

/** The currency that is named, else the one that was stated above: it also says what "у.е." stands for. */
function meantBy(
  named: WrittenCurrency | undefined,
  stated: WrittenCurrency | undefined,
): WrittenCurrency | undefined {
  return !named || named.text === stated?.text ? stated : named;
}

function noteIn(row: Cells): string {
  const [text = '', number = '1', ...others] = row.filter((cell) => /[\p{L}\d]/u.test(cell)).toReversed();
  const isAlone = others.length === 0 && /\p{L}/u.test(text) && /^[\d\s.]+$/.test(number);
  return isAlone && !isTotal(text) ? text : (row.find((cell) => TAX_WITHIN.test(cell)) ?? '');
}

/** Of a text that was merged over several rows only the first has it: the others get it, too. */
function withMerged(row: Cells, above: Cells, { name, sizes, prices }: Columns): Cells {
  const isArticle = [name, ...sizes].some((i) => row[i]) && prices.some(({ column }) => row[column]);
  const isMerged = (i: number) => i === name || (sizes.includes(i) && (!row[name] || i < name));
  return isArticle ? row.map((cell, i) => cell || (isMerged(i) && above[i]) || '') : row;
}

/** A sum of the articles above it, or the tax in one. */
const TOTAL =
  /^(?:итого|всего|подытог|сумма(?!\p{L})|к оплате|(?:в\s?(?:т\.?\s?ч\.?|том числе)\s*)?(?:ндс|vat)[\s\d%,.:]*$|(?:sub)?total(?:\s(?:incl|with|excl).*|:?$))|(?:^|\s)итог:?$/iu;

function isTotal(text: string): boolean {
  const [, money = ''] = /^total(?: amount| price)?[\s,:(]+(?:in )?([^):]+)/i.exec(text) ?? [];
  return TOTAL.test(text) || isCurrency(money);
}

/** What is told of a row without articles. */
function skippedRow(row: ListRow): SkippedRow {
  const { at, cells } = row;
  const text = cells.find(Boolean)!;
  if (!at) return { name: text, why: 'у таблицы нет столбца «Наименование» или «Цена»' };
  const name = cells[at.name];
  const [written] = pricesAt(cells, at);
  if (isTotal(name || text)) return { name: name || text, why: 'это сумма' };
  if (!name) return { name: text, why: 'нет наименования' };
  return { name, why: written ? `«${written}»` : 'нет цены' };
}

// ---------------------------------------------------------------- articles

interface PricedArticle extends Omit<ListedArticle, 'currency'> {
  /** Nothing where neither the price nor what stands above it names one. */
  money: WrittenCurrency | undefined;
}

/** The articles of a row: one for each of its prices. */
function articlesIn(
  { at, cells, heading, stated }: ListRow,
  decimal: DecimalSign | undefined,
): PricedArticle[] {
  const name = at && cells[at.name];
  if (!name || isTotal(name)) return [];
  const textsIn = (columns: readonly number[]) => columns.map((i) => cells[i] ?? '');
  return at.prices.flatMap(({ column, title, size }) => {
    const written = priceAt(cells, column);
    const price = parsePrice(written, decimal) ?? 0;
    if (price <= 0) return [];
    const own = cells[at.currency];
    const named = currencyIn(written) ?? (own ? (currencyIn(own) ?? { text: own }) : undefined);
    const money = meantBy(named, stated);
    // "640 €" below "тыс. руб." are no thousands.
    const above = money?.currency === stated?.currency ? stated : undefined;
    return {
      sku: cells[at.sku] ?? '',
      name,
      sizes: [size, ...textsIn(at.sizes)],
      details: textsIn(at.details),
      heading,
      unit: unitIn(written) ?? unitOf(cells[at.unit], unitIn(title)),
      price: price * Math.max(timesIn(named), timesIn(above)),
      money,
    };
  });
}

/** "п.м" in a row counts more than "Цена за м2" above it; a pack or a hundred is what its price is for. */
function unitOf(own: string | undefined, titled: string | undefined): string {
  if (!own) return titled ?? 'шт';
  return titled && !(isOne(own) && isOne(titled)) ? titled : own;
}
