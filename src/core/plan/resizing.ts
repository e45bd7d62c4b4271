// How far the sides of a room and of the building's outline can be moved.
import { sumOf } from '../text/numbers.ts';
import {
  type ClampedRect,
  clampMoveX,
  overlapY,
  type PlanRect,
  type RectSide,
  rightOf,
  TINY,
  TOUCH,
  turned,
  widened,
} from './rects.ts';

/** Gives a room a typed size: it grows to the right or upwards, else the other way, else as far as both let it. */
export function resizeRoomTo(
  r: PlanRect,
  axis: 'x' | 'y',
  size: number,
  obstacles: readonly PlanRect[],
  min = 0.5,
): ClampedRect {
  if (axis === 'y') {
    const { r: resized, clamped } = resizeRoomTo(turned(r), 'x', size, obstacles.map(turned), min);
    return { r: turned(resized), clamped };
  }
  const target = Math.max(min, size);
  const growth = target - r.length;
  if (growth <= 0) return { r: { ...r, length: target }, clamped: false };
  const right = clampMoveX(r, growth, obstacles);
  if (right >= growth - TINY) return { r: { ...r, length: target }, clamped: false };
  const left = 0 - clampMoveX(r, -growth, obstacles);
  if (left >= growth - TINY) return { r: { ...r, x: r.x - growth, length: target }, clamped: false };
  const shift = Math.min(left, growth - right);
  return { r: { ...r, x: r.x - shift, length: r.length + right + shift }, clamped: true };
}

/** Wanted positions of edges. */
export type EdgeTargets = Partial<Record<RectSide, number>>;

/** The rectangle with its edges where the pointer wants them, as far as size and neighbours allow. */
export function dragEdges<R extends PlanRect>(
  r: R,
  targets: EdgeTargets,
  obstacles: readonly PlanRect[],
  min = 1,
): R {
  const across = obstacles.map(turned);
  const dragX = (from: R) => dragEnds(from, targets.left, targets.right, obstacles, min);
  const dragY = (from: R) => turned(dragEnds(turned(from), targets.bottom, targets.top, across, min));
  const miss = ({ x, y, length, width }: PlanRect) => {
    const edges = { left: x, right: x + length, bottom: y, top: y + width };
    return sumOf(SIDES.map((side) => Math.abs(edges[side] - (targets[side] ?? edges[side]))));
  };
  const xFirst = dragY(dragX(r));
  const yFirst = dragX(dragY(r));
  return miss(xFirst) <= miss(yFirst) + TINY ? xFirst : yFirst;
}

const SIDES = ['left', 'right', 'bottom', 'top'] as const;

/** Moves the right end first, then the left one; growing stops at the nearest neighbour. */
function dragEnds<R extends PlanRect>(
  r: R,
  left: number | undefined,
  right: number | undefined,
  obstacles: readonly PlanRect[],
  min: number,
): R {
  let result = r;
  if (right !== undefined) {
    const growth = Math.max(right, r.x + min) - rightOf(r);
    result = { ...r, length: r.length + (growth > 0 ? clampMoveX(r, growth, obstacles) : growth) };
  }
  if (left !== undefined) {
    const shift = Math.min(left, rightOf(result) - min) - result.x;
    const allowed = shift < 0 ? clampMoveX(result, shift, obstacles) : shift;
    result = { ...result, x: result.x + allowed, length: result.length - allowed };
  }
  return result;
}

/** The inner size of a building whose inner corner stands at the plan's origin, and the thickness of its walls. */
export interface BuildingOutline {
  length: number;
  width: number;
  t: number;
}

/** The coordinates between which the inner face of a side can move; rooms across the wall's line limit nothing. */
export function buildingEdgeLimits(
  outline: BuildingOutline,
  side: RectSide,
  rooms: readonly PlanRect[],
  min = 3,
): [lower: number, upper: number] {
  const { length, width, t } = outline;
  if (side === 'top' || side === 'bottom') {
    const across = { length: width, width: length, t };
    return buildingEdgeLimits(across, side === 'top' ? 'right' : 'left', rooms.map(turned), min);
  }
  const outer = widened({ x: 0, y: 0, length, width }, t);
  const beside = rooms.filter((room) => overlapY(room, outer));
  if (side === 'right') {
    const inner = beside.map(rightOf).filter((right) => right <= length + TOUCH);
    const outside = beside.filter((room) => room.x >= length + t - TOUCH).map((room) => room.x - t);
    return [Math.max(min, ...inner), Math.min(...outside)];
  }
  const inner = beside.filter((room) => room.x >= -TOUCH).map((room) => room.x);
  const outside = beside.map(rightOf).filter((right) => right <= -t + TOUCH);
  return [Math.max(...outside.map((right) => right + t)), Math.min(length - min, ...inner)];
}
