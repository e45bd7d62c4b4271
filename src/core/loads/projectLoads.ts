// The heat balance of every room of a project, and what its equipment must carry in all.
import { memoByRef } from '../memo.ts';
import type { AnyChamber, ChamberInput } from '../records.ts';
import type { Remark } from '../remark.ts';
import { isCooled } from '../room/purpose.ts';
import { sumOf } from '../text/numbers.ts';
import { type CalcResult, calculate } from './calculate.ts';
import { checkBalance } from './checks.ts';

export interface ProjectLoads {
  rows: { id: string; name: string; tRoom: number; result: CalcResult }[];
  /** Q0 of all cooled rooms, kW. */
  totalQ0: number;
}

/**
 * The balances of all rooms: worked out once for each list of rooms, and of a new list only for the rooms that changed.
 */
export const projectLoads = memoByRef((chambers: readonly AnyChamber[]): ProjectLoads => {
  const rows = chambers.map(({ id, name, input }) => ({
    id,
    name,
    tRoom: input.room.tRoom,
    result: balanceOf(input),
  }));
  const cooled = rows.filter((_, i) => isCooled(chambers[i]!.input));
  return { rows, totalQ0: sumOf(cooled.map(({ result }) => result.q0)) };
});

const balanceOf = memoByRef(calculate);

/** What there is to say of the balance of a room, for whoever shows it. */
export const balanceRemarks = memoByRef((input: ChamberInput): readonly Remark[] =>
  checkBalance(input, balanceOf(input)),
);

/** The balance of the room by the other of the two methods. */
export const otherMethodBalance = memoByRef(
  (input: ChamberInput): CalcResult =>
    calculate({ ...input, method: input.method === 'tbal' ? 'modern' : 'tbal' }),
);
