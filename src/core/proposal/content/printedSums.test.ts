// Whoever adds up the customer's paper gets its totals, to the rouble.
import { expect, it } from 'vitest';
import { enteredObjects } from '../../../../tools/objects/enteredObjects.ts';
import { PRICES } from '../../../../tools/objects/proposalObjects.ts';
import { randomObject } from '../../../../tools/objects/randomObjects.ts';
import { randomFrom } from '../../../../tools/objects/randomPlans.ts';
import { panelKey } from '../../estimate/line.ts';
import { wholeTotals } from '../../estimate/wholeSums.ts';
import { estimateOf, kpBlocksOf, kpModelOf } from '../../project/derived.ts';
import { newProjectCost } from '../../project/file/projectFile.ts';
import type { KpExtraLine, ProjectState } from '../../records.ts';
import { numFixed, sumOf } from '../../text/numbers.ts';
import { priceParts } from './coverPrice.ts';
import { extraLineSum } from './priceRows.ts';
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

it('makes up the price of any object from its printed parts, whatever the engineer adds or takes off', () => {
  for (let seed = 1; seed <= 60; seed += 1) {
    const random = randomFrom(seed);
    const { cost = newProjectCost(), ...object } = randomObject(seed);
    const vatPct = [0, 10, 22][random(3)]!;
    const extra = Array.from(
      { length: 1 + random(4) },
      (_, i): KpExtraLine => ({
        id: `x${i}`,
        title: ['Скидка', 'Доставка', 'Обучение', ' '][random(4)]!,
        qty: 1 + random(20) / 8,
        unit: 'шт',
        price: (random(200_001) - 100_000) * 7.01,
        ...(random(4) === 0 && { option: true }),
      }),
    );
    const settings = { ...cost.settings, vatPct };
    const project: ProjectState = { ...object, cost: { ...cost, settings, kp: { ...cost.kp, extra } } };
    const { res } = estimateOf(project, PRICES);
    if (res.lines.length === 0) continue; // all rooms are there already
    const factor = 1 + vatPct / 100;
    const { net, gross } = wholeTotals(res);
    const own = extra.filter(({ title, option }) => title !== ' ' && !option);
    for (const [shown, total] of [
      [1, net],
      [factor, gross],
    ] as const) {
      const ownSum = sumOf(own.map((line) => extraLineSum(line, shown)));
      const systems = kpBlocksOf(project, PRICES, shown).filter(({ kind }) => kind !== 'extra');
      expect(sumsOf(systems) + ownSum, `price by systems ${seed}`).toBe(total);
      const { groups, worksSum } = specificationOf(res, shown);
      expect(sumsOf(groups) + worksSum + ownSum, `specification ${seed}`).toBe(total);
    }
    const blocks = kpBlocksOf(project, PRICES, factor);
    const parts = priceParts(blocks, 1);
    expect(sumsOf(parts), `first page ${seed}`).toBe(gross);
    const takenOff = own.filter(({ price }) => price < 0).map((line) => extraLineSum(line, factor));
    expect(parts.find(({ id }) => id === 'discount')?.sum ?? 0, `discount ${seed}`).toBe(sumOf(takenOff));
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
