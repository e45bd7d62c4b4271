import { expect, it } from 'vitest';
import { parseCsv } from './csv.ts';

it.each([
  { text: '', rows: [] },
  { text: 'a;b\r\nc\n\nd\r', rows: [['a', 'b'], ['c'], [''], ['d']] },
  { text: 'a;', rows: [['a', '']] },
  { text: 'a,b;c,d,e', rows: [['a', 'b;c', 'd', 'e']] },
  { text: 'a\tb,c', rows: [['a', 'b,c']] },
  { text: '"a;""b""\nc";d', rows: [['a;"b"\nc', 'd']] },
  { text: 'a;"b" c;d', rows: [['a', 'b c', 'd']] },
  {
    text: 'Труба 1/2";м;120\nТруба 3/8";м;90',
    rows: [
      ['Труба 1/2"', 'м', '120'],
      ['Труба 3/8"', 'м', '90'],
    ],
  },
])('$text', ({ text, rows }) => {
  expect(parseCsv(text)).toEqual(rows);
});

it('is read to its end where a quote is never closed', () => {
  const rest = 'Труба;120\n'.repeat(1_200_000);
  expect(parseCsv(`a;b\n"${rest}`)[1]).toEqual([rest]);
});
