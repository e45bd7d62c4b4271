import { describe, expect, it } from 'vitest';
import { continuousBeam, momentsUnderPoints } from './continuousBeam.ts';

describe('a beam under 1 kN/m', () => {
  it('bends between its ends, and over a support the other way', () => {
    const simple = continuousBeam(8, []);
    expect([simple.M(4), ...simple.reactions]).toEqual([8, 4, 4]);
    const double = continuousBeam(20, [10]);
    expect([double.M(10), ...double.reactions]).toEqual([-12.5, 3.75, 12.5, 3.75]);
    expect([double.V(10, -1), double.V(10, 1)]).toEqual([-6.25, 6.25]);
  });

  it('rests on its supports with all that lies on it, wherever they are', () => {
    const { at, M, V, reactions } = continuousBeam(21, [3, 4.5, 15]);
    expect(reactions.reduce((sum, force) => sum + force, 0)).toBeCloseTo(21, 9);
    // About the left end: the load of 21 kN in the middle, the supports against it.
    expect(reactions.reduce((sum, force, i) => sum + force * at[i]!, 0)).toBeCloseTo(21 * 10.5, 9);
    // The shear is the slope of the moment.
    expect((M(9.001) - M(9)) / 0.001).toBeCloseTo(V(9, 1), 2);
  });
});

it('bends under a load in the middle of one of two spans', () => {
  // 13/64 and 3/32 of 1 kN · 10 m, under the load and over the support.
  const [loaded, other] = momentsUnderPoints([0, 10, 20], [5]);
  expect(loaded).toBeCloseTo(2.03125, 9);
  expect(other).toBeCloseTo(0.9375, 9);
});
