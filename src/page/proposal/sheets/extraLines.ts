// Price lines outside the calculation, as the proposal shows them.
import { extraLineSum } from '../../../core/proposal/content/priceRows.ts';
import type { KpExtraLine, KpState } from '../../../core/records.ts';
import { numFixed, sumOf } from '../../../core/text/numbers.ts';

export interface ExtraLines {
  lines: readonly KpExtraLine[];
  /** Options, which are in no total. */
  options: readonly KpExtraLine[];
  /** Sum of the lines as they are shown. */
  sum: number;
}

/**
 * A line without a title counts in no total: it is only shown while it is being written. So is an option that has
 * neither a title nor a price.
 */
export function extraLines(
  { extra = [] }: Pick<KpState, 'extra'>,
  editing: boolean,
  vatFactor = 1,
): ExtraLines {
  const shown = extra.filter(
    ({ title, option, price }) => editing || title.trim() !== '' || (option && price !== 0),
  );
  const lines = shown.filter(({ option }) => !option);
  return {
    lines,
    options: shown.filter(({ option }) => option),
    sum: sumOf(lines.map((line) => extraLineSum(line, vatFactor))),
  };
}

export function extraTitle({ title }: Pick<KpExtraLine, 'title'>): string {
  return title.trim() || 'Позиция';
}

/** "2 рейса", "2,5 т". */
export function extraQtyText({ qty, unit }: Pick<KpExtraLine, 'qty' | 'unit'>): string {
  return `${numFixed(qty, Number.isInteger(qty) ? 0 : 1)} ${unit}`;
}
