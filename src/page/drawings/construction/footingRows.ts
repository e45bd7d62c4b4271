// What schedules say of footings.
import type { Footing } from '../../../core/construction/ground/footings.ts';
import { num, numFixed } from '../../../core/text/numbers.ts';

/** The text, or why there is none: no base was wide enough. */
export function ifSized({ concreteM3 }: Footing, text: string): string {
  return concreteM3 > 0 ? text : 'по отдельному расчёту, подошва больше 4 м';
}

/** Count, concrete, reinforcement and depth of all footings of a kind. */
export function footingAmounts({ qty, concreteM3, rebarKg, depth }: Footing): (string | number)[] {
  const amounts = concreteM3 > 0 ? [numFixed(concreteM3 * qty, 1), num(rebarKg * qty)] : ['—', '—'];
  return [qty, ...amounts, numFixed(depth)];
}

/** Sole and pedestal, m. */
export function footingSizes({ B, hPlate, bColumn }: Footing): [sole: string, pedestal: string] {
  const [base, pedestal] = [numFixed(B, 1), numFixed(bColumn, 1)];
  return [`${base}×${base}×${numFixed(hPlate)}`, `${pedestal}×${pedestal}`];
}
