import { expect, it } from 'vitest';
import { findItem } from './articleNames.ts';
import type { PriceItem } from './priceBook.ts';

// Names carry their sizes. The choices are older than the list: some name an article without them, or one that is gone.
it.each([
  ['Дверь РДО', 'Дверь РДО · 900х2000'],
  ['Панель PIR 80 1185', 'Панель PIR · 80 · 1185'],
  ['ВВГнг 1,5 3', 'ВВГнг · 1,5 · 3'],
  ['800х1900', 'Двери откатные · 800х1900'],
  ['Панель PIR', undefined], // either
  ['Ворота 3000 3000', undefined],
  ['Панель PIR · 80', undefined],
  ['Панель PIR · 80 · 1185 · AISI', undefined],
  ['Дверь РДО с окном', undefined],
  ['Дверь РДО 900х2000 с окном', undefined],
  ['1185', undefined],
])('a choice of %s is that of %s', (sku, name) => {
  const items = [
    'Дверь РДО · 900х2000',
    'Панель PIR · 80 · 1185',
    'Панель PIR · 100 · 1185',
    'ВВГнг · 1,5 · 3',
    'ВВГнг · 1,5 · 5',
    'Двери откатные · 800х1900',
    'Ворота · 3000 · 3500',
  ].map(
    (one): PriceItem => ({ supplier: 'Холод', sku: one, name: one, unit: 'шт', price: 1, currency: 'RUB' }),
  );
  expect(findItem({ supplier: 'Холод', sku }, { suppliers: [], items })?.name).toBe(name);
});
