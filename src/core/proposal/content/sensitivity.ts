// What would change the refrigerating capacity most: the most loaded room with one input changed at a time.
import type { KpContext } from './context.ts';
import type { KpColdChamber } from './rooms.ts';

export type SensitivityKind = 'inflow' | 'mass' | 'tin' | 'door' | 'passes' | 'climate' | 'panels';

export interface SensitivityRow {
  kind: SensitivityKind;
  /** The change in words. */
  title: string;
  /** What the room would need, kW. */
  q: number;
  /** Against what it needs. */
  dPct: number;
}

export interface Sensitivity {
  room: KpColdChamber;
  /** What it needs, kW. */
  base: number;
  /** At least three, the largest need first. */
  rows: SensitivityRow[];
  caption: string;
}

/** Nothing where fewer than three changes can be told. */
export function powerSensitivity(_context: KpContext): Sensitivity | undefined {
  return undefined;
}

/** The figure of the customer that matters most, and whether the chosen equipment bears its change. */
export function mainDriverText(
  _context: KpContext,
  _sensitivity: Sensitivity | undefined,
): string | undefined {
  return undefined;
}
