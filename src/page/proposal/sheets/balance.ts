// The figures of the heat balance as its table writes and draws them.
import type { BalanceTable } from '../../../core/proposal/content/balance.ts';
import type { Sensitivity } from '../../../core/proposal/content/sensitivity.ts';
import { numFixed, roundTo } from '../../../core/text/numbers.ts';

/** With more groups than these there is no room for bars. */
export const GROUPS_WITH_BARS = 4;

/** "3,46" and "−0,20". */
export function fmtBalanceKw(kw: number): string {
  return `${kw < 0 ? '−' : ''}${numFixed(Math.abs(kw), 2)}`;
}

/** A share of the whole load in words; nothing that counts reads "0 %". */
export function shareText(share: number): string {
  if (Math.abs(share) < 0.5) return 'меньше 1 %';
  return `${share < 0 ? '−' : ''}${roundTo(Math.abs(share), 1)} %`;
}

/** The column of the room that bars, shares and peaks are about. */
export function referenceColumn({ groups, ref }: Pick<BalanceTable, 'groups' | 'ref'>): number {
  return groups.findIndex(({ rooms }) => rooms.includes(ref));
}

export interface WhatIfBar {
  /** The need grows: the bar runs to the right. */
  isUp: boolean;
  /** Share of the whole track, whose middle is what the room needs now. */
  percent: number;
}

/** The bars of all changes: the largest reaches the edge, and the smallest can still be seen. */
export function whatIfBars({
  base,
  rows,
}: Pick<Sensitivity, 'base'> & { rows: readonly { q: number }[] }): WhatIfBar[] {
  const span = Math.max(0.01, ...rows.map(({ q }) => Math.abs(q - base)));
  return rows.map(({ q }) => ({
    isUp: q >= base,
    percent: Math.max(0.8, (Math.abs(q - base) / span) * 50),
  }));
}
