import { describe, expect, it } from 'vitest';
import type { ChamberInput, ProductLoad, ProductMode } from '../records.ts';
import { editEquipment } from '../refrigeration/equipment.ts';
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

describe('warnings', () => {
  const atMinus30 = { room: { ...defaultInput().room, tRoom: -30 } };
  it.each([
    {
      name: 'goods that freeze in a store',
      input: roomWith('storage', { tIn: 4, tOut: -2 }, { room: { ...defaultInput().room, tRoom: 0 } }),
      text: /^Мясо поступает при 4 °C и замерзает в камере хранения/,
    },
    {
      name: 'fresh goods that count as freezing',
      input: roomWith('storage', { tIn: 16, tOut: -2 }, { room: { ...defaultInput().room, tRoom: -2 } }),
      text: /^Мясо поступает при 16 °C и замерзает .* Если он остаётся свежим, задайте конечную t -1 °C\.$/,
    },
    {
      name: 'fresh goods that count as frozen before they came',
      input: roomWith('storage', { tIn: -3, tOut: -3 }, { room: { ...defaultInput().room, tRoom: -3 } }),
      text: /^Мясо: конечная температура -3 °C ниже точки замерзания -1 °C\..* задайте конечную t -1 °C/,
    },
    {
      name: 'goods that stay warmer than the store',
      input: roomWith('storage', { tIn: 4, tOut: 3.6 }), // in air of 1.5 °C
      text: /^Мясо: конечная температура 3,6 °C, а воздух в камере 1,5 °C\./,
    },
    {
      name: 'goods that come cold into a blast chiller',
      input: roomWith(
        'cooling',
        { tIn: 4, tOut: 3 },
        { equipment: editEquipment(undefined, { cooler: { purpose: 'blastChill' } }) },
      ),
      text: /^Мясо: в камеру шокового охлаждения поступает при 4 °C и уходит при 3 °C/,
    },
    {
      name: 'chilling of goods that are cold',
      input: roomWith('cooling', { tIn: 4, tOut: 3 }),
      text: /^Мясо: на охлаждение поступает при 4 °C/,
    },
    {
      // Apples, by their key: frost spoils them.
      name: 'air that freezes what it chills',
      input: roomWith('cooling', { tIn: 25, tOut: 3 }, { room: { ...defaultInput().room, tRoom: -3 } }),
      text: /^Мясо: конечная температура 3 °C, а воздух в камере -3 °C: такой воздух продукт подморозит\. Поставьте не ниже -1 °C/,
    },
    {
      name: 'air too warm to chill them',
      input: roomWith('cooling', { tIn: 25, tOut: 3 }, { room: { ...defaultInput().room, tRoom: 10 } }),
      text: /^Мясо: конечная температура 3 °C, а воздух в камере 10 °C: до неё продукт здесь не охладится/,
    },
    {
      name: 'a store that would have to chill carcasses',
      input: roomWith('storage', { tIn: 38, tOut: 1.5 }),
      text: /^Мясо: поступает при 38 °C, а обработка — «Хранение»/,
    },
    {
      // 380 kg/m³ of apples.
      name: 'more goods than the room has space for',
      input: roomWith(
        'storage',
        { name: 'Яблоки', storedMass: 7600 },
        { room: { ...defaultInput().room, length: 3, width: 2.5, height: 2.5 } },
      ),
      text: /^На хранении 7.600 кг: столько продукта занимает не меньше 20 м³, а объём камеры 18,8 м³\./,
    },
    {
      name: 'more batches than a day has time for',
      input: roomWith('cooling', { tIn: 25, tOut: 3, processHours: 8, batchesPerDay: 4 }),
      text: /^Партий в сутки 4 по 8 ч — вместе 32 ч \(Мясо\)\./,
    },
    {
      name: 'a batch that the room has no space for',
      input: roomWith(
        'cooling',
        { name: 'Яблоки', mass: 7600 },
        { room: { ...defaultInput().room, length: 3, width: 2.5, height: 2.5 } },
      ),
      text: /^В партии 7.600 кг: столько продукта занимает не меньше 20 м³, а объём камеры 18,8 м³\./,
    },
    {
      // Pallets of 600 kg, 36 of them.
      name: 'more goods than stand in its layout',
      input: roomWith(
        'storage',
        { name: 'Яблоки', storedMass: 23_000 },
        { storage: { kind: 'pallets', massManual: true } },
      ),
      text: /^На хранении 23.000 кг, а по расстановке в камеру входит 21.600 кг\./,
    },
    {
      name: 'more goods a day than the room stores',
      input: roomWith('storage', { mass: 4000, storedMass: 3800 }),
      text: /^За сутки поступает 4.000 кг, а на хранении всего 3.800 кг/,
    },
    {
      name: 'air too warm to freeze them',
      input: roomWith('freezing', { tIn: 4, tOut: -18 }),
      text: /^Воздух 1,5 °C не обеспечивает заморозку Мясо до -18 °C в центре\.$/,
    },
    {
      // From -5 to -20 °C 1/5 − 1/20 of 200 kJ/kg: 2 kJ/(kg·K) more than the 1.88 of frozen apples.
      name: 'goods that come partly frozen',
      input: roomWith('freezing', { tIn: -5, tOut: -20 }, atMinus30),
      text: /^Мясо: поступает при -5 °C, когда замёрзла ещё не вся вода.* «cp после замерзания» 3,9 кДж/,
    },
    {
      name: 'too little time',
      input: roomWith('freezing', { tIn: 4, tOut: -18, processHours: 4 }, atMinus30),
      text: /^По методу Pham заморозка займёт ≈ \d+,\d ч, а задано 4 ч/,
    },
  ])('$name', ({ input, text }) => {
    const ctx = contextOf({});
    product(input, ctx);
    expect(ctx.warnings.map((warning) => warning.text)).toEqual([expect.stringMatching(text)]);
  });

  it.each([
    { what: 'goods as warm as the store but for 2 K', goods: { tIn: 4, tOut: 3.5 } },
    { what: 'cold goods that leave before they are warm', goods: { tIn: -10, tOut: -5 } },
    { what: 'a room full of goods', goods: { name: 'Яблоки', storedMass: 12 * 6 * 4 * 380 } },
  ])('are silent about $what', ({ goods }) => {
    const ctx = contextOf({});
    product(roomWith('storage', goods), ctx);
    expect(ctx.warnings).toEqual([]);
  });

  it('are silent about goods kept fresh a little below their freezing point, and about frozen ones', () => {
    const ctx = contextOf({});
    const store = (tRoom: number) => ({ room: { ...defaultInput().room, tRoom } });
    product(roomWith('storage', { tIn: 16, tOut: -1 }, store(-3.5)), ctx);
    product(roomWith('storage', { tIn: -18, tOut: -18 }, store(-18)), ctx);
    expect(ctx.warnings).toEqual([]);
  });

  it('are silent about partly frozen goods once their heat capacity counts the water', () => {
    const ctx = contextOf({});
    // 15 % of 60 kJ/kg over 15 K add 0.6 kJ/(kg·K) to the 1.88 of frozen apples.
    const goods = { tIn: -5, tOut: -20, latent: 60, cpBelow: 2.5, processHours: 24 };
    product(roomWith('freezing', goods, atMinus30), ctx);
    expect(ctx.warnings).toEqual([]);
  });

  it('are silent about a day of freezing in cold air', () => {
    const ctx = contextOf({});
    const { steps } = product(roomWith('freezing', { tIn: 4, tOut: -18 }, atMinus30), ctx);
    expect(ctx.warnings).toEqual([]);
    expect(steps).toHaveLength(3 + 5);
  });
});
