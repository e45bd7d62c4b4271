/*
 * Checks the placing of air coolers on walls and under the ceiling, with sizes small enough to
 * work out by hand. Wall layouts come as a sorted list, so most cases look at its first entry; the
 * automatic count and the throw are then tested on top of the same choice. toMatchObject leaves
 * out fields such as spanM that a case does not state.
 */
import { describe, expect, it } from 'vitest';
import type { RoomInput } from '../records.ts';
import { autoCoolerCount, ceilingLayout, coolerLayouts, coolerThrow } from './coolerLayouts.ts';

const plan = (length: number, width: number) => ({ length, width });
const room = (length: number, width: number): RoomInput => ({
  ...plan(length, width),
  height: 6,
  tRoom: 2,
  rhRoom: 85,
});

describe('coolers on the walls', () => {
  it.each([
    // Exactly two jets of 6 m along 12 m, not three.
    { size: plan(12, 8), walls: ['wallA'], count: 2, throwM: 12, overThrow: false },
    { size: plan(30, 10), walls: ['wallA', 'wallC'], count: 4, throwM: 15, overThrow: false },
    { size: plan(42, 30), walls: ['wallB', 'wallD'], count: 14, throwM: 15, overThrow: false },
    { size: plan(50, 45), walls: ['wallA', 'wallC'], count: 16, throwM: 25, overThrow: true },
  ])('$size.length × $size.width m: $count on $walls', ({ size, ...best }) => {
    // At 50 × 45 m neither pair of walls reaches the middle, so the count decides: 2 × 8 coolers
    // along 45 m beat 2 × 9 along 50 m, though they blow 25 m instead of 22.5 m.
    expect(coolerLayouts(size)[0]).toMatchObject(best);
  });

  it('keeps the order of the walls between equal layouts', () => {
    const order = coolerLayouts(plan(30, 10)).map(({ walls }) => walls.join(' '));
    // The pairs need 2 × 2 coolers, the single long walls 5 each; the stable sort leaves ties in
    // the order of WALLS.
    expect(order).toEqual(['wallA wallC', 'wallC wallA', 'wallB', 'wallD']);
  });

  it('takes a jet for no narrower than half a metre', () => {
    // The zone of 0.2 m counts as 0.5 m, and the shorter wall wins: 8 / 0.5 = 16.
    expect(coolerLayouts(plan(12, 8), 20, 0.2)[0]!.count).toBe(16);
  });
});

it.each([
  {
    size: plan(20, 12),
    count: undefined,
    expected: { axisX: true, rows: 1, perRow: 4, count: 4, throwM: 6 },
  },
  { size: plan(20, 12), count: 5, expected: { axisX: true, rows: 1, perRow: 5, count: 5, throwM: 6 } },
  { size: plan(20, 40), count: 5, expected: { axisX: false, rows: 2, perRow: 3, count: 5, throwM: 5 } },
])('ceiling rows in $size.length × $size.width m for $count coolers', ({ size, count, expected }) => {
  // In the last case 20 m of depth takes two rows of 2 × 8 m. Five coolers make rows of up to 3,
  // but the count stays 5, not 2 × 3.
  expect(ceilingLayout(size, 8, 6, count)).toMatchObject(expected);
});

it('counts coolers by the type that the room has', () => {
  expect(autoCoolerCount(room(20, 12))).toBe(2);
  expect(autoCoolerCount(room(20, 12), { cooler: { purpose: 'auto' } })).toBe(2);
  expect(autoCoolerCount(room(20, 12), { cooler: { type: 'twoWay' } })).toBe(4);
  expect(autoCoolerCount(room(30, 30), { throwM: 30 })).toBe(5);
});

it('measures the throw from the coolers where they hang', () => {
  const on = (...walls: ('wallB' | 'wallD')[]) => ({ coolers: walls.map((wall) => ({ wall, pos: 0.5 })) });
  expect(coolerThrow(plan(12, 8), on('wallB', 'wallD'))).toBe(4);
  // Two coolers on the same wall do not share the depth, so each has to cross all 8 m.
  expect(coolerThrow(plan(12, 8), on('wallB', 'wallB'))).toBe(8);
  expect(coolerThrow(plan(12, 8), { coolers: [] })).toBe(12);
  expect(coolerThrow(plan(12, 8), { ...on('wallB'), planThrowM: 7 })).toBe(7);
});
