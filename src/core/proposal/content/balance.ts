// The heat balance as one table for all rooms.
import type { LoadId } from '../../records.ts';
import type { KpContext } from './context.ts';
import type { ChamberGroup } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';

/** Powers in kW; lists have a value for each group. */
export interface BalanceTable {
  /** Rooms with equal balances. */
  groups: ChamberGroup<KpColdChamber>[];
  rows: BalanceRow[];
  /** Heat that leaves the rooms. */
  credits: BalanceRow[];
  /** Without the credits. */
  sums: number[];
  /** The longest bar. */
  maxKw: number;
  /** The room whose shares and peaks are shown. */
  ref: KpColdChamber;
  /** Some row has a peak. */
  peaks: boolean;
  /** With the credits, and their sum in the reference room as a share of its gross heat; only where there are any. */
  nets?: number[];
  netShare?: number;
  note: string;
  /** How Q0 follows from the sums. */
  formula: { f: string; v: string }[];
  caption: string;
}

export interface BalanceRow {
  id: LoadId;
  title: string;
  /** Undefined where the item does not count. */
  kw: (number | undefined)[];
  /** Of the gross heat of the reference room, %. */
  share: number;
  /** In the shift, where it differs from the day's mean. */
  peak?: number;
  credit?: true;
}

export function balanceTable({ cold, top }: KpContext): BalanceTable {
  const groups: ChamberGroup<KpColdChamber>[] = [{ rooms: cold, label: top.c.name, top }];
  return {
    groups,
    rows: [],
    credits: [],
    sums: [top.gross],
    maxKw: 0.01,
    ref: top,
    peaks: false,
    note: '',
    formula: [],
    caption: '',
  };
}
