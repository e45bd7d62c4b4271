/*
 * Checks how a door record with gaps becomes a full specification at a given design temperature.
 * The helper `door` overrides single fields of the default input's door, and `resolveDoor` chooses
 * what the record leaves open, with inputs placed on or next to the limits where the choice flips.
 * Later cases cover gates, bare openings, unknown identifiers and titles. The gas-tight default
 * comes last: it depends on the stored products and the room's purpose, not on temperature.
 */
import { describe, expect, it } from 'vitest';
import type { Door } from '../records.ts';
import { defaultInput, productLoad } from './defaultInput.ts';
import {
  alwaysOpen,
  doorTitle,
  gatePassSeconds,
  hasGasTightDoor,
  resolveDoor,
  withGasTightDefault,
} from './doorTypes.ts';

const door = (change: Partial<Door> = {}): Door => ({ ...defaultInput().door, ...change });

// An area of 5 m² exceeds 4 m², so the leaf slides. For 80 mm, 1 / (1/8 + 0.08/0.022 + 1/23) ≈
// 0.2628. Both temperature limits are strict: 0 °C still gives СТ, and −25 °C still gives 100 mm
// with 280 + 80 = 360 W, while just below it the seal adds 180 W.
describe('what the program chooses for a door of 2 × 2.5 m', () => {
  // Frame 40 · (2 · 2.5 + 2), threshold 40 · 2, seal 20 · 2 · (2.5 + 2).
  it.each([
    { t: 2, temp: 'СТ', mm: 80, watts: 0, u: 0.2628 },
    { t: 0, temp: 'СТ', mm: 80, watts: 0, u: 0.2628 },
    { t: -25, temp: 'НТ', mm: 100, watts: 360, u: 0.2121 },
    { t: -25.1, temp: 'НТ', mm: 120, watts: 540, u: 0.1778 },
  ])('$t °C: $temp, $mm mm, $watts W', ({ t, temp, mm, watts, u }) => {
    const spec = resolveDoor(door(), t);
    expect(spec).toMatchObject({ temp, kind: 'ОД', thicknessMm: mm, heaters: { totalW: watts } });
    expect(spec.uLeaf).toBeCloseTo(u, 4);
    expect(spec.auto).toEqual({ temp: true, kind: true, thickness: true });
  });
});

// The limits belong to the smaller kind: 2 × 2 = 4 m² does not slide yet, and 1.4 m still takes
// one leaf. Gas-tightness selects the sliding kind regardless of size.
it.each([
  { width: 2, height: 2, kind: 'РДД' },
  { width: 1.4, height: 2, kind: 'РДО' },
  { width: 1.4, height: 2, gasTight: true, kind: 'ОД' },
])('$width × $height m: $kind', ({ kind, ...size }) => {
  expect(resolveDoor(door(size), 2).kind).toBe(kind);
});

describe('gates', () => {
  // 3 × 6 = 18 m² is the largest area for the small drive; 4 × 5 = 20 m² takes the large one.
  it.each([
    { t: 9.9, width: 3, height: 6, series: 'thermalpro', mm: 80, drive: 'DoorHan Shaft-50' },
    { t: 10, width: 4, height: 5, series: 'ISD01', mm: 40, drive: 'DoorHan Shaft-120' },
  ])('$width × $height m at $t °C: $series, $drive', ({ t, width, height, series, mm, drive }) => {
    // The 150 mm and the gas-tight flag have no effect here, because the series dictates the
    // panel.
    const spec = resolveDoor(door({ kind: 'СВ', width, height, thicknessMm: 150, gasTight: true }), t);
    expect(spec).toMatchObject({ gasTight: false, thicknessMm: mm, uLeaf: spec.gate!.spec.uDoor });
    expect(spec.gate).toMatchObject({ spec: { id: series }, auto: true, drive: { model: drive } });
  });

  it('lifts by hand without a drive, and still heats its frame in the cold', () => {
    const spec = resolveDoor(door({ kind: 'СВ', gateManual: true, gateSeries: 'ISD01' }), -20);
    expect(spec.gate).toMatchObject({ auto: false, drive: null });
    expect(spec.heaters.totalW).toBe(360);
  });

  it('takes whole seconds to open, pass and close', () => {
    // For 3.55 m: 2 · 3.55 / 0.2 + 10 = 45.5 s, rounded to 46.
    expect([2.5, 3, 3.55].map(gatePassSeconds)).toEqual([35, 40, 46]);
  });
});

it('has no leaf in an opening, which stays open unless somebody else closes it', () => {
  const opening = door({ kind: 'ПР', gasTight: true, temp: 'НТ' });
  // Class НТ normally brings heaters, but an opening returns before they are worked out.
  expect(resolveDoor(opening, -30)).toMatchObject({
    gasTight: false,
    thicknessMm: 0,
    auto: { temp: false, kind: false },
    heaters: { totalW: 0 },
    uLeaf: 0,
  });
  expect([opening, { ...opening, byOthers: true as const }, door()].map(alwaysOpen)).toEqual([
    true,
    false,
    false,
  ]);
});

it('chooses itself where a file names kinds of another version', () => {
  // `JSON.parse` returns `any`, so values outside the unions pass the type check. Plain objects
  // inherit `toString`, so only an own-property lookup rejects it as a kind.
  const strange = { ...door(), ...JSON.parse('{"kind":"toString","temp":"ВТ","gateSeries":"ISD99"}') };
  expect(resolveDoor(strange, -20)).toEqual(resolveDoor(door(), -20));
  expect(resolveDoor({ ...strange, kind: 'СВ' }, -20).gate!.spec.id).toBe('thermalpro');
});

it('names doors in words', () => {
  expect([doorTitle('ОД', true), doorTitle('РДО'), doorTitle('СВ', true), doorTitle('ПР')]).toEqual([
    'откатная герметичная дверь',
    'распашная одностворчатая дверь',
    'секционные ворота',
    'проём без двери',
  ]);
});

describe('gas-tight doors of apple stores', () => {
  const apples = defaultInput();
  const dispatch = { ...apples, equipment: { cooler: { purpose: 'dispatch' as const } } };
  const potatoes = { ...apples, products: [productLoad('usda:potato')] };
  // One matching product is enough, and the name is compared in lower case, so the potato key does
  // not matter.
  const juice = {
    ...apples,
    products: [
      productLoad('usda:potato', { name: 'Сок ЯБЛОКО' }),
      productLoad('usda:potato', { name: 'Сушёные Яблоки' }),
    ],
  };
  it.each([
    { name: 'apples', input: apples, change: {}, gasTight: true },
    { name: 'named apples', input: juice, change: {}, gasTight: true },
    { name: 'an explicit no', input: apples, change: { gasTight: false }, gasTight: false },
    { name: 'a gate', input: apples, change: { kind: 'СВ' }, gasTight: undefined },
    { name: 'a dispatch room', input: dispatch, change: {}, gasTight: undefined },
    { name: 'potatoes', input: potatoes, change: {}, gasTight: undefined },
  ] as const)('$name: $gasTight', ({ input, change, gasTight }) => {
    const own = door(change);
    // `undefined` means the door came back undecided, which differs from an explicit false;
    // `hasGasTightDoor` reports both as false.
    expect(withGasTightDefault(input, own).gasTight).toBe(gasTight);
    expect(hasGasTightDoor({ ...input, door: own })).toBe(gasTight === true);
  });
});
