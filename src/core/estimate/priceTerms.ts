// What a price list says of its prices as a whole: whether the tax is in them, and what leaves that or their currency open.
import { sumOf } from '../text/numbers.ts';
import type { PriceCurrency } from './priceBook.ts';
import {
  type DecimalSign,
  isOfOtherMoney,
  namesTax,
  parsePrice,
  vatIn,
  type WrittenCurrency,
} from './priceCells.ts';
import { type Cells, isPrice, type PriceTable, pricesAt } from './priceTables.ts';

export interface PriceTerms {
  /** Whether the tax is in the prices; nothing when the list does not say. */
  withVat: boolean | undefined;
  /** A sentence that speaks of another currency, where prices name none and the default one stands in. */
  otherMoney: string | undefined;
  /** The title that several prices share while none says how they differ: they may be of two currencies. */
  sameTitle: string | undefined;
  /** A sentence that names the tax, where none says whether it is in the prices. */
  unclearTax: string | undefined;
}

/** A row with what was read of it. */
export interface ReadRow extends Pick<PriceTable, 'at'> {
  cells: Cells;
  note: string;
  articles: readonly { money: WrittenCurrency | undefined }[];
}

/** `taken`: the currencies that the articles got. */
export function termsOf(
  tables: readonly PriceTable[],
  rows: readonly ReadRow[],
  decimal: DecimalSign | undefined,
  taken: ReadonlySet<PriceCurrency>,
): PriceTerms {
  const { at, titles } = tables.find((table) => table.at)!;
  const priced = rows.filter(({ articles }) => articles.length > 0);
  const { title } = at!.prices[0]!;
  const said = [
    title,
    ...titles.filter((text) => /(?<!\p{L})в\s?т(?:\.\s?ч|ом числе)/iu.test(text)),
    ...rows.map(({ note }) => note),
    ...priced.flatMap((row) => pricesAt(row.cells, row.at!)),
  ];
  const withVat =
    said.map(vatIn).find((isIn) => isIn !== undefined) ??
    taxBeside(title, titles) ??
    taxInSums(priced, rows, decimal) ??
    taxInRows(priced, titles, decimal) ??
    taxOfSums(titles, rows);
  const texts = [...new Set(rows.flatMap(textsBeside).flatMap(sentencesOf))].filter((text) =>
    /[^\d\s.,]/.test(text),
  );
  const allTitles = tables.flatMap((table) => table.titles);
  const isOpen = priced.some(({ articles }) => articles.some(({ money }) => !money));
  const ofMoney = [...allTitles.filter((one) => !isPrice(one)), ...texts];
  return {
    withVat,
    otherMoney: isOpen ? ofMoney.find((text) => isOfOtherMoney(text, taken)) : undefined,
    sameTitle: isOpen && titles.filter((one) => one === title).length > 1 ? title : undefined,
    unclearTax: withVat === undefined ? [...allTitles, ...texts].find(namesTax) : undefined,
  };
}

function sentencesOf(text: string): string[] {
  return text.split(/(?<=[.;!?])\s+(?=\p{Lu})/u);
}

/** What a row says beside its goods and their prices. */
function textsBeside({ at, cells, note, articles }: ReadRow): readonly string[] {
  if (!at || note) return [note];
  const prices = articles.length > 0 ? at.prices.map(({ column }) => column) : [];
  const goods = [at.name, at.sku, ...at.sizes, ...prices];
  return cells.filter((cell, i) => cell && !goods.includes(i));
}

/** "Цена" beside "Цена с НДС" is the one without it. */
function taxBeside(title: string, titles: Cells): boolean | undefined {
  const wordsOf = (text: string) => text.toLowerCase().split(/[\s,()]+/);
  const others = titles.filter((other) => {
    const words = wordsOf(other);
    return wordsOf(title).every((word) => words.includes(word));
  });
  const [isIn] = others.flatMap((other) => vatIn(other) ?? []);
  return isIn === undefined ? undefined : !isIn;
}

/** Whether the tax is in the sums of an offer that tells its amount below them. */
function taxInSums(
  priced: readonly ReadRow[],
  rows: readonly ReadRow[],
  decimal: DecimalSign | undefined,
): boolean | undefined {
  const others = rows.filter(({ articles }) => articles.length === 0).map(({ cells }) => cells);
  const ofTax = others.find((cells) => cells.some((cell) => OWN_TAX.test(cell)));
  const named = ofTax ?? others.find((cells) => cells.some((cell) => vatIn(cell) !== undefined)) ?? [];
  const column = named.findLastIndex((cell) => parsePrice(cell, decimal));
  const amount = (cells: Cells) => parsePrice(cells[column] ?? '', decimal) ?? 0;
  const totals = others
    .filter((cells) => cells !== ofTax)
    .map((cells) => ({ title: cells.join(' '), amount: amount(cells) }));
  return isTaxWithin([sumOf(priced.map(({ cells }) => amount(cells)))], amount(ofTax ?? []), totals);
}

/** The same where each article has its tax in a column. */
function taxInRows(
  [first]: readonly ReadRow[],
  titles: Cells,
  decimal: DecimalSign | undefined,
): boolean | undefined {
  if (!first?.at) return undefined;
  const amounts = first.cells.map((cell) => parsePrice(cell, decimal) ?? 0);
  const price = first.at.prices[0]!.column;
  const ofTax = titles.findIndex((title) => OWN_TAX.test(title));
  const others = amounts
    .map((amount, i) => ({ title: titles[i] ?? '', amount }))
    .filter((_, i) => i !== price && i !== ofTax);
  const sums = [1, ...others.map(({ amount }) => amount)].map((count) => count * (amounts[price] ?? 0));
  return isTaxWithin(sums, amounts[ofTax] ?? 0, others);
}

/** How much higher a total with the tax is than the sum without it; a delivery may be in it, too. */
const ADDED_TAX = { least: 1.19, most: 1.3 };

/**
 * What the total that the sums make up says of the tax. Where another total is higher than that by as much as the tax, there
 * is none in the sum.
 */
function isTaxWithin(
  sums: readonly number[],
  tax: number,
  totals: readonly { title: string; amount: number }[],
): boolean | undefined {
  const totalsOver = (more: number) =>
    totals.filter(({ amount }) => sums.some((sum) => sum > 0 && Math.abs(amount - sum - more) < 1));
  const [said] = totalsOver(0).flatMap(({ title }) => vatIn(title) ?? []);
  if (said !== undefined) return said;
  const isAdded = totals.some(({ title, amount }) => {
    const isHigher = (sum: number) => amount >= ADDED_TAX.least * sum && amount <= ADDED_TAX.most * sum;
    return vatIn(title) && amount > 0 && sums.some(isHigher);
  });
  if (isAdded) return false;
  if (tax <= 0) return undefined;
  return totalsOver(tax).length > 0 ? false : totalsOver(0).length > 0 || undefined;
}

/** The tax in a row or column of its own. */
const OWN_TAX = /^(?:сумма |итого )?(?:ндс|vat)/i;

/** "Итого с НДС" also tells the tax of the prices, unless it is added in a row or column of its own, or to another total. */
function taxOfSums(titles: Cells, rows: readonly ReadRow[]): boolean | undefined {
  const totals = rows.filter(({ articles }) => articles.length === 0).flatMap(({ cells }) => cells);
  const ofSums = [...titles.filter((title) => /сумм/i.test(title)), ...totals];
  const isAdded = [...titles, ...totals].some((text) => OWN_TAX.test(text) || vatIn(text) === false);
  return (!isAdded && ofSums.some(vatIn)) || undefined;
}
