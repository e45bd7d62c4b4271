// How many places a room takes across its rows: bands of them, one or more deep, with aisles between.
import { num, TOLERANCE } from '../text/numbers.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { UnitGeometry } from './storageLayout.ts';

/** The bands across the room, by how many places deep they are. */
export interface Bands {
  depths: number[];
  notes: string[];
}

/**
 * The ways to fill the depth of the room: with the most aisles first, and of each number the deepest bands. Shallower
 * ones may hold more, where a deep one would stand before a door or push the aisle away from it.
 */
export function bandsAcross(
  settings: ResolvedStorage,
  { pitchV, sizeV }: UnitGeometry,
  depth: number,
): Bands[] {
  const { aisle, depthWall, depthInner, kind } = settings;
  const widthOf = (rows: number) => bandW(rows, pitchV, sizeV);
  if (isDense(settings)) {
    const rows = fit(depth, pitchV, sizeV);
    return [{ depths: rows > 0 ? [rows] : [], notes: [] }];
  }
  const spareWith = (inner: number) =>
    depth - 2 * widthOf(depthWall) - inner * widthOf(depthInner) - (inner + 1) * aisle;
  const perBand = widthOf(depthInner) + aisle;
  const found: Bands[] = [];
  for (let inner = Math.max(0, floorOf(depth / Math.max(0.1, perBand))); inner >= 0; inner--) {
    const spare = spareWith(inner);
    if (spare < -TOLERANCE) continue;
    const depths = [depthWall, ...Array.from({ length: inner }, () => depthInner), depthWall];
    if (!kind.deepen) {
      found.push({ depths, notes: narrowerAisle(settings, inner, depth, widthOf) });
      continue;
    }
    // In turn at the first and at the last wall, but not so deep that another band would have its aisle there.
    const ways = [{ depths, notes: [] }];
    let rows = floorOf(Math.min(spare, perBand) / pitchV);
    for (let i = 0; rows > 0; rows--, i = depths.length - 1 - i) {
      const deeper = ways[0]!.depths.with(i, ways[0]!.depths[i]! + 1);
      if (inner > 0 && deeper[i]! > Math.max(depthWall, depthInner)) break;
      ways.unshift({ depths: deeper, notes: [] });
    }
    found.push(...ways.flatMap(bothWaysRound));
  }
  // One band beside its aisle.
  const deepest = Math.min(kind.deepen ? 2 * depthWall - 1 : depthWall, fit(depth - aisle, pitchV, sizeV));
  for (let rows = deepest; rows > 0; rows--) found.push({ depths: [rows], notes: [] });
  return found.length > 0 ? found : [{ depths: [], notes: [] }];
}

/** Of unequal bands either may stand at the wall with the door. */
function bothWaysRound(bands: Bands): Bands[] {
  const depths = bands.depths.toReversed();
  return depths[0] === depths.at(-1) ? [bands] : [bands, { ...bands, depths }];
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
