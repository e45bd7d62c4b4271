// Price lines outside the calculation, as the proposal shows them.

import type { KpExtraLine, KpState } from '../../../core/records.ts';
import { sumOf } from '../../../core/text/numbers.ts';

export interface ExtraLines {
  lines: readonly KpExtraLine[];
  /** In no total. */
  options: readonly KpExtraLine[];
  /** Of the lines, without VAT. */
  sum: number;
}

/** One without a title counts in no total either: it is only shown while it is being written. */
export function extraLines({ extra = [] }: Pick<KpState, 'extra'>, editing: boolean): ExtraLines {
  const shown = extra.filter(({ title }) => editing || title.trim() !== '');
  const lines = shown.filter(({ option }) => !option);
  return {
    lines,
    options: shown.filter(({ option }) => option),
    sum: sumOf(lines.map(({ qty, price }) => qty * price)),
  };
}
