// From metres of the object to millimetres of paper.
import { roundTo, roundUp, TOLERANCE } from '../../../core/text/numbers.ts';

const SCALES = [10, 15, 20, 25, 40, 50, 75, 100, 125, 150, 200, 250, 300, 400, 500, 750, 1000];

/** The first scale at which something fits, from the largest drawing down. */
export function scaleFor(fits: (scale: number) => boolean): number {
  const usual = SCALES.find(fits);
  if (usual !== undefined) return usual;
  let scale = SCALES.at(-1)! + 100;
  while (!fits(scale) && scale < SMALLEST) scale += 100;
  return scale;
}

const SMALLEST = 20_000;

/**
 * The denominator at which so many metres fit into so many millimetres. Ask for both directions and take the larger.
 */
export function pickScale(sizeM: number, spaceMm: number): number {
  const need = (sizeM * 1000) / spaceMm;
  return SCALES.find((scale) => scale >= need - TOLERANCE) ?? roundUp(need, 100);
}

/** A length in metres as drawings write it, in whole millimetres: 6000. */
export function mmText(metres: number): string {
  return String(roundTo(metres * 1000, 1));
}
