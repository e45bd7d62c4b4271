/*
 * Pins the lookup of purposes by id, the bounds of their temperature ranges, the humidity read
 * from their text and the purpose proposed for a room.
 */
import { expect, it } from 'vitest';
import { inPurposeRange, PURPOSES, purposeForTemperature, purposeOf, purposeRh } from './purposes.ts';

it('falls back on "auto" without a known id', () => {
  // `constructor` is an inherited key of plain objects, so it shows that the lookup sees only ids
  // of the table.
  expect([purposeOf().id, purposeOf('tunnel').id, purposeOf('constructor').id]).toEqual([
    'auto',
    'auto',
    'auto',
  ]);
});

it('holds its range with both ends', () => {
  const chilled = purposeOf('chilled');
  expect([6, 6.001, -2, -2.001].map((t) => inPurposeRange(chilled, t))).toEqual([true, false, true, false]);
  expect(inPurposeRange(purposeOf('auto'), 40)).toBe(true);
});

it('stands for the middle of its humidity', () => {
  // Follows the order of `PURPOSES`, so a moved row breaks it: "85–90" gives 87.5, rounded to 88.
  expect(PURPOSES.map((purpose) => purposeRh(purpose))).toEqual([
    ...[undefined, undefined, 88, 93, 93, undefined, undefined, 68, 78],
  ]);
});

// Ranges overlap and the first candidate wins: 8 °C suits both dispatch and workshop. Freezing
// ignores the temperature, hence the 20.
it.each([
  { mode: 'freezing', t: 20, produce: true, id: 'blastFreeze' },
  { mode: 'storage', t: 2, produce: false, id: 'chilled' },
  { mode: 'storage', t: 8, produce: false, id: 'dispatch' },
  { mode: 'storage', t: 13, produce: false, id: 'workshop' },
  { mode: 'storage', t: -20, produce: false, id: 'frozen' },
  { mode: 'storage', t: -5, produce: false, id: 'auto' },
  { mode: 'storage', t: -40, produce: false, id: 'auto' },
  { mode: 'storage', t: 2, produce: true, id: 'produce' },
  { mode: 'storage', t: 13, produce: true, id: 'produce' },
  { mode: 'storage', t: 13.5, produce: true, id: 'workshop' },
  { mode: 'cooling', t: -5, produce: false, id: 'blastChill' },
] as const)('proposes $id for $mode at $t °C, produce $produce', ({ mode, t, produce, id }) => {
  expect(purposeForTemperature(t, mode, produce)).toBe(id);
});
