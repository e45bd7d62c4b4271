// The tables of a price list: where each begins, and which column holds what.
import { currencyIn, parsePrice } from './priceCells.ts';

export interface PriceTable {
  titles: string[];
  at: Columns & Record<'name' | 'price', number>;
  /** What stands below the titles, up to the next table. */
  rows: readonly string[][];
  /** The heading that each row stands below, "Двери низкотемпературные"; "" for none. */
  headings: readonly string[];
}

interface Header extends Pick<PriceTable, 'titles' | 'at'> {
  /** Place of the header among the rows. */
  line: number;
  /** Number of rows that the header takes. */
  rowsLong: number;
}

type Columns = Partial<Record<Column, number>> & {
  /** Other columns that belong to the names. */
  parts?: readonly number[];
};

type Column = 'name' | 'price' | 'sku' | 'unit' | 'currency';

/** Titles of names that are told apart by another column: "Марка;Тип", "Марка кабеля;Сечение". */
const HALF_NAME =
  /^(?:марк(?!\S* стал)|тип|издели|продукц|обозначен)(?!.*(?:наимен|назв|номенкл|описан|товар))/;

/**
 * What the title of a column looks like, and what looks like it but is something else. Columns are found in this
 * order, each for one thing only.
 */
const TITLES: readonly { column: Column; is: RegExp; not: RegExp }[] = [
  { column: 'name', is: /наимен|назв|name/, not: /^(?:код|дат)|валют|единиц|изм|групп|категор|производ/ },
  {
    column: 'name',
    is: /номенкл|описан|товар|descr/,
    not: /^(?:код|артик|арт\.|sku|№|номер|дат|групп|категор|вид|тип)|валют|цен(?!овая группа\s*\/)|стоим|(?:номенклатурн|товарн)\S* (?:код|артик|номер|№|групп)|\.\s*(?:код|артик)/,
  },
  { column: 'name', is: /наимен|назв|name/, not: /^(?:код|дат)|валют|единиц|изм/ },
  // Columns with per cents, a rating or a price of last year do not count.
  {
    column: 'price',
    is: /цен(?![тк])|price/,
    not: /^(?:код|вид|тип|ценов|скидк|измен|коммент|примеч|услов|срок|%)|(?<!\p{L})(?:стар|прежн|old)|валют|currency|дат|date|(?<!\p{L})у\.?\s?е(?!\p{L})/u,
  },
  // The same prices often stand in roubles, too.
  { column: 'price', is: /цен(?![тк]).*(?<!\p{L})у\.?\s?е(?!\p{L})/u, not: /^скидк|стар|прежн/ },
  // Beside a price this is that of the whole quantity.
  { column: 'price', is: /стоим/, not: /^(?:код|вид|тип)|валют|дат|доставк/ },
  { column: 'price', is: /^(?:цен(?![тк])|price|стоим)/, not: /currency|date/ },
  // Machines and cables often have no other names.
  { column: 'name', is: /^(?:модел|model)/, not: /цен|price/ },
  {
    column: 'name',
    is: HALF_NAME,
    not: /цен|price/,
  },
  { column: 'name', is: /^позици/, not: /цен|price/ }, // beside others it is a number
  {
    column: 'sku',
    is: /артик|код|sku|арт\.|модел|part|^(?:code|article|model)|номенклатурн\S* номер/,
    not: /валют|единиц|ед\.|изм|дат/,
  },
  { column: 'unit', is: /^ед|единиц|unit|изм|^uom/, not: /^(?:код|дат)|цен|price|измен|%/ },
  { column: 'currency', is: /валют|(?:^|\s)вал\.?$|currency|cur/, not: /^(?:код|курс)/ },
  { column: 'currency', is: /^код валют/, not: /курс/ },
];

/** What else belongs to such a name. */
const NAME_PART =
  /^(?:марк(?!\S* стал)|тип|(?:.*\s)?сечен|размер|про[её]м|толщин|диаметр|dn$|характеристика)(?!.*(?:цен|скид))/;

/** Whether a column tells articles of one name apart. */
export function isNamePart(title: string): boolean {
  return NAME_PART.test(title.trim().toLowerCase().slice(0, TITLE_CHARS));
}

/** Longer cells tell nothing more, and some would keep the patterns busy for minutes. */
const TITLE_CHARS = 200;

/** A line of the title may name goods and prices too: the header is the one that names the most columns. */
const LINES_TO_HEADER = 10;

interface PriceTables {
  /** None where no line names both names and prices. */
  tables: PriceTable[];
  /** What stands over the first one. */
  above: readonly string[][];
  /** The rows there that have prices, but no titles for them or for their names. */
  untitled: readonly string[][];
}

/** The tables of a price list. */
export function priceTables(rows: readonly string[][]): PriceTables {
  const first = findHeader(rows, rows.findIndex(headerOf)) ?? headerOfParts(rows);
  const tables: PriceTable[] = [];
  for (let header = first; header; ) {
    const { line, rowsLong, titles, at } = header;
    const begin = line + rowsLong + (isNumbering(rows[line + rowsLong]) ? 1 : 0);
    const next = nextHeaderLine(rows, begin, at.price);
    const all = rows.slice(begin, next < 0 ? rows.length : next);
    const nameless = all.findIndex((row, i) => isNameless(row, all[i + 1], at));
    const below = nameless < 0 ? all : all.slice(0, nameless);
    // What stands over a further table is the end of the one above.
    const headings = headingsOf(below, tables.at(-1)?.headings.at(-1));
    const whole = { titles, at, rows: below, headings };
    tables.push(...sideBySide(whole).map(withMergedNames).flatMap(bySize));
    if (nameless >= 0) {
      const left = all.slice(nameless);
      tables.push({ titles: [], at: { name: -1, price: -1 }, rows: left, headings: headingsOf(left) });
    }
    header = findHeader(rows, next);
  }
  const above = rows.slice(0, first?.line);
  const sizes = above.findIndex(
    (row) => row.some((cell) => SIZE_TITLE.test(cell.trim())) && row.filter((cell) => cell.trim()).length > 1,
  );
  const untitled = sizes < 0 ? [] : above.slice(sizes).filter((row) => row.some((cell) => parsePrice(cell)));
  return { above, untitled, tables };
}

/** The last heading down to each row: a text alone, or behind its number, "2;Двери низкотемпературные". */
function headingsOf(rows: readonly string[][], above = ''): string[] {
  let heading = above;
  return rows.map((row) => {
    const [text = '', number = '1', ...others] = row.filter((cell) => cell.trim() !== '').toReversed();
    if (/\p{L}/u.test(text) && /^[\d\s.]+$/.test(number) && others.length === 0) heading = text.trim();
    return heading;
  });
}

/**
 * Tables may stand beside each other, a blank column between them. One without names is left out: its prices are not those
 * of the other.
 */
function sideBySide(table: PriceTable): PriceTable[] {
  const { titles, at, rows, headings } = table;
  const last = titles.findLastIndex((title) => title !== ''); // some files have thousands of blank columns
  const gap = titles.findIndex(
    (title, i) =>
      title === '' &&
      i < last &&
      headerOf(titles.slice(i + 1)) &&
      (headerOf(titles.slice(0, i)) || (at.price < i && i < at.name)),
  );
  if (gap < 0) return [table];
  const [left, rest] = [titles.slice(0, gap), titles.slice(gap + 1)].map(headerOf);
  return [
    ...(left ? [{ ...left, headings, rows: rows.map((row) => row.slice(0, gap)) }] : []),
    ...sideBySide({ ...rest!, headings, rows: rows.map((row) => row.slice(gap + 1)) }),
  ];
}

/** Of a cell that was merged over the sizes of an article only the first row has the name: the others get it, too. */
function withMergedNames(table: PriceTable): PriceTable {
  const { titles, at, rows } = table;
  const parts = titles.flatMap((title, i) => (i !== at.name && isNamePart(title) ? [i] : []));
  let name = '';
  const named = rows.map((row) => {
    const own = row[at.name]?.trim();
    if (own) name = own;
    const isMerged = own === '' && row[at.price]?.trim() && parts.some((i) => row[i]?.trim());
    return isMerged ? row.with(at.name, name) : row;
  });
  return { ...table, rows: named };
}

/** Kinds of doors and panels. */
const KIND =
  '(?:СТ|НТ|PIR|ПИР|PUR|ППУ|МВ|[Мм]инват\\p{L}*|(?:[Сс]редне|[Нн]изко)темп\\p{L}*|[Сс]тенов\\p{L}*|[Кк]ровельн\\p{L}*)(?!\\p{L})';
/** "Цена, руб./м2 80 мм", "80", "НТ (−25 °C)", "НТ, 100 мм" */
const SIZE = new RegExp(`(?<!\\S)(?:\\d+(?:\\s?мм)?|${KIND}.*)$`, 'u');
/** "Цена 80 мм, руб.", "Цена НТ", "Цена PIR 100 мм" */
const VARIANT = new RegExp(`(?<![\\d.,])\\d+(?:[.,]\\d+)?\\s?мм(?![\\p{L}\\d²])|(?<!\\p{L})${KIND}`, 'gu');

/**
 * Panels have their prices by thickness: below one title, "Цена 50;80;100", or each with its own, "Цена 50 мм, руб.;Цена
 * 80 мм, руб."; doors, in the same way, by kind. Each is a table of its own, where the size or kind belongs to the name.
 */
function bySize(table: PriceTable): PriceTable[] {
  const { titles, at, rows } = table;
  const sizes = sizesBelow(titles, at.price) ?? sizesWithin(titles, at.price);
  if (sizes.size < 2) return [table];
  const first = titles[at.price]!;
  const title = first.replace(sizes.get(at.price)!, [...sizes.values()].join(', '));
  return [...sizes].map(([price, size]) => {
    const rowsOf = rows.map((row) => {
      if (row[at.name]?.trim() && row[price]?.trim()) {
        const own = row.map((cell, i) => (sizes.has(i) && i !== price ? '' : cell));
        return own.with(at.name, `${row[at.name]!.trim()} ${size}`);
      }
      return price === at.price ? row : []; // told once
    });
    return { ...table, titles: titles.with(price, title), at: { ...at, price }, rows: rowsOf };
  });
}

/** The sizes by their columns where one title is for all of them. */
function sizesBelow(titles: readonly string[], price: number): Map<number, string> | undefined {
  const sizes = new Map<number, string>();
  for (let i = price; i < titles.length; i++) {
    const size = SIZE.exec(titles[i]!)?.[0];
    if (!size || (i > price && size !== titles[i])) break;
    sizes.set(i, size);
  }
  return sizes.size > 1 ? sizes : undefined;
}

/** The sizes by their columns where the titles differ in nothing else. */
function sizesWithin(titles: readonly string[], price: number): Map<number, string> {
  const others = (title = '') => title.replace(VARIANT, '').replace(/\s/g, '').toLowerCase();
  return new Map(
    titles.flatMap((title, i) => {
      const size = title.match(VARIANT)?.join(' ');
      return size && i >= price && others(title) === others(titles[price]) ? [[i, size] as const] : [];
    }),
  );
}

/** "цена по запросу", "уточняйте цену", "price on request": what stands in place of a price. */
const NO_PRICE =
  /запрос|соглас|договор|уточн|звон|снят|ожида|менедж|индивид|(?<!\p{L})нет(?!\p{L})|request|call|[-–—]\s*$/iu;

/**
 * The row that begins the next table, −1 for none. Below the first header, what has a price, or words in its place, is an
 * article, and so is a "Модель EVJ-200"; but a title may name a currency, "Цена по договору, руб.". `priceAt`: where the
 * table above has its prices. "Весы товарные" without one there may have a remark, "цена по акции".
 */
function nextHeaderLine(rows: readonly string[][], from: number, priceAt: number): number {
  return rows.findIndex((row, i) => {
    const header = i < from ? undefined : headerOf(row);
    if (!header || row.some((cell) => parsePrice(cell) !== undefined)) return false;
    const [name, price] = [row[header.at.name]!, row[header.at.price]!];
    const former = row[priceAt]?.trim() ?? '';
    const below = rows.slice(i + 1, i + 1 + LINES_TO_HEADER);
    const isRemark =
      (former === '' || NO_PRICE.test(former)) &&
      !below.some((cells) => parsePrice(cells[header.at.price] ?? ''));
    const signs = [/\d/.test(name), NO_PRICE.test(price), isRemark].filter((isArticle) => isArticle);
    return signs.length < (currencyIn(price) ? 2 : 1);
  });
}

/**
 * Whether a row has the titles of a table without names, "Диаметр;Стенка;Цена" or "Толщина;80;100", whose prices stand
 * elsewhere than those above: read on, the wall of a pipe would be its price. Nothing of such a table is read.
 */
function isNameless(row: readonly string[], next: readonly string[] = [], at: PriceTable['at']): boolean {
  const former = row[at.price]?.trim() ?? '';
  if (former === '') return false;
  if (parsePrice(former)) return isSizes(row);
  if (PRICE_TITLE.test(former) || NO_PRICE.test(former) || /заказ/i.test(former) || currencyIn(former))
    return false;
  const isPrice = (cell: string, i: number) =>
    i !== at.name && PRICE_TITLE.test(cell.trim()) && !NO_PRICE.test(cell) && parsePrice(next[i] ?? '');
  return row.some(isPrice) && row.every((cell) => parsePrice(cell) === undefined);
}

/** "Толщина, мм;60;80;100" */
function isSizes(row: readonly string[]): boolean {
  const [title = '', ...sizes] = row.map((cell) => cell.trim()).filter((cell) => cell !== '');
  return (
    SIZE_TITLE.test(title) &&
    sizes.length > 2 &&
    sizes.every(
      (size, i) => SIZE.test(size) && Number.parseInt(size, 10) > Number.parseInt(sizes[i - 1] ?? '0', 10),
    )
  );
}

const SIZE_TITLE = /^(?:толщина|диаметр|размер)(?!\p{L})\D*$/iu;
const PRICE_TITLE = /^(?:цена|стоимость|price)(?!\p{L})/iu;

/** The header of the table that a line begins. */
function findHeader(rows: readonly string[][], first: number): Header | undefined {
  if (first < 0) return undefined;
  let line = first;
  let single = headerOf(rows[first]!)!;
  for (let i = first + 1; i < first + LINES_TO_HEADER && i < rows.length; i++) {
    if (parsePrice(rows[i]![single.at.price] ?? '') !== undefined) break; // its articles have begun
    const other = headerOf(rows[i]!);
    if (other && columnsIn(other) > columnsIn(single)) [line, single] = [i, other];
  }
  const next = rows[line + 1] ?? [];
  const both = headerOf(joinedRows([rows[line]!, next]));
  if (!both) return { line, rowsLong: 1, ...single };
  const { name, price } = both.at;
  // An article or a heading below the titles may speak of a price, too: "Манометр, цена деления 0,1".
  const isTitles = !next[single.at.name]?.trim() && next.filter((cell) => cell.trim() !== '').length > 1;
  const isSame = name === single.at.name && price === single.at.price;
  if (!isSame && !isTitles) return { line, rowsLong: 1, ...single };
  const [below = '', beside = ''] = next.slice(price).map((cell) => cell.trim());
  const hasNoName = !next[name]?.trim();
  // Numbers there are prices, or the sizes that a title over several columns is for.
  const goesOn = parsePrice(below)
    ? hasNoName && !rows[line]![price + 1]?.trim() && beside !== ''
    : columnsIn(both) > columnsIn(single) || (hasNoName && below !== '');
  return goesOn ? { line, rowsLong: 2, ...both } : { line, rowsLong: 1, ...single };
}

/** A header with its names in one row and its prices in the next, or in the one below that. */
function headerOfParts(rows: readonly string[][]): Header | undefined {
  for (const rowsLong of [2, 3]) {
    for (let line = 0; line + rowsLong <= rows.length; line++) {
      const header = headerOf(joinedRows(rows.slice(line, line + rowsLong)));
      if (header) return { line, rowsLong, ...header };
    }
  }
  return undefined;
}

function joinedRows(rows: readonly string[][]): string[] {
  const length = Math.max(...rows.map((row) => row.length));
  return Array.from({ length }, (_, i) =>
    rows
      .map((row) => row[i]?.trim())
      .join(' ')
      .trim(),
  );
}

/** "1;2;3;4" below the titles. */
function isNumbering(row: readonly string[] = []): boolean {
  return row.length > 2 && row.every((cell, i) => cell.trim() === String(i + 1));
}

function headerOf(titles: string[]): Pick<PriceTable, 'titles' | 'at'> | undefined {
  if (!titles.some((title) => /цен|стоим|price/i.test(title))) return undefined; // most rows are articles
  const { name, price, ...others } = columnsOf(titles);
  return name === undefined || price === undefined ? undefined : { titles, at: { ...others, name, price } };
}

function columnsIn({ at }: Pick<PriceTable, 'at'>): number {
  return Object.keys(at).length;
}

function columnsOf(header: readonly string[]): Columns {
  const titles = header.map((cell) => cell.trim().toLowerCase().slice(0, TITLE_CHARS));
  const at: Partial<Record<Column, number>> = {};
  for (const { column, is, not } of TITLES) {
    if (at[column] !== undefined) continue;
    const taken = Object.values(at);
    const found = titles.findIndex((title, i) => !taken.includes(i) && is.test(title) && !not.test(title));
    if (found >= 0) at[column] = found;
  }
  if (at.price !== undefined) at.price = ofLastYear(titles, at.price);
  if (!HALF_NAME.test(titles[at.name!] ?? '')) return at;
  const taken = Object.values(at);
  const parts = titles.flatMap((title, i) => (!taken.includes(i) && NAME_PART.test(title) ? [i] : []));
  return parts.length > 0 ? { ...at, parts } : at;
}

const YEAR = /(?<!\d)20[23]\d(?!\d)/;

/** Of "Цена 2026" and "Цена 2027" the later one. */
function ofLastYear(titles: readonly string[], price: number): number {
  const withoutYear = (title = '') => title.replace(YEAR, '');
  const same = (title: string) => YEAR.test(title) && withoutYear(title) === withoutYear(titles[price]);
  return titles.reduce((last, title, i) => (same(title) && title > titles[last]! ? i : last), price);
}
