// Rectangles of the plan: what touches, what collides, and how far one may move. They know nothing of rooms.
//
// x grows to the right and y upwards; (x, y) is the corner at the low end of both. A rectangle may carry
// more fields, an id or a title; they are passed through unless a comment says otherwise.
import type { PlanPoint } from '../records.ts';
import { roundTo } from '../text/numbers.ts';

export interface PlanRect {
  x: number;
  y: number;
  /** Length along x. */
  length: number;
  /** Width along y. */
  width: number;
}

/** Takes up the error of binary numbers where two distances are compared. */
export const TINY = 1e-9;

/** Rectangles that overlap by no more than a millimetre only touch. */
export const TOUCH = 0.001 + TINY;

export function rightOf(r: PlanRect): number {
  return r.x + r.length;
}

export function topOf(r: PlanRect): number {
  return r.y + r.width;
}

export function roundMm(value: number): number {
  return roundTo(value, 0.001);
}

export function roundCm(value: number): number {
  return roundTo(value, 0.01);
}

/** The rectangle to the millimetre, without any further fields. */
export function roundRect(r: PlanRect): PlanRect {
  return { x: roundMm(r.x), y: roundMm(r.y), length: roundMm(r.length), width: roundMm(r.width) };
}

/** The rectangle with this much more on every side. */
export function widened({ x, y, length, width }: PlanRect, by: number): PlanRect {
  return { x: x - by, y: y - by, length: length + 2 * by, width: width + 2 * by };
}

export function areaOf({ length, width }: Pick<PlanRect, 'length' | 'width'>): number {
  return length * width;
}

export function overlapX(a: PlanRect, b: PlanRect): boolean {
  return commonX(a, b) > TOUCH;
}

export function overlapY(a: PlanRect, b: PlanRect): boolean {
  return commonY(a, b) > TOUCH;
}

export function overlaps(a: PlanRect, b: PlanRect, eps = TOUCH): boolean {
  return commonX(a, b) > eps && commonY(a, b) > eps;
}

export function isFreeRect(r: PlanRect, obstacles: readonly PlanRect[]): boolean {
  return !obstacles.some((obstacle) => overlaps(r, obstacle));
}

export function rectInside(a: PlanRect, b: PlanRect): boolean {
  return (
    a.x >= b.x - TOUCH &&
    a.y >= b.y - TOUCH &&
    rightOf(a) <= rightOf(b) + TOUCH &&
    topOf(a) <= topOf(b) + TOUCH
  );
}

/**
 * Whether the point lies inside the rectangle, more than `margin` from its edges; with a negative one a point so near
 * outside counts too.
 */
export function pointInRoom({ x, y }: PlanPoint, r: PlanRect, margin = TOUCH): boolean {
  return x > r.x + margin && x < rightOf(r) - margin && y > r.y + margin && y < topOf(r) - margin;
}

/** Whether it lies inside one of them. */
export function pointInRooms(p: PlanPoint, rects: readonly PlanRect[], margin = TOUCH): boolean {
  return rects.some((r) => pointInRoom(p, r, margin));
}

/** Whether the point lies in the rectangle or on its edge. */
export function pointInRect(r: PlanRect, p: PlanPoint): boolean {
  return p.x >= r.x - TINY && p.x <= rightOf(r) + TINY && p.y >= r.y - TINY && p.y <= topOf(r) + TINY;
}

/** Metres between the corners of two rectangles. */
export function cornerDistance(a: PlanPoint, b: PlanPoint): number {
  return Math.hypot(a.x - b.x, a.y - b.y);
}

/**
 * The part of a move along x that is free. What the rectangle already overlaps does not stop it, so that it
 * can be pulled out.
 */
export function clampMoveX(r: PlanRect, dx: number, obstacles: readonly PlanRect[]): number {
  let allowed = dx;
  for (const o of obstacles) {
    if (!overlapY(r, o) || overlaps(r, o)) continue;
    if (dx > 0 && o.x >= rightOf(r) - TOUCH) allowed = Math.min(allowed, Math.max(0, o.x - rightOf(r)));
    if (dx < 0 && rightOf(o) <= r.x + TOUCH) allowed = Math.max(allowed, Math.min(0, rightOf(o) - r.x));
  }
  return allowed;
}

/** The part of a move along y that is free. */
function clampMoveY(r: PlanRect, dy: number, obstacles: readonly PlanRect[]): number {
  return clampMoveX(turned(r), dy, obstacles.map(turned));
}

/** The rectangle after a move that slides along whatever is in its way. */
export function clampMove<R extends PlanRect>(
  r: R,
  dx: number,
  dy: number,
  obstacles: readonly PlanRect[],
): R {
  const alongX = (from: R): R => ({ ...from, x: from.x + clampMoveX(from, dx, obstacles) });
  const alongY = (from: R): R => ({ ...from, y: from.y + clampMoveY(from, dy, obstacles) });
  const xFirst = alongY(alongX(r));
  const yFirst = alongX(alongY(r));
  const wanted = { x: r.x + dx, y: r.y + dy };
  return cornerDistance(xFirst, wanted) <= cornerDistance(yFirst, wanted) + TINY ? xFirst : yFirst;
}

export interface ClampedRect {
  r: PlanRect;
  /** A neighbour stopped the move or the growth. */
  clamped: boolean;
}

export function moveClamped(r: PlanRect, x: number, y: number, obstacles: readonly PlanRect[]): ClampedRect {
  const wanted = { ...r, x, y };
  if (isFreeRect(wanted, obstacles)) return { r: wanted, clamped: false };
  return { r: clampMove(r, x - r.x, y - r.y, obstacles), clamped: true };
}

export interface NeighbourGap<R extends PlanRect = PlanRect> {
  /** Distance to the obstacle, never negative. */
  d: number;
  to: R;
}
export type RectSide = 'left' | 'right' | 'bottom' | 'top';
export type NeighbourGaps<R extends PlanRect = PlanRect> = Partial<Record<RectSide, NeighbourGap<R>>>;

/** The nearest obstacle on each side that something stands opposite to. */
export function neighbourGaps<R extends PlanRect>(r: PlanRect, obstacles: readonly R[]): NeighbourGaps<R> {
  const gaps: NeighbourGaps<R> = {};
  const offer = (side: RectSide, d: number, to: R) => {
    if (d >= -TOUCH && Math.max(0, d) < (gaps[side]?.d ?? Infinity)) gaps[side] = { d: Math.max(0, d), to };
  };
  for (const o of obstacles) {
    if (overlaps(r, o)) continue;
    if (overlapY(r, o)) {
      offer('left', r.x - rightOf(o), o);
      offer('right', o.x - rightOf(r), o);
    }
    if (overlapX(r, o)) {
      offer('bottom', r.y - topOf(o), o);
      offer('top', o.y - topOf(r), o);
    }
  }
  return gaps;
}

export interface Segment {
  x1: number;
  y1: number;
  x2: number;
  y2: number;
}

/** The piece of wall line that two touching rectangles have in common, on the edge of the first. */
export function sharedWallSegment(a: PlanRect, b: PlanRect, tol = 0.02): Segment | undefined {
  const x = touchingEdge(a.x, rightOf(a), b.x, rightOf(b), tol);
  if (x !== undefined && commonY(a, b) > SHORTEST_SEGMENT) {
    return { x1: x, y1: Math.max(a.y, b.y), x2: x, y2: Math.min(topOf(a), topOf(b)) };
  }
  const y = touchingEdge(a.y, topOf(a), b.y, topOf(b), tol);
  if (y !== undefined && commonX(a, b) > SHORTEST_SEGMENT) {
    return { x1: Math.max(a.x, b.x), y1: y, x2: Math.min(rightOf(a), rightOf(b)), y2: y };
  }
  return undefined;
}

const SHORTEST_SEGMENT = 0.05;

function touchingEdge(a0: number, a1: number, b0: number, b1: number, tol: number): number | undefined {
  if (Math.abs(a1 - b0) < tol - TINY) return a1;
  return Math.abs(b1 - a0) < tol - TINY ? a0 : undefined;
}

/** Length of the common extent along x, negative when there is a gap. */
function commonX(a: PlanRect, b: PlanRect): number {
  return Math.min(rightOf(a), rightOf(b)) - Math.max(a.x, b.x);
}

function commonY(a: PlanRect, b: PlanRect): number {
  return Math.min(topOf(a), topOf(b)) - Math.max(a.y, b.y);
}

/** The rectangle with x and y exchanged: a rule for x then serves for y. */
export function turned<R extends PlanRect>(r: R): R {
  return { ...r, x: r.y, y: r.x, length: r.width, width: r.length };
}

/** Four rectangles around this one: with them as obstacles nothing leaves it. */
export function outsideRects(r: PlanRect, depth = 10_000): PlanRect[] {
  const tall = { y: r.y - depth, length: depth, width: r.width + 2 * depth };
  const flat = { x: r.x, length: r.length, width: depth };
  return [
    { x: r.x - depth, ...tall },
    { x: rightOf(r), ...tall },
    { y: r.y - depth, ...flat },
    { y: topOf(r), ...flat },
  ];
}
