// What the price by systems is made of.
import { DEFAULT_COST_SETTINGS, type PricedLine } from '../../estimate/cost.ts';
import { wholeColumn, wholeParts } from '../../estimate/wholeSums.ts';
import type { KpExtraLine, ProjectCost } from '../../records.ts';
import { num, numFixed, roundTo, sumOf } from '../../text/numbers.ts';
import { lowerFirst } from '../../text/words.ts';
import { DEFAULT_KP } from '../kpDefaults.ts';

/** Sums are without VAT. */
export interface PriceBlock {
  id: string;
  kind: 'cold' | 'envelope' | 'build' | 'other' | 'delivery' | 'extra';
  title: string;
  note?: string;
  /** Rows of the block; the delivery has none. */
  rows: PriceRow[];
  sale: number;
  /** Leak detectors of the machine room. */
  aux?: true;
}

export interface PriceRow {
  title: string;
  note?: string;
  /** Quantity with its unit. */
  qty?: string;
  sale: number;
  /** The estimate has no price for the line. */
  noPrice?: true;
}

/** A row as the customer reads it. */
export interface PrintedRow extends PriceRow {
  /** Whole sum, with VAT where the proposal shows it. */
  sum: number;
}

/** A block whose rows add up to its sum. The blocks add up to the price of the object. */
export interface PrintedBlock extends PriceBlock {
  rows: PrintedRow[];
  sum: number;
}

/** The heading of a block between the others. */
export function blockHeading({ kind, title }: PriceBlock): string {
  return kind === 'envelope' ? `Ограждения: ${lowerFirst(title)}` : title;
}

/**
 * The blocks as the customer reads them. `total`: what all blocks add up to. The engineer's own lines are rounded by
 * themselves, for their prices are his.
 */
export function printedBlocks(
  blocks: readonly PriceBlock[],
  vatFactor: number,
  total: number,
): PrintedBlock[] {
  const shown = (parts: readonly { sale: number }[]) => parts.map(({ sale }) => sale * vatFactor);
  const own = blocks.find(({ kind }) => kind === 'extra');
  const others = blocks.filter((block) => block !== own);
  const column = wholeColumn(shown(others), shown(own?.rows ?? []), total);
  return blocks.map((block) => {
    const { rows } = block;
    const sum = block === own ? column.allWorks : column.groups[others.indexOf(block)]!;
    const sums = block === own ? column.works : wholeParts(shown(rows), sum);
    return { ...block, sum, rows: rows.map((row, i) => ({ ...row, sum: sums[i]! })) };
  });
}

/** What one of the engineer's own lines costs, as it is printed. */
export function extraLineSum({ qty, price }: Pick<KpExtraLine, 'qty' | 'price'>, vatFactor: number): number {
  return roundTo(qty * price * vatFactor, 1);
}

/** What a line sells, with its unit: "12,5 м²". */
export function qtyText({ qty, unit }: Pick<PricedLine, 'qty' | 'unit'>): string {
  return `${num(qty, unit === 'шт' ? 0 : 1)} ${unit}`;
}

/** What a line sells, in lists that name every line, where decimals stand under each other: "12,0 м²". */
export function listedQtyText({ qty, unit }: Pick<PricedLine, 'qty' | 'unit'>): string {
  return `${numFixed(qty, unit === 'шт' ? 0 : 1)} ${unit}`;
}

/** The opening of a door that has its title in common with others: only their prices would tell them apart. */
export function sharedTitleOpening(line: PricedLine, lines: readonly PricedLine[]): string | undefined {
  const isAlone = lines.every((other) => other === line || other.title !== line.title);
  return isAlone ? undefined : line.spec.split(';')[0] || undefined;
}

export function saleOf(rows: readonly { sale: number }[]): number {
  return sumOf(rows.map(({ sale }) => sale));
}

/** The VAT that is in the sums of the proposal, %. 0: they have none, though the total may. */
export function shownVatPct(cost: ProjectCost | undefined): number {
  const { settings = DEFAULT_COST_SETTINGS, kp = DEFAULT_KP } = cost ?? {};
  return kp.vatIncl === false ? 0 : settings.vatPct;
}

/** What sums are multiplied with where the proposal shows them. */
export function vatFactorOf(cost: ProjectCost | undefined): number {
  return 1 + shownVatPct(cost) / 100;
}
