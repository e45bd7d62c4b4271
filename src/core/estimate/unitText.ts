// Reads a condensing unit back out of its requirement text: the duty it was written for and its compressors.
import type { Compressor } from '../data/compressors/catalog.ts';
import { findCompressor } from '../refrigeration/unit/compressors.ts';
import { parseDecimal } from '../text/numbers.ts';
import type { EstimateLine } from './line.ts';

export interface UnitText {
  /** Capacity in kW at the evaporation in °C. */
  q0: number;
  t0: number;
  /** Compressors in parallel. */
  count: number;
  /** Nominal size of one, horsepower. */
  hp?: number;
  /** Compressors that would carry the duty, while none are chosen. */
  carrying?: number;
  /** The catalogue's; in place of a digital one the plain one of its size. */
  compressor?: Compressor;
}

const NUMBER = String.raw`(-?\d+(?:[.,]\d+)?)`;
const DUTY = new RegExp(`Q0 ≥ ${NUMBER} кВт при t0 = ${NUMBER}`);
const NOMINAL = new RegExp(`номинал ${NUMBER} л\\.с\\.`);
/** "3 × Bitzer 4FES-5Y (…", "Bitzer 4FES-5Y, …" or "3 компрессора в параллель; …". */
const COMPRESSORS = /^(?:(\d+) (?:× |компрессор\S* в параллель))?(?:([^\s;]+) ([^\s,;()]+))?/;

/** What the text of a condensing unit says; nothing where it names no duty. */
export function readUnitText({
  spec,
  digital,
  carrying,
}: Pick<EstimateLine, 'spec' | 'digital' | 'carrying'>): UnitText | undefined {
  const duty = DUTY.exec(spec);
  if (!duty) return undefined;
  const [, count = '1', brand, model] = COMPRESSORS.exec(spec) ?? [];
  const compressor = findCompressor(brand, model === digital?.model ? digital?.instead : model);
  const hp = NOMINAL.exec(spec)?.[1];
  return {
    q0: parseDecimal(duty[1]!)!,
    t0: parseDecimal(duty[2]!)!,
    count: Math.max(1, Number(count)),
    ...(carrying !== undefined && { carrying }),
    ...(hp !== undefined && { hp: parseDecimal(hp)! }),
    ...(compressor && { compressor }),
  };
}
