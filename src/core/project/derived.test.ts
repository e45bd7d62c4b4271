import { expect, it } from 'vitest';
import { PRICES, potatoes, project } from '../../../tools/proposalObjects.ts';
import { DEFAULT_COST_SETTINGS } from '../estimate/cost.ts';
import { DEFAULT_KP } from '../proposal/kpDefaults.ts';
import type { KpState } from '../records.ts';
import { kpModelOf } from './derived.ts';

const store = project('', [potatoes()]);
const cost = { settings: DEFAULT_COST_SETTINGS, choices: {} };
const extra = { id: 'x', title: 'Обучение', qty: 1, unit: 'шт', price: 5000 };

it.each<{ change: Partial<KpState>; isSame: boolean }>([
  { change: { leadTime: '8 недель' }, isSame: true },
  { change: { extra: [extra] }, isSame: true },
  { change: { excluded: ['Полы', 'Площадка', 'Слив', 'Такелаж'] }, isSame: true },
  { change: { excluded: ['Полы'] }, isSame: false }, // the customer now provides less
  { change: { hidden: ['panel|acc'] }, isSame: false },
])('proposal content after $change: remembered $isSame', ({ change, isSame }) => {
  const contentOf = (kp: KpState) => kpModelOf({ ...store, cost: { ...cost, kp } }, PRICES);
  expect(contentOf({ ...DEFAULT_KP, ...change }) === contentOf(DEFAULT_KP)).toBe(isSame);
});
