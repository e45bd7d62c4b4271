// What lies under the pointer on the plan.
import { buildingWallM } from '../../../core/plan/building.ts';
import { type PlanRect, pointInRoom, type RectSide, rightOf, topOf } from '../../../core/plan/rects.ts';
import type { ProjectPlan } from '../../../core/project/planSpace.ts';
import type { PlanPoint, SiteBuilding, WallId } from '../../../core/records.ts';

/** A room, some of its sides, or sides of the building. */
export type PlanHit =
  | { kind: 'room'; id: string }
  | { kind: 'edge'; id: string; sides: RectSide[] }
  | { kind: 'bedge'; sides: RectSide[] };

/** The walls of a room by the sides of its rectangle. */
export const WALL_OF_SIDE: Readonly<Record<RectSide, WallId>> = {
  left: 'wallA',
  bottom: 'wallB',
  right: 'wallC',
  top: 'wallD',
};

/** An edge is hit this close to it. */
const HIT_PX = 7;
/** Smaller rooms are only hit as a whole: their edges would leave nothing between them. */
const SMALLEST_WITH_EDGES_PX = 3.2 * HIT_PX;

/** What lies under a point of the plan. `s` is the scale, px per metre. */
export function hitTest(
  { rooms, building }: ProjectPlan,
  p: PlanPoint,
  s: number,
  selected: string | undefined,
): PlanHit | undefined {
  const h = HIT_PX / s;
  const isLarge = (r: PlanRect) => Math.min(r.length, r.width) * s >= SMALLEST_WITH_EDGES_PX;

  // From the top: the selected room, then those inside others.
  const inHand = rooms.filter(({ id }) => id === selected);
  const order = [...rooms.filter(({ host }) => !host), ...rooms.filter(({ host }) => host), ...inHand];
  const room = order.findLast((one) => pointInRoom(p, one));
  if (room) {
    const sides = isLarge(room) ? edgeSides(room, p, h) : [];
    return sides.length > 0 ? { kind: 'edge', id: room.id, sides } : { kind: 'room', id: room.id };
  }

  const buildingSides = building ? wallSides(building, p, h) : [];
  if (buildingSides.length > 0) return { kind: 'bedge', sides: buildingSides };

  for (const one of [...inHand, ...rooms]) {
    const sides = one.id === selected || isLarge(one) ? edgeSides(one, p, h) : [];
    if (sides.length > 0) return { kind: 'edge', id: one.id, sides };
  }
  return undefined;
}

function edgeSides(r: PlanRect, p: PlanPoint, h: number): RectSide[] {
  if (p.x < r.x - h || p.x > rightOf(r) + h || p.y < r.y - h || p.y > topOf(r) + h) return [];
  return sidesNear([p.x - r.x, p.x - rightOf(r), p.y - r.y, p.y - topOf(r)], h);
}

function wallSides(building: SiteBuilding, p: PlanPoint, h: number): RectSide[] {
  const { length, width } = building;
  const t = buildingWallM(building);
  const reach = t / 2 + h;
  const acrossY = p.y >= -t - h && p.y <= width + t + h;
  const acrossX = p.x >= -t - h && p.x <= length + t + h;
  const far = Number.POSITIVE_INFINITY;
  const fromX = acrossY ? [p.x + t / 2, p.x - length - t / 2] : [far, far];
  const fromY = acrossX ? [p.y + t / 2, p.y - width - t / 2] : [far, far];
  return sidesNear([...fromX, ...fromY], reach);
}

/**
 * The sides within reach: of two opposite ones the left or lower one wins. The distances run left, right, bottom,
 * top.
 */
function sidesNear([left, right, bottom, top]: readonly number[], reach: number): RectSide[] {
  const isNear = (distance: number | undefined) => Math.abs(distance!) <= reach;
  const sides: RectSide[] = [];
  if (isNear(left)) sides.push('left');
  else if (isNear(right)) sides.push('right');
  if (isNear(bottom)) sides.push('bottom');
  else if (isNear(top)) sides.push('top');
  return sides;
}
