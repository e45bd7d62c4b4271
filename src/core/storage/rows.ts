// Bands of places laid out on a floor: all begin and end together, and cross aisles lead past their ends.
import { sumOf, TOLERANCE } from '../text/numbers.ts';
import { type Bands, bandW, fit, isDense } from './bands.ts';
import type { Doorway, Floor } from './floor.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { StorageAisle, StorageBlock, UnitGeometry } from './storageLayout.ts';

/** Everything lies in the frame of the floor. */
export interface Rows {
  floor: Floor;
  place: UnitGeometry;
  blocks: StorageBlock[];
  /** Aisles between the bands. */
  aisles: StorageAisle[];
  /** Aisles along the ends of the bands. */
  crossAisles: StorageAisle[];
  notes: string[];
}

/** Whether a cross aisle runs along the room's wall at the beginning and at the end of the rows. */
export type Ends = readonly [start: boolean, end: boolean];

export function layRows(
  floor: Floor,
  settings: ResolvedStorage,
  place: UnitGeometry,
  { depths, notes }: Bands,
  crossAt: (aisles: readonly StorageAisle[]) => Ends,
  /** Share of the spare width that stays free before the first band. */
  before = 0.5,
): Rows {
  const { aisle, wallGap: gap } = settings;
  const rowLen = Math.max(0, floor.length - 2 * gap);
  const depth = Math.max(0, floor.width - 2 * gap);

  // Across the rows: the bands and the aisles behind them, in the middle between the walls.
  const widths = depths.map((rows) => bandW(rows, place.pitchV, place.sizeV));
  const aisleCount = isDense(settings) ? 0 : depths.length === 1 ? 1 : Math.max(0, depths.length - 1);
  const used = sumOf(widths) + aisleCount * aisle;
  const aisles: StorageAisle[] = [];
  const starts: number[] = [];
  let y = gap + Math.max(0, depth - used) * before;
  for (const w of widths) {
    starts.push(y);
    y += w;
    if (aisles.length === aisleCount) continue;
    aisles.push({ x: gap, y, l: rowLen, w: aisle });
    y += aisle;
  }

  // Along the rows: what the cross aisles leave.
  const [atStart, atEnd] = crossAt(aisles);
  const cross = Math.min(aisle, rowLen);
  const crossAisles = [
    ...(atStart ? [{ x: gap, y: gap, l: cross, w: depth }] : []),
    ...(atEnd ? [{ x: gap + rowLen - cross, y: gap, l: cross, w: depth }] : []),
  ];
  const from = atStart ? gap + aisle : gap;
  const to = floor.length - gap - (atEnd ? aisle : 0);
  const cols = fit(to - from, place.pitchU, place.sizeU);
  const run = bandW(cols, place.pitchU, place.sizeU);
  const x = from + Math.max(0, (to - from - run) / 2);
  const blocks = (cols > 0 ? depths : []).map((rows, i) => ({
    ...{ x, y: starts[i]!, l: run, w: widths[i]! },
    cols,
    rows,
  }));
  return { floor, place, blocks, aisles, crossAisles, notes };
}

/** The rows as they look from the opposite wall. */
export function mirrored(rows: Rows): Rows {
  const across = <R extends StorageAisle>(one: R) => ({ ...one, y: rows.floor.width - one.y - one.w });
  return {
    ...rows,
    blocks: rows.blocks.map(across),
    aisles: rows.aisles.map(across),
    crossAisles: rows.crossAisles.map(across),
  };
}

/** A band or a door this close to a line lies on it, m. */
export const NEAR = 0.05;

/** Whether a door at the ends of the rows opens into an aisle between them. */
export function opensInto(door: Doorway, aisle: StorageAisle): boolean {
  const near = NEAR + TOLERANCE;
  return door.y - door.half >= aisle.y - near && door.y + door.half <= aisle.y + aisle.w + near;
}

/** Width kept free on both sides of a door, m. */
export const DOOR_SIDE = 0.3;

export function placesOf({ blocks }: Pick<Rows, 'blocks'>): number {
  return sumOf(blocks.map(({ cols, rows, lost = 0 }) => cols * rows - lost));
}

/** The rows that hold more; of equal ones the first. */
export function fuller(a: Rows, b: Rows): Rows {
  return placesOf(b) > placesOf(a) ? b : a;
}
