// What a storage layout consists of, in the room's own frame.
import type { InnerRoom, StackKindId } from '../records.ts';
import type { Remark } from '../remark.ts';
import type { PackMaterial } from './stackKinds.ts';

/** Footprint of a place and the distance to the next one, m. */
export interface UnitGeometry {
  sizeU: number;
  sizeV: number;
  pitchU: number;
  pitchV: number;
}

export interface StorageAisle {
  x: number;
  y: number;
  /** Size along x. */
  l: number;
  /** Size along y. */
  w: number;
}

/** A band of places, or a piece of one beside the way to a door. */
export interface StorageBlock extends StorageAisle {
  /** Number of places along the row. */
  cols: number;
  /** Number of places in depth. */
  rows: number;
}

export interface StorageLayout extends UnitGeometry {
  kind: StackKindId;
  title: string;
  unitTitle: string;
  /** Direction of the rows. */
  along: 'x' | 'y';
  /** Bands of places in order across the room. */
  blocks: StorageBlock[];
  /** Aisles between the bands in order across the room, then the cross aisle at the door. */
  aisles: StorageAisle[];
  /** The rooms inside this one, around which the goods stand. */
  innerRooms: readonly InnerRoom[];
  floorPlaces: number;
  tiers: number;
  places: number;
  kgPerUnit: number;
  capacityKg: number;
  /** Mass of the tare of one place. */
  tareKg: number;
  material?: PackMaterial;
  stackH: number;
  aisleM: number;
  wallGapM: number;
  topGapM: number;
  /** m² under the bands, and their share of the floor. */
  cargoArea: number;
  floorUse: number;
  /** The room has no aisles. */
  dense: boolean;
  /** Why goods have no place here, or cannot be got at; then what would make room for more. */
  remarks: Remark[];
}

/** Width of an aisle: never less than was asked for, though in a short room it may be wider than long. */
export function aisleWidth({ l, w }: StorageAisle, { aisleM }: Pick<StorageLayout, 'aisleM'>): number {
  return Math.max(aisleM, Math.min(l, w));
}

/** Where each place of a block stands. */
export function blockPlaces(
  { x, y, cols, rows }: StorageBlock,
  { along, pitchU, pitchV, sizeU, sizeV }: UnitGeometry & Pick<StorageLayout, 'along'>,
): StorageAisle[] {
  const isX = along === 'x';
  const [l, w] = isX ? [sizeU, sizeV] : [sizeV, sizeU];
  return Array.from({ length: cols * rows }, (_, i) => {
    const [u, v] = [Math.floor(i / rows) * pitchU, (i % rows) * pitchV];
    return { x: x + (isX ? u : v), y: y + (isX ? v : u), l, w };
  });
}
