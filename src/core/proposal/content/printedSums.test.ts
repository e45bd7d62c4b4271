// Whoever adds up the customer's paper gets its totals, to the rouble.
import { expect, it } from 'vitest';
import { enteredObjects } from '../../../../tools/objects/enteredObjects.ts';
import { PRICES } from '../../../../tools/objects/proposalObjects.ts';
import { panelKey } from '../../estimate/line.ts';
import { wholeTotals } from '../../estimate/wholeSums.ts';
import { estimateOf, kpBlocksOf, kpModelOf } from '../../project/derived.ts';
import type { ProjectState } from '../../records.ts';
import { numFixed, sumOf } from '../../text/numbers.ts';
import { specificationOf } from './specification.ts';

const EXTRA = [
  { id: '1', title: 'Доставка', qty: 3, unit: 'рейс', price: 1000.15 },
  { id: '2', title: 'Обучение', qty: 1, unit: 'шт', price: 99.5 },
];

const sumsOf = (parts: readonly { sum: number }[]) => sumOf(parts.map(({ sum }) => sum));

it.each(Object.entries(enteredObjects()))('adds up as printed: %s', (_, object) => {
  const cost = { ...object.cost!, kp: { ...object.cost!.kp, extra: EXTRA } };
  const project: ProjectState = { ...object, cost };
  const { res } = estimateOf(project, PRICES);
  const { net, vat, gross } = wholeTotals(res);
  expect(net + vat).toBe(gross);
  for (const [factor, total] of [
    [1.22, gross],
    [1, net],
  ] as const) {
    const blocks = kpBlocksOf(project, PRICES, factor);
    expect(sumsOf(blocks)).toBe(total);
    for (const { rows, sum } of blocks) if (rows.length > 0) expect(sumsOf(rows)).toBe(sum);

    const { groups, works, worksSum } = specificationOf(res, factor);
    const extra = blocks.find(({ kind }) => kind === 'extra')!.sum;
    expect(sumsOf(groups) + worksSum + extra).toBe(total);
    expect(sumsOf(works)).toBe(worksSum);
    for (const { rows, sum } of groups) expect(sumsOf(rows)).toBe(sum);
  }
});

it.each(Object.entries(enteredObjects()))('orders the panels that it sells: %s', (_, object) => {
  const { spec } = kpModelOf(object, PRICES);
  const sold = estimateOf(object, PRICES).res.lines.filter(({ key }) =>
    spec.some((row) => panelKey(row) === key),
  );
  expect(sold.length).toBeGreaterThan(0);
  for (const { key, qty } of sold) {
    const areas = spec.filter((row) => panelKey(row) === key).map(({ areaM2 }) => areaM2);
    expect(numFixed(sumOf(areas), 1)).toBe(numFixed(qty, 1));
  }
});
