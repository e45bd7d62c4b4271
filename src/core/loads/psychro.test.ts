import { describe, expect, it } from 'vitest';
import {
  airDensity,
  dewPoint,
  enthalpy,
  humidityRatio,
  isBelowDewPoint,
  peopleHeatW,
  saturationPressure,
} from './psychro.ts';

it.each([
  { t: -40, pa: 12.8 }, // steam tables: 12.84
  { t: -0.01, pa: 610.65 },
  { t: 0, pa: 611.21 },
  { t: 20, pa: 2338.8 },
])('saturated vapour of $t °C: $pa Pa', ({ t, pa }) => {
  expect(saturationPressure(t)).toBeCloseTo(pa, 1);
});

it.each([
  { t: 20, rh: 50, source: 'ashrae', h: 38.55 },
  { t: -18, rh: 90, source: 'ashrae', h: -16.4 },
  // Columns of 50 and 55 % at 10 °C: 19.8 and 20.6.
  { t: 10, rh: 47, source: 'tbalTable', h: 19.8 },
  { t: 10, rh: 52.4, source: 'tbalTable', h: 19.8 },
  { t: 10, rh: 52.5, source: 'tbalTable', h: 20.6 },
  // 100 %: 9.6 at 0 °C and 18.7 at 5 °C.
  { t: 2.5, rh: 103, source: 'tbalTable', h: 14.15 },
  // 50 %: -39 at -40 °C and -35 at -35 °C, and on along that line.
  { t: -45, rh: 50, source: 'tbalTable', h: -43 },
] as const)('enthalpy at $t °C, $rh % by $source: $h kJ/kg', ({ t, rh, source, h }) => {
  expect(enthalpy(t, rh, source)).toBeCloseTo(h, 2);
});

it('knows the density of air, its water and the heat of a person', () => {
  expect(airDensity(20)).toBeCloseTo(1.204, 3);
  expect(airDensity(-18)).toBeCloseTo(1.383, 3);
  expect(humidityRatio(20, 50)).toBeCloseTo(0.00726, 5);
  expect(peopleHeatW(-7.5)).toBe(315);
});

describe('dew point', () => {
  it.each([
    { rh: 50, dew: 9.27 },
    { rh: 100, dew: 20 },
    { rh: 0, dew: -60 },
  ])('of 20 °C and $rh %: $dew °C', ({ rh, dew }) => {
    expect(dewPoint(20, rh)).toBeCloseTo(dew, 2);
  });

  it('is where a surface begins to get wet', () => {
    for (const [t, rh] of [
      [28, 64],
      [-3, 80],
      [1, 55],
    ] as const) {
      const dew = dewPoint(t, rh);
      expect(isBelowDewPoint(dew - 1e-6, t, rh)).toBe(true);
      expect(isBelowDewPoint(dew + 1e-6, t, rh)).toBe(false);
    }
  });
});
