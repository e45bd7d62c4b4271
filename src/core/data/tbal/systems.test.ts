/*
 * Checks the choice of a room class, the capacity at an ambient temperature and the picking of
 * systems. The first catalogue row serves both as a rated example and as the template for made-up
 * systems with flat capacities.
 */
import { expect, it } from 'vitest';
import { catalog, pickTbalSystems, type TbalSystem, tbalCapacityKw, tbalRoomClass } from './systems.ts';

const [hs20x] = catalog as [TbalSystem];

/** A system of the class 0 °C with the same capacity at every ambient. */
function system(code: string, watts?: number): TbalSystem {
  // Taking `q` out first leaves a system without `watts` unrated, instead of with the capacities
  // of the template.
  const { q: _, ...rest } = hs20x;
  return { ...rest, code, roomTemp: 0, ...(watts && { q: [watts, watts, watts, watts] }) };
}

it.each([
  [20, 12],
  [2, 0],
  [-18, -18],
  [-20, -25],
  [-35, -30],
])('rates a room of %s °C by the class %s °C', (tRoom, roomClass) => {
  expect(tbalRoomClass(tRoom)).toBe(roomClass);
});

it.each([
  [27.5, 19.975],
  [20, 21.1],
  [45, 17],
])('at %s °C outdoors HS20X gives %s kW', (tAmbient, kw) => {
  expect(tbalCapacityKw(hs20x, tAmbient)).toBeCloseTo(kw, 9);
});

it('picks systems from just enough to the margin, the smallest first', () => {
  // The second one is left out by rounding: 19.5 / 15 − 1 comes out just above 0.3.
  const list = [
    system('nineteen', 19_000),
    system('30 % computes to a hair more', 19_500),
    system('fifteen', 15_000),
    system('too small', 14_900),
    system('not rated'),
    { ...system('another class', 15_000), roomTemp: 4 },
  ];
  const picks = pickTbalSystems(15, 2, 30, 1, 0.3, list);
  expect(picks.map(({ item, capacityKw }) => [item.code, capacityKw])).toEqual([
    ['fifteen', 15],
    ['nineteen', 19],
  ]);
  expect(picks[1]?.excess).toBeCloseTo(0.2667, 4);
  // Two systems share 30 kW, so each again carries 15 kW.
  expect(pickTbalSystems(30, 2, 30, 2, 0.3, list)).toEqual(picks);
  expect(pickTbalSystems(100, 2, 30, 1, 0.3, list)).toEqual([]);
});

it('keeps the systems whose capacities are not known, and offers none of them', () => {
  expect(catalog).toHaveLength(193);
  const unrated = catalog.filter((item) => !item.q);
  expect(unrated).toHaveLength(178);
  expect(unrated.map((item) => tbalCapacityKw(item, 30)).every((kw) => kw === undefined)).toBe(true);
});
