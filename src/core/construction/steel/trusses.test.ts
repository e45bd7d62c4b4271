import { expect, it } from 'vitest';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import { designTruss, trussDepth } from './trusses.ts';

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

it('the chords that meet under the ridge pull at its post', () => {
  // 40 kN/m over 24 m bend with 2880 kN·m: 1116 kN in chords that are 2.58 m apart. They rise to the ridge by 0.14 from
  // both sides: 313 kN, less 60 kN of roof on the post. □80×60×4 bears 231 kN, the next one 268 kN.
  expect(designTruss(24, 40, DEFAULT_BUILD).secP.name).toBe('□80×4');
});

it.each([
  { rows: [9.2, 11.6], ridge: 10 }, // a panel of 0.8 m stands between
  { rows: [9.75, 12.15], ridge: 9.75 },
  { rows: [7.85, 10.25], ridge: 10.25 },
  { rows: [9.3, 10.7], ridge: 10 }, // over the middle of one panel
  { rows: [9.4, 10.9], ridge: 10.15 },
])('over columns at $rows of 20 m the ridge stands at $ridge', ({ rows, ridge }) => {
  const truss = designTruss(20, 10, DEFAULT_BUILD, rows);
  expect(truss.middle).toBeCloseTo(ridge, 9);
});

it.each(['gable', 'shed'] as const)(
  'a %s truss has no short panel, and its chord follows the roof',
  (roof) => {
    const shape = { ...DEFAULT_BUILD, roof };
    for (let row = 1.1; row < 14.5; row += 0.17) {
      for (const rows of [[row], [row, row + 0.8], [row, row + 1.4], [row, row + 2.4], [row, row + 4.4]]) {
        const { nodes, middle: ridge } = designTruss(20, 10, shape, rows);
        const depthAt = trussDepth(shape, 20, ridge);
        for (const [i, to] of nodes.slice(1).entries()) {
          const from = nodes[i]!;
          expect(to - from).toBeGreaterThanOrEqual(shape.purlinStepM / 2 - 0.002); // nodes stand on whole mm
          // The chord runs straight from the posts to the middle of the panel.
          const middle = (from + to) / 2;
          for (const end of [from, to]) {
            const chord = (depthAt(end) + depthAt(middle)) / 2;
            expect(depthAt((end + middle) / 2)).toBeCloseTo(chord, 3);
          }
        }
      }
    }
  },
);
