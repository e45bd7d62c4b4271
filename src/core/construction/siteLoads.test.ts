/*
 * Pins the wind factor for each terrain to three decimals.
 */
import { expect, it } from 'vitest';
import { windFactor } from './siteLoads.ts';

// B at 3 m counts as 5 m: 0.65 · 0.5^0.4 ≈ 0.493.
it.each([
  ['A', 5, 0.812],
  ['A', 10, 1],
  ['B', 3, 0.493],
  ['C', 20, 0.566],
] as const)('terrain %s at %s m has %s of the wind', (terrain, height, factor) => {
  expect(windFactor(terrain, height)).toBeCloseTo(factor, 3);
});
