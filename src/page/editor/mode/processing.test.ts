import { expect, it } from 'vitest';
import type { ProductLoad } from '../../../core/records.ts';
import { productLoad } from '../../../core/room/defaultInput.ts';
import { freezingCheck, heatText } from './processing.ts';

const meat: ProductLoad = productLoad('tbal:Говядина постная', {
  cpAbove: 3.6,
  cpBelow: 1.9,
  latent: 250,
  tIn: 4,
  tOut: -18,
  geometry: { shape: 'slab', thicknessMm: 120, airVelocity: 3, density: 1000, kFrozen: 1.4 },
});

it.each([
  [13, false, '≈ 14,6 ч — больше заданных 13 ч.'],
  [14, true, '≈ 14,6 ч — укладывается в заданные 14 ч.'],
  [undefined, true, '≈ 14,6 ч — укладывается в заданные 24 ч.'],
])('compares the freezing time with a batch of %s h', (processHours, ok, text) => {
  const check = freezingCheck({ ...meat, ...(processHours && { processHours }) }, -30)!;
  expect([check.ok, check.hours]).toEqual([ok, 15]);
  expect(check.text).toBe(`При воздухе −30 °C заморозка до −18 °C в центре займёт ${text}`);
});

it('names no time that is none', () => {
  expect(freezingCheck(meat, -15)).toMatchObject({
    ok: false,
    text: expect.stringContaining('(−15 °C) должна быть'),
  });
  expect(freezingCheck({ ...meat, geometry: { ...meat.geometry!, h: 0 } }, -30)).toBeUndefined();
});

// 3.5 · 6.5 + 240 + 1.9 · 16.5 = 294.1 kJ/kg; 2000 kg of it in 10 h are 16.34 kW.
const batch: ProductLoad = {
  ...meat,
  mass: 2000,
  processHours: 10,
  tIn: 5,
  tOut: -18,
  tFreeze: -1.5,
  cpAbove: 3.5,
  cpBelow: 1.9,
  latent: 240,
};

it.each([
  [
    batch,
    'freezing',
    'Δh = 294,1 кДж/кг (с фазовым переходом: охлаждение + кристаллизация + доохлаждение). Нагрузка при обработке партии: 16,34 кВт.',
  ],
  [{ ...batch, tOut: 1 }, 'storage', 'Δh = 14,0 кДж/кг.'],
  [{ ...batch, tIn: -18 }, 'freezing', 'Δh = 0,0 кДж/кг.'],
] as const)('heat of a batch %#', (product, mode, text) => {
  expect(heatText(product, mode)).toBe(text);
});
