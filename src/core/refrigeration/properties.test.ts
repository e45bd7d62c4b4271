/*
 * Holds the refrigerant properties against stored answers of CoolProp and makes sure that
 * unanswerable questions give NaN. Each CSV file becomes records of strings keyed by its header,
 * which the tests turn into numbers before they compare. Mismatches are gathered and compared with
 * an empty list, so a failure shows every bad row at once.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { describe, expect, it } from 'vitest';
import { type CycleState, refrigerationCycle } from './cycle.ts';
import { type PropertyFunction, PropsSI } from './properties.ts';

// Both files hold answers of CoolProp itself: single values, and whole cycles of 1 kW.
const rowsOf = (file: string) => {
  const [head, ...lines] = readFileSync(join(import.meta.dirname, file), 'utf8')
    .trim()
    .split('\n');
  const names = head!.split(',');
  return lines.map((line) => {
    const cells = line.split(',');
    return Object.fromEntries(names.map((name, i) => [name, cells[i]!]));
  });
};

/** Largest distance from CoolProp that may be, by output; densities, pressures and cycles as a share. */
const SHARE = 0.0005;
/**
 * The zero of H and S is a matter of convention, so a share of the value would mean nothing near
 * it; these get a fixed distance.
 */
const DISTANCE: Record<string, number> = { T: 0.01, t2: 0.01, H: 20, S: 0.06 };
/**
 * NaN fails the comparison too, so a missing answer counts as wrong.
 */
const isNear = (name: string, value: number, expected: number) =>
  Math.abs(value - expected) <= (DISTANCE[name] ?? SHARE * Math.abs(expected));

it('answers like CoolProp', () => {
  const rows = rowsOf('points.csv');
  const wrong = rows.filter(({ fluid, output, in1, value1, in2, value2, value }) => {
    const answer = PropsSI(output!, in1!, Number(value1), in2!, Number(value2), fluid!);
    return !isNear(output!, answer, Number(value));
  });
  // Without the count a truncated file would pass, as no rows means no mismatches.
  expect(rows).toHaveLength(372);
  expect(wrong).toEqual([]);
});

it('gives the same cycles as CoolProp', () => {
  const rows = rowsOf('cycles.csv');
  // The columns that are not inputs land in `expected`; their headers have to be field names of
  // `CycleState`.
  const wrong = rows.flatMap(({ fluid, t0, tk, superheat, subcool, etaIs, ...expected }) => {
    const cycle = refrigerationCycle(PropsSI, {
      fluid: fluid!,
      t0: Number(t0),
      tk: Number(tk),
      superheat: Number(superheat),
      subcool: Number(subcool),
      etaIs: Number(etaIs),
      q0Kw: 1,
    });
    // CoolProp has no bubble pressure close to 65 °C: four cells are empty.
    return Object.entries(expected)
      .filter(
        ([name, value]) => value !== '' && !isNear(name, cycle[name as keyof CycleState], Number(value)),
      )
      .map(([name]) => `${fluid} ${t0}/${tk} ${name}`);
  });
  expect(rows).toHaveLength(108);
  expect(wrong).toEqual([]);
});

describe('what the properties cannot tell', () => {
  // For R448A 310 K is 36.85 °C: below the dew line, so taken as liquid, but warmer than the
  // bubble point.
  it.each<[what: string, ...Parameters<PropertyFunction>]>([
    ['an unknown fluid', 'P', 'T', 270, 'Q', 1, 'R22'],
    ['an unknown output', 'X', 'T', 270, 'Q', 1, 'R507A'],
    ['another pair of inputs', 'P', 'H', 4e5, 'S', 1700, 'R507A'],
    ['wet vapour by quality', 'H', 'T', 270, 'Q', 0.5, 'R507A'],
    ['wet vapour by enthalpy', 'T', 'P', 1.7e6, 'H', 3e5, 'R507A'],
    ['a temperature between bubble and dew line', 'H', 'P', 1.7e6, 'T', 310, 'R448A.mix'],
    ['a pressure beyond the table', 'T', 'P', 9e6, 'Q', 1, 'R507A'],
    ['a gas hotter than the table', 'H', 'P', 1.7e6, 'T', 480, 'R507A'],
    ['a liquid colder than the table', 'H', 'P', 1.7e6, 'T', 280, 'R507A'],
  ])('%s', (_, ...question) => {
    expect(PropsSI(...question)).toBeNaN();
  });
});
