import { expect, it } from 'vitest';
import {
  bucklingFactor,
  CHANNELS,
  deflectionLimit,
  IBEAMS,
  pickSection,
  sectionBrief,
  TUBES,
} from './sections.ts';

it('derives the catalogues from nominal sizes, lightest first', () => {
  expect(TUBES.map(({ name }) => name).join(' ')).toBe(
    '□60×40×3 □60×3 □60×4 □80×60×4 □80×4 □80×5 □100×4 □100×5 □120×5 □140×100×5 □140×5 □120×6 □140×6 □160×6 □180×6 □200×6 □160×8 □180×8 □200×8 □250×8 □250×10 □300×10 □300×12',
  );
  const figures = [TUBES, CHANNELS, IBEAMS].map((list, i) => {
    const { name, A, mass, Wx, iMin } = list[i === 0 ? 6 : 0]!;
    return [name, ...[A, mass, Wx, iMin].map((value) => Number(value.toFixed(2)))];
  });
  expect(figures).toEqual([
    ['□100×4', 14.95, 11.73, 46, 3.92],
    ['[100×50×3', 5.82, 4.57, 17.83, 1.5],
    ['20Б1', 28.48, 22.36, 184.56, 2.23],
  ]);
  expect(sectionBrief(TUBES[1]!)).toEqual({ name: '□60×3', h: 60, b: 60, t: 3, mass: 5.19 });
});

it('takes the lightest section that passes, or the heaviest', () => {
  const names = [TUBES, CHANNELS, IBEAMS].map((list) =>
    [true, false].map((passes) => pickSection(list, () => passes).name),
  );
  expect(names).toEqual([
    ['□60×40×3', '□300×12'],
    ['[100×50×3', '[300×100×8'],
    ['20Б1', '60Б1'],
  ]);
});

it.each([
  [11, 1],
  [40, 0.909],
  [100, 0.56],
  [150, 0.29],
])('leaves a member of slenderness %s %s of its strength', (slenderness, share) => {
  expect(bucklingFactor(slenderness)).toBeCloseTo(share, 3);
});

it.each([
  [0.5, 0.5 / 120],
  [6, 0.03],
  [12, 0.0554],
  [40, 40 / 300],
])('lets a beam of %s m bend by %s m', (span, limit) => {
  expect(deflectionLimit(span)).toBeCloseTo(limit, 4);
});
