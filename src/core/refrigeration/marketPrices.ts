// What a compressor or a frequency converter costs the firm, worked out from the prices of open shops and
// from its own purchases.
import { COMPRESSORS, type Compressor } from '../data/compressors/catalog.ts';
import {
  MARKET,
  type MarketData,
  type MarketFamily,
  type MarketPurchase,
} from '../data/compressors/market.ts';
import { median } from '../data/median.ts';
import { dayText } from '../text/dates.ts';
import { decimalText, money, rounded, roundTo, sumOf } from '../text/numbers.ts';
import { vfdSize } from './electrical/currents.ts';
import { type FamilyFit, fitOf } from './priceFit.ts';
import { capacityAt } from './unit/capacity.ts';

// Each factor has a stated value for market data that hold no rows for it: the one that the full data gave.

/** Price of a digital scroll compressor against the plain one of the same size. */
export interface DigitalPrice {
  k: number;
  /** Pairs behind it, where they were sold, and the extremes. */
  n: number;
  stores: string[];
  low: number;
  high: number;
}

export function digitalPrice({ digitalPairs: { pairs } }: MarketData): DigitalPrice {
  if (pairs.length === 0) return { k: 1.32, n: 17, stores: [], low: 1.19, high: 1.76 };
  const ratios = pairs.map(({ zbRub, zbdRub }) => zbdRub / zbRub);
  return {
    k: roundTo(median(ratios), 0.01),
    n: pairs.length,
    stores: [...new Set(pairs.map(({ store }) => store))],
    low: roundTo(Math.min(...ratios), 0.01),
    high: roundTo(Math.max(...ratios), 0.01),
  };
}

/** What the firm pays against the price of a typical shop. */
export interface PurchaseFactor {
  k: number;
  n: number;
  low: number;
  high: number;
  brands: string[];
  years: [first: number, last: number];
  /** Purchases behind it with their market price. */
  anchors: (MarketPurchase & { market: number; ratio: number })[];
}

export function purchaseFactor(market: MarketData): PurchaseFactor {
  const firstYear = Number(market.date.slice(0, 4)) - 1;
  const digital = digitalPrice(market).k;
  const anchors = market.purchases.items.flatMap((purchase) => {
    if (purchase.year < firstYear || purchase.controller) return [];
    const family = market.families.find(
      ({ brand, prices }) => brand === purchase.brand && Object.hasOwn(prices, purchase.model),
    );
    const plain = family && fitOf(family, market.stores).models.get(purchase.model)?.market;
    if (!plain) return [];
    const price = purchase.digital ? plain * digital : plain;
    return [{ ...purchase, market: roundTo(price, 1), ratio: purchase.rub / price }];
  });
  if (anchors.length === 0) {
    const brands = ['Dorin', 'Copeland'];
    return { k: 0.81, n: 11, low: 0.68, high: 0.89, brands, years: [2025, 2026], anchors };
  }
  const ratios = anchors.map(({ ratio }) => ratio);
  const years = anchors.map(({ year }) => year);
  return {
    k: roundTo(median(ratios), 0.01),
    n: anchors.length,
    low: roundTo(Math.min(...ratios), 0.01),
    high: roundTo(Math.max(...ratios), 0.01),
    brands: [...new Set(anchors.map(({ brand }) => brand))],
    years: [Math.min(...years), Math.max(...years)],
    anchors,
  };
}

/** The controller of a digital scroll compressor. */
export interface ControllerPrice {
  rub: number;
  /** Projects in which both a digital compressor with its controller and the plain one were bought. */
  sources: {
    project: string;
    digital: string;
    model: string;
    withController: number;
    plain: number;
    rub: number;
  }[];
  note: string;
}

export function digitalController(market: MarketData): ControllerPrice {
  const { k } = digitalPrice(market);
  const { items } = market.purchases;
  const sources = items.flatMap(({ brand, model, project, digital, controller, rub: withController }) => {
    if (!digital || !controller) return [];
    const plain = items.find(
      (other) =>
        !other.digital && other.brand === brand && other.model === model && other.project === project,
    )?.rub;
    if (plain === undefined) return [];
    return [{ project, digital, model, withController, plain, rub: withController - plain * k }];
  });
  const [only] = sources;
  const rub = only ? roundTo(median(sources.map((source) => source.rub)), 100) : 54_800;
  const basis = !only
    ? 'по расчёту прошлого проекта'
    : sources.length > 1
      ? `медиана ${sources.length} расчётов, где цифровой куплен с контроллером`
      : `по расчёту ${only.project}: ${only.digital} с контроллером ${money(only.withController)} − ${only.model} ${money(only.plain)} × ${decimalText(k)}`;
  return { rub, sources, note: `контроллер цифрового ${money(rub)} — ${basis}` };
}

/** Price of a frequency converter with vector control: `a` roubles and `b` for each kW. */
export interface PriceLine {
  a: number;
  b: number;
  n: number;
}

function vfdPriceLine({ vfd }: MarketData): PriceLine {
  const points = vfd.points.filter(({ vector }) => vector).map(({ kw, rub }): Point => [kw, rub]);
  const line = straightLine(points);
  if (!line) return { a: 15_100, b: 2780, n: 9 };
  return { a: roundTo(line.at(0), 100), b: roundTo(line.slope, 10), n: points.length };
}

export const DIGITAL_PRICE = digitalPrice(MARKET);
const PURCHASE_K = purchaseFactor(MARKET);
export const DIGITAL_CONTROLLER = digitalController(MARKET);
export const VFD_PRICE_LINE = vfdPriceLine(MARKET);

/** Roubles. */
export interface MarketPrice {
  /** What the firm pays. */
  cost: number;
  /** What a typical shop asks. */
  market: number;
  /** What the firm pays as a share of the market price. */
  k: number;
  family: string;
  /** Listings of the model itself, or prices of its neighbours in the series. */
  basis: 'stores' | 'neighbours';
  /** Stores behind a listed price. */
  stores: number;
  note: string;
}

/**
 * The market price of a compressor; nothing where neither shops nor neighbours tell: the archive of proposals has to
 * price it.
 */
export function compressorMarketPrice(
  compressor: Compressor | undefined,
  market: MarketData = MARKET,
): MarketPrice | undefined {
  const family = compressor && market.families.find((row) => !row.priceByArchive && covers(row, compressor));
  if (!family) return undefined;
  const fit = fitOf(family, market.stores);
  const purchase = market === MARKET ? PURCHASE_K : purchaseFactor(market);
  const listed = fit.models.get(compressor.model);
  const found = listed ? { market: listed.market, between: '' } : byNeighbours(compressor, family, fit);
  if (!found) return undefined;
  const { k, n, brands, years } = purchase;
  const date = dayText(market.date);
  const how = listed
    ? `${compressor.model} — ${money(listed.market)} за шт. (${storesText(listed.stores, market)} на ${date})`
    : `${compressor.model} в магазинах нет — ${money(found.market)} за шт. по соседним моделям ${fit.title} по ${family.size} (${found.between}; ${date})`;
  return {
    cost: roundTo(found.market * k, 1),
    market: found.market,
    k,
    family: fit.title,
    basis: listed ? 'stores' : 'neighbours',
    stores: listed?.stores.length ?? 0,
    note: `по интернет-магазинам: ${how} × ${rounded(k, 2)} — закупка к ценам магазинов (медиана ${n} закупок ${brands.join(' и ')} ${years.join('–')} г.)`,
  };
}

function covers({ brand, series }: MarketFamily, compressor: Compressor): boolean {
  return brand === compressor.brand && series.includes(compressor.series);
}

function storesText(stores: readonly string[], market: MarketData): string {
  if (stores.length > 1) return `медиана ${stores.length} магазинов`;
  const [code] = stores as [string];
  const name = Object.hasOwn(market.stores, code) ? market.stores[code]!.name : code;
  return `один магазин, ${name}, приведён к уровню типичного`;
}

/** The price on a straight line of log price over log size, through priced models of the family. */
function byNeighbours(
  compressor: Compressor,
  family: MarketFamily,
  { models }: FamilyFit,
): { market: number; between: string } | undefined {
  const size = sizeOf(compressor);
  if (!size) return undefined;
  const priced = COMPRESSORS.flatMap((other) => {
    const price = covers(family, other) && models.get(other.model)?.market;
    const otherSize = price && sizeOf(other);
    return price && otherSize ? [{ model: other.model, lnPrice: Math.log(price), size: otherSize }] : [];
  });
  const groups = [...Map.groupBy(priced, (model) => model.size)]
    .sort(([a], [b]) => a - b)
    .map(([groupSize, own]) => ({
      names: own.map(({ model }) => model).join(', '),
      point: [Math.log(groupSize), sumOf(own.map(({ lnPrice }) => lnPrice)) / own.length] as Point,
    }));
  const trend = straightLine(groups.map(({ point }) => point));
  if (!trend) return undefined;
  const ln = Math.log(size);
  const lower = groups.findLast(({ point }) => point[0] <= ln);
  const upper = groups.find(({ point }) => point[0] >= ln);
  const anchor = (lower ?? upper)!;
  const slope = lower && upper ? (straightLine([lower.point, upper.point])?.slope ?? 0) : trend.slope;
  const between =
    lower && upper
      ? `между ${lower.names} и ${upper.names}`
      : `от ${anchor.names} по наклону ряда (цена ∝ размер^${rounded(slope, 2)})`;
  const lnPrice = anchor.point[1] + slope * (ln - anchor.point[0]);
  return { market: roundTo(Math.exp(lnPrice), 1), between };
}

/**
 * The size of a compressor: swept volume, else capacity, else the motor, whatever the maker states for the whole
 * series.
 */
function sizeOf(compressor: Compressor): number | null {
  return compressor.dispM3h || capacityAt(compressor, -10, 40)?.w || compressor.hp;
}

type Point = readonly [x: number, y: number];

/** The line through the points by least squares; nothing without two different x. */
function straightLine(points: readonly Point[]): { slope: number; at: (x: number) => number } | undefined {
  const mean = (values: number[]) => sumOf(values) / values.length;
  const x0 = mean(points.map(([x]) => x));
  const y0 = mean(points.map(([, y]) => y));
  const spread = sumOf(points.map(([x]) => (x - x0) ** 2));
  if (!(spread > 0)) return undefined;
  const slope = sumOf(points.map(([x, y]) => (x - x0) * (y - y0))) / spread;
  return { slope, at: (x) => y0 + slope * (x - x0) };
}

/** A frequency converter that carries this output current. */
export function vfdPrice(requiredA: number): { kw: number; a: number; rub: number; note: string } {
  const { kw, a, beyond } = vfdSize(requiredA);
  const line = VFD_PRICE_LINE;
  const required = rounded(requiredA, 0);
  const tail = beyond ? ` — меньше требуемых ${required} А, больше ряда нет: уточнить` : ` ≥ ${required} А`;
  return {
    kw,
    a,
    rub: roundTo(line.a + line.b * kw, 100),
    note: `ЧП ${rounded(kw, 2)} кВт (номинальный ток ${rounded(a)} А${tail}): розница ЧП общего назначения 380 В с векторным управлением ${money(line.a)} + ${money(line.b)} за кВт (${line.n} цен ELHART EMD-VL/VH и INVT GD290 на ${dayText(MARKET.date)}), без скидки; ЧП Danfoss, ABB дороже`,
  };
}
