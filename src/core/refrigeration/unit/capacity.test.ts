/*
 * Holds `capacityAt` to worked figures, to makers' tables and to physics. Small made-up models
 * with two points, one condensing temperature or two show how a capacity is read between and
 * beyond rated points, and some catalogue models show the same on real data. Two more tests then
 * look at the outcome as a whole: how near an extrapolation comes to a known table, and whether a
 * compressor of known displacement ever gives more than it can pump.
 */
import { describe, expect, it } from 'vitest';
import { COMPRESSORS, type Compressor, type RatingPoint } from '../../data/compressors/catalog.ts';
import type { Refrigerant } from '../../records.ts';
import { PropsSI } from '../properties.ts';
import { capacityAt } from './capacity.ts';
import { findCompressor } from './compressors.ts';

/**
 * Stands in for a catalogue entry rated on R404A; `more` is spread last, so it can override any
 * default.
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
 * The two points differ in condensing temperature as well, so they form no line. The cases allow
 * 10 K below the colder one and 15 K above the warmer: −45 and 5 °C give a capacity, −45.1 and 5.1
 * °C none.
 */
const twoPoints = model([
  [-10, 45, 9100],
  [-35, 40, 3030],
]);
/**
 * Listed out of order, so a result must not hang on the order of the points. Between them the
 * capacity runs geometrically: at −12 °C it is 4200 × (5330 / 4200)^0.6 ≈ 4845 W. Beyond either
 * end 5 K are allowed.
 */
const oneLine = model([
  [-5, 45, 6620],
  [-15, 45, 4200],
  [-10, 45, 5330],
]);
/**
 * The line of 45 °C ends at −5 °C, that of 35 °C at 5 °C, so an evaporation of 5 °C can be read
 * from the second alone.
 */
const twoLines = model([
  [5, 35, 8000],
  [-15, 35, 4000],
  [-5, 45, 5000],
  [-15, 45, 3400],
]);

/**
 * Without `w` no capacity may come back; without `note` the figure has to count as the maker's
 * own, not as calculated.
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
 * Notes are compared to the letter, with the typographic minus and the decimal comma.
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
      [twoPoints, 5, 45, 'R404A', 16_403, BY_TWO],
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
    // Temperatures and refrigerant go into the name, since one model runs through many cases.
    it(`${compressor.model} at ${t0}/${tc} °C, ${refrigerant}: ${w ?? 'no'} W`, () => {
      const capacity = capacityAt(compressor, t0, tc, refrigerant);
      // Zero digits allow a difference of less than 0.5 W, which absorbs the rounding of the
      // expected figures; no capacity is compared as 0.
      expect(capacity?.w ?? 0).toBeCloseTo(w ?? 0, 0);
      // A note and the `calculated` mark go together. Reading between rated points of one line
      // carries neither.
      expect(capacity?.calculated ?? false).toBe(note !== undefined);
      expect(capacity?.note).toBe(note);
    });
  }
});

// Two points of a model whose whole table is known. Those of the MTZ lie a hair apart, or they would be a line.
it.each<{ name: string; two: RatingPoint[]; table: RatingPoint[] }>([
  {
    name: 'Danfoss MTZ018',
    two: [
      [-30, 44.999, 390],
      [-10, 45, 1900],
    ],
    table: [
      [-5, 45, 2520],
      [0, 45, 3250],
      [5, 45, 4110],
    ],
  },
  {
    name: 'Dorin H181CC',
    two: [
      [-35, 35, 1310],
      [-10, 45, 3580],
    ],
    table: [
      [-5, 35, 5270],
      [5, 35, 7540],
      [0, 45, 5310],
      [5, 45, 6350],
    ],
  },
])('meets the table of $name above the warmer of two points within 5 %', ({ two, table }) => {
  for (const [t0, tc, watts] of table) {
    const share = capacityAt(model(two), t0, tc)!.w / watts;
    // Each row is held to the limits by itself, so errors cannot even out: for 2520 W anything
    // between 2394 and 2646 W passes.
    expect(share, `${t0}/${tc} °C`).toBeGreaterThan(0.95);
    expect(share, `${t0}/${tc} °C`).toBeLessThan(1.05);
  }
});

it('lets no compressor pump more than its displacement, nor lose capacity as the evaporation gets warmer', () => {
  // Both ends are included. Rounding the count keeps a fractional step from dropping the last
  // value.
  const steps = (from: number, to: number, by: number) =>
    Array.from({ length: Math.round((to - from) / by) + 1 }, (_, i) => from + i * by);
  const rated = COMPRESSORS.filter(({ dispM3h }) => dispM3h !== null);
  const wrong: string[] = [];
  for (const tc of steps(30, 60, 5)) {
    // Begun anew for each condensing temperature, as capacities are compared only along the
    // evaporation, which has to rise from step to step.
    const before = new Map<Compressor, number>();
    for (const t0 of steps(-45, 15, 0.5)) {
      // Suction gas of 20 °C, as EN 12900 has it.
      const [p0, pk] = [t0, tc].map((t) => PropsSI('P', 'T', t + 273.15, 'Q', 1, 'R404A'));
      const [h1, rho] = ['H', 'D'].map((output) => PropsSI(output, 'P', p0!, 'T', 293.15, 'R404A'));
      // Heat taken up per kilogram, from liquid at the condensing pressure to the suction gas,
      // times the density of that gas; 3600 turns cubic metres per hour into watts.
      const wattsPerM3h = ((h1! - PropsSI('H', 'P', pk!, 'Q', 0, 'R404A')) * rho!) / 3600;
      for (const compressor of rated) {
        const w = capacityAt(compressor, t0, tc)?.w;
        if (w === undefined) continue;
        // Equal capacities at two steps fail too, and the first one found has only to be above
        // zero.
        const isPossible = w <= compressor.dispM3h! * wattsPerM3h && w > (before.get(compressor) ?? 0);
        if (!isPossible) wrong.push(`${compressor.model} at ${t0}/${tc} °C`);
        before.set(compressor, w);
      }
    }
  }
  // Gathering the names first makes a failure show every model and point at once.
  expect(wrong).toEqual([]);
});
