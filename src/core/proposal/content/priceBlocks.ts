// The price by systems: the estimate cut into a block for each system and kind of work, equal rooms in one.
import type { EstimateView } from '../../estimate/warehouseEstimate.ts';
import type { KpChamber } from './rooms.ts';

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

/** `vatFactor`: what the sums in the notes are multiplied with. */
export function kpPriceBlocks(
  _view: EstimateView,
  _rooms: readonly KpChamber[],
  _vatFactor: number,
): PriceBlock[] {
  return [];
}
