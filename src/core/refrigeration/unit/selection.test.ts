/*
 * Checks the choice of compressors against the real catalogue, so a change of its rows can move
 * the expected lists. The first group runs whole queries and compares the models offered, their
 * order and their remarks. The tables after it take single models and test the limits of series
 * and motors on both sides of each threshold.
 */
import { describe, expect, it } from 'vitest';
import { findCompressor, tText } from './compressors.ts';
import { dutyFit, motorFit, motorVersion, selectCompressors, smallestLarger } from './selection.ts';

const choose = (brand: string, t0: number, tc: number, kw: number, type: 'piston' | 'hermetic' = 'piston') =>
  selectCompressors({ type, brand, refrigerant: 'R507A', t0, tc, qEachW: kw * 1000 });
/**
 * Joining the models in the order received lets one string comparison check both membership and
 * order.
 */
const names = (candidates: ReturnType<typeof choose>) => candidates.map(({ c }) => c.model).join(' ');

describe('the candidates for a duty', () => {
  it.each([
    // By the capacity alone the larger motors would lead here and there.
    ['Bitzer', -25, 42, 8, '4CES-6Y 4CES-9Y 4VES-7Y 4VES-10Y 4TES-9Y 4TES-12Y'],
    // Above 0 °C it is the larger motor that leads.
    ['Bitzer', 3, 45, 30, '4TES-12Y 4TES-9Y 4PES-15Y 4PES-12Y'],
    // −20 °C is no low temperature yet.
    ['RDL', -20, 42, 9, 'RSH4DC-7.2MP RSH4DC-5.2LP RSH4VCS-10.MP RSH4VCS-6.2LP RSH4CC-9.2MP RSH4CC-6.2LP'],
  ] as const)('%s at %f/%f °C for %f kW', (brand, t0, tc, kw, expected) => {
    expect(names(choose(brand, t0, tc, kw))).toBe(expected);
  });

  it('takes a deficit of half a per cent and a reserve of fifty', () => {
    const of4DES = (qEachW: number) => names(choose('Bitzer', -10, 45, qEachW / 1000)).includes('4DES-5Y');
    // Half a per cent short is the lower edge: 13 830 / 0.995 gives a reserve of −0.5 % and
    // passes, / 0.994 gives −0.6 % and fails. Likewise 50 % passes and 51 % does not.
    expect([13_830 / 0.995, 13_830 / 0.994, 13_830 / 1.5, 13_830 / 1.51].map(of4DES)).toEqual([
      true,
      false,
      true,
      false,
    ]);
    // Dividing by a zero load makes the reserve infinite, above the 50 % limit, so no model covers
    // it.
    expect(choose('Bitzer', -10, 45, 0)).toEqual([]);
  });

  it('puts a series for another temperature last, and says so', () => {
    const hermetic = choose('Danfoss', -25, 45, 3.5, 'hermetic');
    const series = hermetic.map(({ c }) => c.series);
    expect(series).toEqual(series.toSorted().reverse()); // all NTZ before all MTZ
    // Without this check a list of one series alone would pass the order test above.
    expect(new Set(series).size).toBe(2);
    expect(hermetic.at(-1)!.fit).toEqual({
      preferred: false,
      warn: 'Danfoss MTZ — серия для средних температур, при кипении −25 °C она у предела (для низких температур Danfoss выпускает NTZ)',
    });
  });

  it('below all that is made is the smallest model, with the motor for the duty first', () => {
    const query = { type: 'piston', brand: 'RDL', refrigerant: 'R507A', tc: 45, qEachW: 900 } as const;
    expect([-25, -5].map((t0) => names(smallestLarger({ ...query, t0 })))).toEqual([
      'RSH2DC-2.2LP RSH2DC-3.2MP',
      'RSH2DC-3.2MP RSH2DC-2.2LP',
    ]);
    // No model reaches 900 kW, so nothing is left to group; a zero load returns before any rating.
    expect(smallestLarger({ ...query, t0: -5, qEachW: 900_000 })).toEqual([]);
    expect(smallestLarger({ ...query, t0: -5, qEachW: 0 })).toEqual([]);
  });

  it('leaves out what the maker does not allow', () => {
    const query = { type: 'hermetic', brand: 'Danfoss', t0: -25, tc: 45, qEachW: 3500 } as const;
    const series = selectCompressors({ ...query, refrigerant: 'R448A' }).map(({ c }) => c.series);
    // NTZ is listed for R404A and R507A only, so R448A leaves MTZ, even at low temperature.
    expect(new Set(series)).toEqual(new Set(['MTZ']));
  });
});

// Series limits have a slack of 0.05 K: ZB at −25.04 °C is only advised against, at −30 °C
// forbidden. NTZ at −9.97 °C is still within its limit but already past its duty.
it.each([
  ['Copeland', 'ZB45KQE', -25.04, /у предела/],
  [
    'Copeland',
    'ZB45KQE',
    -30,
    /^Copeland ZB: кипение −30 °C ниже предела серии −25 °C — низкотемпературные спиральные/,
  ],
  ['Danfoss', 'NTZ048', -5, /^Danfoss NTZ: кипение −5 °C выше предела серии −10 °C — для средних/],
  [
    'Danfoss',
    'NTZ048',
    -9.97,
    /^Danfoss NTZ — низкотемпературная серия: для средних температур Danfoss выпускает MTZ$/,
  ],
  ['Danfoss', 'NTZ048', -10, undefined],
  ['Bitzer', '4FES-3Y', -45, undefined],
] as const)('%s %s at %f °C', (brand, model, t0, expected) => {
  const text = dutyFit(findCompressor(brand, model)!, t0)?.text;
  if (expected) expect(text).toMatch(expected);
  else expect(text).toBeUndefined();
});

// The series here have no limits of their own, so the motor alone decides. Where no version can be
// told, the model counts as preferred at both temperatures.
it.each([
  ['Bitzer', '2HES-1Y', 'M2', true, false],
  ['Bitzer', '2HES-2Y', 'M1', false, true],
  ['Bitzer', '2KES-05Y', undefined, true, true],
  ['RDL', 'RSH2DC-2.2LP', 'LP', false, false],
  ['RDL', 'RSH2DC-3.2MP', 'MP', true, true],
] as const)('motor of %s %s: %s', (brand, model, version, atMinus10, atPlus3) => {
  const compressor = findCompressor(brand, model)!;
  expect(motorVersion(compressor)).toBe(version);
  expect([-10, 3].map((t0) => motorFit(compressor, t0).preferred)).toEqual([atMinus10, atPlus3]);
});

it('writes a temperature with its sign', () => {
  // Rounding happens before the sign is dropped, so halves go up: −12.25 gives −12,2 but 12.25
  // gives 12,3.
  expect([-12.5, -12.25, 12.25, 4, 0].map(tText)).toEqual([
    '−12,5 °C',
    '−12,2 °C',
    '+12,3 °C',
    '+4 °C',
    '0 °C',
  ]);
});
