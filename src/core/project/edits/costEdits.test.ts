import { expect, it } from 'vitest';
import { estimateOf, estimateTableOf } from '../derived.ts';
import { newProject, newProjectCost } from '../file/projectFile.ts';
import { choosePrice, editCost, hideLine, restoreLine, typePrice } from './costEdits.ts';

const PRICES = { book: { suppliers: [], items: [] }, memory: {}, now: new Date('2026-12-31') };
const project = newProject();
const line = estimateOf(project, PRICES).bom.find(({ group }) => group === 'equipment')!;
const { key, matchKey } = line;

it('keeps a typed price without VAT and shows it with that of the day', () => {
  const typed = typePrice(project, line, 1000);
  expect(typed.cost!.choices[key]!.manualPrice).toBeCloseTo(819.672, 3);
  const cheaper = editCost(typed, (cost) => ({ ...cost, settings: { ...cost.settings, vatPct: 20 } }));
  const rows = estimateTableOf(cheaper, PRICES).groups.flatMap((group) => group.rows);
  expect(rows.find((row) => row.key === key)!.typed).toBe(983.61);
});

it('gives the article to all lines of the position, and takes it back from them', () => {
  const article = { supplier: 'А', sku: '1' };
  const chosen = choosePrice(project, line, article);
  expect(chosen.cost).toMatchObject({ choices: { [key]: article }, remembered: { [matchKey]: article } });
  const typed = typePrice(chosen, line, 1000);
  expect(typed.cost!.remembered).toEqual({ [matchKey]: article }); // a typed price is that of its line
  const { choices, remembered } = choosePrice(typed, line, undefined).cost!;
  expect([choices, remembered]).toEqual([{}, { [matchKey]: {} }]);
});

it('brings a line back to where nothing was taken out', () => {
  const without = hideLine(hideLine(project, 'a'), 'b');
  expect(without.cost!.kp.hidden).toEqual(['a', 'b']);
  expect(restoreLine(restoreLine(without, 'a'), 'b').cost).toEqual(newProjectCost());
});
