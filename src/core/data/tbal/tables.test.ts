/*
 * Checks the reference tables after their rows are filtered, corrected and reshaped. The expected
 * values come from the real data, so they guard both the figures and the code that maps them.
 */
import { expect, it } from 'vitest';
import { interp } from '../interp.ts';
import { AIR_RH, airTable, densityFactor, products, regions, TBAL, tbalByName } from './tables.ts';

it('drops the rows without a name or figures', () => {
  expect(products).toHaveLength(94);
  expect(products[0]?.name).toBe('Масло сливочное');
  expect(regions).toHaveLength(79);
  expect(regions.find((region) => region.name === 'Москва')).toMatchObject({ tSummer: 28, rhSummer: 64 });
});

// Only the fields listed are compared. The first three products go through FIXES, which replaces
// single fields and, unless a case leaves it out, shows in the source text.
it.each([
  [
    'Шоколад',
    {
      tFreeze: -2,
      source: 'TBAL 2.05, исправлено: В TBAL tзам = −29 °C — опечатка; принято −2 °C (оценка, уточнить).',
    },
  ],
  [
    'Мороженое',
    {
      storeRh: null,
      frozenStoreTemp: -25,
      source: 'TBAL 2.05, исправлено: В TBAL влажность хранения «−25 %».',
    },
  ],
  ['Пиво', { cpBelow: 1.9, cpAbove: 3.81 }],
  ['Яблоки', { respiration: [53, 175, 356], storeTemp: -3, source: TBAL }],
  ['Цикорий', { respiration: [0, 0, 95] }], // a single figure is enough to breathe
  ['Капуста квашеная', { respiration: null, storeTemp: null }],
  ['Сыры', { storeRh: 0 }],
  ['Молоко', { source: 'справочные таблицы ASHRAE' }], // not a figure of the method
])('gives %s as the program reads it', (name, fields) => {
  expect(tbalByName.get(name)).toMatchObject(fields);
});

it('finds every figure of the air table in its column', () => {
  // Seventeen rows in steps of 5 °C, from −40 to 40.
  expect(airTable.map((row) => row.t)).toEqual(Array.from({ length: 17 }, (_, i) => 5 * i - 40));
  const at20 = airTable.find((row) => row.t === 20)!;
  expect([at20.h[0], at20.h[AIR_RH.indexOf(60)], at20.h.at(-1), at20.peopleW]).toEqual([
    38.3, 42.4, 57.8, 180,
  ]);
  const temperatures = airTable.map((row) => row.t);
  const people = airTable.map((row) => row.peopleW);
  expect(interp(temperatures, people, 12)).toBeCloseTo(206, 9);
});

it('has the factor of an open door for each density ratio', () => {
  for (const { densityRatio, fm } of densityFactor) {
    // The limit is a hair over 0.0005, the most that rounding to three decimals can shift a
    // factor.
    expect(Math.abs(fm - (2 / (1 + Math.cbrt(densityRatio))) ** 1.5)).toBeLessThan(0.00051);
  }
});
