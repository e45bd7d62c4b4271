// What a price list says of its prices as a whole: whether the tax is in them, and what leaves that or their currency open.
import { sumOf } from '../text/numbers.ts';
import type { PriceCurrency } from './priceBook.ts';
import {
  type DecimalSign,
  isOfOtherMoney,
  namesTax,
  parsePrice,
  sentencesOf,
  vatIn,
  vatStated,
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
  const { title } = at!.prices[0]!;
  const priced = rows.filter(({ articles }) => articles.length > 0);
  const withVat =
    taxSaid(title, rows) ?? taxInSums(priced, rows, decimal) ?? taxInRows(priced, titles, decimal);
  const sentences = [...new Set(rows.flatMap(textsBeside).flatMap(sentencesOf))];
  const allTitles = tables.flatMap((table) => table.titles);
  const isOpen = priced.some(({ articles }) => articles.some(({ money }) => !money));
  const besidePrices = [...allTitles.filter((one) => !isPrice(one)), ...sentences];
  return {
    withVat,
    otherMoney: isOpen ? besidePrices.find((text) => isOfOtherMoney(text, taken)) : undefined,
    sameTitle: isOpen && titles.filter((one) => one === title).length > 1 ? title : undefined,
    unclearTax: withVat === undefined ? [...allTitles, ...sentences].find(namesTax) : undefined,
  };
}

/** What a row says beside its goods and their prices. */
function textsBeside({ at, cells, note, articles }: ReadRow): readonly string[] {
  if (!at || note) return [note];
  const prices = at.prices.map(({ column }) => column);
  const goods = articles.length > 0 ? [at.name, at.sku, ...at.sizes, ...prices] : [];
  return cells.filter((_, i) => !goods.includes(i));
}

// ---------------------------------------------------------------- tax

/** What the title of the prices, a note or a price itself says. */
function taxSaid(title: string, rows: readonly ReadRow[]): boolean | undefined {
  const prices = rows.flatMap(({ at, cells, articles }) =>
    at && articles.length > 0 ? pricesAt(cells, at) : [],
  );
  const notes = rows.flatMap(({ note }) => sentencesOf(note));
  return [vatIn(title), ...notes.map(vatStated), ...prices.map(vatIn)].find((isIn) => isIn !== undefined);
}

/** The tax in a row or column of its own. */
const OWN_TAX = /^(?:сумма |итого |в т\.\s?ч\. |в том числе )?(?:ндс|vat)/i;

/** Whether the tax is in the sums of an offer that tells its amount below them. */
function taxInSums(
  priced: readonly ReadRow[],
  rows: readonly ReadRow[],
  decimal: DecimalSign | undefined,
): boolean | undefined {
  const below = rows.filter(({ articles }) => articles.length === 0).map(({ cells }) => cells);
  const ofTax = below.find((cells) => cells.some((cell) => OWN_TAX.test(cell)));
  const named = ofTax ?? below.find((cells) => cells.some((cell) => vatIn(cell) !== undefined)) ?? [];
  const column = named.findLastIndex((cell) => parsePrice(cell, decimal));
  const amount = (cells: Cells) => parsePrice(cells[column] ?? '', decimal) ?? 0;
  const totals = below
    .filter((cells) => cells !== ofTax)
    .map((cells) => ({ title: cells.join(' '), amount: amount(cells) }));
  const goods = sumOf(priced.map(({ cells }) => amount(cells)));
  // A delivery or a discount may stand between the goods and what is paid for them.
  const others = totals.map(({ title, amount }) =>
    /^\s*(?:скидк|discount)/i.test(title) ? -amount : amount,
  );
  const sums = [0, ...others].map((more) => goods + more);
  return isTaxWithin(sums, amount(ofTax ?? []), totals);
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
  const ofTax = titles.findIndex((title, i) => OWN_TAX.test(title) && amounts[i]! > 0);
  const others = amounts
    .map((amount, i) => ({ title: titles[i] ?? '', amount }))
    .filter((_, i) => i !== price && i !== ofTax);
  const sums = [1, ...others.map(({ amount }) => amount)].map((count) => count * (amounts[price] ?? 0));
  return isTaxWithin(sums, amounts[ofTax] ?? 0, others);
}

/** By how much the tax makes a sum higher. */
const ADDED_TAX = [1.05, 1.07, 1.1, 1.2, 1.22];

/** What the total that the sums make up says of the tax. Where they only make it up together with the tax, they have none. */
function isTaxWithin(
  sums: readonly number[],
  tax: number,
  totals: readonly { title: string; amount: number }[],
): boolean | undefined {
  // Sums of many rounded prices are off by some kopecks; a bolt may cost less than a rouble.
  const isSum = (amount: number) => sums.some((sum) => Math.abs(amount - sum) < Math.min(1, sum / 500));
  const [said] = totals.flatMap(({ title, amount }) => (isSum(amount) ? (vatIn(title) ?? []) : []));
  if (said !== undefined) return said;
  const isAdded = totals.some(
    ({ title, amount }) =>
      (tax > 0 && isSum(amount - tax)) || (vatIn(title) && ADDED_TAX.some((times) => isSum(amount / times))),
  );
  if (isAdded) return false;
  const paid = totals.findLast(({ amount }) => amount > 0);
  return (tax > 0 && paid && isSum(paid.amount)) || undefined;
}
