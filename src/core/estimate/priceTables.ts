// The tables of a price list. Each begins in the row that names the goods, and the rows below it without a name belong
// to its titles.
import { searchKey } from '../text/words.ts';
import { currencyIn, isCurrency, parsePrice, TAX_WITHIN, unitIn } from './priceCells.ts';
import { isUnit } from './units.ts';

/** The texts of a line, without outer blanks. */
export type Cells = readonly string[];

export interface PriceTable {
  titles: Cells;
  /** Absent: there are no names or no prices. */
  at?: Columns | undefined;
  /** What stands below the titles, up to the next table. */
  rows: Cells[];
}

/** Places of the columns, −1 for none. */
export interface Columns {
  name: number;
  /** What tells goods of one name apart. */
  sizes: readonly number[];
  /** What else stands between the name and its price: "R290", "5 л"; or a model that counts as the number. */
  details: readonly number[];
  /** Several where each size or kind has a price of its own. */
  prices: readonly PriceColumn[];
  sku: number;
  unit: number;
  currency: number;
}

export interface PriceColumn {
  column: number;
  title: string;
  /** "80 мм", "НТ"; "" where the price is that of all. */
  size: string;
}

/** The tables of a list. The first one has no titles: it holds what stands above the others. */
export function priceTables(list: readonly Cells[]): PriceTable[] {
  const lines = stacked(list).filter((row) => row.some(Boolean));
  const tables: PriceTable[] = [{ titles: [], rows: [] }];
  for (let line = 0; line < lines.length; line++) {
    const table = tables.at(-1)!;
    const header = headerAt(lines, line, table.titles);
    if (header) {
      tables.push({ titles: header.titles, at: columnsOf(header.titles), rows: [] });
      line = header.end - 1;
    } else if (!isNumbering(lines[line]!)) table.rows.push(lines[line]!);
  }
  return tables;
}

/** Tables may stand beside each other, a blank column between them: they are read one after the other. */
function stacked(lines: readonly Cells[]): readonly Cells[] {
  for (const [line, titles] of lines.entries()) {
    if (pricesIn(titles).length < 2) continue;
    const gap = titles.findIndex(
      (title, i) => title === '' && pricesIn(titles.slice(0, i)).length > 0 && columnsOf(titles.slice(i + 1)),
    );
    if (gap < 0 || lines.slice(line).some((row) => row[gap])) continue;
    return [...lines.map((row) => row.slice(0, gap)), ...stacked(lines.map((row) => row.slice(gap + 1)))];
  }
  return lines;
}

// ---------------------------------------------------------------- titles

/**
 * What a column holds is said by the first word of its title that stands here: "Код товара" is a number, "Цена товара" a
 * price and "Скидка на цену" neither. Before it may stand whose it is: "Дилерская скидка" is a discount.
 */
const WORDS = {
  /** Tells no goods apart, or is another in the next list. */
  other:
    'вид|групп(?!а\\s*/)|категор|производ|дат[аы]|срок|примеч|коммент|услов|налич|остат|склад|кол-|колич|упак|вес|масс|^общ\\S*(?: стоим| цен|$)|сумм(?!арн)|итого(?!в)',
  /** Speaks of a price and is none, or none of today. */
  noPrice:
    '(?:цен|price)[^%]*[^%\\d\\s]\\s?%|скидк|наценк|измен|рост цен|стар|прежн|прошл|old|нет|уточн|мин\\S* (?:опт|закупка)(?!\\p{L})|(?:опт|закупка),? от(?:,| шт)|тип цен|цен[аы][\\s(,]+(?:по (?:запрос|акци)|стар|прежн|сня|сниж)|price (?:on|group)|стоимость (?:доставк|материал)',
  currency: '(?:код )?валют|вал\\.|currency',
  price: '(?:ед\\S* |спец)?цен[аыу]|^руб|розн|дилер|^закуп|опт(?:ом|ов\\S*)?(?!\\p{L})|(?:unit )?price',
  /** Of one article or of all that were ordered; what shops ask for it. */
  likePrice: 'стоимость|ррц|мрц',
  name: 'наим|назв|(?:part |item )?name',
  goods: 'номенклатура(?!\\.)|описан|товар(?!н)|descr',
  sku: 'артик|арт\\.|код|code|sku|(?:part|item) n|номенклатурн\\S* номер',
  model: 'модел|model|type',
  kind: 'марка|тип|издели|продук|обозначен',
  position: 'позици',
  unit: 'ед|unit(?!ario)|uom',
  size: 'размер|проем|ширин|высот|длин|толщина|диаметр|сечен|полотн|dn|характеристик|цвет|size|thickness',
};
type Kind = keyof typeof WORDS;
const KINDS = Object.keys(WORDS) as Kind[];
const TITLE = new RegExp(
  `(?<!\\p{L})(?:(?:розничн|дилерск|оптов|закупочн)\\p{L}*\\s)?(?:${KINDS.map((kind) => `(?<${kind}>${WORDS[kind]})`).join('|')})`,
  'u',
);

/** Longer cells are texts. */
const TITLE_CHARS = 200;

function kindOf(title: string): Kind | undefined {
  const found = TITLE.exec(searchKey(title.slice(0, TITLE_CHARS)))?.groups;
  return found && KINDS.find((kind) => found[kind] !== undefined);
}

/** The kinds that may name the goods, the likeliest first. */
const NAMES: readonly Kind[] = ['name', 'goods', 'model', 'kind', 'position'];

function nameIn(titles: Cells): number {
  const kinds = titles.map(kindOf);
  return NAMES.map((kind) => kinds.indexOf(kind)).find((place) => place >= 0) ?? -1;
}

/** "Толщина, мм" at the left of a table without names. */
const SIZE_FIRST = /^(?:толщина|диаметр|размер|про[её]м)(?!\p{L})\D*$/iu;

/** The titles that begin in a line, and where they end; `former` are those of the table above. */
function headerAt(
  lines: readonly Cells[],
  line: number,
  former: Cells,
): { titles: Cells; end: number } | undefined {
  const row = lines[line]!;
  const texts = row.filter(Boolean);
  const name = nameIn(row);
  if (texts.length < 2) return undefined;
  if (name < 0 && SIZE_FIRST.test(texts[0]!)) return { titles: row, end: line + 1 };
  if (name < 0 || texts.some((text) => parsePrice(text) !== undefined)) return undefined;
  let end = line + 1;
  while (lines[end]?.[name] === '' && lines[end]!.some((cell, i) => i > name && cell !== '')) end++;
  const own = joined(lines.slice(line, end));
  // "Цена, руб." may stand over "Опт" and "Розница"; a text further left is the title of the list.
  const above = lines[line - 1]?.[name] === '' ? lines[line - 1]! : [];
  const group = above.map((cell, i) => (i > name ? cell : ''));
  const whole = joined([group, own]);
  // What tells two prices apart may stand above their titles: "EUR" and "руб.", or "Опт" and "Розница" over two "Цена".
  const prices = pricesIn(own).map(({ title }) => title);
  const isToldAbove = group.some(isCurrency) || new Set(prices).size < prices.length;
  const titles = (isToldAbove ? [whole] : [own, whole]).find((some) => pricesIn(some).length > 0);
  if (titles) return { titles, end };
  return former.includes(row[name]!) ? { titles: row, end } : undefined;
}

/** The texts of each column as one. A title is for all columns up to the next one. */
function joined([top = [], ...below]: readonly Cells[]): string[] {
  const length = Math.max(...[top, ...below].map((row) => row.findLastIndex(Boolean) + 1));
  let group = '';
  return Array.from({ length }, (_, i) => {
    const title = top[i] ?? '';
    if (title !== '') group = title;
    const own = below.flatMap((row) => row[i] || []).join(' ');
    if (own === '') return title;
    // Beside the price below one title it is only a part of that.
    if (title === '' && TAX_WITHIN.test(own)) return own;
    // What stands over a price is said of it: "80 мм", "С НДС".
    if (isPrice(own) && !isPrice(group)) return group === '' ? own : `${own}, ${group}`;
    const over = isPrice(group) ? group : title;
    // "Полотно 80 мм", "за ед." and an "ед." right below a price belong to it, unlike the "Ед." beside another "Цена".
    const kind = kindOf(own);
    const isOfPrice =
      /^за\s/i.test(own) ||
      (kind === 'unit' && !/изм/i.test(own) && isPrice(title)) ||
      (kind === 'size' && /\d/.test(own));
    const isBeside = !isOfPrice && kind && kind !== kindOf(over);
    return isBeside ? own : `${over} ${own}`.trim();
  });
}

/** "1;2;3;4" below the titles. */
function isNumbering(row: Cells): boolean {
  return row.length > 2 && row.every((cell, i) => cell === String(i + 1));
}

// ---------------------------------------------------------------- columns

function columnsOf(titles: Cells): Columns | undefined {
  const name = nameIn(titles);
  const all = pricesIn(titles);
  if (name < 0 || all.length === 0) return undefined;
  const prices = bySize(all);
  const kinds = titles.map((title, i) => (i === name ? 'name' : kindOf(title)));
  const sku = kinds.indexOf(kinds.includes('sku') ? 'sku' : 'model');
  const isSize = (i: number) => i !== sku && /^(?:size|model|kind)$/.test(kinds[i] ?? '');
  const isDetail = (i: number) =>
    i === sku ? kinds[i] === 'model' : !kinds[i] && i > name && i < prices[0]!.column;
  const columns = titles.map((_, i) => i);
  return {
    name,
    prices,
    sizes: columns.filter(isSize),
    details: columns.filter(isDetail),
    sku,
    unit: kinds.indexOf('unit'),
    currency: kinds.indexOf('currency'),
  };
}

export function isPrice(title: string): boolean {
  const kind = kindOf(title);
  return kind === 'price' || kind === 'likePrice';
}

/** The columns with prices, the one to be read before the others. */
function pricesIn(titles: Cells): PriceColumn[] {
  return titles
    .flatMap((title, column) => (isPrice(title) ? { title, column, size: '' } : []))
    .sort((a, b) => doubtsOf(a.title) - doubtsOf(b.title) || dateIn(b.title).localeCompare(dateIn(a.title)));
}

/** What a row has in its columns of prices. */
export function pricesAt(cells: Cells, { prices }: Columns): string[] {
  return prices.flatMap(({ column }) => priceAt(cells, column) || []);
}

/** A price with the currency that stands in a cell of its own before or behind it. */
export function priceAt(cells: Cells, column: number): string {
  const [before = '', cell = '', behind = ''] = [column - 1, column, column + 1].map((i) => cells[i]);
  if (isCurrency(cell)) return `${cell} ${behind}`;
  const beside = cell && [before, behind].find(isCurrency);
  return beside && !currencyIn(cell) ? `${cell} ${beside}` : cell;
}

/** "всего" may be the sum of an order. */
const SUM = /всего|общ|итого(?!в)|total/i;

/** How much speaks against a column of prices: it may be for others, for a pack or the whole amount, or in "у.е." */
function doubtsOf(title: string): number {
  const currency = currencyIn(title);
  const unit = unitIn(title);
  const doubts = [
    kindOf(title) === 'likePrice',
    unit && !isUnit(unit),
    currency && !currency.currency,
    SUM.test(title),
  ];
  // Pipes and bolts are counted by the metre and the piece.
  return doubts.filter(Boolean).length + (/^кг|^kg/i.test(unit ?? '') ? 0.5 : 0);
}

/** "2027", "01.02.2027" */
const DATE = /(?<!\d)(?:\d\d\.){0,2}20[2-9]\d(?!\d)/;

/** The date in a title, the year first. */
function dateIn(title: string): string {
  return DATE.exec(title)?.[0].split('.').toReversed().join('') ?? '';
}

/** "80", "5 мм", "1/2", or a kind of panels or doors; "Опт 2" is for other buyers. */
const VARIANT = /^\d+(?:\d|[.,/]\d|\s?мм)|(?<!\p{L})(?:ст|нт|(?:средне|низко)темп\S*|pir|ппу|мв)(?!\p{L})/iu;

/** "Цена от 10 шт", "от 50 000 руб." */
const AMOUNT = /(?<!\p{L})(?:от|до|свыше)\s+\d|\d\s?шт/iu;

/** All prices where their titles differ by sizes or kinds, else the first: the others are for other buyers. */
function bySize(all: readonly PriceColumn[]): readonly PriceColumn[] {
  const currencies = all.map(({ title }) => currencyIn(title)?.currency);
  const prices = all.filter((_, i) => currencies[i] === currencies[0]);
  const words = prices.map(({ title }) => title.replace(DATE, '').split(/[\s,]+(?!мм)/));
  const isShared = (word: string) => words.every((others) => others.includes(word));
  const sized = prices.map((price, i) => ({
    ...price,
    size: words[i]!.filter((word) => !isShared(word)).join(' '),
  }));
  const isSized = sized.every(({ title, size }) => VARIANT.test(size) && !AMOUNT.test(title));
  return isSized ? sized : prices.slice(0, 1);
}

/** Which columns were read, and the currency of a list that has no column for it. */
export function columnsText(titles: Cells, at: Columns, currency: string): string {
  const [{ title }, ...sizes] = at.prices as [PriceColumn, ...PriceColumn[]];
  const others = pricesIn(titles).filter(({ column }) => !at.prices.some((price) => price.column === column));
  return [
    `наименование: «${titles[at.name]}»`,
    `цена: «${title}»${sizes.map(({ size }) => `, ${size}`).join('')}`,
    others.length > 0 && `другие цены не взяты: ${others.map((other) => `«${other.title}»`).join(', ')}`,
    at.sku < 0 ? 'артикула нет' : `артикул: «${titles[at.sku]}»`,
    at.currency < 0 ? `валюта ${currency}` : `валюта: «${titles[at.currency]}»`,
  ]
    .filter(Boolean)
    .join(', ');
}
