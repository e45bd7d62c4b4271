import { describe, expect, it } from 'vitest';
import { defrostInForce, drawsPower } from './defrost.ts';
import {
  DEFROSTS,
  dtByHumidity,
  fanKwPer1000,
  finAuto,
  inPurposeRange,
  kAuto,
  PURPOSES,
  purposeForTemperature,
  purposeOf,
  purposeRh,
  typeOf,
} from './purposes.ts';

describe('purposes', () => {
  it('falls back on "auto" without a known id', () => {
    expect([purposeOf().id, purposeOf('tunnel').id, purposeOf('constructor').id]).toEqual([
      'auto',
      'auto',
      'auto',
    ]);
  });

  it('holds its range with both ends', () => {
    const chilled = purposeOf('chilled');
    expect([6, 6.001, -2, -2.001].map((t) => inPurposeRange(chilled, t))).toEqual([true, false, true, false]);
    expect(inPurposeRange(purposeOf('auto'), 40)).toBe(true);
  });

  it('stands for the middle of its humidity', () => {
    expect(PURPOSES.map((purpose) => purposeRh(purpose))).toEqual([
      ...[undefined, undefined, 88, 93, 93, undefined, undefined, 68, 78],
    ]);
  });

  it.each([
    { mode: 'freezing', t: 20, produce: true, id: 'blastFreeze' },
    { mode: 'storage', t: 2, produce: false, id: 'chilled' },
    { mode: 'storage', t: 8, produce: false, id: 'dispatch' },
    { mode: 'storage', t: 13, produce: false, id: 'workshop' },
    { mode: 'storage', t: -20, produce: false, id: 'frozen' },
    { mode: 'storage', t: -5, produce: false, id: 'auto' },
    { mode: 'storage', t: -40, produce: false, id: 'auto' },
    { mode: 'storage', t: 2, produce: true, id: 'produce' },
    { mode: 'storage', t: 13, produce: true, id: 'produce' },
    { mode: 'storage', t: 13.5, produce: true, id: 'workshop' },
    { mode: 'cooling', t: -5, produce: false, id: 'blastChill' },
  ] as const)('proposes $id for $mode at $t °C, produce $produce', ({ mode, t, produce, id }) => {
    expect(purposeForTemperature(t, mode, produce)).toBe(id);
  });
});

describe('defrost in force', () => {
  it.each([
    { settings: undefined, t: 2, id: 'air' },
    { settings: {}, t: 1.9, id: 'electric' },
    { settings: { purpose: 'produce' }, t: 1, id: 'air' },
    { settings: { purpose: 'blastFreeze' }, t: -30, id: 'hotGas' },
    { settings: { purpose: 'blastFreeze', defrost: 'water' }, t: -30, id: 'water' },
  ] as const)('$settings at $t °C: $id', ({ settings, t, id }) => {
    expect(defrostInForce(settings, t).id).toBe(id);
  });

  it('takes the kind of the purpose when a file names one that does not exist', () => {
    const settings = JSON.parse('{"purpose":"frozen","defrost":"steam"}');
    expect(defrostInForce(settings, -20).id).toBe('electric');
  });

  it('draws power unless the room air does the work', () => {
    expect(DEFROSTS.filter(drawsPower).map((kind) => kind.id)).toEqual([
      'electric',
      'hotGas',
      'water',
      'reverse',
    ]);
  });
});

describe('engineering rules', () => {
  it('wants a smaller temperature difference for moister air', () => {
    expect([90, 89.9, 85, 84.9, 80, 79.9].map(dtByHumidity)).toEqual([5, 7, 7, 9, 9, 11]);
  });

  it.each([
    { type: 'cubic', purpose: 'frozen', t: -25, mm: 7 },
    { type: 'cubic', purpose: 'frozen', t: -25.1, mm: 10 },
    { type: 'cubic', purpose: 'chilled', t: 2, mm: 4.5 },
    { type: 'cubic', purpose: 'chilled', t: 1.9, mm: 6 },
    { type: 'twoWay', purpose: 'dispatch', t: 5, mm: 5 },
    { type: 'agro', purpose: 'produce', t: 5, mm: 6 },
    { type: 'shock', purpose: 'blastFreeze', t: -25, mm: 8 },
    { type: 'shock', purpose: 'blastFreeze', t: -26, mm: 12 },
  ] as const)('fin pitch of $type for $purpose at $t °C: $mm mm', ({ type, purpose, t, mm }) => {
    expect(finAuto(t, type, purpose)).toBe(mm);
  });

  // Base k by pitch × wet-coil factor × 1.3 for a shock freezer.
  it.each([
    { mm: 4.5, t: 2, type: 'cubic', k: 33.9 },
    { mm: 7, t: -20, type: 'cubic', k: 34.5 },
    { mm: 6.5, t: -7, type: 'cubic', k: 35.9 },
    { mm: 12, t: -30, type: 'shock', k: 47.3 },
    { mm: 5, t: 5, type: 'twoWay', k: 37 },
    { mm: 2, t: 0, type: 'cubic', k: 25.3 },
    { mm: 13, t: 0, type: 'cubic', k: 41.4 },
  ] as const)('k of $type with $mm mm at $t °C: $k', ({ mm, t, type, k }) => {
    expect(kAuto(mm, t, type)).toBe(k);
  });

  it.each([
    { type: 'cubic', air: [0, 8_000, 15_000, 30_000, 50_000], kw: [0.065, 0.065, 0.08, 0.11, 0.11] },
    { type: 'twoWay', air: [15_000, 22_500, 40_000], kw: [0.055, 0.0825, 0.11] },
    { type: 'shock', air: [1_000, 60_000], kw: [0.12, 0.12] },
  ])('fan power of $type grows with its air flow', ({ type, air, kw }) => {
    const each = air.map((flow) => Number(fanKwPer1000(typeOf(type)!, flow).toFixed(9)));
    expect(each).toEqual(kw);
  });
});
