/*
 * Checks how rooms get their corners: from stored links, from an anchor behind another room's
 * wall, or from the last known position. Most cases compare the corners that `resolve` returns;
 * the others read rectangles relative to a chosen room or in plan coordinates.
 */
import { expect, it } from 'vitest';
import { room, surface } from '../../../tools/objects/testRooms.ts';
import type { Chamber, ChamberPlace } from '../records.ts';
import { syncLinks } from './links.ts';
import { absoluteRects, placeChambers, resolve } from './places.ts';

const unplaced = (name: string, length: number): Chamber => {
  const { place: _, ...chamber } = room(name, [0, 0], [length, 4, 4]);
  return chamber;
};
const corners = (rooms: readonly Chamber[]) => [...resolve(rooms).values()].map(({ x, y }) => [x, y]);

it('places the rooms of an old file by their links, the others in a row beside them', () => {
  const rooms = [unplaced('A', 6), unplaced('B', 4), unplaced('C', 5), unplaced('D', 3), unplaced('E', 2)];
  Object.assign(surface(rooms, 'A', 'wallC'), { adjacentChamberId: 'B', linkOffset: 1.5 });
  Object.assign(surface(rooms, 'C', 'wallA'), { adjacentChamberId: 'B', linkOffset: 1 });
  const placed = syncLinks(rooms);
  // C hangs on B with the offset negated: 6 + 4 = 10 and 1.5 - 1 = 0.5. D starts 1 m past C's end
  // at 15, and E at 16 + 3 + 1 = 20.
  expect(corners(placed)).toEqual([
    [0, 0],
    [6, 1.5],
    [10, 0.5], // C knows B, B does not know C
    [16, 0],
    [20, 0],
  ]);
  expect(rooms[0]).not.toHaveProperty('place');
  // The rooms still have no place, so a copy is pinned first; then B's corner (6, 1.5) is
  // subtracted from each.
  expect(placeChambers(rooms, 'B').map(({ id, x, y }) => [id, x, y])).toEqual([
    ['B', 0, 0],
    ['A', -6, -1.5],
    ['C', 4, -1],
    ['D', 10, -1.5],
    ['E', 14, -1.5],
  ]);
});

it.each([
  { wall: 'wallA', corner: [7, 2] },
  { wall: 'wallB', corner: [12, -4] },
  { wall: 'wallC', corner: [16, 2] },
  { wall: 'wallD', corner: [12, 5] },
] as const)('puts a room behind $wall', ({ wall, corner }) => {
  // The offset runs along y for walls A and C, along x for B and D. Before wall A, B's own length
  // counts: 10 - 3 = 7.
  const follower = { ...unplaced('B', 3), place: { to: 'A', wall, offset: 2 } };
  expect(corners([room('A', [10, 0], [6, 5, 4]), follower])[1]).toEqual(corner);
});

it('leaves a room where it was when its anchor leads nowhere or in a circle', () => {
  const at = { x: 3, y: 4 };
  const behind = (to: string): ChamberPlace => ({ to, wall: 'wallC', offset: 0 });
  expect(corners([{ ...unplaced('A', 6), place: behind('?'), at }])).toEqual([[3, 4]]);
  const circle = [
    { ...unplaced('A', 6), place: behind('B'), at },
    { ...unplaced('B', 5), place: behind('A'), at },
  ];
  // Resolving A asks for B, which asks for A again and gets its `at`. So B lands at 3 + 6 = 9,
  // then A at 9 + 5 = 14.
  expect(corners(circle)).toEqual([
    [14, 4],
    [9, 4],
  ]);
});

it('counts plan coordinates from where the first room stands', () => {
  const rooms = syncLinks([room('A', [5, -3], [6, 4, 4]), room('B', [11, -3], [2, 4, 4])]);
  expect([...absoluteRects(rooms)]).toEqual([
    ['A', { x: 5, y: -3, length: 6, width: 4 }],
    ['B', { x: 11, y: -3, length: 2, width: 4 }],
  ]);
});
