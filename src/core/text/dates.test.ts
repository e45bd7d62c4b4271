import { expect, it } from 'vitest';
import { fmtRelative, fmtWhen } from './dates.ts';

const at = (...parts: [year: number, month: number, day: number, hour: number, minute: number]) =>
  new Date(...parts).getTime();

it.each([
  { saved: at(2026, 0, 15, 0, 5), now: at(2026, 0, 15, 23, 59), text: 'сегодня 00:05' },
  { saved: at(2026, 0, 14, 23, 50), now: at(2026, 0, 15, 0, 30), text: 'вчера 23:50' },
  { saved: at(2025, 11, 31, 9, 5), now: at(2026, 0, 1, 10, 0), text: 'вчера 09:05' },
  { saved: at(2026, 2, 3, 9, 5), now: at(2026, 2, 5, 9, 5), text: '3 мар.' },
  { saved: at(2025, 2, 3, 9, 5), now: at(2026, 2, 3, 9, 5), text: '3 мар. 2025 г.' },
  // A computer whose clock is behind.
  { saved: at(2026, 2, 6, 9, 5), now: at(2026, 2, 5, 9, 5), text: '6 мар.' },
])('$text', ({ saved, now, text }) => {
  expect(fmtRelative(saved, now)).toBe(text);
});

it('writes a moment in full', () => {
  expect(fmtWhen(at(2026, 0, 4, 7, 5))).toBe('04.01.2026, 07:05');
});
