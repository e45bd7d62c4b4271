// What the firm paid in its past proposals. A data pack may replace the content before anything else reads it,
// and is refused when it lacks a key of this record.

export type ArchivePart =
  | 'receiver'
  | 'trv'
  | 'orifice'
  | 'eev'
  | 'eevController'
  | 'condPressureReg'
  | 'solenoid'
  | 'filter'
  | 'sightGlass'
  | 'pressureSwitch'
  | 'vibration'
  | 'oilSeparator'
  | 'accumulator'
  | 'crankHeater'
  | 'controlPanel'
  | 'coolerController'
  | 'assembly'
  | 'unitFrame';

/** Roubles without VAT. */
export interface PriceStat {
  /** The median. */
  price: number;
  low?: number;
  high?: number;
  /** Rows behind it, and the year of their proposals. */
  n?: number;
  year?: number;
  /** Brought to the target year. */
  indexed?: boolean;
  /** Proposals behind it; never shown. */
  files?: string[];
}

/** A price that grows with a size in a straight line. */
export interface PriceLaw {
  base: number;
  perUnit: number;
  n: number;
  medianErrorPct: number;
  files?: string[];
}

/** A price as a share of that of the compressors for the same duty. */
export interface PriceRatio {
  ratio: number;
  low: number;
  high: number;
  n: number;
  files?: string[];
}

export interface ArchivePrices {
  /** The day of the count, as year-month-day. */
  generated: string;
  /** Prices of earlier years are brought to this one. */
  targetYear: number;
  inflationPct: number;
  rows: { total: number; cost: number; sale: number };
  note: string;
  simple: Record<ArchivePart, PriceStat>;
  /** One compressor costs a · hp^b. */
  compressor: {
    a: number;
    b: number;
    n: number;
    hpMin: number;
    hpMax: number;
    medianErrorPct: number;
    files?: string[];
  };
  condenserRatio: PriceRatio;
  evaporatorRatio: PriceRatio;
  /** A metre of tube, by its outer diameter in mm. */
  copper: Record<string, PriceStat>;
  /** A metre of insulation, by the diameter of its tube in mm. */
  insulation: Record<string, PriceStat>;
  /** A m² by the thickness in mm. */
  panels: PriceLaw;
  /** A door by the m² of its opening. */
  doors: { swing: PriceLaw; sliding: PriceLaw };
}

export const ARCHIVE_PRICES: ArchivePrices = {
  generated: '2026-12-03',
  targetYear: 2026,
  inflationPct: 8,
  rows: { total: 7585, cost: 4663, sale: 2922 },
  note: 'Закупочные цены из расчётов себестоимости архива ТКП 2022–2026 гг., приведены к 2026 г. по 8 % в год',
  simple: {
    receiver: { price: 7800 },
    trv: { price: 19_829 },
    orifice: { price: 7932 },
    eev: { price: 6126 },
    eevController: { price: 8344 },
    condPressureReg: { price: 12_083 },
    solenoid: { price: 3956 },
    filter: { price: 3421 },
    sightGlass: { price: 488 },
    pressureSwitch: { price: 3445 },
    vibration: { price: 1714 },
    oilSeparator: { price: 5143 },
    accumulator: { price: 6048 },
    crankHeater: { price: 4409 },
    controlPanel: { price: 75_000 },
    coolerController: { price: 28_000 },
    assembly: { price: 27_000 },
    unitFrame: { price: 6299 },
  },
  compressor: { a: 52_516, b: 0.555, n: 67, hpMin: 3.2, hpMax: 80, medianErrorPct: 12 },
  condenserRatio: { ratio: 0.48, low: 0.34, high: 0.62, n: 70 },
  evaporatorRatio: { ratio: 1.07, low: 0.79, high: 1.47, n: 68 },
  copper: {
    6: { price: 148 },
    10: { price: 242 },
    12: { price: 350 },
    15: { price: 486 },
    16: { price: 492 },
    18: { price: 837 },
    22: { price: 848 },
    28: { price: 1085 },
    29: { price: 993 },
    35: { price: 1538 },
    42: { price: 2062 },
    54: { price: 3455 },
    64: { price: 4887 },
    76: { price: 5862 },
    80: { price: 4762 },
  },
  insulation: {
    16: { price: 204 },
    22: { price: 194 },
    28: { price: 210 },
    35: { price: 254 },
    42: { price: 307 },
    54: { price: 609 },
  },
  panels: { base: 2210, perUnit: 8, n: 140, medianErrorPct: 5 },
  doors: {
    swing: { base: 16_091, perUnit: 25_862, n: 20, medianErrorPct: 12 },
    sliding: { base: 81_632, perUnit: 26_341, n: 14, medianErrorPct: 8 },
  },
};
