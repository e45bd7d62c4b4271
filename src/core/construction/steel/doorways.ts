// The ways through doors, in which no column should stand.
import { memoByRef } from '../../memo.ts';
import { DOOR_WAY, doorwayOf } from '../../placement/doorway.ts';
import { wallSeg } from '../../placement/wallRuns.ts';
import { placeChambers } from '../../plan/places.ts';
import type { PlanRect } from '../../plan/rects.ts';
import { doorsInWalls } from '../../plan/wallOwnership.ts';
import type { AnyChamber, ChamberInput, WallId } from '../../records.ts';
import { doorAlong } from '../../room/doorSides.ts';
import { doorsOf } from '../../room/doorTypes.ts';
import type { Stretch } from './bays.ts';

/** The way through a door, along a row of columns. */
export interface RowDoorway extends Stretch {
  /** The room whose door it is. */
  name: string;
}

/** The ways through all doors, from the first room's corner. */
export const doorwaysOf = memoByRef((chambers: readonly AnyChamber[]): (PlanRect & { name: string })[] => {
  const placeOf = new Map(placeChambers(chambers, chambers[0]?.id ?? '').map((rect) => [rect.id, rect]));
  return chambers.flatMap((room) => {
    const rect = placeOf.get(room.id);
    if (!rect) return [];
    return doorsInWalls(chambers, room).map((door) => {
      const run = wallSeg(rect, door.wall ?? 'wallA');
      return { ...doorwayOf(door, run, DOOR_WAY.column), name: room.name };
    });
  });
});

/**
 * The doorways that a row of the canopy's columns crosses. `rowAt`: its place on the plan; `start`: that of the first
 * truss.
 */
export function doorwaysOnRow(
  chambers: readonly AnyChamber[],
  alongX: boolean,
  rowAt: number,
  start: number,
): RowDoorway[] {
  return doorwaysOf(chambers).flatMap(({ x, y, length, width, name }) => {
    const [along, long, across, deep] = alongX ? [x, length, y, width] : [y, width, x, length];
    if (rowAt <= across || rowAt >= across + deep) return [];
    return [{ from: along - start, to: along + long - start, name }];
  });
}

/** The doorways in these walls of a room, along them from their ends nearer its corner. */
export function doorwaysInWalls(input: ChamberInput, walls: readonly WallId[]): Stretch[] {
  const ofBoxes = (input.innerRooms ?? []).flatMap(({ outerDoors }) => outerDoors);
  return [...doorsOf(input), ...(input.sharedDoors ?? []), ...ofBoxes]
    .filter(({ wall = 'wallA' }) => walls.includes(wall))
    .map((door) => {
      const [middle, half] = [doorAlong(input, door), door.width / 2 + DOOR_WAY.column.side];
      return { from: middle - half, to: middle + half };
    });
}
