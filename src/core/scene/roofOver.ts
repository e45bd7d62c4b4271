// What stands on a roof stands on that of the room under it.
import type { ChamberRect } from '../plan/places.ts';
import { pointInRoom } from '../plan/rects.ts';
import type { AnyChamber, PlanPoint } from '../records.ts';
import { roofGeom } from '../room/roof.ts';

/** Edges of rooms belong to them, m. */
const AT_EDGE = 0.01;

export interface RoofOver<C> {
  chamber: C;
  /** Height under the roof at that point, m. */
  height: number;
}

/** The highest of the rooms at a point of the plan: a hall is above the rooms that stand in it. */
export function roofOver<C extends AnyChamber>(
  chambers: readonly C[],
  places: readonly ChamberRect[],
  point: PlanPoint,
): RoofOver<C> | undefined {
  let found: RoofOver<C> | undefined;
  for (const rect of places) {
    if (!pointInRoom(point, rect, -AT_EDGE)) continue;
    const chamber = chambers.find(({ id }) => id === rect.id)!;
    const { room, roof } = chamber.input;
    const height = roofGeom(room, roof).h(point.x - rect.x, point.y - rect.y);
    if (!found || height > found.height) found = { chamber, height };
  }
  return found;
}
