import { expect, it } from 'vitest';
import type { Layer } from '../records.ts';
import { isChamberPanel, MODERN_INSULATION } from './insulation.ts';
import { isWallBase, splitLayers, WALL_BASES, wallBaseByName } from './wallBases.ts';

const layer = (material: string): Layer => ({ material, lambda: 1, thicknessMm: 100 });
const concrete = layer('Железобетон');
const plaster = layer('Известняк');
const panel = layer('Сэндвич-панель PIR');

it.each([
  { title: 'a room without layers', layers: [], parts: {} },
  { title: 'a room of panels', layers: [panel], parts: { ins: panel } },
  { title: 'panels on concrete', layers: [concrete, panel], parts: { base: concrete, ins: panel } },
  { title: 'three layers', layers: [concrete, plaster, panel], parts: { base: concrete, ins: panel } },
  { title: 'a bare wall of the building', noPanels: true, layers: [concrete], parts: { base: concrete } },
  {
    title: 'an insulated one',
    noPanels: true,
    layers: [concrete, panel],
    parts: { base: concrete, ins: panel },
  },
] as const)('tells base and insulation apart: $title', ({ layers, parts, ...rest }) => {
  const split = splitLayers({ layers: [...layers], ...rest });
  expect(split).toStrictEqual(parts);
  // Edits change the layer through these records.
  expect([undefined, ...layers]).toContain(split.ins);
});

it('keeps panels of rooms and of buildings apart', () => {
  const kinds = (name?: string) => [isChamberPanel(name), isWallBase(name)];
  expect(kinds('Сэндвич-панель PIR')).toEqual([true, false]);
  expect(kinds('Сэндвич-панель здания ПИР')).toEqual([false, true]);
  expect(kinds('PIR плита')).toEqual([false, false]);
  expect(kinds('')).toEqual([false, false]);
  expect(kinds(undefined)).toEqual([false, false]);
  expect(wallBaseByName.get('Сэндвич-панель здания минвата')?.lambda).toBe(0.048);
});

it('lists thicknesses from thin to thick, with every default among them', () => {
  for (const { name, thicknesses } of [...MODERN_INSULATION, ...WALL_BASES]) {
    expect([name, ...thicknesses]).toEqual([name, ...thicknesses.toSorted((a, b) => a - b)]);
  }
  expect(WALL_BASES.filter((base) => !base.thicknesses.includes(base.defaultMm))).toEqual([]);
});
