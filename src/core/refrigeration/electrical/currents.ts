// Currents of motors and heaters, and the frequency converter that a compressor needs.
import { MARKET } from '../../data/compressors/market.ts';

/** Voltage between two phases, and between a phase and the neutral, V. */
export const U3 = 400;
export const U1 = 230;
export const KW_PER_HP = 0.7457;
/** Power factor of a compressor. */
export const COMPRESSOR_COS = 0.85;

export type Phases = 1 | 3;

/** A. */
export function loadCurrent(kw: number, phases: Phases, cos: number): number {
  return (kw * 1000) / ((phases === 3 ? Math.sqrt(3) * U3 : U1) * cos);
}

/** The highest current at which one compressor may run for long, estimated from its power and its motor, A. */
export function compressorMaxA(kwEach: number, hp?: number | null, cos: number = COMPRESSOR_COS): number {
  const byMotor = hp ? 1.8 * loadCurrent(hp * KW_PER_HP, 3, cos) : 0;
  return Math.max(1.6 * loadCurrent(kwEach, 3, cos), byMotor);
}

export interface VfdSize {
  kw: number;
  /** Rated output current. */
  a: number;
  /** Even the largest size does not carry the current asked for. */
  beyond: boolean;
}

export function vfdSize(requiredA: number): VfdSize {
  const { ratings } = MARKET.vfd;
  const size = ratings.find(([, a]) => a >= requiredA);
  const [kw, a] = size ?? ratings.at(-1)!;
  return { kw, a, beyond: size === undefined };
}
