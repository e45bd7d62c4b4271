// What every builder of the proposal's content is handed.
import type { City } from '../../data/ru/climate.ts';
import type { WorkingChamber } from '../../records.ts';
import type { KpChamber, KpColdChamber, KpDoor } from './rooms.ts';

export interface KpContext {
  /** All rooms of the project, existing ones too: what-ifs change copies of them. */
  chambers: readonly WorkingChamber[];
  /** Rooms that stand already and that the price does not name. */
  existing: readonly WorkingChamber[];
  /** Rooms that are built. */
  rooms: readonly KpChamber[];
  /** Cooled rooms. Never empty: without a cooled room only a few builders are asked. */
  cold: readonly KpColdChamber[];
  /** Every door that the object buys. */
  doors: readonly KpDoor[];
  /** The first of the cooled rooms that need most cold. */
  top: KpColdChamber;
  /** Town of the room `top`, where the climate tables know it. */
  city?: City;
  /** Thickness of new floor slabs, mm by the id of the room. */
  slabs: ReadonlyMap<string, number>;
  /** Power of the heating under new floors, kW by the id of the room. */
  floorHeating: ReadonlyMap<string, number>;
  /** Price with VAT of the object as it is; 0 without an estimate. */
  gross: number;
  /** Price with VAT for changed rooms. Absent where the prices of panels would not follow the change. */
  grossOf?: (chambers: readonly WorkingChamber[]) => number;
}

/** What of the construction part is offered. */
export interface KpBuildFlags {
  canopy: boolean;
  /** Steel frames under roofs of panels. */
  frame: boolean;
  /** One of the frames rests on a wall of the existing building. */
  wall: boolean;
}

/** A line of a list of facts: what, and how much. */
export interface KpFact {
  k: string;
  v: string;
}
