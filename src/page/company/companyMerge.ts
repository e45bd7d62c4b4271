// What several people change in the firm's settings. Each part falls into entries: a field, a markup, the article
// remembered for a line, the price list of a supplier. An entry counts as a whole, so that nobody's change undoes
// another's.
import type { PriceBook } from '../../core/estimate/priceBook.ts';
import { isEqualRecord, isRecord } from '../../core/plainRecords.ts';

type Entries = Map<string, unknown>;

const PRICE_BOOK = 'priceBook';
/** The part with the records of markups and rates. */
const COST_SETTINGS = 'costSettings';

/** Names of the entries in which two states of a part differ. */
export function changedEntries(part: string, before: unknown, after: unknown): string[] {
  const [old, now] = [entriesOf(part, before), entriesOf(part, after)];
  return [...new Set([...old.keys(), ...now.keys()])].filter(
    (name) => !isEqualRecord(old.get(name), now.get(name)),
  );
}

/** Names of the entries that somebody has filled in: they hold neither nothing nor the usual value. */
export function filledEntries(part: string, value: unknown, usual: unknown): string[] {
  const before = entriesOf(part, usual);
  return [...entriesOf(part, value)]
    .filter(([name, entry]) => entry !== undefined && entry !== '' && !isEqualRecord(entry, before.get(name)))
    .map(([name]) => name);
}

/** A part as others have it, but for the entries that were changed here. */
export function mergePart(part: string, theirs: unknown, own: unknown, isOwn: (name: string) => boolean) {
  const merged = new Map([...entriesOf(part, theirs)].filter(([name]) => !isOwn(name)));
  for (const [name, value] of entriesOf(part, own)) if (isOwn(name)) merged.set(name, value);
  return partOf(part, merged);
}

function entriesOf(part: string, value: unknown): Entries {
  if (!isRecord(value)) return new Map();
  if (part === COST_SETTINGS) return new Map(Object.entries(value).flatMap(innerEntries));
  if (part !== PRICE_BOOK) return new Map(Object.entries(value));
  const { suppliers, items } = value as unknown as PriceBook;
  const lists = Map.groupBy(items, ({ supplier }) => supplier);
  const known = new Map(suppliers.map((supplier) => [supplier.name, supplier]));
  return new Map(
    [...new Set([...known.keys(), ...lists.keys()])].map((name) => [
      name,
      { supplier: known.get(name), items: lists.get(name) ?? [] },
    ]),
  );
}

function innerEntries([key, value]: [string, unknown]): [string, unknown][] {
  if (!isRecord(value)) return [[key, value]];
  return Object.entries(value).map(([name, inner]) => [`${key}/${name}`, inner]);
}

function partOf(part: string, entries: Entries): unknown {
  if (part === COST_SETTINGS) {
    const settings: Record<string, unknown> = {};
    for (const [path, value] of entries) {
      const [key = '', name] = path.split('/');
      settings[key] = name === undefined ? value : { ...(settings[key] as object), [name]: value };
    }
    return settings;
  }
  if (part !== PRICE_BOOK) return Object.fromEntries(entries);
  const lists = [...entries.values()] as {
    supplier?: PriceBook['suppliers'][number];
    items: PriceBook['items'];
  }[];
  return {
    suppliers: lists.flatMap(({ supplier }) => supplier ?? []),
    items: lists.flatMap(({ items }) => items),
  } satisfies PriceBook;
}
