// A new room placed by the arrows instead of the pointer.
import type { PlanRect } from '../../../core/plan/rects.ts';
import { type ProjectPlan, placementPreview } from '../../../core/project/planSpace.ts';
import type { PlanPoint } from '../../../core/records.ts';
import { clamp } from '../../../core/text/numbers.ts';
import { type Projection, toPicture, toPlan } from './projection.ts';
import type { RoomSize } from './roomKinds.ts';

export function middleOf({ x, y, length, width }: PlanRect): PlanPoint {
  return { x: x + length / 2, y: y + width / 2 };
}

/**
 * The point at which a room of this size stands beside `from`, in the direction of the arrow; where that place is
 * taken, the next free one, as far as the picture reaches.
 */
export function pointBeside(
  plan: ProjectPlan,
  from: PlanRect,
  [dx, dy]: readonly [dx: number, dy: number],
  size: RoomSize,
  projection: Projection,
): PlanPoint {
  const start = middleOf(from);
  const stride = dx ? (from.length + size.length) / 2 : (from.width + size.width) / 2;
  for (let n = 1; ; n++) {
    const wanted = { x: start.x + n * stride * dx, y: start.y + n * stride * dy };
    const p = inSight(wanted, projection);
    const { r, ok } = placementPreview(plan, p, size, projection.s);
    const placed = middleOf(r);
    const isFurther = (placed.x - start.x) * dx + (placed.y - start.y) * dy > 0.05;
    if ((ok && isFurther) || Math.hypot(p.x - wanted.x, p.y - wanted.y) > 1e-6) return p;
  }
}

function inSight(p: PlanPoint, projection: Projection): PlanPoint {
  const { x, y } = toPicture(projection, p);
  return toPlan(projection, { x: clamp(x, 0, projection.w), y: clamp(y, 0, projection.h) });
}
