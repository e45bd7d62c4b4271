/*
 * Checks how a cooler's stated and estimated sizes combine, where its hangers fall, and that an
 * estimated size is marked as such on its label.
 */
import { expect, it } from 'vitest';
import type { CoolerModel } from '../data/coolerModels.ts';
import { findModel } from './coolerCatalog.ts';
import { coolerDimensions, dimLabel, hangers } from './dimensions.ts';

const stated = findModel('BS-130/10A5')!;

it.each<[about: Partial<CoolerModel>, d: object, exact: string]>([
  [{ kind: 'cubic', fans: 2, fanDiaMm: 450 }, { L: 1370, H: 640, B: 620, A: 164, E: 1042, C: 434 }, ''],
  [{ kind: 'twoWay', fans: 3, fanDiaMm: 350 }, { L: 1850, H: 363, B: 960, A: 222, E: 1406, C: 672 }, ''],
  [{ kind: 'angled', fans: 1, fanDiaMm: null }, { L: 700, H: 345, B: 560, A: 84, E: 532, C: 392 }, ''],
  [{ kind: 'cubic', fans: 0, fanDiaMm: null }, { L: 660, H: 490, B: 500, A: 79, E: 502, C: 350 }, ''],
  [
    { kind: 'cubic', fans: 3, fanDiaMm: 500, dims: { B: 900, L: 0 } },
    { L: 2080, H: 690, B: 900, A: 250, E: 1580, C: 630 },
    'B',
  ],
])('estimates what the maker does not state: %o', (about, d, exact) => {
  // `dims` is emptied before `about` is spread, so a row's own `dims` survive. In the last row `L:
  // 0` counts as not stated and gives 3 · (500 + 110) + 250 = 2080, while C follows the stated B:
  // 0.7 · 900 = 630.
  const dimensions = coolerDimensions({ ...stated, dims: {}, ...about });
  expect(dimensions.d).toEqual(d);
  expect([...dimensions.exact].join('')).toBe(exact);
});

it('hangs a long cooler between its fans', () => {
  // The maker of the first states 830 mm and then four times 860.
  const places = (name: string, fans: number) => hangers(coolerDimensions(findModel(name)!).d, fans);
  expect(places('BS-550/250C7', 5)).toEqual([105, 935, 1795, 2655, 3515, 4375]);
  expect(places('BS-130/10A5', 1)).toEqual([85, 615]);
  // An estimated E is L − 2A, so the second hanger already sits at the far end: 433 + 2744 = 3610
  // − 433. Six fans then add none.
  expect(hangers(coolerDimensions({ ...stated, dims: {}, fans: 6, fanDiaMm: 450 }).d, 6)).toHaveLength(2);
});

it('takes the figures of the catalogue, and marks only the maker’s own as exact', () => {
  const { d, exact } = coolerDimensions(findModel('EV-520/12.5B7')!);
  expect(d).toEqual({ L: 1630, H: 180, B: 500, C: 430, E: 300, A: 196 });
  expect(dimLabel('L', d.L, exact.has('L'))).toBe('L 1630');
  expect(dimLabel('A', d.A, exact.has('A'))).toBe('A ≈ 196');

  const estimated = findModel('BS-230/20A5')!;
  expect(coolerDimensions(estimated).d.L).toBe(estimated.dims!.L);
  // The sizes are present, but the model's `estimated` flag alone empties the set.
  expect(coolerDimensions(estimated).exact.size).toBe(0);
});
