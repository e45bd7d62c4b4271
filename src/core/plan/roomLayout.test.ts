/*
 * Checks where rooms end up when they are added, copied, shrunk, snapped or resized, and how far a
 * building's edges may move. Most cases are worked by hand on small plans in metres. Two loops use
 * generated plans instead: one checks that a placed room is free, the other compares the shrinking
 * with a search through all whole-metre rectangles. The tests share only the `rect` helper.
 */
import { describe, expect, it } from 'vitest';
import { randomFrom } from '../../../tools/objects/randomPlans.ts';
import { isFreeRect, outsideRects, type PlanRect, pointInRect, rectInside } from './rects.ts';
import { buildingEdgeLimits, dragEdges, resizeRoomTo } from './resizing.ts';
import { nearestFreeSpot, placeCopy, placeNewRoom, shrinkToFit } from './roomLayout.ts';
import { closeSmallGaps, nearestSnapLine, snapToNeighbour, stretchIntoGaps } from './snapping.ts';

const rect = (x: number, y: number, length: number, width: number): PlanRect => ({ x, y, length, width });

describe('a new room', () => {
  const street = [rect(-50, 0, 50, 100), rect(4.5, 0, 50, 100)]; // 4.5 m wide
  const asked = { rotated: false, resized: false, under: true };

  // The point is (2, 50) throughout. A length of 5 loses only 0.5 in the street, less than the
  // minimum side of 1, so the room is not turned. At 12 by 6, shrinking gives 4.5 × 6 unturned and
  // 4.5 × 12 turned, and the larger area wins. In the last case pushing left and pushing down both
  // cost 4 m; left is tried first and stays.
  it.each([
    { what: 'in the open', size: [6, 4], obstacles: [], r: rect(-1, 48, 6, 4), how: asked },
    {
      what: 'beside a wall',
      size: [4, 4],
      obstacles: [rect(3, 0, 9, 99)],
      r: rect(-1, 48, 4, 4),
      how: asked,
    },
    {
      what: 'half a metre too long',
      size: [5, 4],
      obstacles: street,
      r: rect(0, 48, 4.5, 4),
      how: { resized: true },
    },
    {
      what: 'better turned',
      size: [12, 4],
      obstacles: street,
      r: rect(0, 44, 4.5, 12),
      how: { rotated: true },
    },
    {
      what: 'turned and still too long',
      size: [12, 6],
      obstacles: street,
      r: rect(0, 44, 4.5, 12),
      how: { rotated: true, resized: true },
    },
    {
      what: 'in a room',
      size: [2, 2],
      obstacles: [rect(-1, 47, 10, 10)],
      r: rect(-3, 49, 2, 2),
      how: { under: false },
    },
  ])('$what', ({ size: [length, width], obstacles, r, how }) => {
    const placed = placeNewRoom({ x: 2, y: 50 }, length!, width!, obstacles);
    expect(placed).toMatchObject({ r, ...how });
  });

  it('stays in the building it was asked for', () => {
    const hall = rect(0, 0, 20, 10);
    const taken = rect(0, 0, 12, 10);
    // The nearest way out is 3 m to the left, but that leaves the hall. With `inside` set, the
    // room goes 13 m to the right instead, to the end of the taken part.
    const placed = placeNewRoom({ x: 1, y: 5 }, 4, 4, [taken], { inside: hall });
    expect(placed).toMatchObject({ r: rect(12, 3, 4, 4), under: false });
    expect(placeNewRoom({ x: 1, y: 5 }, 4, 4, [taken])!.r).toEqual(rect(-4, 3, 4, 4));
  });

  it('never stands in another one', () => {
    const next = randomFrom(7);
    for (let i = 0; i < 300; i++) {
      const obstacles = Array.from({ length: 12 }, () => rect(next(30), next(30), 1 + next(9), 1 + next(9)));
      const p = { x: next(30), y: next(30) };
      const [length, width] = [2 + next(12), 2 + next(12)];
      const placed = placeNewRoom(p, length, width, obstacles);
      // No placement is an accepted outcome, since the search for a free spot gives up after three
      // rounds of pushes.
      if (placed) expect(isFreeRect(placed.r, obstacles)).toBe(true);
      if (placed?.under) expect(pointInRect(placed.r, p)).toBe(true);
    }
  });
});

it('shrinks a room to the largest free rectangle around the point', () => {
  const next = randomFrom(3);
  for (let i = 0; i < 200; i++) {
    // On a grid of whole metres every free rectangle can be tried.
    const obstacles = Array.from({ length: 5 }, () => rect(next(9), next(9), 1 + next(4), 1 + next(4)));
    // The half metre keeps the point off the grid lines, so it is never on an obstacle's edge,
    // where touching and containing differ.
    const p = { x: next(11) + 0.5, y: next(11) + 0.5 };
    const [length, width] = [2 + next(5), 2 + next(5)];
    let largest = 0;
    for (let x = -8; x <= p.x; x++)
      for (let y = -8; y <= p.y; y++)
        for (let l = 1; l <= length; l++)
          for (let w = 1; w <= width; w++) {
            const r = rect(x, y, l, w);
            if (l * w > largest && pointInRect(r, p) && isFreeRect(r, obstacles)) largest = l * w;
          }
    const r = shrinkToFit(p, length, width, obstacles, 1);
    // Only areas are compared, because several rectangles can be equally large. When the point
    // lies in an obstacle, both sides are 0.
    expect(r ? r.length * r.width : 0).toBeCloseTo(largest, 6);
  }
});

it('pushes a rectangle to the nearest free spot', () => {
  const free = rect(0, 0, 2, 2);
  expect(nearestFreeSpot(free, [rect(5, 5, 1, 1)])).toBe(free);
  // The rectangle is free but sticks out of the bounds; it is given up at once, as pushes start
  // only from an overlap.
  expect(nearestFreeSpot(free, [], 3, rect(1, 0, 9, 9))).toBeUndefined();
  expect(nearestFreeSpot(rect(1, 0, 2, 2), [rect(2, -9, 9, 20)])).toEqual(free);
  const hall = rect(3, 3, 6, 6);
  const column = rect(5, 5, 1, 1);
  // The column leaves 2 m on one side and 3 m on the other along both axes, so a 4 m square fits
  // nowhere in the hall.
  expect(nearestFreeSpot(rect(4, 4, 4, 4), [column, ...outsideRects(hall)], 3, hall)).toBeUndefined();
});

it('swallows gaps too narrow for a room, and no others', () => {
  const between = (gap: number) => [rect(-9, 0, 9 - gap, 4), rect(4 + gap, 0, 9, 4)];
  expect(stretchIntoGaps(rect(0, 0, 4, 4), between(0.4), 1)).toEqual(rect(-0.4, 0, 4.8, 4));
  // Two gaps of 0.5 add up to the minimum of 1 and stay, while two of 0.4 make only 0.8. A single
  // gap of 0.5 is swallowed in the street above.
  expect(stretchIntoGaps(rect(0, 0, 4, 4), between(0.5), 1)).toEqual(rect(0, 0, 4, 4));
  // Here the room moves and keeps its size; a gap of exactly the limit still closes.
  const closed = closeSmallGaps(rect(0, 0, 4, 4), [rect(4.25, 0, 5, 4), rect(0, -7, 4, 6.75)], 0.25);
  expect(closed).toEqual(rect(0.25, -0.25, 4, 4));
});

it('lines a room up with the neighbour it touches', () => {
  expect(snapToNeighbour(rect(0, 0.3, 4, 4), [rect(4, 0, 5, 6)], 0.5)).toEqual(rect(0, 0, 4, 4));
  // The second neighbour touches the top edge at 4.3, and moving down by 0.3 would open a gap
  // there.
  expect(snapToNeighbour(rect(0, 0.3, 4, 4), [rect(4, 0, 5, 6), rect(0, 4.3, 4, 2)], 0.5).y).toBe(0.3);
  const axis = { at: 0.3, from: 0, to: 9, kind: 'axis' as const };
  const wall = { ...axis, at: 0.4, kind: 'wall' as const };
  // The wall wins although the axis is nearer, as long as it is within reach.
  expect(nearestSnapLine([0], [axis, wall], 0.5)).toEqual({ d: 0.4, line: wall });
  expect(nearestSnapLine([0], [axis, wall], 0.2)).toEqual({ d: 0 });
});

it('finds a place for a copy', () => {
  const source = rect(0, 0, 4, 3);
  const right = rect(4, 0, 9, 3);
  expect(placeCopy(source, [source])).toEqual(rect(4, 0, 4, 3));
  expect(placeCopy(source, [source, right])).toEqual(rect(0, 3, 4, 3));
  const bounds = rect(0, 0, 20, 5);
  const copy = placeCopy(source, [source, right], bounds)!;
  // Above would end at y = 6, over the bounds' 5, and left and below start outside them. The next
  // free corner is behind the right neighbour, at 4 + 9 = 13, and the copy ends at 17, which is
  // why bounds of 15 leave no place.
  expect(copy).toEqual(rect(13, 0, 4, 3));
  expect(rectInside(copy, bounds)).toBe(true);
  expect(placeCopy(source, [source, right], rect(0, 0, 15, 5))).toBeUndefined();
});

it.each([
  { what: 'shrinks from the right', size: 3, r: rect(5, 0, 3, 4), clamped: false },
  {
    what: 'grows to the left',
    size: 4.5,
    neighbours: [rect(9, 0, 1, 9)],
    r: rect(4.5, 0, 4.5, 4),
    clamped: false,
  },
  {
    what: 'fills what both neighbours leave',
    size: 9,
    neighbours: [rect(0, 0, 3, 9), rect(11, 0, 1, 9)],
    r: rect(3, 0, 8, 4),
    clamped: true,
  },
])('a typed length $what', ({ size, neighbours = [], r, clamped }) => {
  expect(resizeRoomTo(rect(5, 0, 4, 4), 'x', size, neighbours)).toEqual({ r, clamped });
  // Exchanging the axes of room, neighbours and result must give the same answer for y.
  const up = (one: PlanRect) => rect(one.y, one.x, one.width, one.length);
  expect(resizeRoomTo(rect(0, 5, 4, 4), 'y', size, neighbours.map(up))).toEqual({ r: up(r), clamped });
});

it('drags edges up to a neighbour and never through the room', () => {
  const r = rect(0, 0, 4, 4);
  expect(dragEdges(r, { right: 9 }, [rect(6, 0, 1, 9)])).toEqual(rect(0, 0, 6, 4));
  expect(dragEdges(r, { right: -3 }, [])).toEqual(rect(0, 0, 1, 4));
  // Moving left first clears the neighbour, and the top then stops at 5, 2 m short. Moving the top
  // first would stop the left edge at -1, 4 m short, so the first order is taken.
  expect(dragEdges(r, { left: -5, top: 7 }, [rect(-9, 5, 8, 9)])).toEqual(rect(-5, 0, 9, 5));
  // A new room drawn from a point.
  expect(dragEdges(rect(2, 2, 0, 0), { left: -1, bottom: 0 }, [], 0)).toEqual(rect(-1, 0, 3, 2));
});

it('lets a building shrink to its rooms and grow to its neighbours', () => {
  const outline = { length: 30, width: 20, t: 0.25 };
  const rooms = [rect(4, 0, 16, 5), rect(31, 0, 5, 5), rect(-9, 0, 5, 5), rect(25, 40, 4, 4)];
  // The room ending at 20 sets the lower limit, and the one starting at 31 less the wall of 0.25
  // sets the upper. The room at y = 40 is not beside this wall and limits only the top.
  expect(buildingEdgeLimits(outline, 'right', rooms)).toEqual([20, 30.75]);
  expect(buildingEdgeLimits(outline, 'left', rooms)).toEqual([-3.75, 4]);
  expect(buildingEdgeLimits(outline, 'top', rooms)).toEqual([5, 39.75]);
  expect(buildingEdgeLimits(outline, 'right', [])).toEqual([3, Infinity]);
  // Without rooms only the minimum size of 3 remains, here 30 - 3 = 27.
  expect(buildingEdgeLimits(outline, 'left', [])).toEqual([-Infinity, 27]);
});
