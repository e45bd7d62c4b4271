// What the firm pays for a warehouse and what the customer does: prices of the lines, markups, works, VAT and
// margin. All sums are in roubles without VAT unless their name says otherwise, and not rounded.
import { DEFAULT_BUILD_PRICES } from '../construction/buildItems.ts';
import type { CostSettings, EstimateGroup, KpExtraLine, PriceChoice } from '../records.ts';
import { decimalText, sumOf } from '../text/numbers.ts';
import { currencySign } from '../text/region.ts';
import { findItem } from './articleNames.ts';
import { type EstimateLine, PANEL_ACCESSORIES } from './line.ts';
import type { PriceBook, PriceItem, Supplier } from './priceBook.ts';
import { unitsIn } from './units.ts';
import { doorWorks, type EstimateWork, type GasTightAreas, panelWorks, workOf } from './works.ts';

/** Titles of the groups in the order in which they stand everywhere. */
export const GROUP_TITLES: Readonly<Record<EstimateGroup, string>> = {
  equipment: 'Холодильное оборудование',
  panels: 'Сэндвич-панели',
  doors: 'Холодильные двери',
  materials: 'Монтажные материалы',
  construction: 'Строительная часть (навес, фундаменты, полы)',
};

/** Every project gets a copy of its own. */
export const DEFAULT_COST_SETTINGS: Readonly<CostSettings> = {
  markup: { equipment: 60, panels: 35, doors: 35, materials: 60, construction: 25 },
  panelAccessoriesPct: 12,
  installPanels: [
    { thicknessMm: 80, perM2: 700 },
    { thicknessMm: 100, perM2: 800 },
    { thicknessMm: 120, perM2: 900 },
    { thicknessMm: 150, perM2: 1000 },
  ],
  installEquipmentPct: 10,
  overheadPct: 5,
  vatPct: 22,
  rates: { RUB: 1, EUR: 100, USD: 90, CNY: 12.5 },
  build: DEFAULT_BUILD_PRICES,
};

/**
 * Where a price comes from: inside the unit, typed by hand or by a setting, an article of a price list, the default
 * price, or missing.
 */
export type PriceSource = 'included' | 'manual' | 'price' | 'archive' | 'none';

export interface PricedLine extends EstimateLine {
  source: PriceSource;
  /** Cost of one unit of the line; absent without a price. */
  unitCost?: number;
  cost: number;
  sale: number;
  /** The chosen article. */
  item?: PriceItem;
}

/** Works carry no markup: their cost is what the customer pays, unless that is a discount. */
export interface Totals {
  costTotal: number;
  saleNet: number;
  vat: number;
  saleGross: number;
  margin: number;
  marginPct: number;
}

export interface Estimate extends Totals {
  lines: PricedLine[];
  works: EstimateWork[];
  costByGroup: Record<EstimateGroup, number>;
  saleByGroup: Record<EstimateGroup, number>;
  /** Lines without a price: the sums are too low. */
  missing: PricedLine[];
}

/** Prices all lines and works. `choices`: by the key of the line; `works`: those of the construction part. */
export function priceEstimate(
  lines: readonly EstimateLine[],
  choices: Readonly<Record<string, PriceChoice>>,
  book: PriceBook,
  settings: CostSettings,
  works: readonly EstimateWork[] = [],
  gasTight?: GasTightAreas,
): Estimate {
  const priced = lines.map((line) => pricedLine(line, choices[line.key], book, settings));
  const accessories = accessoriesLine(priced, settings);
  if (accessories) priced.push(accessories);
  const costByGroup = sumsByGroup(priced, 'cost');
  const saleByGroup = sumsByGroup(priced, 'sale');

  const { installEquipmentPct, overheadPct, vatPct } = settings;
  const allWorks = [
    ...panelWorks(priced, settings, gasTight),
    ...doorWorks(priced, saleByGroup.doors, settings),
    workOf(
      'startUp',
      'Монтаж и пусконаладка холодильного оборудования',
      (saleByGroup.equipment * installEquipmentPct) / 100,
      `${decimalText(installEquipmentPct)} % от цены оборудования с наценкой`,
    ),
    ...works,
  ].filter(({ cost }) => cost > 0);
  const beforeOverhead = sumOf(Object.values(saleByGroup)) + sumOf(allWorks.map(({ sale }) => sale));
  const overhead = (beforeOverhead * overheadPct) / 100;
  if (overhead > 0) {
    const title = 'Транспортные, командировочные и прочие накладные расходы';
    allWorks.push(workOf('delivery', title, overhead, `${decimalText(overheadPct)} % от суммы КП`));
  }
  const worksTotal = sumOf(allWorks.map(({ cost }) => cost));
  return {
    lines: priced,
    works: allWorks,
    costByGroup,
    saleByGroup,
    ...totals(
      sumOf(Object.values(costByGroup)) + worksTotal,
      sumOf(Object.values(saleByGroup)) + worksTotal,
      vatPct,
    ),
    missing: priced.filter(({ source }) => source === 'none'),
  };
}

function totals(costTotal: number, saleNet: number, vatPct: number): Totals {
  const vat = (saleNet * vatPct) / 100;
  const margin = saleNet - costTotal;
  const marginPct = saleNet > 0 ? (margin / saleNet) * 100 : 0;
  return { costTotal, saleNet, vat, saleGross: saleNet + vat, margin, marginPct };
}

// ---------------------------------------------------------------- lines

function pricedLine(
  line: EstimateLine,
  choice: PriceChoice | undefined,
  book: PriceBook,
  settings: CostSettings,
): PricedLine {
  const found = unitPrice(line, choice, book, settings);
  const cost = (found.unitCost ?? 0) * line.qty;
  return { ...line, ...found, cost, sale: withMarkup(cost, line.group, settings) };
}

function unitPrice(
  { unit, inUnit, defaultCost, priceStatus }: EstimateLine,
  choice: PriceChoice | undefined,
  book: PriceBook,
  settings: CostSettings,
): Pick<PricedLine, 'source' | 'unitCost' | 'item'> {
  if (choice?.included || (inUnit && !choice)) return { source: 'included', unitCost: 0 };
  if (choice?.manualPrice !== undefined) return { source: 'manual', unitCost: choice.manualPrice };
  const item = choice && findItem(choice, book);
  if (item) {
    const supplier = book.suppliers.find(({ name }) => name === item.supplier);
    const each = itemNetPrice(item, supplier, settings);
    return { source: 'price', unitCost: each * (unitsIn(unit, item.unit) ?? 1), item };
  }
  if (defaultCost === undefined) return { source: 'none' };
  return { source: priceStatus ? 'archive' : 'manual', unitCost: defaultCost };
}

export function itemNetPrice(
  { price: listed, currency }: PriceItem,
  supplier: Supplier | undefined,
  { rates, vatPct }: Pick<CostSettings, 'rates' | 'vatPct'>,
): number {
  const { discountPct = 0, pricesWithVat = false } = supplier ?? {};
  const net = listed * (rates[currency] ?? 1) * (1 - discountPct / 100);
  return pricesWithVat ? net / (1 + vatPct / 100) : net;
}

function accessoriesLine(priced: readonly PricedLine[], settings: CostSettings): PricedLine | undefined {
  const { panelAccessoriesPct } = settings;
  const cost = (sumsByGroup(priced, 'cost').panels * panelAccessoriesPct) / 100;
  if (!(cost > 0)) return undefined;
  return {
    key: PANEL_ACCESSORIES,
    matchKey: PANEL_ACCESSORIES,
    group: 'panels',
    title: 'Фасонные элементы, крепёж, герметик',
    spec: `${decimalText(panelAccessoriesPct)} % от стоимости панелей`,
    qty: 1,
    unit: 'компл.',
    source: 'manual',
    unitCost: cost,
    cost,
    sale: withMarkup(cost, 'panels', settings),
  };
}

function withMarkup(cost: number, group: EstimateGroup, { markup }: CostSettings): number {
  return cost * (1 + markup[group] / 100);
}

function sumsByGroup(lines: readonly PricedLine[], field: 'cost' | 'sale'): Record<EstimateGroup, number> {
  const sums = { equipment: 0, panels: 0, doors: 0, materials: 0, construction: 0 };
  for (const line of lines) sums[line.group] += line[field];
  return sums;
}

// ---------------------------------------------------------------- the proposal's own lines

/**
 * The estimate with the extra lines of the proposal, options aside. Overhead and margin stay as they are, but for a
 * negative line: a discount spares the firm no costs.
 */
export function withExtraLines(
  estimate: Estimate,
  extraLines: readonly KpExtraLine[],
  vatPct: number,
): Estimate {
  const works = extraLines
    .filter(({ option, title }) => !option && title.trim() !== '')
    .map(({ title, qty, price: each }) => workOf('extra', title, qty * each, 'вне расчёта'))
    .filter(({ sale }) => sale) // neither 0 nor a half-typed number
    .map((work) => ({ ...work, cost: Math.max(0, work.cost) }));
  if (works.length === 0) return estimate;
  return {
    ...estimate,
    works: [...estimate.works, ...works],
    ...totals(
      estimate.costTotal + sumOf(works.map(({ cost }) => cost)),
      estimate.saleNet + sumOf(works.map(({ sale }) => sale)),
      vatPct,
    ),
  };
}

/** The note of a work beside sums with VAT: its own rates have none. */
export function withRatesNote(note: string): string {
  return note.includes(currencySign()) ? `${note}; ставки без НДС` : note;
}
