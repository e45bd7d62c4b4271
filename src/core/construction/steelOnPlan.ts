// The steel of canopy and frames that equipment keeps clear of.
import { memoByRef } from '../memo.ts';
import type { Steel } from '../placement/warehouse.ts';
import type { PlanRect } from '../plan/rects.ts';
import type { AnyChamber, BuildSettings, WorkingChamber } from '../records.ts';
import { canopyChambers, frameChambers } from './buildItems.ts';
import { usableBuild } from './buildSettings.ts';
import { designFrame } from './frame.ts';
import { frameGeometry } from './frameGeometry.ts';
import { trussLayout } from './trussLayout.ts';

/** A cross that is higher than this passes over a condensing unit, m. */
const OVER_UNIT_M = 1.3;

export const steelOnPlan = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings | undefined): Steel => ({
    beside: canopySteel(chambers, build),
    over: frameTrusses(chambers, build),
  }),
);

/**
 * The axes of the canopy's columns, and the low ends of the crosses between them, as points and lines of the plan.
 * Nothing where no canopy is sold.
 */
function canopySteel(chambers: readonly AnyChamber[], build: BuildSettings | undefined): PlanRect[] {
  if (!build?.enabled || canopyChambers(chambers).length === 0) return [];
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
}

/** The trusses over rooms with wide roofs of their own: whoever builds such a roof needs them. */
function frameTrusses(chambers: readonly WorkingChamber[], build: BuildSettings | undefined): Steel['over'] {
  return Object.fromEntries(
    frameChambers(chambers).flatMap((chamber) => {
      const { trusses } = frameGeometry(designFrame(chamber, build), chamber);
      return trusses.length > 0 ? [[chamber.id, trusses.map(({ from, to, z }) => ({ from, to, z }))]] : [];
    }),
  );
}
