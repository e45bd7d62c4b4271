import { expect, it } from 'vitest';
import { BRANDS, FAMILY, ZBD } from '../../refrigeration/unit/compressors.ts';
import { COMPRESSORS } from './catalog.ts';
import { MARKET } from './market.ts';

it('holds every series that the program knows, and makers with tables only', () => {
  const series = new Set(COMPRESSORS.map((row) => `${row.brand}|${row.series}`));
  expect(series).toEqual(new Set(Object.keys(FAMILY)));
  for (const [type, brands] of Object.entries(BRANDS)) {
    for (const { name, available } of brands) {
      const hasRows = COMPRESSORS.some((row) => row.type === type && row.brand === name);
      expect([type, name, hasRows]).toEqual([type, name, available]);
    }
  }
});

it('names each model once, and never passes an estimate for a catalogue', () => {
  const names = COMPRESSORS.map(({ brand, model }) => `${brand} ${model}`);
  expect(new Set(names).size).toBe(names.length);
  for (const model of Object.keys(ZBD)) expect(names).toContain(`Copeland ${model}`);
  for (const { source, estimated } of COMPRESSORS) {
    expect(source.startsWith('оценка по ряду')).toBe(estimated === true);
  }
});

it('gives more watts at a warmer evaporation and at a colder condensation', () => {
  const wrong = COMPRESSORS.filter(({ points }) =>
    points.some(([t0, tc, watts]) =>
      points.some(
        (other) =>
          (other[0] >= t0 && other[1] < tc && other[2] <= watts) ||
          (other[0] > t0 && other[1] === tc && other[2] <= watts),
      ),
    ),
  );
  expect(wrong.map(({ model }) => model)).toEqual([]);
});

it('prices models of the catalogue', () => {
  for (const { brand, series, prices } of MARKET.families) {
    for (const model of Object.keys(prices)) {
      const row = COMPRESSORS.find((compressor) => compressor.brand === brand && compressor.model === model);
      expect(series).toContain(row?.series);
    }
  }
});
