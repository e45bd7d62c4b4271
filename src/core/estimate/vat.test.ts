import { expect, it } from 'vitest';
import { totalRows, vatWords } from './vat.ts';

// 100 000 without VAT.
it.each([
  {
    vatPct: 22,
    inParts: true,
    rows: ['Итого без НДС: 100000', 'НДС 22 %: 22000', 'Итого с НДС 22 %: 122000'],
  },
  { vatPct: 22, inParts: false, rows: ['Итого с НДС 22 %: 122000', 'в том числе НДС: 22000'] },
  { vatPct: 0, inParts: true, rows: ['Итого без НДС: 100000'] },
  { vatPct: 0, inParts: false, rows: ['Итого без НДС: 100000'] },
])('ends a price with VAT of $vatPct %, in parts: $inParts', ({ vatPct, inParts, rows }) => {
  const vat = vatPct * 1000;
  const totals = totalRows({ saleGross: 100_000 + vat, vat }, vatPct, inParts);
  expect(totals.map(({ title, sum }) => `${title}: ${sum}`)).toEqual(rows);
});

it('never tells of a VAT of 0 %, the rate of exports', () => {
  expect([vatWords(22), vatWords(7.5), vatWords(0)]).toEqual(['с НДС 22 %', 'с НДС 7,5 %', 'без НДС']);
});
