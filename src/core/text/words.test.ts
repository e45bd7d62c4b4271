import { expect, it } from 'vitest';
import { lowerFirst, plural } from './words.ts';

it.each([
  { word: 'камера', numbers: [1, 21, 101] },
  { word: 'камеры', numbers: [2, 4, 22, 104] },
  { word: 'камер', numbers: [0, 5, 11, 12, 14, 20, 111, 113] },
])('$word after $numbers', ({ word, numbers }) => {
  for (const n of numbers) expect(plural(n, 'камера', 'камеры', 'камер')).toBe(word);
});

it('takes a title into a sentence', () => {
  expect(['Стена А', 'ПВХ-завеса', ''].map(lowerFirst)).toEqual(['стена А', 'ПВХ-завеса', '']);
});
