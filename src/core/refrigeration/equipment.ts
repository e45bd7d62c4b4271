// The refrigeration system of a room as the engineer chose it: the stored record, what stands in for its
// missing values, and what follows from it without designing the system.
import { coolerType } from '../coolers/settings.ts';
import type { EquipmentInput } from '../records.ts';
import { isRefrigerant } from './refrigerants.ts';

/** The default equipment: read below every stored record, and written with the first value that the engineer sets. */
export const DEFAULT_EQUIPMENT = {
  refrigerant: 'R507A',
  dtCond: 12,
  options: {},
  pipeLength: 15,
} as const satisfies EquipmentInput;

/** Length of the line from a unit in the machine room to its remote condenser, while the plan gives none, m. */
export const DEFAULT_CONDENSER_LINE_M = 10;
/** Cheap condenser fans move less air than their catalogue says. */
export const DEFAULT_CONDENSER_MARGIN_PCT = 40;
export const DEFAULT_THROW_M = 20;
/** Distance of the outdoor unit, or of the remote condenser, from the wall. */
export const DEFAULT_UNIT_OFFSET_M = 1;
/** Width of one cooler's jet along its wall; the step of ceiling coolers along their row. */
export const DEFAULT_ZONE_M = 6;
/** Largest numbers that can be chosen for a room. */
export const MOST_COOLERS = 24;
export const MOST_COMPRESSORS = 6;
/** Least load of a cooler that is worth an electronic expansion valve, kW. */
export const EEV_MIN_COOLER_KW = 5;

/** What the plan adds to the stored record: it wins over the engineer's number of coolers and route. */
export interface PlannedEquipment extends Omit<EquipmentInput, 'unitPlace'> {
  planThrowM?: number;
  /** Length of all pipes of the route with the branches to the coolers, and of the branches alone. */
  pipeTotalM?: number;
  pipeBranchM?: number;
  unitPlace?: 'outdoor' | 'machineRoom';
  /** Length of the line from the unit in the machine room to its remote condenser. */
  condenserLineM?: number;
}

/** A record read over the defaults. */
export type Equipment = PlannedEquipment & {
  [Key in keyof typeof DEFAULT_EQUIPMENT]: NonNullable<EquipmentInput[Key]>;
};

/**
 * The record over the defaults, key by key: a key without a value does not hide its default. A refrigerant
 * that the tables do not know counts as not set.
 */
export function equipmentOf(stored?: PlannedEquipment): Equipment {
  const merged = { ...DEFAULT_EQUIPMENT, ...withValues(stored) };
  return isRefrigerant(merged.refrigerant)
    ? merged
    : { ...merged, refrigerant: DEFAULT_EQUIPMENT.refrigerant };
}

/** New values by key; undefined gives the choice back to the program. */
export type EquipmentPatch = { [Key in keyof EquipmentInput]?: EquipmentInput[Key] | undefined };

/** The record to store after an edit. */
export function editEquipment(stored: EquipmentInput | undefined, patch: EquipmentPatch): EquipmentInput {
  return withValues({ ...DEFAULT_EQUIPMENT, ...withValues(stored), ...patch });
}

/** The keys of a record that hold a value: a file written by hand may hold null. */
function withValues<Values extends object>(
  record: Values | undefined,
): { [Key in keyof Values]?: NonNullable<Values[Key]> } {
  return Object.fromEntries(
    Object.entries(record ?? {}).filter(([, value]) => value != null),
  ) as Partial<Values> as { [Key in keyof Values]?: NonNullable<Values[Key]> };
}

/** Margin of the condenser over the heat that it has to reject, %. */
export function condenserMargin({ condenserMarginPct }: PlannedEquipment): number {
  return Number.isFinite(condenserMarginPct)
    ? Math.max(0, condenserMarginPct!)
    : DEFAULT_CONDENSER_MARGIN_PCT;
}

export interface CoolerMount {
  /** The coolers hang under the ceiling and blow to both sides. */
  ceiling: boolean;
  /** Allowed throw, m; of ceiling coolers to each side. */
  throwM: number;
}

export function coolerMount({ cooler = {}, throwM }: PlannedEquipment): CoolerMount {
  const type = coolerType(cooler);
  const isChosen = Boolean(cooler.purpose || cooler.type);
  return {
    ceiling: type.mount === 'ceiling',
    throwM: throwM ?? (isChosen ? type.throwMax : DEFAULT_THROW_M),
  };
}
