import { describe, expect, it } from 'vitest';
import type { KpExtraLine, PriceChoice } from '../records.ts';
import { DEFAULT_COST_SETTINGS, itemNetPrice, priceEstimate, withExtraLines, withRatesNote } from './cost.ts';
import type { EstimateLine } from './line.ts';
import type { PriceBook, PriceItem } from './priceBook.ts';
import { type EstimateWork, workOf } from './works.ts';

function line(
  group: EstimateLine['group'],
  qty: number,
  defaultCost?: number,
  rest: Partial<EstimateLine> = {},
) {
  const key = rest.key ?? `${group}|${qty}`;
  const price = defaultCost === undefined ? {} : { defaultCost, priceStatus: 'оценка' as const };
  return { key, matchKey: key, group, title: key, spec: '', qty, unit: 'шт', ...price, ...rest };
}

const supplier = { name: 'Холод', discountPct: 15, pricesWithVat: true, loadedAt: '', items: 1 };
const item: PriceItem = {
  supplier: 'Холод',
  sku: 'A1',
  name: 'Клапан',
  unit: 'шт',
  price: 4000,
  currency: 'EUR',
};
const book: PriceBook = {
  suppliers: [supplier],
  items: [item, { ...item, price: 1 }, { ...item, sku: 'A3', name: 'Вентиль' }],
};

function estimate(lines: EstimateLine[], works: EstimateWork[] = []) {
  return priceEstimate(lines, {}, book, DEFAULT_COST_SETTINGS, works);
}

describe('the price of a line', () => {
  it.each<{ what: string; choice?: PriceChoice; inUnit?: true; unitCost: number; source: string }>([
    { what: 'inside the unit, no choice', inUnit: true, unitCost: 0, source: 'included' },
    {
      what: 'inside the unit, the empty choice',
      inUnit: true,
      choice: {},
      unitCost: 7800,
      source: 'archive',
    },
    { what: '0 by hand', inUnit: true, choice: { manualPrice: 0 }, unitCost: 0, source: 'manual' },
    { what: 'an article', choice: { supplier: 'Холод', sku: 'A1' }, unitCost: 278_688.52, source: 'price' },
    {
      what: 'an article that had no number when it was chosen',
      choice: { supplier: 'Холод', sku: 'Вентиль' },
      unitCost: 278_688.52,
      source: 'price',
    },
    {
      what: 'one of two with that name',
      choice: { supplier: 'Холод', sku: 'Клапан' },
      unitCost: 7800,
      source: 'archive',
    },
    {
      what: 'an article that is gone',
      choice: { supplier: 'Холод', sku: 'A2' },
      unitCost: 7800,
      source: 'archive',
    },
    {
      what: 'an article of another supplier',
      choice: { supplier: 'Лёд', sku: 'A1' },
      unitCost: 7800,
      source: 'archive',
    },
    { what: 'inside the unit by choice', choice: { included: true }, unitCost: 0, source: 'included' },
  ])('$what: $unitCost', ({ choice, inUnit, unitCost, source }) => {
    const part = line('equipment', 2, 7800, { key: 'k', ...(inUnit && { inUnit }) });
    const [priced] = priceEstimate([part], choice ? { k: choice } : {}, book, DEFAULT_COST_SETTINGS).lines;
    expect(priced).toMatchObject({ source, cost: 2 * priced!.unitCost! });
    expect(priced!.unitCost).toBeCloseTo(unitCost, 2);
    expect(priced!.sale).toBeCloseTo(2 * 1.6 * unitCost, 1);
  });

  it('a missing one is named, and counts as 0', () => {
    const { missing, lines, saleNet } = estimate([line('equipment', 1)]);
    expect(missing).toEqual(lines);
    expect(lines[0]).not.toHaveProperty('unitCost');
    expect(saleNet).toBe(0);
  });

  it('an article without rate or supplier keeps its number', () => {
    expect(itemNetPrice({ ...item, currency: 'CNY' }, undefined, { rates: {}, vatPct: 20 })).toBe(4000);
  });
});

describe('works and totals', () => {
  const panel = (kind: string, mm: number, m2: number, cost: number) =>
    line('panels', m2, cost, { key: `panel|${kind}|PIR|${mm}`, thicknessMm: mm });
  const whole = estimate(
    [
      panel('Стеновая', 120, 250, 3170),
      panel('Кровельная', 100, 60, 3191),
      line('doors', 2, 62_371),
      line('equipment', 1, 409_793),
      line('materials', 20, 2219),
      line('construction', 4.78, 170_000),
    ],
    [workOf('construction', 'Фундаменты', 300_160, '')],
  );

  it('a whole object', () => {
    expect(whole.works.map(({ sale }) => Math.round(sale * 100) / 100)).toEqual([
      225_000, 62_400, 65_566.88, 300_160, 202_585.15,
    ]);
    expect(whole.works.map(({ note }) => note.replace(/\s/g, ' '))).toEqual([
      '120 мм: 250,00 м² × 900 ₽',
      '100 мм: 60,00 м² × 1 040 ₽ (ставка стеновых × 1,3)',
      '10 % от цены оборудования с наценкой',
      '',
      '5 % от суммы КП',
    ]);
    expect(whole.lines.at(-1)).toMatchObject({ key: 'panel|acc', spec: '12 % от стоимости панелей' });
    expect(whole.saleNet).toBeCloseTo(4_254_288.05, 2);
    expect(whole.saleGross).toBeCloseTo(5_190_231.41, 2);
    expect(whole.marginPct).toBeCloseTo(21.27, 2);
  });

  it('doors are put up also between panels of the customer', () => {
    // 100 000 and 35 % of markup; a tenth of it, as for equipment.
    const { works } = estimate([panel('Кровельная', 100, 60, 3191), line('doors', 2, 50_000)]);
    expect(works.map(({ title, sale }) => [title, Math.round(sale)])).toContainEqual([
      'Монтаж дверей',
      13_500,
    ]);
  });

  it('extra lines of the proposal leave the margin as it is', () => {
    const extra = (title: string, qty: number, price: number, option?: boolean): KpExtraLine => ({
      id: title,
      title,
      qty,
      unit: 'шт',
      price,
      ...(option && { option }),
    });
    const lines = [
      extra('Стеллажи', 2, 15_000),
      extra('Завеса', 1, 99_999, true),
      extra(' ', 1, 5),
      extra('Скидка', 0, 5),
    ];
    const { works, saleNet, margin, marginPct, vat } = withExtraLines(whole, lines, 22);
    expect(works.slice(5)).toEqual([workOf('extra', 'Стеллажи', 30_000, 'вне расчёта')]);
    expect(saleNet).toBeCloseTo(4_284_288.05, 2);
    expect(vat).toBeCloseTo(0.22 * 4_284_288.05, 2);
    expect(margin).toBeCloseTo(905_025.82, 2);
    expect(marginPct).toBeCloseTo(21.12, 2);
    expect(withExtraLines(whole, lines.slice(1), 22)).toBe(whole);
  });

  it('a discount is taken from the margin, not from the costs', () => {
    const line: KpExtraLine = { id: 'x', title: 'Скидка', qty: 2, unit: 'шт', price: -50_000 };
    const { costTotal, saleNet, margin } = withExtraLines(whole, [line], 22);
    expect(costTotal).toBe(whole.costTotal);
    expect(saleNet).toBeCloseTo(4_154_288.05, 2);
    expect(margin).toBeCloseTo(805_025.82, 2);
  });

  it('gas-tight rooms cost more to install', () => {
    const areas = [
      { kind: 'Стеновая', filler: 'PIR', thicknessMm: 120, areaM2: 100 } as const,
      { kind: 'Кровельная', filler: 'PIR', thicknessMm: 100, areaM2: 10.5 } as const,
    ];
    const { works } = priceEstimate([], {}, book, DEFAULT_COST_SETTINGS, [], { rooms: ['К1', 'К2'], areas });
    // 30 % of 100 · 900 + 10.5 · 1040.
    expect(works[0]!.sale).toBeCloseTo(30_276, 6);
    expect(works[0]!.note).toBe(
      '+30 % к монтажу 110,50 м² панелей (К1, К2): герметизация стыков панелей, примыканий к полу и потолку, проходок',
    );
    const none = { ...DEFAULT_COST_SETTINGS, gasTightInstallPct: 0 };
    expect(priceEstimate([], {}, book, none, [], { rooms: ['К1'], areas }).works).toEqual([]);
  });

  it('rates beside sums with VAT say that they have none', () => {
    expect(withRatesNote('10 м² × 900 ₽')).toBe('10 м² × 900 ₽; ставки без НДС');
    expect(withRatesNote('5 % от суммы КП')).toBe('5 % от суммы КП');
  });
});
