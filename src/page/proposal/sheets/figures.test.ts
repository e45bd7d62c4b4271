// The numbers that the sheets work out for their drawings and tiles.
import { expect, it } from 'vitest';
import { shareText, whatIfBars } from './balance.ts';
import { termFacts } from './coverFigures.ts';
import { extraLines } from './extraLines.ts';

it.each([
  ['6–8 недель с момента предоплаты', { v: '6–8', unit: 'недель', k: 'срок с момента предоплаты' }],
  ['10 недель, до начала путины', { v: '10', unit: 'недель', k: 'срок, до начала путины' }],
  ['45 рабочих дней', { v: '45', unit: 'рабочих дней', k: 'срок' }],
  ['24 месяца', { v: '24', unit: 'месяца', k: 'срок' }],
  ['от 30 дней', { k: 'срок: от 30 дней' }],
])('shows "%s" as a tile', (text, fact) => {
  expect(termFacts([text, 'срок'], [' ', 'гарантия'])).toEqual([fact]);
});

it('draws what would change the capacity from the middle, and always something', () => {
  const rows = [{ q: 20.1 }, { q: 18.5 }, { q: 17.7 }];
  expect(whatIfBars({ base: 18.5, rows })).toEqual([
    { isUp: true, percent: expect.closeTo(50) },
    { isUp: true, percent: 0.8 },
    { isUp: false, percent: expect.closeTo(25) },
  ]);
  expect(whatIfBars({ base: 1, rows: [{ q: 1 }] })).toEqual([{ isUp: true, percent: 0.8 }]);
});

it.each([
  [0.4, 'меньше 1 %'],
  [0.5, '1 %'],
  [-3.2, '−3 %'],
])('writes a share of %d', (share, text) => {
  expect(shareText(share)).toBe(text);
});

it('sums lines outside the calculation without options, and prints none without a title', () => {
  const line = { id: 'x1', title: 'Доставка', qty: 2, unit: 'рейс', price: 15_000 };
  const extra = [line, { ...line, id: 'x2', title: 'ДГУ', option: true }, { ...line, id: 'x3', title: ' ' }];
  expect(extraLines({ extra }, false)).toEqual({ lines: [line], options: [extra[1]], sum: 30_000 });
  expect(extraLines({ extra }, true).sum).toBe(60_000);
});
