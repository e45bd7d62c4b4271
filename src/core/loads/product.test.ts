import { describe, expect, it } from 'vitest';
import type { ChamberInput, ProductLoad, ProductMode } from '../records.ts';
import { defaultInput, productLoad } from '../room/defaultInput.ts';
import { contextOf } from './items.ts';
import { coldProduct, product } from './product.ts';

/** A room with 1000 kg of something that freezes at −1 °C. */
function roomWith(mode: ProductMode, load: Partial<ProductLoad>, change: Partial<ChamberInput> = {}) {
  const goods = {
    name: 'Мясо',
    tFreeze: -1,
    cpAbove: 4,
    cpBelow: 2,
    latent: 200,
    mass: 1000,
    ...load,
  };
  return { ...defaultInput(), mode, products: [productLoad('usda:apple', goods)], ...change };
}

// 1 kW is 86,400 kJ a day.
it.each([
  {
    name: 'storage: the day, and twice as much in the 12 h of arrival',
    input: roomWith('storage', { tIn: 4, tOut: 2, mass: 10_800 }),
    modern: [1, 2],
    tbal: [1, 2],
  },
  {
    name: 'two batches of 8 h',
    input: roomWith('cooling', { tIn: 25, tOut: 0, processHours: 8, batchesPerDay: 2 }),
    modern: [2.3148, 3.4722],
    tbal: [3.4722, 3.4722],
  },
  {
    name: 'no batch a day',
    input: roomWith('cooling', { tIn: 25, tOut: 0, processHours: 8, batchesPerDay: 0 }),
    modern: [0, 3.4722],
    tbal: [3.4722, 3.4722],
  },
  {
    // 4 · 5 + 200 + 2 · 17 = 254 kJ/kg in a day.
    name: 'freezing through the freezing point',
    input: roomWith('freezing', { tIn: 4, tOut: -18 }),
    modern: [2.9398, 2.9398],
    tbal: [2.9398, 2.9398],
  },
  {
    name: 'packaging at the pace of its product',
    input: roomWith(
      'cooling',
      { tIn: 5, tOut: 5, processHours: 12 },
      { packaging: [{ material: 'Дерево', cp: 2.72, mass: 1000, tIn: 20, tOut: 5 }] },
    ),
    modern: [0.4722, 0.9444],
    tbal: [0.9444, 0.9444],
  },
])('$name', ({ input, modern, tbal }) => {
  for (const [method, [kw, peakKw]] of [['modern', modern] as const, ['tbal', tbal] as const]) {
    const item = product(input, contextOf({ method }));
    expect(item.kw).toBeCloseTo(kw!, 4);
    expect(item.peakKw).toBeCloseTo(peakKw!, 4);
  }
});

describe('goods colder than they leave', () => {
  const input = roomWith('storage', { tIn: -18, tOut: 2 });

  it('take heat with them, the thawing included', () => {
    // 2 · 17 + 200 + 4 · 3 = 246 kJ/kg.
    const item = coldProduct(input, contextOf({}))!;
    expect(item).toMatchObject({ peakKw: 0, credit: true });
    expect(item.kw).toBeCloseTo((-246 * 1000) / 86_400, 9);
    expect(item.steps.map(({ label, formula }) => [label, formula])).toEqual([
      ['Δh Мясо', '−[cp,зам·(tзам − tн) + L + cp·(tк − tзам)] = −[2·17,0 + 200 + 4·3,0]'],
      ['Мясо: среднесуточно', 'G·Δh/86400 = 1000 · (-246,0) / 86400'],
      ['Мясо: в часы поступления (12 ч), в пик не входит', 'G·Δh/(12·3600)'],
    ]);
    const item0 = product(input, contextOf({}));
    expect(item0).toMatchObject({ kw: 0, steps: [] });
    expect(item0.notes).toEqual([
      'Мясо: поступает холоднее камеры (-18 °C) — см. отрицательную статью «Отогрев холодного продукта и тары».',
    ]);
  });

  it('count nothing in the table method', () => {
    expect(coldProduct(input, contextOf({ method: 'tbal' }))).toBeUndefined();
    const { kw, steps } = product(input, contextOf({ method: 'tbal' }));
    expect(kw).toBe(0);
    expect(steps[0]).toMatchObject({ formula: 'cp·Δt = 4·(-18 − 2)', value: 0 });
  });
});

describe('formulas', () => {
  it.each([
    { tIn: 4, tOut: -1, formula: 'cp·Δt = 4·(4 − -1)' },
    { tIn: -1, tOut: -18, formula: 'cp,зам·Δt = 2·(-1 − -18)' },
    { tIn: 4, tOut: -18, formula: 'cp·(4 − -1) + L + cp,зам·(-1 − -18) = 4·5,0 + 200 + 2·17,0' },
  ])('from $tIn to $tOut °C', ({ tIn, tOut, formula }) => {
    expect(product(roomWith('storage', { tIn, tOut }), contextOf({})).steps[0]!.formula).toBe(formula);
  });
});

it('tells how long a batch freezes, where the air freezes it at all', () => {
  const goods = { tIn: 4, tOut: -18 };
  const at = (tRoom: number) => ({ room: { ...defaultInput().room, tRoom } });
  const stepsAt = (tRoom: number) => product(roomWith('freezing', goods, at(tRoom)), contextOf({})).steps;
  expect([stepsAt(-30).length, stepsAt(1.5).length]).toEqual([3 + 5, 3]);
});
