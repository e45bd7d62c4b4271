import { expect, it } from 'vitest';
import { memoByContent, memoByRef, memoByText } from './memo.ts';
import { currencySign, setRegion } from './text/region.ts';

it('computes once for the same records and again for an equal copy', () => {
  let runs = 0;
  const sum = memoByRef((list: number[], extra: number) => {
    runs++;
    return list.reduce((a, b) => a + b, extra);
  });
  const list = [1, 2];
  expect([sum(list, 1), sum(list, 1), sum(list, 2), sum([1, 2], 1)]).toEqual([4, 4, 5, 4]);
  expect(runs).toBe(3);
});

it('gives back the last answer for a record while the rest has the same content', () => {
  const listed = memoByContent((list: number[], { extra }: { extra: number }) => [...list, extra]);
  const list = [1, 2];
  const first = listed(list, { extra: 1 });
  expect(listed(list, { extra: 1 })).toBe(first);
  expect(listed([1, 2], { extra: 1 })).not.toBe(first);
  expect(listed(list, { extra: 2 })).toEqual([1, 2, 2]);
});

it.each([
  { kind: 'memoByRef', signOf: memoByRef((_: object) => currencySign()) },
  { kind: 'memoByContent', signOf: memoByContent((_: object) => currencySign()) },
  { kind: 'memoByText', signOf: memoByText(8, (_: object) => currencySign()) },
])('gives no answer of $kind in another currency', ({ signOf }) => {
  const project = {};
  const signs = ['RUB', 'EUR', 'RUB'].map((currency) => {
    setRegion({ currency });
    return signOf(project);
  });
  expect(signs).toEqual(['₽', '€', '₽']);
});
