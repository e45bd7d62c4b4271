import { expect, it } from 'vitest';
import { defaultAreaFactor, defaultDensity, storedMass } from './loading.ts';

const apples = { name: 'Яблоки', group: 'Фрукты' };

it.each([
  { kind: 'pallets', method: 'modern', kg: 65116.8, formula: 'F·βF·hшт·ρ = 72,0 · 0,68 · 3,50 · 380' },
  { kind: 'racks', method: 'modern', kg: 48837.6, formula: 'F·βF·hшт·ρ = 72,0 · 0,51 · 3,50 · 380' },
  { kind: 'hanging', method: 'modern', kg: 11016, formula: 'F·βF·q = 72,0 · 0,61 · 250' },
  { kind: 'pallets', method: 'tbal', kg: 63504, formula: 'F·βF·hшт·ρ = 72,0 · 0,84 · 3,50 · 300' },
  { kind: 'hanging', method: 'tbal', kg: 18144, formula: 'F·βF·q = 72,0 · 0,84 · 300' },
] as const)('$kind by the $method method: $kg kg on 72 m²', ({ kind, method, kg, formula }) => {
  const estimate = storedMass({ length: 12, width: 6, height: 4 }, apples, { kind }, method);
  expect(estimate.mass).toBeCloseTo(kg, 6);
  expect(estimate.formula).toBe(formula);
});

it('loads no floor on which another room stands', () => {
  const room = { length: 12, width: 8, height: 4, takenM2: 24 };
  expect(storedMass(room, apples, { kind: 'pallets' }, 'modern').mass).toBeCloseTo(65116.8, 6);
});

it('packs a listed product by its name, another by its group', () => {
  const densities = ['Картофель', 'Редис'].map((name) => defaultDensity(name, 'Овощи', 'pallets'));
  expect([...densities, defaultDensity('Лёд', 'Лёд', 'bulk')]).toEqual([650, 330, 350]);
  const potatoes = { name: 'Картофель', group: 'Овощи' };
  expect(
    storedMass({ length: 50, width: 8, height: 7 }, potatoes, { kind: 'racks' }, 'modern'),
  ).toMatchObject({
    mass: 950_625,
    formula: 'F·βF·hшт·ρ = 400,0 · 0,56 · 6,50 · 650',
  });
});

it('takes the typed values, and at least half a metre of goods', () => {
  const low = storedMass(
    { length: 10, width: 2, height: 0.8 },
    apples,
    { kind: 'bulk', density: 412.5 },
    'modern',
  );
  expect(low).toMatchObject({ stackHeight: 0.5, areaFactor: 0.55, density: 412.5 });
  expect(low.formula).toContain('412,5');
  expect(defaultAreaFactor(20.01, 'bulk')).toBe(0.68);
});
