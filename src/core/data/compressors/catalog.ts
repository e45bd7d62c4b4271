// The compressor catalogue. A data pack may replace its rows before anything else reads them.
import type { CompressorType } from '../../records.ts';
import rows from './catalog.json' with { type: 'json' };

/** Evaporation and condensation (°C) and the capacity there (W). */
export type RatingPoint = [t0: number, tc: number, watts: number];

/** A compressor of a catalogue. Null: the maker does not state the value. */
export interface Compressor {
  brand: string;
  series: string;
  type: CompressorType;
  /** Unique within a maker. */
  model: string;
  /** Nominal size of the motor, horsepower. */
  hp: number | null;
  /** Swept volume at 50 Hz. */
  dispM3h: number | null;
  /** Refrigerant for which the points hold: R404A in every row. */
  refrigerant: string;
  /** Rated points in any order. */
  points: RatingPoint[];
  /** The maker's document; a remark may follow after a semicolon. */
  source: string;
  /** The model of the same geometry whose points the row carries. */
  analogOf?: string;
  priceRetailRub?: number;
  /** The watts are worked out from the rest of the series and never pass for the maker's own. */
  estimated?: true;
}

export const COMPRESSORS = rows as unknown as Compressor[];
