// How the rectangles of rooms stand to the existing building.
import type { SiteBuilding, WallId } from '../records.ts';
import { isAlongX } from '../room/surfaces.ts';
import { type PlanRect, rightOf, TINY, topOf } from './rects.ts';

/** A room this close to the building's wall stands at it, m. */
export const BUILDING_TOL = 0.3;

/** Start and end along a wall, in plan coordinates. */
export type Span = [from: number, to: number];

export function withinBuilding(room: PlanRect, { length, width }: SiteBuilding): boolean {
  return (
    room.x > -BUILDING_TOL &&
    room.y > -BUILDING_TOL &&
    rightOf(room) < length + BUILDING_TOL &&
    topOf(room) < width + BUILDING_TOL
  );
}

/** Whether a wall of a room inside stands at the building's wall. */
export function onBuildingWall(room: PlanRect, wall: WallId, { length, width }: SiteBuilding): boolean {
  const gaps = {
    wallA: room.x,
    wallB: room.y,
    wallC: rightOf(room) - length,
    wallD: topOf(room) - width,
  };
  return Math.abs(gaps[wall]) <= BUILDING_TOL + TINY;
}

/** The wall's extent on the plan. */
export function spanAlong(room: PlanRect, wall: WallId): Span {
  return isAlongX(wall) ? [room.x, rightOf(room)] : [room.y, topOf(room)];
}

/** Distance from a wall of a room outside to the face of the hall that it looks at; nothing when it looks elsewhere. */
export function gapToBuildingWall(
  room: PlanRect,
  wall: WallId,
  { length, width }: SiteBuilding,
): number | undefined {
  const gaps = {
    wallA: room.x - length,
    wallB: room.y - width,
    wallC: -rightOf(room),
    wallD: -topOf(room),
  };
  return gaps[wall] >= -0.001 - TINY ? gaps[wall] : undefined;
}
