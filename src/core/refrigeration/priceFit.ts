// One market price for each compressor model, out of listings of shops that sell the same thing dear or cheap.
import { MARKET, type MarketFamily, type MarketStore } from '../data/compressors/market.ts';
import { median } from '../data/median.ts';
import { memoByRef } from '../memo.ts';
import { roundTo, sumOf, TOLERANCE } from '../text/numbers.ts';

export interface FamilyFit {
  id: string;
  title: string;
  size: string;
  priceByArchive: boolean;
  /** The store with the most models, to which the others are compared; absent without listings. */
  ref?: string;
  /** Price level of each store against the reference store. */
  levels: Record<string, number>;
  /** The level of a typical store. */
  typical: number;
  models: Map<string, ModelPrice>;
  /** Listings far from the rest. */
  dropped: { model: string; store: string; ratio: number }[];
}

export interface ModelPrice {
  /** Roubles, at the level of a typical store. */
  market: number;
  stores: string[];
  /** Distinct prices behind it. */
  listings: number;
}

/** A listing so many times above or below the others is an error. */
const OUTLIER_FACTOR = 2;
const MOST_PASSES = 5;

/** What one store asks for one model. */
interface Quote {
  model: string;
  store: string;
  rub: number;
  /** Number of distinct prices. */
  n: number;
}

export const fitOf = memoByRef(fitFamily);

export function fitFamily(
  family: MarketFamily,
  stores: Readonly<Record<string, MarketStore>> = MARKET.stores,
): FamilyFit {
  const quotes = quotesOf(family, stores);
  const ref = largestStore(quotes);
  const dropped: FamilyFit['dropped'] = [];
  let usable = quotes;
  let levels = new Map<string, number>();
  let estimates = new Map<string, number>();
  for (let pass = 0; pass < MOST_PASSES; pass += 1) {
    levels = levelsOf(usable, ref);
    estimates = estimatesOf(usable, levels);
    const errors = usable.flatMap((quote) => {
      const level = levels.get(quote.store);
      const estimate = estimates.get(quote.model);
      if (level === undefined || estimate === undefined) return [];
      const ratio = quote.rub / level / estimate;
      const isNear = ratio <= OUTLIER_FACTOR + TOLERANCE && ratio >= 1 / OUTLIER_FACTOR - TOLERANCE;
      return isNear ? [] : [{ quote, ratio }];
    });
    if (errors.length === 0) break;
    dropped.push(...errors.map(({ quote: { model, store }, ratio }) => ({ model, store, ratio })));
    usable = usable.filter((quote) => !errors.some((error) => error.quote === quote));
  }
  const typical = levels.size > 0 ? median([...levels.values()]) : 1;
  const models = [...estimates].map(([model, estimate]): [string, ModelPrice] => {
    const own = usable.filter((quote) => quote.model === model && levels.has(quote.store));
    return [
      model,
      {
        market: roundTo(estimate * typical, 1),
        stores: own.map(({ store }) => store),
        listings: sumOf(own.map(({ n }) => n)),
      },
    ];
  });
  return {
    id: family.id,
    title: family.title,
    size: family.size,
    priceByArchive: family.priceByArchive === true,
    ...(ref !== undefined && { ref }),
    levels: Object.fromEntries(levels),
    typical,
    models: new Map(models),
    dropped,
  };
}

function quotesOf({ prices }: MarketFamily, stores: Readonly<Record<string, MarketStore>>): Quote[] {
  return Object.entries(prices).flatMap(([model, byStore]) =>
    Object.entries(byStore).flatMap(([store, listed]) => {
      const distinct = [...new Set(listed)];
      const rate = Object.hasOwn(stores, store) ? (stores[store]!.rubPerEur ?? 1) : 1;
      return distinct.length > 0 ? [{ model, store, rub: median(distinct) * rate, n: distinct.length }] : [];
    }),
  );
}

/** The store with the most models; of equal ones the first. */
function largestStore(quotes: readonly Quote[]): string | undefined {
  const counts = new Map<string, number>();
  for (const { store } of quotes) counts.set(store, (counts.get(store) ?? 0) + 1);
  return [...counts].reduce<[string | undefined, number]>(
    (best, entry) => (entry[1] > best[1] ? entry : best),
    [undefined, 0],
  )[0];
}

/** The price levels of the stores. One that shares no model with the reference store has none. */
function levelsOf(quotes: readonly Quote[], ref: string | undefined): Map<string, number> {
  const levels = new Map<string, number>();
  if (ref === undefined) return levels;
  const atRef = new Map(quotes.filter(({ store }) => store === ref).map(({ model, rub }) => [model, rub]));
  levels.set(ref, 1);
  for (const [store, own] of Map.groupBy(quotes, (quote) => quote.store)) {
    const ratios = own.flatMap(({ model, rub }) => (atRef.has(model) ? [rub / atRef.get(model)!] : []));
    if (store !== ref && ratios.length > 0) levels.set(store, median(ratios));
  }
  return levels;
}

/** Prices at the level of the reference store. */
function estimatesOf(quotes: readonly Quote[], levels: ReadonlyMap<string, number>): Map<string, number> {
  const levelled = quotes.filter(({ store }) => levels.has(store));
  return new Map(
    [...Map.groupBy(levelled, ({ model }) => model)].map(([model, own]) => [
      model,
      median(own.map(({ rub, store }) => rub / levels.get(store)!)),
    ]),
  );
}
