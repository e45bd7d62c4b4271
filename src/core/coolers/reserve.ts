// How far a cooler may fall short of its need and still be large enough.
import { TOLERANCE } from '../text/numbers.ts';

/** Balance and coolers are worked out in turn, and agree no better than this, %. */
export const SHORTFALL_PCT = 0.5;
/** Least capacity that counts as enough, as a share of the need. */
export const ENOUGH = 1 - SHORTFALL_PCT / 100;

/**
 * The reserve as the user reads it, %: 0 within the shortfall that is allowed, negative only for a cooler that is too
 * small.
 */
export function spokenReserve(reservePct: number): number {
  return reservePct < 0 && reservePct >= -SHORTFALL_PCT - TOLERANCE ? 0 : reservePct;
}
