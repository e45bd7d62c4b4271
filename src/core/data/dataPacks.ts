// The tables that a newer one may take the place of, and what each has to hold: a signed file can be wrong, too.
import * as z from 'zod';
import { isRecord } from '../plainRecords.ts';
import { COMPRESSORS } from './compressors/catalog.ts';
import { MARKET } from './compressors/market.ts';
import { catalogueFaults, type DeknaCatalogue } from './coolerModels.ts';
import { DEKNA_CATALOG } from './dekna/catalog.ts';
import { ARCHIVE_PRICES } from './prices/archive.ts';
import { INVOICE_PRICES } from './prices/invoices.ts';

interface PackTable {
  /** The table in use. Its content is replaced in place, for all who read it. */
  table: object;
  /** The day on which the program's own table was made: older packs are of no use. To be raised with the table. */
  made: string;
  /** What is wrong with a new table; nothing when it can be used. */
  fault: (data: unknown) => string | undefined;
}

const word = z.string().min(1);
const day = z.iso.date();
const above0 = z.number().positive();
const orNull = above0.nullable();
const count = z.number().int().nonnegative();

const compressors = z.array(
  z.looseObject({
    brand: word,
    series: word,
    model: word,
    type: z.enum(['piston', 'hermetic', 'scroll', 'screw']),
    hp: orNull,
    dispM3h: orNull,
    refrigerant: word,
    points: z.array(z.tuple([z.number(), z.number(), above0])),
    source: word,
    priceRetailRub: above0.optional(),
  }),
);

const market = z.looseObject({
  date: day,
  stores: z.record(word, z.looseObject({ name: word, url: z.string(), rubPerEur: above0.optional() })),
  families: z.array(
    z.looseObject({
      id: word,
      title: word,
      brand: word,
      size: word,
      series: z.array(word),
      prices: z.record(word, z.record(word, z.array(above0))),
    }),
  ),
  excluded: z.array(word),
  spot: z.array(z.looseObject({ brand: word, model: word, rub: z.array(above0), where: z.string() })),
  digitalPairs: z.looseObject({
    pairs: z.array(z.looseObject({ store: word, zb: word, zbRub: above0, zbd: word, zbdRub: above0 })),
  }),
  purchases: z.looseObject({
    items: z.array(z.looseObject({ brand: word, model: word, rub: above0, year: above0 })),
  }),
  vfd: z.looseObject({
    points: z.array(z.looseObject({ model: word, kw: above0, rub: above0 })),
    ratings: z.array(z.tuple([above0, above0])).min(1),
  }),
});

const priceOf = z.looseObject({ price: above0, low: above0.optional(), high: above0.optional() });
const priceLaw = z.looseObject({ base: z.number(), perUnit: z.number(), n: count });
const ratio = z.looseObject({ ratio: above0, low: above0, high: above0, n: count });

const archive = z.looseObject({
  generated: day,
  targetYear: above0,
  inflationPct: z.number(),
  note: z.string(),
  simple: z.looseObject(
    Object.fromEntries(Object.keys(ARCHIVE_PRICES.simple).map((part) => [part, priceOf])),
  ),
  compressor: z.looseObject({ a: above0, b: above0, n: count, hpMin: above0, hpMax: above0 }),
  condenserRatio: ratio,
  evaporatorRatio: ratio,
  copper: bySize(),
  insulation: bySize(),
  panels: priceLaw,
  doors: z.object({ swing: priceLaw, sliding: priceLaw }),
});

const invoices = z.looseObject({
  updated: day,
  note: z.string(),
  lines: z.array(
    z.looseObject({
      date: day,
      supplier: word,
      doc: word,
      name: word,
      kind: word,
      unit: word,
      qty: above0,
      priceGross: above0,
      vatPct: z.number().nonnegative(),
      door: z
        .looseObject({ kind: word, lt: z.boolean(), width: above0, height: above0, thicknessMm: above0 })
        .optional(),
    }),
  ),
});

/** The tables by the names of their packs. */
export const DATA_PACKS = {
  'compressors-catalog': {
    table: COMPRESSORS,
    made: '2026-12-08',
    fault: (data) => faultOf(compressors, data),
  },
  'coolers-dekna': {
    table: DEKNA_CATALOG,
    made: '2026-12-07',
    fault: (data) => catalogueFaults(data as DeknaCatalogue)[0],
  },
  'compressors-market': { table: MARKET, made: MARKET.date, fault: (data) => faultOf(market, data) },
  'archive-prices': {
    table: ARCHIVE_PRICES,
    made: ARCHIVE_PRICES.generated,
    fault: (data) => faultOf(archive, data),
  },
  'invoice-prices': {
    table: INVOICE_PRICES,
    made: INVOICE_PRICES.updated,
    fault: (data) => faultOf(invoices, data),
  },
} satisfies Record<string, PackTable>;

export type PackName = keyof typeof DATA_PACKS;

/** What the program's own tables hold: the table in force may be a larger one, whose place a smaller one can take. */
const OWN_KEYS = new Map(Object.entries(DATA_PACKS).map(([name, { table }]) => [name, Object.keys(table)]));

export function isPackName(name: string): name is PackName {
  return Object.hasOwn(DATA_PACKS, name);
}

/** Why a table cannot take the place of the present one; nothing when it can. */
export function packFault(name: PackName, data: unknown): string | undefined {
  const { table, fault }: PackTable = DATA_PACKS[name];
  const keys = OWN_KEYS.get(name)!;
  if (Array.isArray(table)) {
    if (!Array.isArray(data)) return 'no list';
    if (data.length < keys.length) return `${data.length} rows instead of ${keys.length} or more`;
  } else {
    if (!isRecord(data)) return 'no record';
    const missing = keys.find((key) => !Object.hasOwn(data, key));
    if (missing !== undefined) return `no ${missing}`;
  }
  return fault(data);
}

/** Puts a table that has no fault into the place of the present one. */
export function replaceTable(name: PackName, data: object): void {
  const { table }: PackTable = DATA_PACKS[name];
  if (Array.isArray(table)) table.length = 0;
  else for (const key of Object.keys(table)) Reflect.deleteProperty(table, key);
  Object.assign(table, data);
}

function bySize() {
  return z.record(z.string().regex(/^\d+$/), priceOf).refine((prices) => Object.keys(prices).length > 0);
}

function faultOf(schema: z.ZodType, data: unknown): string | undefined {
  const issue = schema.safeParse(data).error?.issues[0];
  return issue && `${issue.path.join('.')}: ${issue.message}`;
}
