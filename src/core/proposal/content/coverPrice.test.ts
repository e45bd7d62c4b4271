import { expect, it } from 'vitest';
import { wholePercentages } from '../../text/numbers.ts';
import { priceParts } from './coverPrice.ts';
import type { PrintedBlock } from './priceRows.ts';

const block = (kind: PrintedBlock['kind'], ...sums: number[]): PrintedBlock => ({
  id: kind,
  kind,
  title: kind === 'envelope' ? 'Панели и двери' : 'Навес',
  rows: sums.map((sum, i) => ({ title: `Строка ${i + 1}`, sale: 0, sum })),
  sale: 0,
  sum: sums.reduce((all, sum) => all + sum),
});
const partsOf = (...blocks: PrintedBlock[]) => priceParts(blocks, 8).map(({ title, sum }) => [title, sum]);

it('splits the price with VAT by its largest parts, the rest last', () => {
  expect(
    partsOf(block('cold', 100), block('delivery', 500), block('envelope', 200), block('build', 300)),
  ).toEqual([
    ['Навес', 300],
    ['Ограждения: панели, двери, монтаж', 200],
    ['Холодоснабжение 8 камер с монтажом', 100],
    ['Доставка и накладные', 500],
  ]);
  expect(partsOf(block('cold', 100))).toEqual([]);
  expect(wholePercentages([8_621_481, 7_122_093, 2_998_776])).toEqual([46, 38, 16]);
});

it('names a discount beside what else the engineer has added', () => {
  const offer = [block('cold', 1000), block('delivery', 50)];
  expect(partsOf(...offer, block('extra', 30, -40)).slice(1)).toEqual([
    ['Дополнительные позиции', 30],
    ['Доставка и накладные', 50],
    ['Строка 2', -40],
  ]);
  expect(partsOf(...offer, block('extra', -20, -40)).slice(1)).toEqual([
    ['Доставка и накладные', 50],
    ['Скидки', -60],
  ]);
});
