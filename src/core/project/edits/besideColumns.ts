// The place of a door beside the columns of its building. No frame is designed for it: the grid says where columns stand.
import { DEFAULT_BUILD, usableBuild } from '../../construction/buildSettings.ts';
import { columnRows, frameGrid } from '../../construction/frames/frameGrid.ts';
import { DOOR_WAY, doorwayOf } from '../../placement/doorway.ts';
import { alongRun, keepDoorOnWall, type WallRun } from '../../placement/wallRuns.ts';
import { isFreeRect, type PlanRect, rightOf, topOf, widened } from '../../plan/rects.ts';
import type { BuildSettings, Chamber, Door, PlanPoint } from '../../records.ts';
import { hasPanelRoof, roofGeom } from '../../room/roof.ts';
import { roundTo, roundUp } from '../../text/numbers.ts';

/**
 * The columns in the gables of a room with a roof of its own, with what a door needs free beside them. Those in its other
 * walls make way for doors.
 */
export function gableColumns(
  chamber: Chamber,
  corner: PlanPoint,
  build: BuildSettings = DEFAULT_BUILD,
): PlanRect[] {
  const { input } = chamber;
  if (!hasPanelRoof(input) || input.existingRoom) return [];
  const roof = roofGeom(input.room, input.roof);
  const grid = frameGrid(chamber, roof, usableBuild(build));
  const rows = columnRows(chamber, roof, grid, 0).filter(({ wall }) => !wall);
  const gables = grid.frames.filter(({ wall, kept }) => wall && kept);
  return gables.flatMap(({ at: f }) =>
    rows.map(({ at: s }) => {
      const [x, y] = grid.axis === 'y' ? [f, s] : [s, f];
      const column = { x: corner.x + x, y: corner.y + y, length: 0, width: 0 };
      return widened(column, DOOR_WAY.column.side);
    }),
  );
}

/** The position nearest to that of the door where no column stands before it; nothing where there is none. */
export function besideColumns(door: Door, run: WallRun, columns: readonly PlanRect[]): number | undefined {
  const { position: wanted = 0.5, width } = door;
  const isFree = (position: number) =>
    isFreeRect(doorwayOf({ ...door, position }, run, DOOR_WAY.oldColumn), columns);
  if (isFree(wanted)) return wanted;
  const beside = columns.flatMap((column) => {
    const ends = [alongRun(run, column), alongRun(run, { x: rightOf(column), y: topOf(column) })];
    const before = (Math.min(...ends) - width / 2) / run.len;
    const after = (Math.max(...ends) + width / 2) / run.len;
    return [0 - roundUp(0 - before, 0.01), roundUp(after, 0.01)];
  });
  const distance = (position: number) => roundTo(Math.abs(position - wanted), 0.01);
  return beside
    .filter((position) => position === keepDoorOnWall(position, width, run.len) && isFree(position))
    .sort((a, b) => distance(a) - distance(b))[0];
}
