/*
 * Checks the cooling capacity that capacityAt gives for a compressor at an evaporating
 * temperature, a condensing temperature and a refrigerant. Small hand-made models pin down the
 * arithmetic and its limits, then entries from the real catalogue tie it to actual data. Each row
 * of the case tables becomes one test that compares the watts, the calculated flag and the Russian
 * note.
 */
import { describe, expect, it } from 'vitest';
import type { Compressor, RatingPoint } from '../data/compressors/catalog.ts';
import type { Refrigerant } from '../records.ts';
import { capacityAt } from './capacity.ts';
import { findCompressor } from './compressors.ts';

/**
 * `more` is spread last, so a case can override any default, even the points.
 */
const model = (points: RatingPoint[], more: Partial<Compressor> = {}): Compressor => ({
  brand: 'Maker',
  series: 'S',
  type: 'piston',
  model: 'M1',
  hp: null,
  dispM3h: null,
  refrigerant: 'R404A',
  points,
  source: '',
  ...more,
});

/**
 * Each point is evaporating °C, condensing °C, watts. These two differ in both temperatures, so
 * −20/45 first needs the second point moved to 45 °C at 2 %/K: 3030 × e^−0.1 ≈ 2742. The
 * exponential curve from 9100 to 2742 over 25 K then gives about 5632.
 */
const twoPoints = model([
  [-10, 45, 9100],
  [-35, 40, 3030],
]);
/**
 * Deliberately not in order of temperature, so the result must not depend on the order of the
 * points. At −12 the value lies on an exponential curve: 5330 × (4200/5330)^0.4 ≈ 4845.
 */
const oneLine = model([
  [-5, 45, 6620],
  [-15, 45, 4200],
  [-10, 45, 5330],
]);
/**
 * The 45 °C line ends at −5, so at +5 only the 35 °C line can serve.
 */
const twoLines = model([
  [5, 35, 8000],
  [-15, 35, 4000],
  [-5, 45, 5000],
  [-15, 45, 3400],
]);

/**
 * Without `w` no capacity is expected; without `note` the result must not count as calculated.
 */
type Case = [
  compressor: Compressor,
  t0: number,
  tc: number,
  refrigerant: Refrigerant,
  w?: number,
  note?: string,
];

/**
 * Compared exactly, so the minus signs must stay "−", not hyphens.
 */
const BY_TWO = 'по двум точкам каталога: −10/45 и −35/40';
const TO_448 = 'пересчёт с R404A на R448A ×0,95';

describe.each<{ what: string; cases: Case[] }>([
  {
    what: 'a model of two points',
    cases: [
      [twoPoints, -10, 45, 'R404A', 9100],
      [twoPoints, -10, 45, 'R448A', 8645, TO_448],
      [twoPoints, -10, 40, 'R507A', 10_057, BY_TWO],
      [twoPoints, -20, 45, 'R404A', 5632, BY_TWO],
      [twoPoints, -45, 45, 'R404A', 1697, BY_TWO],
      [twoPoints, -45.1, 45, 'R404A'],
      [twoPoints, 5, 45, 'R404A', 18_692, BY_TWO],
      [twoPoints, 5.1, 45, 'R404A'],
      [twoPoints, -10, 45, 'R134a'],
      [model([[-10, 45, 90_500]]), -10, 45, 'R404A'],
    ],
  },
  {
    what: 'a model rated at one condensing temperature',
    cases: [
      [oneLine, -10, 45, 'R404A', 5330],
      [oneLine, -12, 45, 'R404A', 4845],
      [oneLine, -10, 40, 'R404A', 5891, 'таблица при tк 45 °C, −2 %/К'],
      [oneLine, -20, 45, 'R404A', 3310, 't кипения за пределами таблицы'],
      [oneLine, -20.1, 45, 'R404A'],
      [oneLine, 0.1, 45, 'R404A'],
      [
        { ...oneLine, analogOf: 'Bitzer X' },
        ...([-18, 40, 'R448A', 3822] as const),
        `по Bitzer X той же геометрии; ${TO_448}; t кипения за пределами таблицы; таблица при tк 45 °C, −2 %/К`,
      ],
    ],
  },
  {
    what: 'a model rated at two condensing temperatures',
    cases: [
      // Halfway between the lines, the geometric mean.
      [twoLines, -15, 40, 'R404A', Math.sqrt(4000 * 3400)],
      [twoLines, -15, 50, 'R404A', 3400 * Math.sqrt(3400 / 4000), 'tк за пределами таблицы'],
      // Only the line of 35 °C reaches so far.
      [twoLines, 5, 40, 'R404A', 8000 * Math.exp(-0.1), 'таблица при tк 35 °C, −2 %/К'],
    ],
  },
  {
    what: 'the catalogue',
    cases: [
      [findCompressor('Dorin', 'H181CS')!, -27, 38, 'R448A', 2239.65, TO_448],
      [findCompressor('Dorin', 'H51CS')!, -22, 45, 'R404A', 1199.93],
      [findCompressor('Danfoss', 'NTZ048')!, -12, 41, 'R507A', 3539.08, 'таблица при tк 45 °C, −2 %/К'],
      [findCompressor('RDL', 'RSH6F-40.2LP')!, -10, 45, 'R507A', 79_900, 'по Bitzer 6FE той же геометрии'],
      [
        findCompressor('Copeland', 'ZB45KQE')!,
        ...([-10, 45, 'R448A', 9804] as const),
        `оценка по ряду, не данные производителя; ${TO_448}`,
      ],
    ],
  },
])('$what', ({ cases }) => {
  for (const [compressor, t0, tc, refrigerant, w, note] of cases) {
    it(`${compressor.model} at ${t0}/${tc} °C, ${refrigerant}: ${w ?? 'no'} W`, () => {
      const capacity = capacityAt(compressor, t0, tc, refrigerant);
      // Zero digits allow a difference below 0.5 W, which lets the table hold rounded watts.
      expect(capacity?.w ?? 0).toBeCloseTo(w ?? 0, 0);
      expect(capacity?.calculated ?? false).toBe(note !== undefined);
      expect(capacity?.note).toBe(note);
    });
  }
});
