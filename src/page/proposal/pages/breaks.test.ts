import { expect, it } from 'vitest';
import { type BreakUnit, firstContent, fullerEnd, furtherBreak, nextBreak } from './breaks.ts';

const KINDS: Record<string, Partial<BreakUnit>> = {
  p: {},
  H: { head: true },
  r: { tbody: 0 },
  g: { tbody: 0, head: true },
  s: { tbody: 0, tailRow: true },
};

/** Units 10 high, one below the other: p block, H heading, r row, g group row and s sum of one table. */
function unitsOf(kinds: string, from = 0): BreakUnit[] {
  return [...kinds].map((kind, i) => ({ top: from + i * 10, bottom: from + i * 10 + 10, ...KINDS[kind] }));
}

it.each([
  ['pppppHpp', 5],
  ['ppppHrrrr', 4],
  ['ppppprrr', 5],
  ['rrrrrrr', 5],
  ['rrrrrrs', 5],
  ['prrrgrs', 4],
  ['pppppp', 6],
  ['HHHHHHHH', 1], // headings alone: a page has to begin somewhere
])('cuts %s on a page for six units before unit %i', (kinds, next) => {
  expect(nextBreak(unitsOf(kinds), [], 0, 60)).toBe(next);
});

it.each([
  [0, 6],
  [5, 10],
  [10, 14],
])('repeats the head of a table: the page that begins with row %i ends before row %i', (start, next) => {
  const table = { top: 0, first: 0, end: 16 };
  expect(nextBreak(unitsOf('r'.repeat(16), 8), [table], start, 60)).toBe(next);
});

it.each([
  ['rrrrrrrrpp', 4, 8],
  ['rrrrrrrrrrrr', 4, undefined],
  ['pppHprr', 2, 3],
  ['pppHprr', 3, 5],
  ['rrrrrrs', 3, 7],
  ['ppHrrrrrrrrr', 2, 5], // with two rows of the table
])('a tighter page with %s, cut at %i, may reach to %s', (kinds, at, end) => {
  expect(furtherBreak(unitsOf(kinds), at)).toBe(end);
});

it.each([
  ['rrrrrrrrrs', 8, 7], // a sum takes rows of its table along
  ['rrrrrrrrrr', 5, 5],
  ['rrrHrrHrsp', 8, 6],
  ['prrrrrrrrs', 2, 2], // too little would stay before it
])('of %s, cut at %i, the last page gets three units or more: from %i on', (kinds, last, from) => {
  expect(fullerEnd(unitsOf(kinds), 0, last, 90)).toBe(from);
});

it('leaves a tall drawing where it is, however little follows it', () => {
  const units = [0, 40, 120, 130].map((top, i, tops) => ({ top, bottom: tops[i + 1] ?? 140 }));
  expect(fullerEnd(units, 0, 2, 100)).toBe(2);
});

it('knows what a title has to have under it', () => {
  expect([firstContent(unitsOf('HHpp'), 0), firstContent(unitsOf('HHH'), 1)]).toEqual([2, 1]);
});
