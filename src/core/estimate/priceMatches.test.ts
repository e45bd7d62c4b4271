import { describe, expect, it } from 'vitest';
import { matchPriceItems } from './priceMatches.ts';

describe('articles for a line', () => {
  const items = ['Панель стеновая 1000', 'Панель', 'ПАНЕЛЬ стеновая 100', 'Дверь'].map((name) => ({
    supplier: 'П',
    sku: name,
    name,
    unit: 'м²',
    price: 1,
    currency: 'RUB' as const,
  }));
  const search = (title: string, spec = '', group: 'panels' | 'equipment' = 'equipment', limit?: number) =>
    matchPriceItems({ title, spec, group }, items, limit).map(({ name }) => name);

  it('are matched by whole words, sizes twice', () => {
    // 4 of 3 words, 2 of 3, and 1 of 3 is too little.
    expect(search('Панель стеновая 100')).toEqual(['ПАНЕЛЬ стеновая 100', 'Панель стеновая 1000']);
    expect(search('Панель')).toHaveLength(3);
    expect(search('Панель', '', 'equipment', 1)).toEqual(['Панель стеновая 1000']);
  });

  it('the requirement counts for panels and doors only', () => {
    expect(search('А', 'дверь')).toEqual([]);
    expect(search('А', 'дверь', 'panels')).toEqual(['Дверь']);
  });
});
