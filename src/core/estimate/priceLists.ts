// Price lists of suppliers, read from their CSV files.
import { decimalText } from '../text/numbers.ts';
import { delimitersFor, parseCsv } from './csv.ts';
import type { PriceCurrency, PriceItem } from './priceBook.ts';
import { currencyIn, decimalSignOf, parsePrice, unitIn, vatIn, type WrittenCurrency } from './priceCells.ts';
import { isNamePart, type PriceTable, priceTables } from './priceTables.ts';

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
    const { above, untitled, tables } = priceTables(parseCsv(content, delimiter));
    if (tables.length === 0) continue;
    const list = readTables(tables, above.map(textOf), supplier, defaultCurrency);
    list.skipped.unshift(...untitled.map((cells) => ({ name: firstText(cells), why: UNTITLED })));
    if (!best || list.items.length > best.items.length) best = list;
    if (best.items.length > best.skipped.length) break;
  }
  if (!best) {
    throw new Error(
      'Не нашёл строку заголовков: нужны столбцы с наименованием и ценой. Назовите их в файле «Наименование» и «Цена».',
    );
  }
  return best;
}

/** A row below the titles of its table that has something in it. */
interface ListRow {
  table: PriceTable;
  cells: readonly string[];
  name: string;
  /** What stands in the place of the price. */
  written: string;
  heading: string;
  /** What the row says of the prices, "" for most. */
  note: string;
}

/** The columns that the user is told are those of the first table. */
function readTables(
  tables: readonly PriceTable[],
  above: readonly string[],
  supplier: string,
  defaultCurrency: PriceCurrency,
): PriceList {
  const rows = tables.flatMap(rowsOf);
  const notes = rows.map(({ note }) => note);
  const decimal = decimalSignOf(rows.map(({ written }) => written));
  const hasPrice = ({ written }: ListRow) => parsePrice(written, decimal) !== undefined;
  // What a note says holds for the articles below it; at the end of the list it holds for all of them.
  let noted = currencyNoted(above) ?? currencyNoted(notes.slice(rows.findLastIndex(hasPrice) + 1));
  const articles: Article[] = [];
  const others: ListRow[] = [];
  const unknown = new Set<string>();
  for (const row of rows) {
    const price = parsePrice(row.written, decimal) ?? 0;
    if (row.name === '' || price <= 0 || TOTAL.test(row.name)) {
      noted = currencyNoted([row.note]) ?? noted;
      others.push(row);
      continue;
    }
    const named = currenciesOf(row, noted);
    const known = named.find(({ currency }) => currency)?.currency;
    if (!known && named[0]) unknown.add(named[0].text);
    articles.push(articleOf(row, { supplier, price, currency: known ?? defaultCurrency }));
  }
  const { items, repeated } = withOwnNumbers(articles);
  const currencies = [...new Set(items.map(({ currency }) => currency))];
  const [first] = tables as [PriceTable];
  return {
    items,
    skipped: [
      ...others.filter((row) => !isHeading(row)).map(skippedRow),
      ...repeated,
      ...others.filter(isHeading).map(skippedRow),
    ],
    columns: columnsText(first, currencies.join(' и ') || defaultCurrency),
    withVat: [
      first.titles[first.at.price]!,
      ...above,
      ...rows.filter(hasPrice).map(({ written }) => written),
      ...notes,
    ]
      .map(vatIn)
      .find((isIn) => isIn !== undefined),
    unknownCurrencies: [...unknown],
  };
}

function rowsOf(table: PriceTable): ListRow[] {
  const { name, price, parts = [] } = table.at;
  const ofName = [name, ...parts].sort((a, b) => a - b);
  return table.rows
    .map((cells, i) => ({
      table,
      cells,
      name: textOf(ofName.map((column) => cellAt(cells, column))),
      written: cellAt(cells, price),
      heading: table.headings[i]!,
      note: noteIn(cells),
    }))
    .filter(({ cells }) => textOf(cells) !== '');
}

function cellAt(cells: readonly string[], column = -1): string {
  return cells[column]?.trim() ?? '';
}

function textOf(cells: readonly string[]): string {
  return cells.join(' ').trim();
}

/** The currencies that are named for a price, the nearest to it first. */
function currenciesOf(
  { table: { titles, at }, cells, written }: ListRow,
  noted: WrittenCurrency | undefined,
): WrittenCurrency[] {
  const column = cellAt(cells, at.currency);
  const inColumn = column === '' ? undefined : (currencyIn(column) ?? { text: column });
  return [currencyIn(written), inColumn, currencyIn(titles[at.price]!) ?? noted].filter(
    (one) => one !== undefined,
  );
}

function articleOf(
  { table: { titles, at }, cells, name, written, heading }: ListRow,
  { supplier, price, currency }: Pick<PriceItem, 'supplier' | 'price' | 'currency'>,
): Article {
  const title = titles[at.price]!;
  const thousands = /тыс\S*\s*(?:р|₽)/i.test(title) ? 1000 : 1;
  const unit = cellAt(cells, at.unit) || unitIn(written) || unitIn(title) || 'шт';
  const told = [at.name, at.price, at.unit, ...(at.parts ?? [])];
  return {
    item: { supplier, sku: cellAt(cells, at.sku), name, unit, price: price * thousands, currency },
    size: textOf(
      cells.filter((cell, i) => {
        if (cell.trim() === '' || told.includes(i)) return false;
        const column = titles[i] ?? '';
        return (i > at.name && i < at.price && !CHANGING.test(column)) || isNamePart(column);
      }),
    ),
    heading,
  };
}

/** Titles of what changes from one list to the next: a chosen article has to be found again by its name. */
const CHANGING = /остат|налич|цена|стоим|скидк|^кол(?!.*упак)/i;

/** Whether a row has nothing but a name. */
function isHeading({ cells, written }: ListRow): boolean {
  return written === '' && cells.filter((cell) => cell.trim() !== '').length === 1;
}

function skippedRow({ table, cells, name, written }: ListRow): SkippedRow {
  if (name === '') return { name: firstText(cells), why: table.at.name < 0 ? UNTITLED : 'нет наименования' };
  if (TOTAL.test(name)) return { name, why: 'это сумма' };
  return { name, why: written === '' ? 'нет цены' : `«${written}»` };
}

const UNTITLED = 'у таблицы нет столбца «Наименование» или «Цена»';

function firstText(cells: readonly string[]): string {
  return cells.find((cell) => cell.trim() !== '')!.trim();
}

/** Which columns were read, and the currency of a list that has no column for it. */
function columnsText({ titles, at }: PriceTable, currency: string): string {
  const title = (column: number | undefined, text: string) =>
    column === undefined ? undefined : `${text}: «${titles[column]}»`;
  return [
    title(at.name, 'наименование'),
    title(at.price, 'цена'),
    title(at.sku, 'артикул') ?? 'артикула нет',
    title(at.currency, 'валюта') ?? `валюта ${currency}`,
  ].join(', ');
}

/** A sum of the articles above it, or the tax in one. */
const TOTAL =
  /^(?:итого|всего|подытог|сумма(?!\p{L})|к оплате|(?:в\s?т\.?\s?ч\.?\s*)?ндс[\s\d%,.:]*$|(?:sub)?total:?$)|(?:^|\s)итог:?$/iu;

/** What a row says of the prices: a text of its own, or the tax within a sum. */
function noteIn(row: readonly string[]): string {
  const [text = '', ...others] = row.map((cell) => cell.trim()).filter((cell) => cell !== '');
  const isNote = others.length === 0 && !TOTAL.test(text);
  return isNote || /^в\s?(?:т\.?\s?ч|том числе)/i.test(text) ? text : '';
}

/**
 * "Цены в евро", "Прайс-лист в долларах", "Прайс USD", "Валюта: EUR", "Клапаны, EUR" outside the table. Other
 * currencies there may be those of a rate.
 */
function currencyNoted(texts: readonly string[]): WrittenCurrency | undefined {
  const named = texts.flatMap((text) => CURRENCY_NOTE.exec(text.replace(AMOUNT, ''))?.[0] ?? []);
  return named.map(currencyIn).find((found) => found !== undefined);
}

/** "Цены действительны при заказе от 100 000 руб." says nothing of their currency. */
const AMOUNT = /\d\s*[\p{L}₽€$]+/gu;
const CURRENCY_NOTE =
  /(?:цен[аы]|валюта|prices?|currency)[\s:].*|(?<=прайс.*\s)(?:в\s.*|eur|usd|cny|[€$¥])(?!\p{L})|[(,]\s*(?:eur|usd|cny|rub|руб\.?|[€$¥₽])\)?$/iu;

/** No number: blank or a sign, "б/н", or a long code that a spreadsheet has rounded to "4,60711E+12". */
const NO_NUMBER = /^[^\p{L}\d]*$|^б\s*\/?\s*н\.?$|^нет$|^\d[.,]?\d*e\+\d+$/iu;

interface Article {
  item: PriceItem;
  /** What stands between its name and its price, and its size wherever that stands. */
  size: string;
  heading: string;
}

/**
 * A choice is stored by the number of its article: where several names share one, the name stands in. Where several prices
 * share a name, "Bitzer", the size belongs to it, and then the heading. What still looks the same could not be chosen.
 */
function withOwnNumbers(articles: readonly Article[]): { items: PriceItem[]; repeated: SkippedRow[] } {
  const sharedNumbers = sharedKeys(articles, ({ item }) => [item.sku, item.name]);
  const isNamed = ({ item: { sku } }: Article) => NO_NUMBER.test(sku) || sharedNumbers.has(sku);
  const sized = toldApart(articles, isNamed, ({ item, size }) => `${item.name} ${size}`);
  const withHeading = ({ item, heading }: Article) => `${heading} ${item.name}`.trim();
  const placed = toldApart(sized, isNamed, withHeading);
  // Beside "Двери НТ 900х2000" a mere "1200х2000" could be either kind.
  const isPlaced = placed.some((article, i) => article !== sized[i]);
  const whole = placed.map((article) =>
    isPlaced && ONLY_SIZE.test(article.item.name)
      ? { ...article, item: { ...article.item, name: withHeading(article) } }
      : article,
  );
  const items = whole.map((article) => {
    const { item } = article;
    return { ...item, sku: isNamed(article) ? item.name : item.sku };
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

/** "1200х2000", "3х2,5", "80 мм" */
const ONLY_SIZE = /^\d[\d\s.,/"″хx×*]*(?:мм)?$/i;

/** The articles with other names where several prices share one. */
function toldApart(
  articles: readonly Article[],
  isNamed: (article: Article) => boolean,
  nameOf: (article: Article) => string,
): Article[] {
  const sharedNames = (some: readonly Article[]) => sharedKeys(some, ({ item }) => [item.name, item.price]);
  const named = sharedNames(articles.filter(isNamed));
  const numbered = sharedNames(articles.filter((one) => !isNamed(one)));
  return articles.map((article) => {
    const { item } = article;
    const isShared = (isNamed(article) ? named : numbered).has(item.name);
    return isShared ? { ...article, item: { ...item, name: nameOf(article).trim() } } : article;
  });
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
