import { expect, it } from 'vitest';
import { memoByRef } from './memo.ts';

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
