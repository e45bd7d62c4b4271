/*
 * Checks how the engineer's settings, the purpose of the room and the automatic values are merged
 * into one resolved cooler. A set value wins over the purpose, and the purpose over what
 * temperature or humidity suggests; `manual` must list only choices that count. The last test
 * covers when fans and defrost of the heat balance stop following the coolers.
 */
import { describe, expect, it } from 'vitest';
import type { CoolerSettings } from '../records.ts';
import { DEFAULT_DEFROST, DEFAULT_FANS } from '../room/defaults.ts';
import { defrostFollowsCooler, fansFollowCooler, resolveCooler } from './settings.ts';

function resolve(tRoom: number, settings?: CoolerSettings, dtEvap?: number, rhRoom = 85) {
  // Table rows are cut down to their ids and the set becomes an array, so that expectations stay
  // plain literals. The order in `manual` is that of the keys in `settings`, with `dt` last.
  const { purpose, type, defrost, manual, ...rest } = resolveCooler(
    { room: { length: 12, width: 6, height: 4, tRoom, rhRoom } },
    settings,
    dtEvap,
  );
  return { purpose: purpose.id, type: type.id, defrost: defrost.id, manual: [...manual], ...rest };
}

describe('resolveCooler', () => {
  it('chooses everything itself for a room without settings', () => {
    expect(resolve(4)).toEqual({
      purpose: 'auto',
      type: 'cubic',
      defrost: 'air',
      dt: 7,
      fans: 'AC',
      coating: 'al',
      casing: 'painted',
      circ: undefined,
      vZoneMax: undefined,
      vProduct: undefined,
      freeShare: 0.25,
      noiseDb: undefined,
      fin: '4,5',
      finMm: 4.5,
      kAuto: 35.1,
      k: 35.1,
      manual: [],
    });
  });

  // Either bound of `circ` can be set alone: the other comes from the purpose, or is 0 or infinity
  // where that has none. A `circMin` of 0 is a real value, but a `kOverride` of 0 counts as not
  // set.
  it.each<[t: number, settings: CoolerSettings, expected: object]>([
    [1, {}, { defrost: 'electric', fin: '6' }],
    [
      0.5,
      { purpose: 'produce' },
      { type: 'agro', defrost: 'electric', dt: 4, fans: 'EC', circ: [20, 60], finMm: 6 },
    ],
    [10, { purpose: 'workshop', circMax: 15 }, { circ: [10, 15], manual: ['purpose', 'circMax'] }],
    [
      2,
      { purpose: 'chilled', circMin: 0 },
      { circ: [0, Number.POSITIVE_INFINITY], manual: ['purpose', 'circMin'] },
    ],
    [
      -35,
      { purpose: 'blastFreeze' },
      { defrost: 'hotGas', vProduct: 4, finMm: 12, fin: '8–12–16 (переменный)' },
    ],
    [-35, { purpose: 'blastFreeze', finMm: 10 }, { finMm: 10, fin: '8–12–16 (переменный)' }],
    [-10, { type: 'shock' }, { vProduct: 2 }],
    [-20, { type: 'shock' }, { vProduct: 4 }],
    [4, { kOverride: 30 }, { k: 30, kAuto: 35.1 }],
    [4, { kOverride: 0 }, { k: 35.1 }],
  ])('at %d °C with %o', (t, settings, expected) => {
    expect(resolve(t, settings)).toMatchObject(expected);
  });

  it('takes the temperature difference of the engineer, then of the purpose, then by humidity', () => {
    // At 95 % humidity alone would give 5 K, so 6 and 7 show which source won.
    expect(resolve(2, { purpose: 'chilled' }, 6, 95)).toMatchObject({ dt: 6, manual: ['purpose', 'dt'] });
    expect(resolve(2, { purpose: 'chilled' }, undefined, 95).dt).toBe(7);
    expect(resolve(2, {}, undefined, 95).dt).toBe(5);
  });

  it('counts values that mean nothing as not set', () => {
    const settings = JSON.parse('{"purpose":"frozen","type":"tunnel","defrost":"steam"}');
    // The unknown type and defrost and the zero difference fall back to the purpose and stay out
    // of `manual`.
    expect(resolve(-20, settings, 0)).toMatchObject({
      type: 'cubic',
      defrost: 'electric',
      dt: 7,
      manual: ['purpose'],
    });
    // Resolving leaves the caller's record as it was, unknown id included.
    expect(settings.type).toBe('tunnel');
  });
});

it('lets fans and defrost follow the coolers until the engineer touches them', () => {
  // Without `manual`, one value that differs from the defaults ends the following; an explicit
  // `manual` decides alone, whatever the count.
  const fans = [{}, { count: 3 }, { manual: false, count: 3 }, { manual: true }];
  expect(fans.map((change) => fansFollowCooler({ ...DEFAULT_FANS, ...change }))).toEqual([
    true,
    false,
    true,
    false,
  ]);
  const defrost = [{}, { heaterKw: 4 }, { manual: false, heaterKw: 4 }, { manual: true }];
  expect(defrost.map((change) => defrostFollowsCooler({ ...DEFAULT_DEFROST, ...change }))).toEqual([
    true,
    false,
    true,
    false,
  ]);
});
