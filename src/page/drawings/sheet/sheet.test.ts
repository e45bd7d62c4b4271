/*
 * Checks the drawing sheet helpers with plain numbers: scales, dimensions, level marks, leaders,
 * hatches, notes and title blocks. Coordinates are millimetres of paper with y downwards, so a
 * smaller y is higher on the sheet. Layout cases run the placing function first, turn its result
 * into boxes and then compare those, so they test freedom from overlap rather than exact places.
 * The cases share no changing state and can run in any order.
 */
import { describe, expect, it } from 'vitest';
import { boxesOverlap } from '../boxes.ts';
import { dimChain, dimLayout } from './dimensions.ts';
import { hatchOf, hatchPath } from './hatches.ts';
import { leaderBox, placeLeaders } from './leaderPlaces.ts';
import { levelBox, levelValue, placeLevels } from './levels.ts';
import { mmText, pickScale } from './scale.ts';
import { type SheetStamp, stampDate, stampFor } from './stamp.ts';
import { NOTE, sheetTextWidth, wrapNote } from './texts.ts';
import { cellLines, type FormCell } from './titleForm.ts';

// The size in millimetres over the space gives the least denominator: 33.1 m on 330 mm needs
// 100.3, so 125 is taken. Beyond 1000 the need is rounded up to whole hundreds, 1515.2 to 1600.
// The 13.2 m row holds the tolerance in place; without it the float residue would push 40 to 50.
it.each([
  [0.5, 100, 10],
  [12, 330, 40],
  [13.2, 330, 40], // 40.00000000000001
  [33, 330, 100],
  [33.1, 330, 125],
  [330, 330, 1000],
  [500, 330, 1600],
  [1234, 1000, 1300],
])('%s m fit into %s mm at 1:%s', (size, space, scale) => {
  expect(pickScale(size, space)).toBe(scale);
});

it('writes lengths in whole millimetres, and levels with their sign', () => {
  expect([6, 0.25, 0.1 + 0.2, 12.0005].map(mmText)).toEqual(['6000', '250', '300', '12001']);
  // The sign is chosen after rounding to a millimetre: 0.0004 becomes zero and gets ±, while
  // −0.0006 becomes −0.001.
  expect([0.0004, -0.0006, 2.5].map(levelValue)).toEqual(['±0,000', '−0,001', '+2,500']);
});

describe('a dimension', () => {
  it.each([
    { what: 'to the right', dim: { x1: 10, y1: 50, x2: 60, y2: 50, off: 5 }, x: 35, y: 53.9, turn: 0 },
    { what: 'to the left', dim: { x1: 60, y1: 50, x2: 10, y2: 50, off: 5 }, x: 35, y: 43.9, turn: 0 },
    { what: 'down', dim: { x1: 50, y1: 10, x2: 50, y2: 60, off: 5 }, x: 43.9, y: 35, turn: -90 },
    { what: 'up', dim: { x1: 50, y1: 60, x2: 50, y2: 10, off: 5 }, x: 53.9, y: 35, turn: -90 },
    { what: 'nowhere', dim: { x1: 50, y1: 10, x2: 50, y2: 10 }, x: 50, y: 8.9, turn: 0 },
  ])('drawn $what has its number above the line as one reads it', ({ dim, x, y, turn }) => {
    const { text } = dimLayout({ ...dim, text: '5000' });
    // Rounding drops float residue, and adding 0 turns −0 into 0, which toEqual tells apart.
    expect([text.x, text.y, text.turn].map((value) => Math.round(value * 1e6) / 1e6 + 0)).toEqual([
      x,
      y,
      turn,
    ]);
  });

  it('of a chain is the difference of rounded places', () => {
    // Places round to 0, 4733, 9467 and 14200, so the middle link is 4734 and the links add up to
    // the whole. Rounding each length by itself would give 4733 three times, a millimetre short.
    const thirds = dimChain([0, 14.2 / 3, (2 * 14.2) / 3, 14.2], 10);
    expect(thirds.map(({ text }) => text)).toEqual(['4733', '4734', '4733']);
  });

  it('shares its number with equal ones where each has no room', () => {
    // A millimetre of paper for a metre: 0.4 m of overhang, 4 purlins, 0.4 m.
    const links = dimChain([-0.4, 0, 1.55, 3.1, 4.65, 6.2, 6.6], 1);
    expect(links.map(({ text }) => text)).toEqual(['400', '4 × 1550 = 6200', '400']);
    expect(links[0]!.along).toBeLessThan(-3);
    expect(links[2]!.along).toBeGreaterThan(3);
  });

  it("has its number clear of its neighbours'", () => {
    // Two steps of 2 and 3 mm of paper, each too short for its number.
    const ups = dimChain([0, 8, 8.5, 9.25, 20], 4).map(({ up }) => up);
    expect(ups[1]).toBeGreaterThan(0);
    expect(ups[2]).toBeGreaterThanOrEqual(ups[1]! + 2.5);
  });
});

it('lets level marks step aside that would cover each other', () => {
  const levels = [
    { z: 0, note: 'чистый пол' },
    { z: -0.45, note: 'земля' },
    { z: -0.9, note: 'подошва' },
    { z: 4.1, note: 'верх камер' },
  ];
  const marks = placeLevels(levels, (z) => 100 - 6.6 * z); // 1:150
  // At 6.6 mm to the metre the lower two marks stand 2.97 and 5.94 mm below the one at zero, less
  // than the 7 mm a mark needs, so both leave the first column.
  expect(marks.filter(({ aside }) => aside === 0).map(({ z }) => z)).toEqual([4.1, 0]);
  const boxes = marks.map((mark) => levelBox(mark, 300 + mark.aside, mark.y, 'right'));
  for (const [i, box] of boxes.entries()) {
    expect(boxes.slice(i + 1).some((other) => boxesOverlap(box, other))).toBe(false);
  }
});

it('writes what leaders say where nothing else is written', () => {
  const point = { x: 100, y: 100, lines: ['Подвес 2∟63×5', 'к нижнему поясу фермы'] };
  const taken = [{ x: 60, y: 70, w: 120, h: 25 }];
  // The band lies just above the point, so both texts must go below it, and the second must also
  // avoid the first. The fallback shelf, 10 mm up at y 90, would lie in the band and fail the
  // test.
  const leaders = placeLeaders([point, point], { taken, inside: { x: 50, y: 50, w: 150, h: 100 } });
  const boxes = [...taken, ...leaders.map(leaderBox)];
  for (const [i, box] of boxes.entries()) {
    expect(boxes.slice(i + 1).some((other) => boxesOverlap(box, other))).toBe(false);
  }
});

it('writes what a leader says above the plan, however deep in it lies what it names', () => {
  const title = { x: 20, y: 5, w: 395, h: 16 };
  const plan = { x: 20, y: 41, w: 395, h: 251 };
  // The strip between title and plan is 20 mm high and a two-line text takes 7.4, which with the
  // margins leaves about 11 mm for the shelf. Tried heights are at most 10 mm apart and reach 130,
  // so one should fit from each y; wider steps could miss the strip.
  for (let y = 50; y < 160; y++) {
    const leader = { x: 200, y, lines: ['Линия подвесов потолка', '2∟63×5, балка [100×50×3'] };
    const [placed] = placeLeaders([leader], { taken: [title], solid: [plan] });
    expect(boxesOverlap(leaderBox(placed!), plan), `from ${y} mm`).toBe(false);
  }
});

it('hatches a surface with every tile that touches it, and no others', () => {
  const steel = hatchOf('h-steel');
  const starts = (w: number, h: number) =>
    hatchPath(steel, steel.lines!, { x: 100, y: 50, w, h }).split('M').length - 1;
  // Tiles of 2.25 mm², and at most one more around each edge.
  expect(starts(60, 30)).toBeGreaterThan(1800 / 2.25);
  expect(starts(60, 30)).toBeLessThan((64.5 * 34.5) / 2.25);
  // A strip thinner than a tile must still be filled along its length: a turned tile is at most
  // 1.5 × √2 = 2.12 mm wide, so 60 mm takes at least 29.
  expect(starts(60, 0.2)).toBeGreaterThan(60 / 1.5 / Math.SQRT2);
});

it('wraps notes, and keeps a number with its unit', () => {
  const lines = wrapNote('1. Подготовка из бетона 100 мм под подошвой. '.repeat(9).trim(), 190);
  expect(lines.length).toBeGreaterThan(2);
  for (const line of lines) {
    expect(line.length).toBeLessThanOrEqual(155);
    expect(sheetTextWidth(line, NOTE.size)).toBeLessThanOrEqual(190);
    expect(line).not.toMatch(/100$|^\u00a0+мм/);
  }
  expect(lines.slice(1).every((line) => line.startsWith('\u00a0\u00a0\u00a0'))).toBe(true);
  // A word without blanks stays whole, even where it is wider than the line.
  expect(wrapNote('я'.repeat(400), 190)).toHaveLength(1);
});

it('numbers a sheet as its set does', () => {
  const stamp: SheetStamp = {
    project: 'Склад',
    object: 'Навес',
    sheetTitle: 'Разрез',
    sheet: 3,
    sheets: 6,
    date: stampDate(new Date(2026, 2, 9)),
  };
  const set = { code: 'КР', total: 10, no: new Map([['dwg-sec1', 4]]) };
  expect(stampFor(stamp, 'dwg-sec1')).toEqual({ ...stamp, date: '03.26' });
  expect(stampFor(stamp, 'dwg-sec1', set)).toEqual({ ...stamp, code: 'КР', sheet: 4, sheets: 10 });
  // A sheet the set does not list keeps its own number but takes the set's total.
  expect(stampFor(stamp, 'dwg-sec2', set)).toMatchObject({ sheet: 3, sheets: 10 });
});

describe('a cell of a title block', () => {
  const cell: FormCell<{ name: string }> = { x: 10, y: 20, w: 40, h: 10, size: 3, text: ({ name }) => name };
  const form = { inset: 1.5, pitch: 1.2 };

  it('has its text in the middle', () => {
    // The width is 40 less an inset of 1.5 on both sides; the baseline lies 0.35 of the letter
    // size below the middle, 25 + 1.05.
    expect(cellLines(cell, { name: 'Навес' }, form)).toEqual([
      { text: 'Навес', x: 30, y: expect.closeTo(26.05, 9), size: 3, bold: false, width: 37 },
    ]);
  });

  it('wraps a long text in letters small enough for the cell', () => {
    const name = 'Холодильный склад с навесом над камерами и отдельным зданием агрегатной';
    const lines = cellLines({ ...cell, wrap: true }, { name }, form);
    expect(lines.map(({ text }) => text).join(' ')).toBe(name);
    expect(lines.length).toBeGreaterThan(1);
    for (const { text, size, y } of lines) {
      expect(sheetTextWidth(text, size)).toBeLessThanOrEqual(37);
      expect(y - 0.75 * size).toBeGreaterThanOrEqual(20);
      expect(y + 0.2 * size).toBeLessThanOrEqual(30);
    }
  });

  it('says several things one under the other', () => {
    const text = () => [
      { text: 'Склад', bold: true },
      { text: 'Навес', scale: 0.5 },
    ];
    // Turned text runs along the cell's height, so its width is 10 − 3 = 7.
    expect(cellLines({ ...cell, text, turned: true }, { name: '' }, form)).toMatchObject([
      { text: 'Склад', size: 3, bold: true, width: 7 },
      { text: 'Навес', size: 1.5, bold: false },
    ]);
  });
});
