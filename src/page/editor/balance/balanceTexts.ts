// What the heat balance says of its result in words.
import type { CalcResult } from '../../../core/loads/calculate.ts';
import type { ChamberInput } from '../../../core/records.ts';
import { decimalText, numDisplay, numFixed } from '../../../core/text/numbers.ts';

type Sums = Pick<CalcResult, 'method' | 'loads' | 'base' | 'credit' | 'q0Daily' | 'peak' | 'qMin'>;

/** How the required capacity came about. */
export function capacityLines(
  result: Sums,
  input: Pick<ChamberInput, 'safetyFactor' | 'runHours'>,
): string[] {
  const { method, loads, base, credit, q0Daily, peak = 0, qMin } = result;
  if (method === 'tbal') {
    const { safetyFactor, runHours } = input;
    const fans = numFixed(loads.at(-1)!.kw);
    return [
      `ΣQ ${numFixed(base)} кВт × ${decimalText(safetyFactor)} × 24/${decimalText(runHours)} + вентиляторы ${fans} кВт`,
    ];
  }
  const isIdleDay = qMin !== undefined && q0Daily === qMin;
  const taken = peak > q0Daily ? 'пик' : isIdleDay ? 'день без работы' : 'суточный';
  const day = `суточный баланс ${numFixed(q0Daily)} кВт · пик в смену ${numFixed(peak)} кВт → берётся ${taken}`;
  if (!(credit < 0)) return [day];
  const idle = qMin === undefined ? '' : `; день без работы ${numFixed(qMin)} кВт`;
  const raised = isIdleDay ? ' — суточный баланс поднят до него' : '';
  return [
    day,
    `отрицательные статьи ${numDisplay(credit)} кВт входят в суточный баланс, в пик — нет${idle}${raised}`,
  ];
}

/** The difference from the present value in words: "+40 % к текущей". */
export function pctToCurrent(current: number, other: number): string {
  if (current === 0 || other === 0) return '—';
  const pct = ((other - current) / current) * 100;
  return `${pct < 0 ? '−' : '+'}${numFixed(Math.abs(pct), 0)} % к текущей`;
}

/** Whether two methods differ in an item by more than rounding. */
export function differs(kw: number, other: number): boolean {
  return Math.abs(other - kw) > Math.max(0.01, 0.05 * Math.abs(kw));
}
