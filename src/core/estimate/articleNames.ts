// What the articles of a price list are called, and how a choice finds its own in a renewed list: it is stored by the number
// of its article, or by its name where it has no number of its own.
import { memoByRef } from '../memo.ts';
import { isEqualRecord } from '../plainRecords.ts';
import type { PriceChoice } from '../records.ts';
import { decimalText } from '../text/numbers.ts';
import { articleKey } from '../text/words.ts';
import type { PriceBook, PriceItem } from './priceBook.ts';

/** Stands between the name of an article and its sizes: "Панель стеновая · 80 мм". */
export const NAME_JOINT = ' · ';

/** What a price list says of an article. */
export interface ListedArticle extends Omit<PriceItem, 'supplier'> {
  sizes: readonly string[];
  /** What else stands between the name and its price: "R290", "5 л". */
  details: readonly string[];
  /** Of the rows that it stands among. */
  heading: string;
}

/** A row that was left out. */
export interface SkippedRow {
  /** Name of the row, or its first text where it has none. */
  name: string;
  why: string;
}

/**
 * An article is called by its name and all its sizes. Where several prices share that, the details belong to it, too, or
 * the heading, or both.
 */
const NAMES: readonly ((article: ListedArticle) => string)[] = [
  ({ name, sizes }) => joined(name, ...sizes),
  ({ name, sizes, details }) => joined(name, ...sizes, ...details),
  ({ name, sizes, heading }) => joined(heading, name, ...sizes),
  ({ name, sizes, details, heading }) => joined(heading, name, ...sizes, ...details),
];

function joined(...texts: readonly string[]): string {
  return texts.filter(Boolean).join(NAME_JOINT);
}

/** "1200х2000", "3х2,5", "80 мм" */
const ONLY_SIZE = /^\d[\d\s.,/"″хx×*]*(?:мм)?$/i;

/** A mere size is no name without the heading that it stands below. */
export function fullName(name: string, heading: string): string {
  return ONLY_SIZE.test(name) ? joined(heading, name) : name;
}

/** No number: blank or a sign, "б/н", or a long code that a spreadsheet has rounded to "4,60711E+12". */
const NO_NUMBER = /^[^\p{L}\d]*$|^б\s*\/?\s*н\.?$|^нет$|^\d[.,]?\d*e\+\d+$/iu;

/** The articles as they can be chosen. What still looks the same could not be: the first one counts. */
export function namedArticles(all: readonly ListedArticle[]): {
  items: Omit<PriceItem, 'supplier'>[];
  repeated: SkippedRow[];
} {
  const whole = all.map((one) => {
    const name = fullName(one.name, one.heading);
    return name === one.name ? one : { ...one, name, heading: '' };
  });
  const nameOf = new Map(
    [...Map.groupBy(whole, ({ name }) => name)].map(([name, same]) => {
      const tellsApart = (call: (article: ListedArticle) => string) =>
        sharedKeys(same.map((one) => [call(one), one.price])).size === 0;
      return [name, NAMES.find(tellsApart) ?? NAMES.at(-1)!];
    }),
  );
  const named = whole.map((one) => ({ ...one, name: nameOf.get(one.name)!(one) }));
  const sharedNumbers = sharedKeys(named.map(({ sku, name }) => [sku, name]));
  const known = new Map<string, Omit<PriceItem, 'supplier'>>();
  const repeated: SkippedRow[] = [];
  for (const { sku: number, name, unit, price, currency } of named) {
    const sku = NO_NUMBER.test(number) || sharedNumbers.has(number) ? name : number;
    const first = known.get(sku);
    if (!first) known.set(sku, { sku, name, unit, price, currency });
    else if (first.price !== price)
      repeated.push({ name, why: `повторяется с другой ценой, ${decimalText(price)}` });
  }
  return { items: [...known.values()], repeated };
}

/** The article as the user reads it: its name, and its number where that is no part of it. */
export function articleTitle({ name, sku }: Pick<PriceItem, 'name' | 'sku'>): string {
  return [name, ...name.split(NAME_JOINT)].includes(sku) ? name : joined(name, sku);
}

/** The keys that stand for different things. */
function sharedKeys(entries: readonly (readonly [key: string, thing: string | number])[]): Set<string> {
  const things = new Map(entries);
  return new Set(entries.filter(([key, thing]) => things.get(key) !== thing).map(([key]) => key));
}

// ---------------------------------------------------------------- choices

/**
 * The article that a choice names, while a price list has it. A renewed list may have it in other letters, or with a number
 * where its name had to do.
 */
export function findItem(choice: PriceChoice, { items }: PriceBook): PriceItem | undefined {
  if (choice.sku === undefined) return undefined;
  const key = itemKey(choice);
  const known = itemsOf(items);
  return known.get(key) ?? known.get(articleKey(key)) ?? findByName(choice, items);
}

/** The first article of each number of a supplier. */
const itemsOf = memoByRef((items: readonly PriceItem[]) => {
  const keyed = items.toReversed().map((item) => [itemKey(item), item] as const);
  return new Map([...keyed.map(([key, item]) => [articleKey(key), item] as const), ...keyed]);
});

/** The only article with the words of a name, in whatever columns they stand now. An older choice may lack its sizes. */
function findByName(
  { supplier = '', sku = '' }: PriceChoice,
  items: readonly PriceItem[],
): PriceItem | undefined {
  const words = /\D/.test(sku) ? wordsOf(sku) : []; // a mere number is no name
  const known = itemsByName(items);
  const keyOf = (end: number) => itemKey({ supplier, sku: words.slice(0, end).join(' ') });
  const end = words.findLastIndex((_, i) => known.has(keyOf(i + 1))) + 1;
  const behind = words.slice(end).toSorted();
  const isWithoutSizes = behind.length === 0 && !sku.includes(NAME_JOINT);
  const found = (known.get(keyOf(end)) ?? []).filter(
    ({ sizes }) => isWithoutSizes || isEqualRecord(behind, sizes.toSorted()),
  );
  return found.length === 1 ? found[0]!.item : undefined;
}

/** The articles by their names without sizes; a heading may stand before the name. */
const itemsByName = memoByRef((items: readonly PriceItem[]) => {
  const named = items.flatMap((item) => {
    const parts = item.name.split(NAME_JOINT).map(wordsOf);
    return parts.slice(0, 2).map((name) => ({
      item,
      key: itemKey({ supplier: item.supplier, sku: name.join(' ') }),
      sizes: parts.filter((part) => part !== name).flat(),
    }));
  });
  return Map.groupBy(named, ({ key }) => key);
});

function wordsOf(name: string): string[] {
  return articleKey(name).split(/,?[\s·]+/);
}

function itemKey({ supplier = '', sku = '' }: Pick<PriceChoice, 'supplier' | 'sku'>): string {
  return JSON.stringify([supplier, sku]);
}
