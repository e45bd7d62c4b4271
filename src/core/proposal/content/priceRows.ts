// What the price by systems is made of.
import { DEFAULT_COST_SETTINGS, type PricedLine } from '../../estimate/cost.ts';
import type { ProjectCost } from '../../records.ts';
import { num, numFixed, sumOf } from '../../text/numbers.ts';
import { DEFAULT_KP } from '../kpDefaults.ts';

/** Sums are without VAT. */
export interface PriceBlock {
  id: string;
  kind: 'cold' | 'envelope' | 'build' | 'other' | 'delivery' | 'extra';
  title: string;
  note?: string;
  /** None of the delivery. */
  rows: PriceRow[];
  sale: number;
  /** Leak detectors of the machine room. */
  aux?: true;
}

export interface PriceRow {
  title: string;
  note?: string;
  /** With its unit. */
  qty?: string;
  sale: number;
  /** The estimate has none for the line. */
  noPrice?: true;
}

/** What a line sells, with its unit: "12,5 м²". */
export function qtyText({ qty, unit }: Pick<PricedLine, 'qty' | 'unit'>): string {
  return `${num(qty, unit === 'шт' ? 0 : 1)} ${unit}`;
}

/** The same in lists that name every line, where decimals stand under each other: "12,0 м²". */
export function listedQtyText({ qty, unit }: Pick<PricedLine, 'qty' | 'unit'>): string {
  return `${numFixed(qty, unit === 'шт' ? 0 : 1)} ${unit}`;
}

export function saleOf(rows: readonly { sale: number }[]): number {
  return sumOf(rows.map(({ sale }) => sale));
}

/** What sums are multiplied with where the proposal shows them: it may show prices without VAT. */
export function vatFactorOf(cost: ProjectCost | undefined): number {
  const { settings = DEFAULT_COST_SETTINGS, kp = DEFAULT_KP } = cost ?? {};
  return kp.vatIncl === false ? 1 : 1 + settings.vatPct / 100;
}
