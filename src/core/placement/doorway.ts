// The way through a door, and what it needs free.
import type { PlanRect } from '../plan/rects.ts';
import type { Opening } from '../records.ts';
import { alongRun, pointBeside, type WallRun } from './wallRuns.ts';

/** Things that meet by less do not stand in each other's way, m. */
export const MEETING_M = 0.01;

/** How far a way reaches beside the door, outside its wall and into the room, m. */
export interface WaySize {
  side: number;
  outside: number;
  inside: number;
}

/** What a door needs free, by what may stand in its way. Columns and coolers are taken by their middles. */
export const DOOR_WAY = {
  /** People and trucks pass before a door to the street. */
  unit: { side: 0.5, outside: 3, inside: 0 },
  /** The guides of a gate need their place beside it, too. */
  column: { side: 0.2, outside: 3, inside: 1.5 },
  /** A column of the old building, with its whole section. */
  oldColumn: { side: 0, outside: 3, inside: 3 },
  /** With less space before it a door is of no use. */
  wall: { side: 0, outside: 1, inside: 1 },
  wallCooler: { side: 0.8, outside: 0, inside: 0.8 },
  ceilingCooler: { side: 0.8, outside: 0, inside: 1.2 },
} as const satisfies Record<string, WaySize>;

/** The way through a door on the plan. */
export function doorwayOf(
  { position = 0.5, width }: Opening,
  run: WallRun,
  { side, outside, inside }: WaySize,
): PlanRect {
  const half = width / 2 + side;
  const p = pointBeside(run, position * run.len - half, -inside);
  const q = pointBeside(run, position * run.len + half, outside);
  const corner = { x: Math.min(p.x, q.x), y: Math.min(p.y, q.y) };
  return { ...corner, length: Math.abs(q.x - p.x), width: Math.abs(q.y - p.y) };
}

/** Whether the other room lies behind the whole door. */
export function leadsInto(
  { position = 0.5, width }: Opening,
  run: WallRun,
  { x, y, length, width: depth }: PlanRect,
): boolean {
  const ends = [alongRun(run, { x, y }), alongRun(run, { x: x + length, y: y + depth })];
  const middle = position * run.len;
  return (
    Math.min(...ends) < middle - width / 2 + MEETING_M && Math.max(...ends) > middle + width / 2 - MEETING_M
  );
}
