/*
 * Checks where labels land by giving boxes on a line and reading back the name of the spot that
 * won. Most boxes are 10 by 10 with y at 0, so the distance in x alone decides whether two
 * collide. The first tests put one or two requests through placeLabels and compare the chosen data
 * by key. The rest cover the simpler helpers: the first free option, ticks in a row and a row
 * moved off its obstacles.
 */
import { expect, it } from 'vitest';
import type { ScreenBox } from '../boxes.ts';
import {
  firstFreeOption,
  type LabelRequest,
  type LabelSpot,
  nudgeLabel,
  placeLabels,
  spacedTicks,
} from './labels.ts';

const box = (x: number, y = 0, w = 10, h = 10): ScreenBox => ({ x, y, w, h });
const spot = (data: string, x: number, cost = 0): LabelSpot<string> => ({ box: box(x), data, cost });
const request = (key: string, spots: LabelSpot<string>[], more: Partial<LabelRequest<string>> = {}) => ({
  key,
  priority: 1,
  spots,
  ...more,
});
/**
 * Reduces the answer to key and data. A label that found no place has no key, so an empty object
 * means that nothing was placed.
 */
const placed = (...args: Parameters<typeof placeLabels<string>>) =>
  Object.fromEntries([...placeLabels(...args)].map(([key, { data }]) => [key, data]));

// "hair" is cheaper by 1e-10 only, less than the 1e-9 a later spot must gain, so rounding noise
// cannot move a label.
it('takes the cheapest place, and of equal ones the earliest', () => {
  expect(
    placed([request('a', [spot('dear', 0, 5), spot('cheap', 0, 1), spot('hair', 0, 1 - 1e-10)])]),
  ).toEqual({
    a: 'cheap',
  });
});

it('places important labels first and keeps the others clear of them', () => {
  const both = [spot('left', 0), spot('right', 11.4, 1), spot('far', 30, 2)];
  // "right" stands 1.4 beside "left": nearer than the margin of 1.5.
  expect(placed([request('b', both), request('a', both, { priority: 2 })])).toEqual({ a: 'left', b: 'far' });
  // Only "far" lies within 25 to 45, and the taken box stands there. Without `force` the label is
  // left out.
  expect(placed([request('a', both, { inside: box(25, 0, 20) })], [box(30)])).toEqual({});
});

it('forces a label where it collides least, but never over what it must avoid', () => {
  const taken = [box(0, 0, 8)];
  const spots = [spot('all', 0), spot('half', 4), spot('avoided', 30)];
  const forced = request('a', spots, { force: true, avoid: [box(35)] });
  // Both colliding spots pay the same fixed cost, so the area decides: "all" covers 8 × 10 = 80,
  // "half" only 4 × 10 = 40.
  expect(placed([forced], taken)).toEqual({ a: 'half' });
  expect(placed([{ ...forced, avoid: [box(0, 0, 50)] }], taken)).toEqual({});
  // A shared edge is no overlap.
  expect(placed([request('a', [spot('beside', 0)], { avoid: [box(10)] })])).toEqual({ a: 'beside' });
});

it('weighs what may be covered', () => {
  const spots = [spot('over', 0), spot('free', 20, 60)];
  expect(placed([request('a', spots, { soft: [box(0, 0, 5)] })])).toEqual({ a: 'over' }); // 50 against 60
  // The same 50 of covered area now costs 100, so the free spot at 60 wins.
  expect(placed([request('a', spots, { soft: [box(0, 0, 5)], softW: 2 })])).toEqual({ a: 'free' });
  expect(placed([request('a', spots)], [], [box(0, 0, 5)], 2)).toEqual({ a: 'free' });
});

it('gives the first free option, whatever it costs', () => {
  const options = [spot('taken', 0), spot('free', 12, 9), spot('cheap', 30)];
  // The spot at 12 starts 2 beyond the taken box, just the default pad, and that is enough. Its
  // cost of 9 does not send the label on to "cheap".
  expect(firstFreeOption([{ key: 'a', priority: 1, options }], [box(0)]).get('a')?.data).toBe('free');
});

it.each([
  { positions: [0, 10, 20], size: 14, drawn: '+-+' },
  { positions: [0, 18, 22, 30, 40], size: 10, drawn: '++--+' },
  { positions: [5], size: 10, drawn: '+' },
  { positions: [], size: 10, drawn: '' },
])('draws $drawn of the marks at $positions', ({ positions, size, drawn }) => {
  // With size 10 and a gap of 3, marks need 13 between them. 0 and 40 are kept first, then 18; 22
  // is too near to 18, and 30 too near to 40.
  expect(
    spacedTicks(positions, size)
      .map((on) => (on ? '+' : '-'))
      .join(''),
  ).toBe(drawn);
});

it('lifts a row over what stands before it, step by step', () => {
  const building = box(100, 100, 200, 100);
  const porch = box(150, 60, 20, 40); // touches the building from above
  const hut = box(160, 10, 20, 20); // in the way only after the row has moved over the porch
  const aside = box(310, 60, 20, 40); // 10 beyond the building: outside the margin of 9
  expect(nudgeLabel([aside], building, 77, 9, 12)).toEqual({ xL: 100, yT: 100 });
  // The highest box in the way begins at 10, and the gap of 12 above it gives −2. To the left
  // nothing changes, as the porch begins right of the building's edge.
  expect(nudgeLabel([porch, hut, aside], building, 77, 9, 12)).toEqual({ xL: 100, yT: -2 });
  // This box ends at x 90, short of 91 where the margin begins, so it blocks only the way left: 60
  // − 12 = 48.
  expect(nudgeLabel([box(60, 195, 30, 5)], building, 77, 9, 12)).toEqual({ xL: 48, yT: 100 });
});
