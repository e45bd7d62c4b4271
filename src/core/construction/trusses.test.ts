/*
 * Pins down how many panels a truss gets, and that columns between its ends become nodes and lower
 * its chord force.
 */
import { expect, it } from 'vitest';
import { DEFAULT_BUILD } from './buildSettings.ts';
import { designTruss } from './trusses.ts';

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
  // Span, load and shape are the same in both calls, so the columns alone bring N down.
  expect(N).toBeLessThan(designTruss(20, 10, DEFAULT_BUILD).N);
});
