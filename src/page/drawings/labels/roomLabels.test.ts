/*
 * Checks how a room's name is sized, split or cut, and which places in the room are offered for
 * it. The expected numbers rest on estimated letter widths, so they can be worked out by hand and
 * need no browser fonts. Names go through fitRoomName and splitTwoLines first; then ready variants
 * go through labelSpots, where cost and box show which place is preferred. The last test covers
 * the shared text helpers, which count with a narrower letter.
 */
import { expect, it } from 'vitest';
import { fitName, fitText, textWidth } from '../../kit/textWidth.ts';
import { fitRoomName, labelSpots, labelVariant, splitTwoLines, spotFractions } from './roomLabels.ts';

// A letter is 0.6 of the font size wide: nine letters at 7.5 take 40.5.
it.each([
  { name: 'Камера 10', width: 200, lines: ['Камера 10'], fs: 12.5 },
  { name: 'Камера 10', width: 54, lines: ['Камера 10'], fs: 10 },
  { name: 'Камера 10', width: 20, lines: ['Камера 10'], fs: 7.5 },
  { name: 'Камера хранения фруктов', width: 60, lines: ['Камера хране…'], fs: 7.5, cut: true },
  { name: 'Камера хранения фруктов', width: 72, lines: ['Камера хранения', 'фруктов'], fs: 8 },
  { name: 'Электрощитовая', width: 45, lines: ['Электрощи…'], fs: 7.5, cut: true },
])('writes "$name" into $width', ({ name, width, lines, fs, cut = false }) => {
  // At 72 the longer of two lines has 15 letters: 72 / (15 × 0.6) = 8. At 60 those lines would
  // need 67.5 even at the smallest size, so the name is cut: 60 / 4.5 leaves 13 places, twelve
  // letters and the dots.
  const fitted = fitRoomName(name, width);
  expect(fitted.cut).toBe(cut);
  expect(fitted.fs).toBeCloseTo(fs, 9);
  expect(fitted.lines).toEqual(lines);
});

it('cuts no name that fits exactly', () => {
  // Every name fits its own width, whatever binary fractions make of it.
  for (let letters = 10; letters <= 60; letters++) {
    // One word cannot be split, so only the tolerance in the comparison keeps it whole. Ten
    // letters need 45, already above the least width of 40.5, which would otherwise hide a
    // rounding error.
    const name = 'а'.repeat(letters);
    expect(fitRoomName(name, letters * 7.5 * 0.6).cut).toBe(false);
  }
});

it('splits a long text at the shortest longer line', () => {
  expect(splitTwoLines('Машинное отделение', 100)).toEqual({ lines: ['Машинное', 'отделение'], fs: 10 });
  // 18 letters at 5.6 make 100.8: too long for 100, short enough for 101.
  expect(splitTwoLines('Машинное отделение', 101).lines).toHaveLength(1);
  // A single word has no second line to go to, so its size falls instead: 42 / (14 × 0.6) = 5.
  expect(splitTwoLines('Электрощитовая', 42)).toEqual({ lines: ['Электрощитовая'], fs: 5 });
});

it('tries places from the middle outwards, the lower one first', () => {
  // 10 / 4 would give three steps, but at least seven are tried. Equal distances keep their order,
  // hence 2 before 4.
  expect(spotFractions(10, 4).map((f) => Math.round(f * 6))).toEqual([3, 2, 4, 1, 5, 0, 6]);
  expect(spotFractions(100, 4)).toHaveLength(25);
});

it('offers the middle of a room as the cheapest place, the top edge on request', () => {
  const name = labelVariant(['Камера 1'], 12.5, '−18 °C', true, false, 0);
  // Eight letters at 12.5 take 60, more than the subtitle's 6 × 5 = 30. The height is 12.5 + 13.
  expect([name.tw, name.th]).toEqual([60, 25.5]);
  const cheapest = (topBias: boolean) =>
    labelSpots({ x: 0, y: 0, w: 196, h: 100 }, [name], [], topBias).reduce((a, b) =>
      b.cost! < a.cost! ? b : a,
    );
  expect(cheapest(false)).toMatchObject({ cost: 0, box: { x: 98 - 30, y: 50 - 12.75 } });
  // A label keeps 2 from the top edge, and that distance counts double, hence 4.
  expect(cheapest(true)).toMatchObject({ cost: 4, box: { x: 98 - 30, y: 2 } });
});

it('turns a label only in a room clearly taller than wide, and needs room for it', () => {
  const name = labelVariant(['Камера 1'], 10, '', false, false, 0);
  expect([name.tw, name.th]).toEqual([48, 12]);
  const turned = (w: number, h: number) => labelSpots({ x: 0, y: 0, w, h }, [], [name]).length > 0;
  // 70 is not more than 1.4 × 50, but 71 is. The turned label is 12 wide and needs 6 beside it, so
  // 18 is the narrowest room.
  expect([turned(50, 70), turned(50, 71), turned(17.9, 71), turned(18, 71)]).toEqual([
    false,
    true,
    false,
    true,
  ]);
});

it('estimates widths where nothing can be measured, and cuts a text by them', () => {
  expect(textWidth('Камера', 10)).toBeCloseTo(33.6, 9);
  expect(fitText('Камера 10', 45, 10)).toBe('Камера…'); // seven letters and the dots would be 44.8 with the blank
  expect(fitText('Камера 10', 22, 10)).toBeUndefined();
  // fitName shortens the word and keeps the number, which tells rooms apart: eight signs at 5.6
  // take 44.8 of 45. At 22 the number alone is left.
  expect([45, 22].map((width) => fitName('Камера 10', width, 10))).toEqual(['Каме… 10', '10']);
});
