import { expect, it } from 'vitest';
import { wrapWords } from './wrapWords.ts';

it('breaks a title at its blanks only', () => {
  const lines = wrapWords('Электрооттаиватели ВО 1–2 и 3', (line) => line.length <= 14);
  expect(lines).toEqual(['Электрооттаиватели', 'ВО 1–2 и 3']);
});
