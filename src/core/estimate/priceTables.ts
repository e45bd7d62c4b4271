// The tables of a price list. Each begins at the row that titles the names of the goods; the rows below it without a text
// in that column belong to the titles.
import { currencyIn, parsePrice, unitIn } from './priceCells.ts';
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
  /** What else stands between the name and its price: "R290", "5 л". */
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

/** Titles of names, the likeliest first. */
const NAMES = [
  /наимен|назв|name/,
  /номенкл|описан|товар|descr/,
  /^(?:модел|model)/,
  /^(?:марк(?!\S* стал)|тип|издели|продукц|обозначен)/,
  /^позици/,
];
/** "Код товара", "Номенклатура.Артикул", "Наименование единицы" */
const NO_NAME =
  /^(?:код|артик|арт\.|sku|№|номер|дат|вид|part n[ou])|валют|единиц|изм|производ|категор|групп(?!а\s*\/)|цен(?!овая группа)|стоим|price|(?:номенклатурн|товарн)\S* |\.\s*(?:код|артик)/;

const PRICE = /цен(?![тк])|price|стоим|^(?:розн|опт(?:ов|\P{L}|$))/u;
/** "Скидка на цену", "Старая цена", and what stands in place of a price: "цена по запросу" */
const NO_PRICE =
  /^(?:код|вид|тип|ценов|скидк|измен|коммент|примеч|услов|срок|дат|валют|%|стоимость (?:доставк|материал))|(?<!\p{L})(?:стар|прежн|old|нет(?!\p{L}))|currency|date|запрос|соглас|уточн|звон|снят|сниж|акци|request|call/u;
/** What may stand below "Цены с НДС" and is no price. */
const BESIDE_PRICES = /^(?:№|арт|код|кол|вес|масс|об[ъь]|ед|в\s?уп|уп|ост|нал|склад|срок)/;

const SIZE =
  /(?<!\p{L})(?:марк(?!\S* стал)|тип|модел|размер|про[её]м|ширин|высот|длин|толщин|диаметр|сечен|полотн|dn|характеристик|цвет|size|thickness)/u;
/** Titles of what is another in the next list: a chosen article has to be found again by its name. */
const CHANGING = /остат|налич|склад|скидк|^кол(?!.*упак)/;
/** "Толщина, мм" over a table without names. */
const ONLY_SIZE = /^(?:толщина|диаметр|размер|про[её]м)(?!\p{L})\D*$/u;

const SKU =
  /^(?!.*(?:валют|ед\.|изм|дат)).*(?:артик|код|sku|арт\.|модел|part|номенклатурн\S* номер)|^(?:code|article|model)/;
const UNIT = /^(?!код|дат|.*%).*(?:^ед|единиц|unit|изм(?!ен)|^uom)/;
const CURRENCY = /^(?:код )?вал(?:\.|ют|$)|currency/;

/** Longer cells tell nothing more, and some would keep the patterns busy for minutes. */
const TITLE_CHARS = 200;

function keyOf(title: string): string {
  return title.toLowerCase().slice(0, TITLE_CHARS);
}

/** The titles that begin in a line, and where they end; `former` are those of the table above. */
function headerAt(
  lines: readonly Cells[],
  line: number,
  former: Cells,
): { titles: Cells; end: number } | undefined {
  const row = lines[line]!;
  const texts = row.filter((cell) => cell !== '');
  if (texts.length < 2) return undefined;
  if (ONLY_SIZE.test(keyOf(texts[0]!))) return { titles: row, end: line + 1 };
  const name = nameIn(row);
  if (name < 0 || texts.some((text) => parsePrice(text) !== undefined)) return undefined;
  let end = line + 1;
  while (lines[end]?.[name] === '' && lines[end]!.some((cell, i) => i > name && cell !== '')) end++;
  const own = lines.slice(line, end);
  // "Цена, руб." may stand over "Опт" and "Розница"; a text further left is the title of the list.
  const above = lines[line - 1]?.[name] === '' ? lines[line - 1]! : [];
  const group = above.map((cell, i) => (i > name ? cell : ''));
  const titles = [joined(own), joined([group, ...own])].find((some) => pricesIn(some).length > 0);
  if (titles) return { titles, end };
  return former.includes(row[name]!) ? { titles: row, end } : undefined;
}

function nameIn(titles: Cells): number {
  const keys = titles.map(keyOf);
  const places = NAMES.map((is) => keys.findIndex((key) => is.test(key) && !NO_NAME.test(key)));
  return places.find((place) => place >= 0) ?? -1;
}

/** The texts of each column as one. A title of prices is for all columns up to the next title. */
function joined([top = [], ...below]: readonly Cells[]): string[] {
  const length = Math.max(...[top, ...below].map((row) => row.findLastIndex((cell) => cell !== '') + 1));
  let group = '';
  return Array.from({ length }, (_, i) => {
    const title = top[i] ?? '';
    if (title !== '') group = PRICE.test(keyOf(title)) ? title : '';
    const own = below.flatMap((row) => row[i] || []).join(' ');
    if (own === '' || BESIDE_PRICES.test(keyOf(own))) return own || title;
    return `${title || group} ${own}`.trim();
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
  const behind = all.filter(({ column }) => column > name);
  const prices = bySize(behind.length > 0 ? behind : all);
  const taken = [name, ...all.map(({ column }) => column)];
  const keys = titles.map((title, i) => (taken.includes(i) ? '' : keyOf(title)));
  const [sku, unit, currency] = [SKU, UNIT, CURRENCY].map((is) => keys.findIndex((key) => is.test(key)));
  const others = keys.flatMap((_, i) => (taken.includes(i) || [sku, unit, currency].includes(i) ? [] : [i]));
  const sizes = others.filter((i) => SIZE.test(keys[i]!));
  const details = others.filter(
    (i) => i > name && i < prices[0]!.column && !sizes.includes(i) && !CHANGING.test(keys[i]!),
  );
  return { name, prices, sizes, details, sku: sku!, unit: unit!, currency: currency! };
}

/** The columns with prices, the one to be read before the others. */
function pricesIn(titles: Cells): PriceColumn[] {
  return titles
    .map((title, column) => ({ title, column, size: '' }))
    .filter(({ title }) => PRICE.test(keyOf(title)) && !NO_PRICE.test(keyOf(title)))
    .sort((a, b) => rankOf(keyOf(a.title)) - rankOf(keyOf(b.title)));
}

/** Last come the prices of a pack, in "у.е.", of the whole quantity and of the years before. */
function rankOf(title: string): number {
  const [year = 0] = /(?<!\d)20[2-9]\d(?!\d)/.exec(title) ?? [];
  const isForeign = /(?<!\p{L})у\.?\s?е(?!\p{L})/u.test(title);
  const isSum = !/цен(?![тк])|price/.test(title);
  return (
    Number(!isUnit(unitIn(title) ?? 'шт')) + Number(isForeign) * 2 + Number(isSum) * 4 - Number(year) / 10_000
  );
}

/** "80", "5 мм", "1/2", or a kind of panels or doors; "Опт 2" is for other buyers. */
const VARIANT =
  /^(?!20[2-9]\d$)(?:\d{2,}|\d+(?:[.,/]\d+|(?=\s?мм)))(?:\s?мм)?$|(?<!\p{L})(?:ст|нт|pir|пир|pur|ппу|мв|минват\p{L}*|(?:средне|низко)темп\p{L}*|стенов\p{L}*|кровельн\p{L}*)(?!\p{L})/u;

/** "Цена от 10 шт", "от 50 000 руб." */
const AMOUNT = /(?<!\p{L})(?:от|до|свыше)\s+\d|\d\s?(?:шт|руб)/iu;

/** All prices where their titles differ by sizes or kinds, else the first: the others are for other buyers. */
function bySize(all: readonly PriceColumn[]): readonly PriceColumn[] {
  const currencies = all.map(({ title }) => currencyIn(title)?.currency);
  const prices = all.filter((_, i) => currencies[i] === currencies[0]);
  const words = prices.map(({ title }) => title.split(/[\s,]+(?!мм)/));
  const isShared = (word: string) => words.every((others) => others.includes(word));
  const sized = prices.map((price, i) => ({
    ...price,
    size: words[i]!.filter((word) => !isShared(word)).join(' '),
  }));
  const isSized = sized.every(({ title, size }) => VARIANT.test(size.toLowerCase()) && !AMOUNT.test(title));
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
