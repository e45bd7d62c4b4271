import { expect, it } from 'vitest';
import { choosePrice, editCost, hideLine, restoreLine, typePrice } from './costEdits.ts';
import { estimateOf, estimateTableOf } from './derived.ts';
import { newProject, newProjectCost } from './projectFile.ts';

const PRICES = { book: { suppliers: [], items: [] }, memory: {}, now: new Date('2026-12-31') };
const project = newProject();
const { key } = estimateOf(project, PRICES).bom.find((line) => line.group === 'equipment')!;

it('keeps a typed price without VAT and shows it with that of the day', () => {
  const typed = typePrice(project, key, 1000);
  expect(typed.cost!.choices[key]!.manualPrice).toBeCloseTo(819.672, 3);
  const cheaper = editCost(typed, (cost) => ({ ...cost, settings: { ...cost.settings, vatPct: 20 } }));
  const rows = estimateTableOf(cheaper, PRICES).groups.flatMap((group) => group.rows);
  expect(rows.find((row) => row.key === key)!.typed).toBe(983.61);
});

it('takes a choice back, and says no to one that is only remembered', () => {
  const chosen = choosePrice(project, key, { supplier: 'А', sku: '1' });
  expect(choosePrice(chosen, key, undefined).cost!.choices).toEqual({});
  expect(choosePrice(project, key, undefined).cost!.choices).toEqual({ [key]: {} });
});

it('brings a line back to where nothing was taken out', () => {
  const without = hideLine(hideLine(project, 'a'), 'b');
  expect(without.cost!.kp.hidden).toEqual(['a', 'b']);
  expect(restoreLine(restoreLine(without, 'a'), 'b').cost).toEqual(newProjectCost());
});
