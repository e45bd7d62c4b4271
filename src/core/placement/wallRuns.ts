// Walls as lines on the plan, and the points along and beside them. The walls of a room run around it
// counter-clockwise, like the positions of doors and coolers.
import type { PlanRect } from '../plan/rects.ts';
import type { Door, PlanPoint, WallId } from '../records.ts';
import { OUT, wallLine } from '../room/surfaces.ts';
import { roundUp } from '../text/numbers.ts';

export interface WallRun {
  /** Start of the run. */
  a: PlanPoint;
  /** Direction of the run, of length 1. */
  u: PlanPoint;
  len: number;
  /** Direction away from the room, of length 1. */
  out: PlanPoint;
}

export function wallSeg(rect: PlanRect, wall: WallId): WallRun {
  const { p0, length } = wallLine(wall, rect.length, rect.width);
  const out = OUT[wall];
  return { a: { x: rect.x + p0.x, y: rect.y + p0.y }, u: { x: 0 - out.y, y: out.x }, len: length, out };
}

/** The point so many metres along the run and so far outside it; negative: inside the room. */
export function pointBeside({ a, u, out }: WallRun, along: number, outside: number): PlanPoint {
  return { x: a.x + u.x * along + out.x * outside, y: a.y + u.y * along + out.y * outside };
}

/** The middle of a door on the plan. */
export function doorPoint(rect: PlanRect, { wall = 'wallA', position = 0.5 }: Door): PlanPoint {
  const run = wallSeg(rect, wall);
  return pointBeside(run, position * run.len, 0);
}

/** The position nearest to `position`, 0 … 1, at which a door does not reach over the end of its wall. */
export function keepDoorOnWall(position: number, doorWidth: number, wallLength: number): number {
  // Rounded away from the corner: positions are stored to the hundredth.
  const half = roundUp(Math.min(0.5, doorWidth / 2 / wallLength), 0.01);
  return Math.min(1 - half, Math.max(half, position));
}

/** Metres along the run to the foot of a point, before its start and beyond its end too. */
export function alongRun({ a, u }: WallRun, point: PlanPoint): number {
  return (point.x - a.x) * u.x + (point.y - a.y) * u.y;
}

/** The place along a wall, moved within its ends; `margin` metres of them stay free. */
export function clampAlong({ len }: WallRun, along: number, margin = 0): number {
  return Math.min(len - margin, Math.max(margin, along));
}

/** The way of a pipe between two points: along x and along y. */
export function pipeDistance(p: PlanPoint, q: PlanPoint): number {
  return Math.abs(p.x - q.x) + Math.abs(p.y - q.y);
}

/** The point of the plan that a room's equipment record counts from the room's corner. */
export function fromCorner(rect: PlanPoint, offset: PlanPoint): PlanPoint {
  return { x: rect.x + offset.x, y: rect.y + offset.y };
}

/** The mean of the points. */
export function center(points: readonly PlanPoint[]): PlanPoint {
  const sum = points.reduce((total, { x, y }) => ({ x: total.x + x, y: total.y + y }), { x: 0, y: 0 });
  return { x: sum.x / points.length, y: sum.y / points.length };
}
