/*
 * Checks the plan's rectangle geometry with small hand-made rectangles: touching, free movement,
 * gaps to neighbours and common walls. Each test builds its own data and shares only the `rect`
 * helper, so order does not matter. Results are compared exactly, which holds the rounding and the
 * tolerances in place too.
 */
import { expect, it } from 'vitest';
import {
  clampMove,
  clampMoveX,
  moveClamped,
  neighbourGaps,
  overlaps,
  type PlanRect,
  pointInRect,
  pointInRooms,
  roundRect,
  sharedWallSegment,
} from './rects.ts';

const rect = (x: number, y: number, length: number, width: number): PlanRect => ({ x, y, length, width });

it('takes a millimetre in common for a touch', () => {
  const a = rect(0, 0, 2, 2);
  expect(overlaps(a, rect(1.9995, 0, 2, 2))).toBe(false);
  expect(overlaps(a, rect(1.998, 0, 2, 2))).toBe(true);
  // 100.001 − 100 is a hair more than 0.001: such a neighbour must still stop a move.
  expect(clampMoveX(rect(90, 0, 10.001, 2), 5, [rect(100, 0, 2, 2)])).toBe(0);
  // Half a millimetre inside is still on the edge for `pointInRooms`, while `pointInRect` counts
  // the edge itself as in.
  expect(pointInRooms({ x: 0.0005, y: 1 }, [a])).toBe(false);
  expect(pointInRect(a, { x: 2, y: 1 })).toBe(true);
  expect(Object.is(roundRect(rect(-0.0005, 0, 1, 1)).x, 0)).toBe(true);
});

// The moving rectangle ends at x = 2, so an obstacle at 3 leaves 1 of the 5 asked for.
it.each([
  { what: 'up to a neighbour', obstacle: rect(3, 0, 1, 2), dx: 5, moved: 1 },
  { what: 'not into one that it touches', obstacle: rect(2, 0, 1, 2), dx: 3, moved: 0 },
  { what: 'away from one that it touches', obstacle: rect(2, 0, 1, 2), dx: -3, moved: -3 },
  { what: 'past a corner', obstacle: rect(2, 2, 1, 2), dx: 3, moved: 3 },
  { what: 'out of one that it overlaps', obstacle: rect(1.5, 0, 4, 2), dx: 3, moved: 3 },
])('moves a rectangle $what', ({ obstacle, dx, moved }) => {
  expect(clampMoveX(rect(0, 0, 2, 2), dx, [obstacle])).toBe(moved);
});

it('slides along what stops it', () => {
  const r = { ...rect(0, 0, 2, 2), id: 'a' };
  expect(clampMove(r, 2, 2, [rect(2, -5, 1, 20)])).toEqual({ ...r, x: 0, y: 2 });
  // Both orders end 2 m short, at (3, 1) and (1, 3); on a tie the move along x goes first.
  expect(clampMove(r, 3, 3, [rect(3, 3, 2, 2)])).toMatchObject({ x: 3, y: 1 });
  expect(moveClamped(r, 3, 3, [rect(3, 3, 2, 2)]).clamped).toBe(true);
  // Only the destination is tested first, so the rectangle may jump over an obstacle in between.
  expect(moveClamped(r, 9, 0, [rect(3, 0, 2, 2)])).toEqual({ r: { ...r, x: 9 }, clamped: false });
});

it('finds the nearest neighbour on each side', () => {
  const far = rect(9, 0, 1, 1);
  const near = { ...rect(5, 1, 1, 1), label: 'Камера 2' };
  const gaps = neighbourGaps(rect(0, 0, 4, 4), [far, near, rect(0, -2, 4, 2)]);
  expect(gaps).toEqual({ right: { d: 1, to: near }, bottom: { d: 0, to: rect(0, -2, 4, 2) } });
});

// A gap must stay under 2 cm and the common stretch must exceed 5 cm.
it.each([
  { what: '1.9 cm apart', b: rect(4.019, 1, 3, 5), segment: { x1: 4, y1: 1, x2: 4, y2: 3 } },
  { what: '2 cm apart', b: rect(4.02, 1, 3, 5), segment: undefined },
  { what: '4 cm in common', b: rect(4, 2.96, 3, 5), segment: undefined },
  { what: 'above', b: rect(1, 3, 9, 2), segment: { x1: 1, y1: 3, x2: 4, y2: 3 } },
])('draws the wall that two rooms share: $what', ({ b, segment }) => {
  expect(sharedWallSegment(rect(0, 0, 4, 3), b)).toEqual(segment);
});
