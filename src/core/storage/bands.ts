// How many places a room takes across its rows: bands of them, one or more deep, with aisles between.
import { num, TOLERANCE } from '../text/numbers.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { UnitGeometry } from './storageLayout.ts';

/** How many places deep each band is, from wall to wall; 0 where an aisle runs along the wall. */
export interface Bands {
  depths: number[];
  notes: string[];
}

/** The ways to fill a room with bands and aisles; of those with as many rows, the most even ones first. */
export function bandsAcross(
  settings: ResolvedStorage,
  { pitchV, sizeV }: UnitGeometry,
  depth: number,
): Bands[] {
  const { aisle, depthWall, depthInner, kind } = settings;
  const widthOf = (rows: number) => bandW(rows, pitchV, sizeV);
  const perInner = widthOf(depthInner) + aisle;
  // The bands at the walls share what is left: less than one more band with its aisle would take.
  const deepest = depthWall + (kind.deepen ? floorOf(perInner / pitchV / 2) : 0);
  const found: Bands[] = [];
  for (let inner = floorOf(depth / perInner); inner >= 0; inner--) {
    const atWalls = depth - aisle - inner * perInner;
    const between = Array.from({ length: inner }, () => depthInner);
    const notes = kind.deepen ? [] : narrowerAisle(settings, inner, depth, widthOf);
    for (let more = 1; more <= deepest; more++) {
      const less = Math.min(more, fit(atWalls - widthOf(more), pitchV, sizeV));
      if (widthOf(more) > atWalls + TOLERANCE || (inner > 0 && less < depthWall)) continue;
      found.push({ depths: [more, ...between, less], notes });
      if (more > less) found.push({ depths: [less, ...between, more], notes });
    }
  }
  return found;
}

/** A hint where narrower aisles would make place for one more band. */
function narrowerAisle(
  { aisle, depthWall, depthInner }: ResolvedStorage,
  inner: number,
  depth: number,
  widthOf: (rows: number) => number,
): string[] {
  const narrower = (depth - 2 * widthOf(depthWall) - (inner + 1) * widthOf(depthInner)) / (inner + 2);
  if (narrower < LEAST_AISLE_M - TOLERANCE || narrower >= aisle - TOLERANCE) return [];
  const width = num(floorOf(narrower * 10) / 10, 1);
  return [`при проходе ${width} м войдёт ещё один ряд мест в глубину ${depthInner}`];
}

/** Narrowest aisle that is proposed, m. */
export const LEAST_AISLE_M = 0.9;

/** Size and pitch of the places in a row that runs along u. */
export function geometry(settings: ResolvedStorage): UnitGeometry {
  const { a, b, gap } = settings;
  switch (settings.kind.id) {
    case 'driveIn': {
      // Pallets follow each other into a channel, which is wider than they are by the room for the rails.
      const channel = b + 0.25;
      return { sizeU: channel, sizeV: a, pitchU: channel, pitchV: a + gap };
    }
    case 'hanging':
      return { sizeU: a, sizeV: 0.5, pitchU: a, pitchV: b };
    default:
      return { sizeU: a, sizeV: b, pitchU: a + gap, pitchV: b + gap };
  }
}

/** Places of a size that fit into a span. */
export function fit(span: number, pitch: number, size: number): number {
  return span < size - TOLERANCE ? 0 : Math.max(0, floorOf((span - size) / pitch) + 1);
}

/** Metres that n places take. */
export function bandW(n: number, pitch: number, size: number): number {
  return n > 0 ? (n - 1) * pitch + size : 0;
}

/** The value as a whole number of steps; what fits exactly must not be lost. */
export function floorOf(value: number): number {
  return Math.floor(value + TOLERANCE);
}

export function isDense(settings: ResolvedStorage): boolean {
  return settings.aisle <= 0;
}
