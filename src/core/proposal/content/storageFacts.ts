// How goods stand in the rooms: a layout with its figures for each kind of room.
import type { RoomInput, WallId } from '../../records.ts';
import type { StorageLayout } from '../../storage/storageLayout.ts';
import type { KpFact } from './context.ts';
import type { KpChamber } from './rooms.ts';

export interface StorageGroup {
  label: string;
  /** Rooms. */
  count: number;
  /** Size of one. */
  room: RoomInput;
  doors: { wall?: WallId; position?: number; width: number }[];
  layout: StorageLayout;
  rows: KpFact[];
}

export function storageGroups(_rooms: readonly KpChamber[]): StorageGroup[] {
  return [];
}
