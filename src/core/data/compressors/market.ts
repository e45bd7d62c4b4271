// What compressors and frequency converters cost in open shops, and what the firm paid for them. A data pack
// may replace the content before anything else reads it, and is refused when it lacks a key of this record.
import market from './market.json' with { type: 'json' };

/** Prices are in roubles. */
export interface MarketData {
  /** The day on which the prices were collected, as year-month-day. */
  date: string;
  about: string;
  /** Shops by a short code. */
  stores: Record<string, MarketStore>;
  families: MarketFamily[];
  /** Listings left out as errors of the shop. */
  excluded: string[];
  /** Single prices found by the way. */
  spot: { brand: string; model: string; rub: number[]; where: string }[];
  digitalPairs: { about: string; pairs: DigitalPair[] };
  purchases: { about: string; items: MarketPurchase[] };
  vfd: {
    about: string;
    points: VfdPricePoint[];
    ratingsAbout: string;
    /** Power and output current of the sizes, rising. */
    ratings: [kw: number, a: number][];
  };
}

export interface MarketStore {
  name: string;
  url: string;
  /** What a price means in this shop. */
  note?: string;
  /** The shop sells in euros. */
  rubPerEur?: number;
}

/** Compressors whose prices can be compared by their size. */
export interface MarketFamily {
  id: string;
  title: string;
  brand: string;
  series: string[];
  /** What the sizes are compared by, in the dative. */
  size: string;
  /** The prices of the family come from the archive of proposals alone. */
  priceByArchive?: boolean;
  /** Prices by model and store; in euros where the store sells so. */
  prices: Record<string, Record<string, number[]>>;
}

/** A digital scroll compressor and the plain one of the same size in one shop. */
export interface DigitalPair {
  store: string;
  zb: string;
  zbRub: number;
  zbd: string;
  zbdRub: number;
}

export interface MarketPurchase {
  brand: string;
  /** The plain model, also where a digital one was bought in its place. */
  model: string;
  digital?: string;
  /** Bought together with the controller of the digital compressor. */
  controller?: boolean;
  rub: number;
  year: number;
  project: string;
}

export interface VfdPricePoint {
  model: string;
  kw: number;
  /** Rated output current. */
  a?: number;
  rub: number;
  /** The converter has vector control. */
  vector?: boolean;
}

export const MARKET = market as unknown as MarketData;
