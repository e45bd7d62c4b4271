// What a storage layout consists of, in the room's own frame.
import type { StackKindId } from '../records.ts';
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
  /** Along x. */
  l: number;
  /** Along y. */
  w: number;
}

/** A band of places. */
export interface StorageBlock extends StorageAisle {
  /** Along the row. */
  cols: number;
  /** In depth. */
  rows: number;
  /** The stretch of the row that stays free in front of a door. */
  cut?: [from: number, to: number];
  /** Places that the door takes. */
  lost?: number;
}

export interface StorageLayout extends UnitGeometry {
  kind: StackKindId;
  title: string;
  unitTitle: string;
  /** Direction of the rows. */
  along: 'x' | 'y';
  /** In order across the room. */
  blocks: StorageBlock[];
  /** Those between the bands in order across the room, then the cross aisle at the door. */
  aisles: StorageAisle[];
  floorPlaces: number;
  tiers: number;
  places: number;
  kgPerUnit: number;
  capacityKg: number;
  /** A place. */
  tareKg: number;
  material?: PackMaterial;
  stackH: number;
  aisleM: number;
  wallGapM: number;
  topGapM: number;
  /** m² under the bands, and their share of the floor. */
  cargoArea: number;
  floorUse: number;
  /** Without aisles. */
  dense: boolean;
  /** What the user should know: the hint of the plan, then that of the height. */
  notes: string[];
}
