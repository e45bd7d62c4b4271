import { expect, it } from 'vitest';
import { parsePrice, vatIn } from './priceCells.ts';

it.each([
  ['2 000,5 руб', 2000.5],
  ['12 500,00 руб.', 12_500],
  ['3,150.00', 3150],
  ['1.250,00 ₽', 1250],
  ['1.234,5', 1234.5],
  ['12.500', 12.5],
  ['€ 99', 99],
  ['3 150 р.', 3150],
  ['3150 руб./шт', 3150],
  ['3150 руб. за 1 кв. м', 3150],
  ['1500 рублей', 1500],
  ['3 150.-', 3150],
  ["3'150.00 EUR", 3150],
  ['1 890,00 у.е. с НДС', 1890],
  ['от 3150', undefined],
  ['1000–1500', undefined],
  ['-5', undefined],
  ['R404A', undefined],
  ['по запросу', undefined],
  ['', undefined],
])('%s is %s', (text, value) => {
  expect(parsePrice(text)).toBe(value);
});

it.each([
  ['Цена с НДС', true],
  ['Цена, руб. (с учётом НДС 22 %)', true],
  ['Цена, в т. ч. НДС', true],
  ['Цена (НДС включён)', true],
  ['Стоимость (вкл. НДС)', true],
  ['Цены указаны в том числе НДС 22%', true],
  ['Цена без НДС, руб.', false],
  ['Цена без учета НДС', false],
  ['Цена (НДС не включён)', false],
  ['Цена + НДС', false],
  ['Прайс НДС', undefined],
  ['Цена', undefined],
])('"%s" has the tax in it: %s', (title, isIn) => {
  expect(vatIn(title)).toBe(isIn);
});
