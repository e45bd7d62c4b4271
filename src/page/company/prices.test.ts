import { afterEach, expect, it, vi } from 'vitest';
import { inBrowser } from '../../../tools/testing/inBrowser.ts';
import { fromMemory, type PriceBook, type PriceMemory } from '../../core/estimate/priceBook.ts';

afterEach(() => vi.useRealTimers());

it('gives the estimates the same prices until they change, and another day once a day', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 2, 3, 9) });
  inBrowser('http://127.0.0.1');
  const { pricesOfToday, readPricesAnew, rememberPrice, savePriceBook } = await import('./prices.ts');
  const first = pricesOfToday();
  expect(first).toMatchObject({ book: { suppliers: [], items: [] }, memory: {} });
  vi.setSystemTime(new Date(2027, 2, 3, 23));
  expect(pricesOfToday()).toBe(first);
  vi.setSystemTime(new Date(2027, 2, 4, 1));
  const next = pricesOfToday();
  expect([next.now, next.book === first.book]).toEqual([new Date(2027, 2, 4, 1), true]);

  rememberPrice('pipe|3', { supplier: 'А', sku: '7' });
  expect(pricesOfToday().memory).toMatchObject({ 'pipe|3': { supplier: 'А', sku: '7' } });

  const book: PriceBook = {
    suppliers: [],
    items: [{ supplier: 'А', sku: '7', name: 'Труба', unit: 'м', price: 1, currency: 'RUB' }],
  };
  vi.spyOn(localStorage, 'setItem').mockImplementationOnce(() => {
    throw new Error('QuotaExceededError');
  });
  expect(savePriceBook(book)).toMatch(/работает до закрытия вкладки/);
  expect(pricesOfToday().book).toBe(book);
  readPricesAnew();
  expect(pricesOfToday().book.items).toEqual([]);
});

it('leaves projects whose files keep no prices what they had before the first choice', async () => {
  const stored = JSON.stringify({ filter: { supplier: 'А', sku: '1' } });
  inBrowser('http://127.0.0.1', new Map([['nivalo-calc:price-memory', stored]]));
  const { loadPriceMemory, rememberPrice } = await import('./prices.ts');
  const [first, second] = ['1', '2'].map((sku) => ({ supplier: 'А', sku }));
  const taken = (remembered?: PriceMemory) =>
    ['filter', 'pipe'].map((position) => fromMemory(loadPriceMemory(), position, remembered));
  expect(taken()).toEqual([first, {}]);
  for (const [choice, now] of [
    [second, second],
    [{}, {}],
    [first, first],
  ]) {
    rememberPrice('filter', choice!);
    rememberPrice('pipe', choice!);
    expect([taken(), taken({})]).toEqual([
      [first, {}],
      [now, now],
    ]);
  }
});
