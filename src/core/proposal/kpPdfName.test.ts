import { expect, it } from 'vitest';
import { kpPdfName } from './kpPdfName.ts';

const LONG = 'Распределительный центр «Северо-Кавказские продукты», 2-я очередь';

it.each([
  ['12', 'Склад', 'full', 'КП № 12 Склад (развёрнутое)'],
  ['', 'Склад', 'short', 'КП Склад'],
  [' ', ' ', 'short', 'КП расчёт'],
  ['12', LONG, 'short', `КП № 12 ${LONG}`],
  ['12', LONG, 'full', 'КП № 12 Распределительный центр «Северо-Кавказские продукты», 2-я (развёрнутое)'],
  ['', 'Х'.repeat(100), 'full', `КП ${'Х'.repeat(63)} (развёрнутое)`],
] as const)('names the proposal "%s" of "%s", %s', (number, name, kind, expected) => {
  expect(kpPdfName(number, name, kind)).toBe(expected);
  expect(expected.length).toBeLessThanOrEqual(80);
});
