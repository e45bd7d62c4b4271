// The object in figures: where it stands, and a row for each room.
import type { City } from '../../data/ru/climate.ts';
import type { WorkingChamber } from '../../records.ts';
import type { KpFact } from './context.ts';
import type { KpChamber } from './rooms.ts';

export interface ObjectParams {
  facts: KpFact[];
  rows: ObjectRoom[];
  /** Of all rows, m² and m³. */
  area: number;
  vol: number;
}

export interface ObjectRoom {
  name: string;
  purpose: string;
  /** Length × width × height. */
  dims: string;
  area: number;
  vol: number;
  /** Without the unit. */
  t: string;
  /** A dash where the humidity is no design quantity. */
  rh: string;
}

export function objectParams(
  _rooms: readonly KpChamber[],
  _chambers: readonly WorkingChamber[],
  _site: { city?: City; canopy: boolean },
): ObjectParams {
  return { facts: [], rows: [], area: 0, vol: 0 };
}
