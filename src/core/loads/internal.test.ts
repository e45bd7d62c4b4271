import { expect, it } from 'vitest';
import type { ChamberInput, ProductLoad, PurposeId } from '../records.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { roundTo } from '../text/numbers.ts';
import { defrost, forklifts, lighting, people, respiration, respirationRate } from './internal.ts';
import { contextOf, type LoadItem } from './items.ts';

/** The default room, 72 m². */
function room(tRoom: number, change: Partial<ChamberInput> = {}): ChamberInput {
  const input = defaultInput();
  return { ...input, room: { ...input.room, tRoom }, ...change };
}

it.each([
  { t: 10, modern: 34.64, tbal: 40 }, // √(20 · 60)
  { t: -3, modern: 6.6, tbal: 4 },
  { t: -8, modern: 5, tbal: 0 }, // not colder than 5 K below the first value
  { t: -10.1, modern: 0, tbal: 0 }, // frozen
])('10, 20 and 60 W/t at 0, 5 and 15 °C give at $t °C $modern and $tbal', ({ t, modern, tbal }) => {
  expect(respirationRate([10, 20, 60], t, 'modern', -10)).toBeCloseTo(modern, 2);
  expect(respirationRate([10, 20, 60], t, 'tbal', -10)).toBeCloseTo(tbal, 9);
});

it('reads the measured curve, else the table, and says so once', () => {
  const input = room(5);
  const [apples] = input.products;
  const { respirationCurve: _, ...byTable } = {
    ...apples!,
    respiration: [10, 20, 60] as [number, number, number],
  };
  const measured = { ...byTable, respirationCurve: [{ t: 5, rate: 10 }], storedMass: 1000 };
  const item = respiration({ ...input, products: [measured, byTable, byTable] }, contextOf({}));
  expect(item.steps.map(({ formula }) => formula)).toEqual([
    'q(t)·M = 29,6 Вт/т · 1,0 т (USDA AH-66, 1 мг CO₂/(кг·ч) = 2,96 Вт/т)',
    'q(t)·M = 20,0 Вт/т · 20,0 т (база TBAL)',
    'q(t)·M = 20,0 Вт/т · 20,0 т (база TBAL)',
  ]);
  expect(item.kw).toBeCloseTo(0.0296 + 0.4 + 0.4, 4);
  expect(item.notes).toHaveLength(1);
  const { respiration: __, ...curveOnly } = measured;
  expect(respiration({ ...input, products: [curveOnly] }, contextOf({ method: 'tbal' })).steps).toEqual([]);
});

it.each<{ purpose: PurposeId; kg: Partial<ProductLoad>; tonnes: number }>([
  { purpose: 'blastChill', kg: { storedMass: 10_000 }, tonnes: 1 },
  { purpose: 'produce', kg: { storedMass: 10_000 }, tonnes: 10 },
  { purpose: 'produce', kg: { storedMass: 0 }, tonnes: 1 },
])('lets $tonnes t breathe where 1 t is chilled for $purpose, $kg', ({ purpose, kg, tonnes }) => {
  const input = room(0, { mode: 'cooling', equipment: { cooler: { purpose } } });
  const products = [{ ...input.products[0]!, respirationCurve: [{ t: 0, rate: 10 }], mass: 1000, ...kg }];
  expect(respiration({ ...input, products }, contextOf({})).kw).toBeCloseTo(0.02956 * tonnes, 4);
});

it.each<{ t: number; purpose: PurposeId; kw: number }>([
  { t: -1, purpose: 'produce', kw: 0.02956 * 0.912 }, // 2.5^(−1/10)
  { t: -2, purpose: 'produce', kw: 0.02956 * 0.833 },
  { t: -3.9, purpose: 'produce', kw: 0 },
  { t: -2, purpose: 'frozen', kw: 0 },
])('lets goods breathe while they are fresh: $purpose, $t °C', ({ t, purpose, kw }) => {
  const input = room(t, { equipment: { cooler: { purpose } } });
  const load = { tFreeze: -0.8, respirationCurve: [{ t: 0, rate: 10 }], storedMass: 1000 };
  const products = [{ ...input.products[0]!, ...load }];
  expect(respiration({ ...input, products }, contextOf({})).kw).toBeCloseTo(kw, 4);
});

it('counts light, people and forklifts over the day and at work', () => {
  const internal = { ...defaultInput().internal, people: 2, forkliftKw: 8, forkliftFactor: 0.5 };
  const input = room(-20, { internal });
  const figures = ({ kw, peakKw }: LoadItem) => [kw, peakKw!].map((value) => roundTo(value, 1e-6));
  const modern = contextOf({});
  const tbal = contextOf({ method: 'tbal' });
  expect(figures(lighting(input))).toEqual([0.18, 0.36]);
  // A room inside has lamps of its own: here over 24 of 72 m².
  const around = { ...input, inner: { volumeM3: 72, floorM2: 24 } };
  expect(figures(lighting(around))).toEqual([0.12, 0.24]);
  expect(figures(people(input, modern))).toEqual([0.392, 0.784]);
  expect(figures(people(input, tbal))).toEqual([0.39, 0.78]);
  const half = { ...input, internal: { ...internal, peopleHours: 6 } };
  expect(figures(people(half, modern))).toEqual([0.196, 0.784]);
  expect(figures(forklifts(input, modern))).toEqual([2, 8]);
  expect(figures(forklifts(input, tbal))).toEqual([4, 8]);
});

it('leaves a part of the heat of defrosting in the room', () => {
  const on = { ...defaultInput().defrost, enabled: true };
  const item = defrost(room(-18, { defrost: on }));
  expect(item).toMatchObject({ peakKw: 0, enabled: true });
  expect(item.kw).toBeCloseTo(0.075, 9);
  expect(item.steps[0]!.formula).toBe('N·n·τ/24·доля в камеру = 3,0 кВт · 4 · 30/60 ч / 24 · 0,3');
  expect(item.notes).toEqual(['Задано вручную на шаге «Воздухоохладители».']);
  expect(defrost(room(-18))).toMatchObject({ kw: 0, enabled: false });
});
