/*
 * Pins the default cooler figures at the limits of their steps and just past them, so that a
 * changed comparison or breakpoint shows at once. The expected values are literals: a change to
 * the tables in the code needs new figures here.
 */
import { expect, it } from 'vitest';
import { dtByHumidity, fanKwPer1000, finAuto, kAuto } from './coolerDefaults.ts';
import { typeOf } from './purposes.ts';

// Each limit belongs to the smaller difference: 85 % still gives 7 K, 84.9 % already 9 K.
it('wants a smaller temperature difference for moister air', () => {
  expect([90, 89.9, 85, 84.9, 80, 79.9].map(dtByHumidity)).toEqual([5, 7, 7, 9, 9, 11]);
});

// `dispatch` and `agro` only ever widen the pitch: at 5 °C the base of 4.5 mm becomes 5 and 6 mm.
it.each([
  { type: 'cubic', purpose: 'frozen', t: -25, mm: 7 },
  { type: 'cubic', purpose: 'frozen', t: -25.1, mm: 10 },
  { type: 'cubic', purpose: 'chilled', t: 2, mm: 4.5 },
  { type: 'cubic', purpose: 'chilled', t: 1.9, mm: 6 },
  { type: 'twoWay', purpose: 'dispatch', t: 5, mm: 5 },
  { type: 'agro', purpose: 'produce', t: 5, mm: 6 },
  { type: 'shock', purpose: 'blastFreeze', t: -25, mm: 8 },
  { type: 'shock', purpose: 'blastFreeze', t: -26, mm: 12 },
] as const)('fin pitch of $type for $purpose at $t °C: $mm mm', ({ type, purpose, t, mm }) => {
  expect(finAuto(t, type, purpose)).toBe(mm);
});

// Base k by pitch × wet-coil factor × 1.3 for a shock freezer.
it.each([
  { mm: 4.5, t: 2, type: 'cubic', k: 33.9 },
  { mm: 7, t: -20, type: 'cubic', k: 34.5 },
  { mm: 6.5, t: -7, type: 'cubic', k: 35.9 },
  { mm: 12, t: -30, type: 'shock', k: 47.3 },
  { mm: 5, t: 5, type: 'twoWay', k: 37 },
  { mm: 2, t: 0, type: 'cubic', k: 25.3 },
  { mm: 13, t: 0, type: 'cubic', k: 41.4 },
] as const)('k of $type with $mm mm at $t °C: $k', ({ mm, t, type, k }) => {
  // Pitches of 2 and 13 mm are held to the ends of the table, 3 and 12 mm.
  expect(kAuto(mm, t, type)).toBe(k);
});

it.each([
  { type: 'cubic', air: [0, 8_000, 15_000, 30_000, 50_000], kw: [0.065, 0.065, 0.08, 0.11, 0.11] },
  { type: 'twoWay', air: [15_000, 22_500, 40_000], kw: [0.055, 0.0825, 0.11] },
  { type: 'shock', air: [1_000, 60_000], kw: [0.12, 0.12] },
])('fan power of $type grows with its air flow', ({ type, air, kw }) => {
  // Interpolation leaves binary noise in the last digits, and `toEqual` compares numbers exactly.
  const each = air.map((flow) => Number(fanKwPer1000(typeOf(type)!, flow).toFixed(9)));
  expect(each).toEqual(kw);
});
