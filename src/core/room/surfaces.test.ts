import { expect, it } from 'vitest';
import { alongOf, posOf, WALLS, wallLine } from './surfaces.ts';

it.each([
  { wall: 'wallA', along: 4.5 },
  { wall: 'wallB', along: 3 },
  { wall: 'wallC', along: 1.5 },
  { wall: 'wallD', along: 9 },
] as const)(
  'a quarter of the run of $wall lies $along m from its end nearer the origin',
  ({ wall, along }) => {
    const { p0, p1, length } = wallLine(wall, 12, 6);
    expect(alongOf(wall, 0.25, length)).toBe(along);
    expect(posOf(wall, along, length)).toBe(0.25);
    // The same point, found by walking along the wall.
    const x = p0.x + 0.25 * (p1.x - p0.x);
    const y = p0.y + 0.25 * (p1.y - p0.y);
    expect(wall === 'wallA' || wall === 'wallC' ? y : x).toBe(along);
  },
);

it('runs around the room without a gap', () => {
  const lines = WALLS.map((wall) => wallLine(wall, 12, 6));
  expect(lines.map(({ p1 }) => p1)).toEqual([...lines.slice(1), lines[0]!].map(({ p0 }) => p0));
});

it('takes the middle of a wall without length', () => {
  expect(posOf('wallB', 0, 0)).toBe(0.5);
});
