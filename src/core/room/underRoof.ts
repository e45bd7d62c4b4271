// What is free under the roof of a room: things stand below it and hang from it.
import type { PlacedInput, PlanPoint } from '../records.ts';
import { TOLERANCE } from '../text/numbers.ts';
import { roofGeom } from './roof.ts';

/** A truss under a roof that is too wide for beams, from one row of columns to the next across the ridge, m. */
export interface RoofTruss {
  from: number;
  to: number;
  /** Height of its level bottom chord. */
  z: number;
}

/** Height under the trusses over a stretch across the ridge. */
export function underTrusses(trusses: readonly RoofTruss[], from: number, to = from): number {
  const over = trusses.filter((truss) => truss.from <= to + TOLERANCE && truss.to >= from - TOLERANCE);
  return Math.min(...over.map(({ z }) => z));
}

/**
 * Height from which a thing hangs at a point of the room: from the ceiling, from the roof between two beams, or from the
 * trusses. `halfM`: how far it reaches from its middle.
 */
export function hangingHeight(
  { room, roof }: Pick<PlacedInput, 'room' | 'roof'>,
  trusses: readonly RoofTruss[] = [],
  halfM = 0,
): (point: PlanPoint) => number {
  const { axis, h } = roofGeom(room, roof);
  if (trusses.length === 0 || !axis) return ({ x, y }) => h(x, y);
  return (point) => underTrusses(trusses, point[axis] - halfM, point[axis] + halfM);
}
