/*
 * Checks straight-line interpolation at, between and beyond the points, and its refusal of
 * unusable lists.
 */
import { expect, it } from 'vitest';
import { interp } from './interp.ts';

// Beyond the last point the second line goes on: 100 + 40 · (40 − 30) / 20 + 40 = 160.
it.each([
  { x: -5, y: -50 },
  { x: 0, y: 0 },
  { x: 5, y: 50 },
  { x: 10, y: 100 },
  { x: 20, y: 120 },
  { x: 40, y: 160 },
])('goes through the points and on beyond them: $x gives $y', ({ x, y }) => {
  expect(interp([0, 10, 30], [0, 100, 140], x)).toBeCloseTo(y, 12);
});

it('is constant with one point and refuses lists that do not fit', () => {
  expect(interp([7], [3], -100)).toBe(3);
  expect(() => interp([], [], 1)).toThrow('interp: пустые или несогласованные узлы');
  expect(() => interp([0, 1], [0], 1)).toThrow('interp: пустые или несогласованные узлы');
});
