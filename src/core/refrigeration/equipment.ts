// The refrigeration system of a room as the engineer chose it.
import type { EquipmentInput } from '../records.ts';

/** Read below every stored record, and written with the first value that the engineer sets. */
export const DEFAULT_EQUIPMENT = {
  refrigerant: 'R507A',
  dtCond: 12,
  options: {},
  pipeLength: 15,
} as const satisfies EquipmentInput;
