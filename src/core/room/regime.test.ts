import { describe, expect, it } from 'vitest';
import { catalogByKey } from '../data/catalog.ts';
import type { ChamberInput, PurposeId } from '../records.ts';
import { defaultInput } from './defaultInput.ts';
import { productRegime, regimeMatches, regimeT } from './regime.ts';

function roomAt(tRoom: number, purpose?: PurposeId): ChamberInput {
  const input = defaultInput();
  return { ...input, room: { ...input.room, tRoom }, ...(purpose && { equipment: { cooler: { purpose } } }) };
}
const frozenRule = 'как для замороженных продуктов';

describe('regime of a product in a room', () => {
  it.each([
    { key: 'usda:potato', t: -12, regime: { t: -18, max: true, source: frozenRule } },
    { key: 'usda:strawberry', t: -10, regime: { t: -18, max: true, source: 'TBAL 2.05' } },
    { key: 'usda:apple', t: -9.9, regime: { t: 1.5, rh: 93 } },
    { key: 'usda:apple', t: 2, purpose: 'frozen', regime: { t: -18, max: true } },
    { key: 'tbal:Мороженое', t: 2, purpose: 'chilled', regime: { t: -25, max: true, source: 'TBAL 2.05' } },
    { key: 'tbal:Яйца', t: 2, purpose: 'chilled', regime: { t: 0, rh: 85 } },
    { key: 'tbal:Яйца', t: 2, purpose: 'frozen', regime: { t: -18, max: true } },
  ] as const)('$key at $t °C', ({ key, t, regime, ...row }) => {
    const purpose = 'purpose' in row ? row.purpose : undefined;
    expect(productRegime(catalogByKey.get(key), roomAt(t, purpose))).toMatchObject(regime);
  });

  it('is none where goods are treated or pass through', () => {
    const potato = catalogByKey.get('usda:potato');
    expect(productRegime(potato, roomAt(-12, 'workshop'))).toBeUndefined();
    expect(productRegime(potato, { ...roomAt(2), mode: 'freezing' })).toBeUndefined();
  });

  it('takes a product colder than the general rule at its own temperature', () => {
    const iceCream = { regime: { t: -25, source: 'own' } };
    expect(productRegime(iceCream, roomAt(-20))).toMatchObject({ t: -25, max: true });
  });
});

it('sets a room for frozen goods to -20 °C or the colder limit', () => {
  const limits = [{ t: -18, max: true as const }, { t: -25, max: true as const }, { t: 1.5 }];
  expect(limits.map((limit) => regimeT({ ...limit, source: '' }))).toEqual([-20, -25, 1.5]);
});

it.each([
  { regime: { t: -18, max: true }, t: -18, rh: 10, fits: true },
  { regime: { t: -18, max: true }, t: -17, rh: 90, fits: false },
  { regime: { t: 1.5, range: [-1, 4], rh: 93, rhRange: [90, 95] }, t: 3, rh: 95, fits: true },
  { regime: { t: 1.5, range: [-1, 4], rh: 93, rhRange: [90, 95] }, t: 3, rh: 96, fits: false },
  { regime: { t: 2, rh: 90 }, t: 3, rh: 86, fits: true },
  { regime: { t: 2, rh: 90 }, t: 3.5, rh: 86, fits: false },
  { regime: { t: 2 }, t: 1, rh: 20, fits: true },
] as const)('$t °C and $rh % within $regime: $fits', ({ regime, t, rh, fits }) => {
  expect(regimeMatches({ ...regime, source: '' }, t, rh)).toBe(fits);
});
