/*
 * Checks baysOver on seeded random lengths and doorways against a separate greedy search, which
 * tells whether columns can avoid the doorways at all.
 */
import { expect, it } from 'vitest';
import { randomFrom } from '../../../../tools/objects/randomPlans.ts';
import { baysOver, evenPlaces, isWithin, lengthsOf, type Stretch, stepsIn } from './bays.ts';

/** Whether columns can stand in no doorway, each as far from the last one as the step and the doors allow. */
function hasFreeWay(length: number, stepM: number, doorways: readonly Stretch[], from = 0): boolean {
  // The rest fits in one bay, so no further column is needed.
  if (from + stepM >= length) return true;
  const free = (at: number): number => {
    const doorway = doorways.find((one) => isWithin(at, one));
    return doorway ? free(doorway.from) : at;
  };
  // Going as far as possible loses nothing, as a nearer column never reaches further. With a step
  // of 6 and a doorway from 5 to 7, the column falls back to 5; falling back to the last column
  // means no way.
  const next = free(from + stepM);
  return next > from && hasFreeWay(length, stepM, doorways, next);
}

it('keeps columns out of doorways wherever there is another place, and even where none is in the way', () => {
  const kinds = { even: 0, moved: 0, blocked: 0 };
  for (let seed = 1; seed <= 500; seed++) {
    const random = randomFrom(seed);
    const [length, stepM] = [5 + random(500) / 10, 3 + random(7) / 2];
    const doorways = Array.from({ length: random(7) }, () => {
      const from = random(length * 10) / 10;
      return { from, to: from + 1 + random(40) / 10 };
    });
    const { at, step } = baysOver(length, stepM, doorways);
    expect(at[0]).toBe(0);
    expect(at.at(-1)).toBeCloseTo(length, 9);
    expect(Math.max(...lengthsOf(at))).toBeCloseTo(step, 9);
    expect(step).toBeLessThanOrEqual(stepM + 1e-9);

    const isFree = (places: readonly number[]) =>
      places.slice(1, -1).every((place) => !doorways.some((doorway) => isWithin(place, doorway)));
    const even = evenPlaces(length, stepsIn(length, stepM));
    // Even places come first, since baysOver must then return them unchanged.
    const kind = isFree(even) ? 'even' : hasFreeWay(length, stepM, doorways) ? 'moved' : 'blocked';
    kinds[kind]++;
    if (kind === 'even') expect(at).toEqual(even);
    else expect(isFree(at)).toBe(kind === 'moved');
  }
  // Each outcome must turn up often enough, or its check would prove little.
  expect(Math.min(...Object.values(kinds))).toBeGreaterThan(20);
});
