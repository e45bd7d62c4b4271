import { describe, expect, it } from 'vitest';
import { DEFAULT_BUILD } from './buildSettings.ts';
import { continuousBeam, designTruss } from './trusses.ts';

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

it.each([
  { roof: 'gable', span: 15, panels: 6 }, // 15 / 3.1 is 5: one more, so that a post stands under the ridge
  { roof: 'shed', span: 15, panels: 5 },
  { roof: 'gable', span: 3, panels: 2 },
] as const)('a $roof truss of $span m has $panels panels', ({ roof, span, panels }) => {
  expect(designTruss(span, 10, { ...DEFAULT_BUILD, roof }).nP).toBe(panels);
});

it('a truss over a corridor has a node on each of its columns and under the ridge', () => {
  const { nodes, N } = designTruss(20, 10, DEFAULT_BUILD, [8, 11]);
  for (const place of [0, 8, 10, 11, 20]) expect(nodes).toContain(place);
  expect(N).toBeLessThan(designTruss(20, 10, DEFAULT_BUILD).N);
});
