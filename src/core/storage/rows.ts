// Rows of goods with aisles: of all ways to lay them the fullest in which a forklift gets from the doors to every place.
// A way begins as an empty floor with bands and aisles (bands.ts). The doors need roads to the aisles (roads.ts), and
// of the bands those pieces are left that stand beside a road and not on one (pieces.ts).
import { sumOf } from '../text/numbers.ts';
import { type Bands, layBands, waysToLay } from './bands.ts';
import { type Floor, widened } from './floor.ts';
import { piecesOf } from './pieces.ts';
import { roadsOn } from './roads.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { StorageAisle, StorageBlock, UnitGeometry } from './storageLayout.ts';

/** Everything lies in the frame of the floor. */
export interface Rows {
  floor: Floor;
  place: UnitGeometry;
  /** How many places deep the bands are, from wall to wall. */
  depths: number[];
  /** What is left of the bands. */
  blocks: StorageBlock[];
  /** Aisles between the bands, then those along their ends. */
  aisles: StorageAisle[];
  /** Doors from which nobody gets to the others. */
  closedDoors: number;
}

export function fullestRows(floor: Floor, settings: ResolvedStorage, place: UnitGeometry): Rows {
  let best: Rows = { floor, place, depths: [], blocks: [], aisles: [], closedDoors: Infinity };
  for (const bands of waysToLay(floor, settings, place)) {
    if (best.closedDoors === 0 && bands.places <= placesOf(best)) break;
    best = better(best, rowsOf(floor, settings, place, bands));
  }
  return best;
}

export function placesOf({ blocks }: Pick<Rows, 'blocks'>): number {
  return sumOf(blocks.map(({ cols, rows }) => cols * rows));
}

/** The rows with more doors open, then those that hold more; of equal ones the first. */
export function better(a: Rows, b: Rows, byFactor = 1): Rows {
  if (a.closedDoors !== b.closedDoors) return a.closedDoors < b.closedDoors ? a : b;
  return placesOf(b) > byFactor * placesOf(a) ? b : a;
}

/** The bands without the places that stand in a box, on the way to a door or where no road leads. */
function rowsOf(floor: Floor, settings: ResolvedStorage, place: UnitGeometry, way: Bands): Rows {
  const { wallGap, kind, depthWall, depthInner } = settings;
  const { bands, aisles } = layBands(floor, settings, place, way);
  const roads = roadsOn(floor, aisles, settings);
  const taken = [...floor.boxes.map((box) => widened(box, wallGap)), ...roads.fromDoors];
  // Stacks are taken down from either end; on racks each place has its own aisle.
  const deep = kind.deepen ? Infinity : Math.max(depthWall, Math.ceil(depthInner / 2));
  const access = { roads: [...roads.fromDoors, ...roads.aisles], deep };
  const blocks = bands.flatMap((band) => piecesOf(band, place, taken, access));
  return { floor, place, depths: way.depths, blocks, aisles: roads.aisles, closedDoors: roads.closedDoors };
}
