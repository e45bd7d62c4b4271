import { expect, it } from 'vitest';
import type { PriceChoice } from '../records.ts';
import { DEFAULT_COST_SETTINGS, priceEstimate } from './cost.ts';
import type { EstimateLine } from './line.ts';
import type { PriceBook, PriceItem } from './priceBook.ts';
import { priceOptions, priceText } from './priceOptions.ts';

const VALVE: EstimateLine = {
  key: 'eq|c1|9',
  matchKey: 'eq|Соленоидный вентиль',
  group: 'equipment',
  title: 'Соленоидный вентиль',
  spec: '',
  qty: 2,
  unit: 'шт',
};
const ARCHIVE = { defaultCost: 1000, priceStatus: 'архив' } as const;

const item = (supplier: string, sku: string, price: number, currency: PriceItem['currency']): PriceItem => ({
  supplier,
  sku,
  name: `Вентиль соленоидный ${sku}`,
  unit: 'шт',
  price,
  currency,
});
const BOOK: PriceBook = {
  suppliers: [
    { name: 'Рейн', discountPct: 15, pricesWithVat: true, loadedAt: '', items: 1 },
    { name: 'Янцзы', discountPct: 10, pricesWithVat: false, loadedAt: '', items: 1 },
  ],
  items: [
    item('Рейн', 'EVR 10', 40, 'EUR'),
    item('Янцзы', 'SV-10', 320, 'CNY'),
    item('Рейн', 'EVR 10', 1, 'EUR'),
  ],
};

function cell(line: Partial<EstimateLine>, choice?: PriceChoice) {
  const whole = { ...VALVE, ...line };
  const [priced] = priceEstimate(
    [whole],
    choice ? { [whole.key]: choice } : {},
    BOOK,
    DEFAULT_COST_SETTINGS,
  ).lines;
  return {
    text: plain(priceText(priced!, choice, DEFAULT_COST_SETTINGS)),
    list: (search?: string) =>
      priceOptions(priced!, choice, BOOK, DEFAULT_COST_SETTINGS, search).map(({ title, ...option }) => ({
        title: plain(title),
        ...option,
      })),
  };
}

const plain = (text: string) => text.replace(/\s/g, ' ');

it.each<[string, Partial<EstimateLine>, PriceChoice | undefined]>([
  ['Архив ТКП: 1 220 ₽/шт', ARCHIVE, undefined],
  ['По настройкам навеса: 1 220 ₽/шт', { defaultCost: 1000 }, undefined],
  ['Вручную: 2 440 ₽/шт', ARCHIVE, { manualPrice: 2000 }],
  ['Входит в агрегат', { ...ARCHIVE, inUnit: true }, undefined],
  ['— нет цены —', {}, undefined],
  // 40 € at 100 ₽ less 15 %, with VAT; 320 ¥ at 12,5 ₽ less 10 %, without.
  ['Вентиль соленоидный EVR 10 · EVR 10 · 3 400 ₽/шт (Рейн)', ARCHIVE, { supplier: 'Рейн', sku: 'EVR 10' }],
  ['Вентиль соленоидный SV-10 · SV-10 · 4 392 ₽/шт (Янцзы)', ARCHIVE, { supplier: 'Янцзы', sku: 'SV-10' }],
  // Chosen in a list that had it in Russian letters.
  ['Вентиль соленоидный EVR 10 · EVR 10 · 3 400 ₽/шт (Рейн)', ARCHIVE, { supplier: 'Рейн', sku: 'ЕVR 10' }],
  ['Архив ТКП: 1 220 ₽/шт · EVR 3 (Рейн): нет в прайсе', ARCHIVE, { supplier: 'Рейн', sku: 'EVR 3' }],
])('reads "%s"', (text, line, choice) => {
  expect(cell(line, choice).text).toBe(text);
});

it('offers the default, a typed price, the unit and each matching article once', () => {
  expect(cell(ARCHIVE).list()).toEqual([
    { id: 'default', title: 'Архив ТКП: 1 220 ₽/шт', choice: undefined, isOn: true },
    { id: 'manual', title: 'Цена вручную', choice: { manualPrice: 1000 }, isOn: false },
    { id: 'included', title: 'Входит в агрегат', choice: { included: true }, isOn: false },
    expect.objectContaining({ choice: { supplier: 'Рейн', sku: 'EVR 10' } }),
    expect.objectContaining({ choice: { supplier: 'Янцзы', sku: 'SV-10' } }),
  ]);
  expect(
    cell({ group: 'materials' })
      .list()
      .map(({ id }) => id),
  ).not.toContain('included');
});

it('stores what tells apart a part of the unit that is priced, and nothing for a price still to be typed', () => {
  const [byDefault, byHand, included] = cell({ inUnit: true }).list();
  expect([byDefault, byHand, included]).toMatchObject([
    { choice: {}, isOn: false },
    { choice: undefined, isOn: false },
    { choice: { included: true }, isOn: true },
  ]);
});

it('searches name and number for every word, and keeps a chosen article that the line does not resemble', () => {
  expect(
    cell(ARCHIVE)
      .list('sv вент')
      .map(({ choice }) => choice?.sku),
  ).toEqual(['SV-10']);
  expect(cell(ARCHIVE).list('насос')).toEqual([]);
  expect(cell(ARCHIVE).list('ЕVR')).toHaveLength(1); // "Е" is a Russian letter
  const pipe = cell({ title: 'Труба' }, { supplier: 'Рейн', sku: 'EVR 10' }).list();
  expect(pipe.at(-1)).toMatchObject({ choice: { sku: 'EVR 10' }, isOn: true });
});
