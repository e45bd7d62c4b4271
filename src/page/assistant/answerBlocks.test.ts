/*
 * Checks answerBlocks on one text that mixes the marks it knows, then on texts that must come back
 * as a single plain piece.
 */
import { expect, it } from 'vitest';
import { answerBlocks } from './answerBlocks.ts';

it('knows paragraphs, titles, lists, bold words and addresses', () => {
  const text = [
    '## Итог',
    'Камера **−18 °C**,',
    'см. [каталог](https://a.ru/b) и https://c.ru/d.',
    '',
    '2. раз',
    '',
    '3. **два**',
    '- три',
  ].join('\n');
  expect(answerBlocks(text)).toEqual([
    { kind: 'title', pieces: [{ text: 'Итог' }] },
    {
      kind: 'text',
      pieces: [
        { text: 'Камера ' },
        { text: '−18 °C', bold: true },
        { text: ',\nсм. ' },
        { text: 'каталог: ' },
        { text: 'https://a.ru/b', href: 'https://a.ru/b' },
        { text: ' и ' },
        { text: 'https://c.ru/d', href: 'https://c.ru/d' },
        { text: '.' },
      ],
    },
    { kind: 'list', first: 2, items: [[{ text: 'раз' }], [{ text: 'два', bold: true }]] },
    { kind: 'list', items: [[{ text: 'три' }]] },
  ]);
});

// Only http and https links are taken, so the javascript one stays text. Stars without a word
// between two pairs of them are not bold, and a run of 10,000 must not slow the pattern down.
it.each(['<img src=x onerror=alert(1)>', '[нажми](javascript:alert(1))', '*'.repeat(10_000), '2 * 3 ** 2'])(
  'leaves %.40s as it is written',
  (text) => {
    expect(answerBlocks(text)).toEqual([{ kind: 'text', pieces: [{ text }] }]);
  },
);
