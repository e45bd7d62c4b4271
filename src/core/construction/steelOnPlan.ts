// Where the steel of canopy and frames stands on the plan of the project.
import { memoByRef } from '../memo.ts';
import { axisLabel } from '../plan/building.ts';
import { placeChambers } from '../plan/places.ts';
import { type PlanRect, pointInRooms } from '../plan/rects.ts';
import type { BuildSettings, PlanPoint, Steel, WorkingChamber } from '../records.ts';
import { canopyChambers, frameChambers } from './buildItems.ts';
import { usableBuild } from './buildSettings.ts';
import { type CanopyLayout, trussLayout } from './canopy/trussLayout.ts';
import { designFrame } from './frames/frame.ts';
import { type FrameGeometry, frameGeometry } from './frames/frameGeometry.ts';
import { footingOfRow } from './ground/footings.ts';

export interface SteelColumn extends PlanPoint {
  /** The axes that cross there: "2/А". */
  axis: string;
  /** Mark of its footing. */
  mark: 'Ф1' | 'Ф2' | 'ФК1' | 'ФК2';
}

export function canopyColumns({ alongX, rowAt, trussAt }: CanopyLayout): SteelColumn[] {
  return rowAt.flatMap((row, i) =>
    trussAt.map((truss, k) => ({
      ...(alongX ? { x: truss, y: row } : { x: row, y: truss }),
      axis: `${k + 1}/${axisLabel(i)}`,
      mark: footingOfRow(['Ф1', 'Ф2'], i, rowAt.length),
    })),
  );
}

/** The columns of a frame. `corner`: that of its room. */
export function frameColumns(
  { columns, frameNames, rowNames }: FrameGeometry,
  corner: PlanPoint,
): SteelColumn[] {
  return columns.map(({ x, y, frame, row, mark }) => ({
    x: corner.x + x,
    y: corner.y + y,
    axis: `${frameNames[frame]}/${rowNames[row]}`,
    mark,
  }));
}

/** A cross that is higher than this passes over a condensing unit, m. */
const OVER_UNIT_M = 1.3;
/** A column this near the edge of a room stands at its wall, m. */
export const AT_WALL_M = 0.35;

/** What equipment keeps clear of. Columns and crosses only where they are sold. */
export const steelOnPlan = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings | undefined): Steel => {
    const covered = build?.enabled ? canopyChambers(chambers) : [];
    const layout = build && covered.length > 0 ? trussLayout(chambers, build) : undefined;
    const ofCanopy = layout ? canopyColumns(layout) : [];
    const places = placeChambers(chambers, chambers[0]?.id ?? '');
    const frames = frameChambers(chambers).map((chamber) => ({
      corner: places.find(({ id }) => id === chamber.id)!,
      geometry: frameGeometry(designFrame(chamber, build), chamber),
    }));
    const ofFrames = build?.enabled
      ? frames.flatMap(({ corner, geometry }) => frameColumns(geometry, corner))
      : [];
    return {
      beside: [
        ...ofCanopy.map(({ x, y }) => ({ x, y, length: 0, width: 0 })),
        ...(layout ? crossesOf(layout, usableBuild(build!)) : []),
      ],
      // Whoever builds a wide roof needs its trusses, also where no frame is sold.
      over: Object.fromEntries(
        frames
          .filter(({ geometry }) => geometry.trusses.length > 0)
          .map(({ corner, geometry }) => [
            corner.id,
            geometry.trusses.map(({ from, to, z }) => ({ from, to, z })),
          ]),
      ),
      inRooms: [...ofCanopy, ...ofFrames]
        .filter((column) => pointInRooms(column, places, AT_WALL_M))
        .map(({ x, y }) => ({ x, y })),
      covered: covered.map((room) => places.find(({ id }) => id === room.id)!),
    };
  },
);

/** The low ends of the crosses between the canopy's columns, as lines of the plan. */
function crossesOf(
  { out, alongX, rowAt, trussAt, crossed }: CanopyLayout,
  { clearanceM }: BuildSettings,
): PlanRect[] {
  const lowShare = OVER_UNIT_M / (Math.max(...out.map(({ h }) => h)) + clearanceM);
  return [rowAt[0]!, rowAt.at(-1)!].flatMap((row, i) => {
    const [from, to] = [trussAt[crossed[i]!]!, trussAt[crossed[i]! + 1]!];
    const low = (to - from) * lowShare;
    return [from, to - low].map((at) =>
      alongX ? { x: at, y: row, length: low, width: 0 } : { x: row, y: at, length: 0, width: low },
    );
  });
}
