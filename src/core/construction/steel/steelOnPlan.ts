// The steel of canopy and frames that equipment keeps clear of.
import { memoByRef } from '../../memo.ts';
import { placeChambers } from '../../plan/places.ts';
import { type PlanRect, pointInRooms } from '../../plan/rects.ts';
import type { AnyChamber, BuildSettings, PlanPoint, Steel, WorkingChamber } from '../../records.ts';
import { canopyChambers, frameChambers } from '../buildItems.ts';
import { usableBuild } from '../buildSettings.ts';
import { trussLayout } from '../canopy/trussLayout.ts';
import { designFrame } from '../frames/frame.ts';
import { frameGeometry } from '../frames/frameGeometry.ts';

/** A cross that is higher than this passes over a condensing unit, m. */
const OVER_UNIT_M = 1.3;
/** A column this near the edge of a room stands at its wall, m. */
const AT_WALL_M = 0.35;

export const steelOnPlan = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings | undefined): Steel => {
    const canopy = canopySteel(chambers, build);
    const places = placeChambers(chambers, chambers[0]?.id ?? '');
    const frames = frameChambers(chambers).map((chamber) => ({
      corner: places.find(({ id }) => id === chamber.id)!,
      ...frameGeometry(designFrame(chamber, build), chamber),
    }));
    const ofFrames = frames.flatMap(({ corner, columns }) =>
      columns.map(({ x, y }) => ({ x: corner.x + x, y: corner.y + y })),
    );
    const columns = [...canopy.columns, ...(build?.enabled ? ofFrames : [])];
    return {
      beside: [...canopy.columns, ...canopy.crosses],
      // Whoever builds a wide roof needs its trusses, also where no frame is sold.
      over: Object.fromEntries(
        frames
          .filter(({ trusses }) => trusses.length > 0)
          .map(({ corner, trusses }) => [corner.id, trusses.map(({ from, to, z }) => ({ from, to, z }))]),
      ),
      inRooms: columns
        .filter((column) => pointInRooms(column, places, AT_WALL_M))
        .map(({ x, y }): PlanPoint => ({ x, y })),
    };
  },
);

/**
 * The axes of the canopy's columns, and the low ends of the crosses between them, as points and lines of the plan.
 * Nothing where no canopy is sold.
 */
function canopySteel(
  chambers: readonly AnyChamber[],
  build: BuildSettings | undefined,
): { columns: PlanRect[]; crosses: PlanRect[] } {
  if (!build?.enabled || canopyChambers(chambers).length === 0) return { columns: [], crosses: [] };
  const { out, alongX, rowAt, trussAt, crossed } = trussLayout(chambers, build);
  const lowShare = OVER_UNIT_M / (Math.max(...out.map(({ h }) => h)) + usableBuild(build).clearanceM);
  const line = (row: number, from: number, length: number): PlanRect =>
    alongX ? { x: from, y: row, length, width: 0 } : { x: row, y: from, length: 0, width: length };
  const crossIn = (row: number, bay: number) => {
    const [from, to] = [trussAt[bay]!, trussAt[bay + 1]!];
    const low = (to - from) * lowShare;
    return [line(row, from, low), line(row, to - low, low)];
  };
  return {
    columns: rowAt.flatMap((row) => trussAt.map((at) => line(row, at, 0))),
    crosses: [...crossIn(rowAt[0]!, crossed[0]), ...crossIn(rowAt.at(-1)!, crossed[1])],
  };
}
