import { expect, it } from 'vitest';
import type { ProductLoad } from '../records.ts';
import { defaultInput, productLoad } from '../room/defaultInput.ts';
import { batchesADay, DEFAULT_GEOMETRY, phamFreezingTime } from './freezing.ts';

const meat = (change: Partial<ProductLoad> = {}): ProductLoad =>
  productLoad('usda:apple', { tIn: 4, tOut: -18, cpAbove: 3.6, cpBelow: 1.9, latent: 250, ...change });

it.each([
  { name: 'a slab', product: meat(), hours: 11.85 },
  {
    name: 'a sphere',
    product: meat({ geometry: { ...DEFAULT_GEOMETRY, shape: 'sphere' } }),
    hours: 3.95,
  },
  { name: 'a slab that comes in frozen through', product: meat({ tIn: -10 }), hours: 10.67 },
  // Here the mean of tIn and Tfm is the air's own −30 °C.
  { name: 'one colder than the air', product: meat({ tIn: -53.916 }), hours: 10.67 },
  { name: 'a given h', product: meat({ geometry: { ...DEFAULT_GEOMETRY, h: 30 } }), hours: 7.43 },
])('$name: $hours h in air of −30 °C', ({ product, hours }) => {
  expect(phamFreezingTime(product, -30)?.hours).toBeCloseTo(hours, 2);
});

it('shows how it came about', () => {
  const steps = phamFreezingTime(meat(), -30)!.steps;
  expect(steps.map(({ value }) => Number(value.toFixed(2)))).toEqual([50, 17.1, -6.08, 0.61, 11.85]);
  expect(steps[1]!.formula).toBe('5,7 + 3,8·v, v = 3 м/с');
});

it.each([
  { name: 'air as warm as the centre has to get', product: meat(), tAir: -18 },
  { name: 'air above the mean freezing temperature', product: meat({ tOut: -3 }), tAir: 2 },
  { name: 'no heat transfer', product: meat({ geometry: { ...DEFAULT_GEOMETRY, h: 0 } }), tAir: -30 },
])('never freezes with $name', ({ product, tAir }) => {
  expect(phamFreezingTime(product, tAir)).toBeUndefined();
});

// The slab takes 11.85 h in air of −30 °C.
it.each([
  { entered: { processHours: 6, batchesPerDay: 3 }, batches: 2 },
  { entered: { processHours: 6 }, batches: 1 },
  { entered: { processHours: 12.5, batchesPerDay: 2 }, batches: 1 },
  { entered: { processHours: 30, batchesPerDay: 1 }, batches: 0 },
])('holds $batches batches a day of $entered', ({ entered, batches }) => {
  const room = { ...defaultInput().room, tRoom: -30 };
  expect(batchesADay(meat(entered), { mode: 'freezing', room })).toBe(batches);
});
