import { expect, it } from 'vitest';
import { DEFAULT_COST_SETTINGS } from './cost.ts';
import { installRate } from './works.ts';

it.each([
  { mm: 50, rate: 700 },
  { mm: 80, rate: 700 },
  { mm: 90, rate: 800 },
  { mm: 200, rate: 1000 },
])('panels of $mm mm are installed at $rate', ({ mm, rate }) => {
  expect(installRate(mm, DEFAULT_COST_SETTINGS.installPanels.toReversed())).toBe(rate);
  expect(installRate(mm, [])).toBe(0);
});
