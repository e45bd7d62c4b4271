// How a rectangle on the plan falls into line with its neighbours, the building and its axes.
import {
  isFreeRect,
  type NeighbourGap,
  neighbourGaps,
  overlapX,
  overlapY,
  type PlanRect,
  type RectSide,
  rightOf,
  roundRect,
  TINY,
  TOUCH,
  topOf,
} from './rects.ts';

/** Widens the rectangle over gaps to both neighbours that are together too narrow for anything else. */
export function stretchIntoGaps(r: PlanRect, obstacles: readonly PlanRect[], limit: number): PlanRect {
  const gapsOf = (at: PlanRect, low: RectSide, high: RectSide) => {
    const gaps = neighbourGaps(at, obstacles);
    const sum = gaps[low] && gaps[high] ? gaps[low].d + gaps[high].d : 0;
    return sum > TOUCH && sum < limit - TINY ? { low: gaps[low]!.d, sum } : undefined;
  };
  const freeOr = (wider: PlanRect, at: PlanRect) => (isFreeRect(wider, obstacles) ? wider : at);
  const x = gapsOf(r, 'left', 'right');
  const longer = x ? freeOr(roundRect({ ...r, x: r.x - x.low, length: r.length + x.sum }), r) : r;
  const y = gapsOf(longer, 'bottom', 'top');
  return y
    ? freeOr(roundRect({ ...longer, y: longer.y - y.low, width: longer.width + y.sum }), longer)
    : longer;
}

/** Moves the rectangle up to a neighbour that it nearly touches, along either axis. */
export function closeSmallGaps(r: PlanRect, obstacles: readonly PlanRect[], limit: number): PlanRect {
  const gaps = neighbourGaps(r, obstacles);
  const small = (gap?: NeighbourGap) => (gap && gap.d > TOUCH && gap.d <= limit + TINY ? gap.d : Infinity);
  const shift = (low?: NeighbourGap, high?: NeighbourGap) => {
    const [back, forth] = [small(low), small(high)];
    if (back === Infinity && forth === Infinity) return 0;
    return back <= forth ? -back : forth;
  };
  const across = { ...r, x: r.x + shift(gaps.left, gaps.right) };
  const closed = isFreeRect(across, obstacles) ? across : r;
  const up = { ...closed, y: closed.y + shift(gaps.bottom, gaps.top) };
  return isFreeRect(up, obstacles) ? up : closed;
}

/** Slides the rectangle along a neighbour that it touches until an edge of both lies on one line. */
export function snapToNeighbour(r: PlanRect, obstacles: readonly PlanRect[], limit: number): PlanRect {
  const gaps = neighbourGaps(r, obstacles);
  const touches = (gap?: NeighbourGap) => gap !== undefined && gap.d <= TOUCH;
  const touchesX = touches(gaps.left) || touches(gaps.right);
  const touchesY = touches(gaps.bottom) || touches(gaps.top);
  const meets = (a: number, b: number) => Math.abs(a - b) <= TOUCH;
  let best = r;
  let bestShift = Infinity;
  const offer = (dx: number, dy: number) => {
    const shift = Math.abs(dx + dy);
    const moved = { ...r, x: r.x + dx, y: r.y + dy };
    if (shift <= TOUCH || shift > limit + TINY || shift >= bestShift || !isFreeRect(moved, obstacles)) return;
    [best, bestShift] = [moved, shift];
  };
  for (const o of obstacles) {
    if (!touchesY && overlapY(r, o) && (meets(rightOf(o), r.x) || meets(o.x, rightOf(r)))) {
      offer(0, o.y - r.y);
      offer(0, topOf(o) - topOf(r));
    }
    if (!touchesX && overlapX(r, o) && (meets(topOf(o), r.y) || meets(o.y, topOf(r)))) {
      offer(o.x - r.x, 0);
      offer(rightOf(o) - rightOf(r), 0);
    }
  }
  return best;
}

export interface SnapLine {
  /** x of an upright line, y of a level one. */
  at: number;
  /** Extent along the other axis. */
  from: number;
  to: number;
  /** An edge of a room, a face of the building's walls, a column axis. */
  kind: 'wall' | 'building' | 'axis';
}

export interface SnapLines {
  xs: SnapLine[];
  ys: SnapLine[];
}

/** The lines on which the edges of the rectangles lie. */
export function snapLinesOf(rects: readonly PlanRect[], kind: SnapLine['kind'] = 'wall'): SnapLines {
  return {
    xs: rects.flatMap((r) => [r.x, rightOf(r)].map((at) => ({ at, from: r.y, to: topOf(r), kind }))),
    ys: rects.flatMap((r) => [r.y, topOf(r)].map((at) => ({ at, from: r.x, to: rightOf(r), kind }))),
  };
}

/** The shift that brings one of the coordinates onto the nearest line in reach; axes reach half as far. */
export function nearestSnapLine(
  coordinates: readonly number[],
  lines: readonly SnapLine[],
  distance: number,
): { d: number; line?: SnapLine } {
  let best: { d: number; line?: SnapLine } = { d: 0 };
  let bestDistance = Infinity;
  for (const line of lines) {
    const reach = line.kind === 'axis' ? distance / 2 : distance;
    for (const coordinate of coordinates) {
      const d = line.at - coordinate;
      if (Math.abs(d) > reach + TINY || Math.abs(d) >= bestDistance - TINY) continue;
      [best, bestDistance] = [{ d, line }, Math.abs(d)];
    }
  }
  return best;
}
