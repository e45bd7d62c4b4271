// How the length of a canopy or of a frame is divided into bays: evenly, unless a column would stand in a door.
import { roundUp } from '../../text/numbers.ts';

/** A stretch of the length, m: the way through a door. */
export interface Stretch {
  from: number;
  to: number;
}

export interface Bays {
  /** Places of their ends, from 0 to the length. */
  at: number[];
  /** The longest of them. */
  step: number;
}

/** The fewest equal steps of at most `step` metres. */
export function stepsIn(length: number, step: number): number {
  return Math.max(1, roundUp(length / step, 1));
}

/** The ends of equal steps over a length, from 0 on. */
export function evenPlaces(length: number, steps: number): number[] {
  return Array.from({ length: steps + 1 }, (_, i) => (length * i) / steps);
}

/** What a column in a doorway costs, in squares of metres by which bays differ from even ones: more than all of them. */
const IN_DOORWAY = 1000;

/** The best way found to a place: by so many even bays from the one before. */
interface Way {
  from?: Way;
  bays: number;
  to: number;
  cost: number;
}

/**
 * The fewest even bays of at most `stepM`. Where one of them would end in a doorway they differ as little as they can:
 * some columns move to the edges of doorways, and those between them stand evenly again. Where doors leave no other
 * place, the fewest columns stand in doorways.
 */
export function baysOver(length: number, stepM: number, doorways: readonly Stretch[]): Bays {
  const fewest = stepsIn(length, stepM);
  const step = length / fewest;
  const even = evenPlaces(length, fewest);
  const isFree = (at: number) => !doorways.some((doorway) => isWithin(at, doorway));
  if (even.slice(1, -1).every(isFree)) return { at: even, step };

  const edges = doorways.flatMap(({ from, to }) => [from, to]);
  const free = [...new Set(edges)].filter((at) => at > 0 && at < length && isFree(at));
  // The best way to every free edge and to the end: from one before it, by even bays.
  const ways: Way[] = [{ to: 0, bays: 0, cost: 0 }];
  for (const to of [...free.sort((a, b) => a - b), length]) {
    let best: Way | undefined;
    for (const way of ways) {
      const least = stepsIn(to - way.to, stepM);
      for (const bays of [least, least + 1]) {
        const bay = (to - way.to) / bays;
        let cost = way.cost + bays * (bay - step) ** 2;
        for (let i = 1; i < bays && !(best && cost >= best.cost); i++) {
          if (!isFree(way.to + i * bay)) cost += IN_DOORWAY;
        }
        if (!best || cost < best.cost) best = { from: way, bays, to, cost };
      }
    }
    ways.push(best!);
  }
  const at = [length];
  for (let way = ways.at(-1)!; way.from; way = way.from) {
    const { from, bays, to } = way;
    at.unshift(
      ...evenPlaces(to - from.to, bays)
        .slice(0, -1)
        .map((place) => from.to + place),
    );
  }
  return { at, step: Math.max(...lengthsOf(at)) };
}

/** Whether a column stands in the doorway, not just beside it. */
export function isWithin(at: number, { from, to }: Stretch): boolean {
  return at > from + TOUCH_M && at < to - TOUCH_M;
}

/** Places may be rounded to the centimetre. */
export const TOUCH_M = 0.01;

/** The bay with the fewest doorways, of equal ones the nearest to the middle. */
export function clearestBay(at: readonly number[], doorways: readonly Stretch[]): number {
  const middle = Math.floor((at.length - 1) / 2);
  const inBay = lengthsOf(at).map((_, bay) => doorwaysIn(at, bay, doorways).length);
  const least = Math.min(...inBay);
  const clearest = inBay.flatMap((count, bay) => (count === least ? [bay] : []));
  return clearest.reduce((best, bay) => (Math.abs(bay - middle) < Math.abs(best - middle) ? bay : best));
}

export function doorwaysIn<S extends Stretch>(
  at: readonly number[],
  bay: number,
  doorways: readonly S[],
): S[] {
  return doorways.filter(({ from, to }) => from < at[bay + 1]! - TOUCH_M && to > at[bay]! + TOUCH_M);
}

/** The length of the bays as it is written, or the shortest and the longest. `step`: that of even ones. */
export function stepText(
  step: number,
  at: readonly number[] | undefined,
  write: (m: number) => string,
): string {
  if (!at || areEven(at)) return write(step);
  const lengths = lengthsOf(at);
  return `${write(Math.min(...lengths))}–${write(Math.max(...lengths))}`;
}

/** Whether all bays are of one length. */
export function areEven(at: readonly number[]): boolean {
  const lengths = lengthsOf(at);
  return Math.max(...lengths) - Math.min(...lengths) < 2 * TOUCH_M;
}

/** Lengths of the bays between these places. */
export function lengthsOf(at: readonly number[]): number[] {
  return at.slice(1).map((to, i) => to - at[i]!);
}
