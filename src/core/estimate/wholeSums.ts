// Sums in whole units, as they stand on the screen and on paper: whoever adds up a column gets its total.
import { roundTo, sumOf } from '../text/numbers.ts';
import type { Totals } from './cost.ts';

/** The values as whole numbers that add up to `total`: what the rounding leaves goes to the largest. */
export function wholeParts(values: readonly number[], total: number): number[] {
  const whole = values.map((value) => roundTo(value, 1));
  const largest = values.indexOf(Math.max(...values));
  const left = total - sumOf(whole);
  return whole.map((value, i) => (i === largest ? value + left : value));
}

/** One column of an estimate: works are rounded by themselves, groups take what is left. */
export function wholeColumn(groups: readonly number[], works: readonly number[], total: number) {
  const wholeWorks = works.map((value) => roundTo(value, 1));
  const allWorks = sumOf(wholeWorks);
  return { groups: wholeParts(groups, total - allWorks), works: wholeWorks, allWorks, total };
}

/** Price and VAT are rounded by themselves: both stand alone in many places. */
export function wholeTotals({ saleGross, vat }: Pick<Totals, 'saleGross' | 'vat'>) {
  const [gross, tax] = [roundTo(saleGross, 1), roundTo(vat, 1)];
  return { net: gross - tax, vat: tax, gross };
}
