// Where the canopy's steel stands in the way of what is put beside the rooms.
import { memoByRef } from '../memo.ts';
import type { PlanRect } from '../plan/rects.ts';
import type { AnyChamber, BuildSettings } from '../records.ts';
import { canopyChambers } from './buildItems.ts';
import { usableBuild } from './buildSettings.ts';
import { trussLayout } from './trussLayout.ts';

/** A cross that is higher than this passes over a condensing unit, m. */
const OVER_UNIT_M = 1.3;

/**
 * The axes of the columns, and the low ends of the crosses between them, as points and lines of the plan. Nothing where
 * no canopy is sold.
 */
export const canopySteel = memoByRef(
  (chambers: readonly AnyChamber[], build: BuildSettings | undefined): PlanRect[] | undefined => {
    if (!build?.enabled || canopyChambers(chambers).length === 0) return undefined;
    const { out, alongX, rowAt, trussAt, crossed } = trussLayout(chambers, build);
    const lowShare = OVER_UNIT_M / (Math.max(...out.map(({ h }) => h)) + usableBuild(build).clearanceM);
    const line = (row: number, from: number, length: number): PlanRect =>
      alongX ? { x: from, y: row, length, width: 0 } : { x: row, y: from, length: 0, width: length };
    const crossIn = (row: number, bay: number) => {
      const [from, to] = [trussAt[bay]!, trussAt[bay + 1]!];
      const low = (to - from) * lowShare;
      return [line(row, from, low), line(row, to - low, low)];
    };
    return [
      ...rowAt.flatMap((row) => trussAt.map((at) => line(row, at, 0))),
      ...crossIn(rowAt[0]!, crossed[0]),
      ...crossIn(rowAt.at(-1)!, crossed[1]),
    ];
  },
);
