// What the pointer looks like on the plan: what a press there would do, or what it is doing.
import type { RectSide } from '../../../core/plan/rects.ts';
import type { RoomKind } from '../../../core/plan/roomOperations.ts';
import type { PlanGesture } from './gestures.ts';
import type { PlanHit } from './hitTest.ts';

/**
 * The order is the rule: what is going on comes before what lies under the pointer, since a fast
 * drag can leave its room or edge behind.
 */
export function planCursor(
  isPanning: boolean,
  gesture: PlanGesture | undefined,
  adding: RoomKind | undefined,
  hover: PlanHit | undefined,
): string {
  if (isPanning) return 'grabbing';
  if (adding) return 'crosshair';
  if (gesture?.kind === 'move') return 'move';
  if (gesture && 'sides' in gesture) return resizeCursor(gesture.sides);
  if (!hover) return 'grab';
  return hover.kind === 'room' ? 'move' : resizeCursor(hover.sides);
}

function resizeCursor(sides: readonly RectSide[]): string {
  const has = (side: RectSide) => sides.includes(side);
  const isAcross = has('left') || has('right');
  if (isAcross && (has('bottom') || has('top'))) {
    // Right with top and left with bottom both give equal answers and lie on the rising diagonal;
    // right with bottom gives true and false, the falling one.
    return has('right') === has('top') ? 'nesw-resize' : 'nwse-resize';
  }
  return isAcross ? 'ew-resize' : 'ns-resize';
}
