// The passports of the equipment: a condensing unit and its coolers for each kind of system.
import type { KpContext } from './context.ts';
import type { KpColdChamber } from './rooms.ts';

export interface EquipmentPassport {
  label: string;
  /** Rooms. */
  count: number;
  /** The most loaded of them. */
  room: KpColdChamber;
  unit: PassportRow[];
  cooler: PassportRow[];
  coolerCount: number;
}

/** Asterisks in pairs mark what is printed in bold. */
export type PassportRow = [title: string, value: string];

export function equipmentPassports(_context: KpContext): EquipmentPassport[] {
  return [];
}
