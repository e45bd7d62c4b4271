// Condensing units with their air coolers, catalogue of 2002: a cross-check of the equipment that the program
// chooses, never a choice of its own.
import { interp } from '../interp.ts';
import rows from './catalog.json' with { type: 'json' };

/** A condensing unit with its cooler, rated for one class of room temperatures. */
export interface TbalSystem {
  unit: string;
  cooler: string;
  code: string;
  /** Series of the unit. */
  groupId: number;
  /** Room temperature of the class. */
  roomTemp: number;
  /** Cooling capacity at the ambients of `CATALOG_AMBIENTS`, W; absent where it is not known. */
  q?: number[];
  /** Temperature difference at the same ambients, K. */
  t?: number[];
  powerKw: number;
  currentA: number;
  installKit?: string;
  panel: string;
}

export interface TbalPick {
  item: TbalSystem;
  capacityKw: number;
  /** Capacity over the load of one system, less 1. */
  excess: number;
}

export const CATALOG_AMBIENTS: readonly number[] = [25, 30, 35, 40];

export const catalog: readonly TbalSystem[] = rows.map((row) => {
  const { unit, cooler, code, groupId, roomTemp, powerKw, currentA, panel } = row;
  const system: TbalSystem = { unit, cooler, code, groupId, roomTemp, powerKw, currentA, panel };
  const q = known([row.q25, row.q30, row.q35, row.q40]);
  const t = known([row.t25, row.t30, row.t35, row.t40]);
  if (q) system.q = q;
  if (t) system.t = t;
  if (row.installKit !== null) system.installKit = row.installKit;
  return system;
});

/** The warmest class that is not above the room; the coldest when all are. */
export function tbalRoomClass(tRoom: number, systems: readonly TbalSystem[] = catalog): number {
  const classes = systems.map((system) => system.roomTemp);
  const fitting = classes.filter((roomTemp) => roomTemp <= tRoom);
  return fitting.length > 0 ? Math.max(...fitting) : Math.min(...classes);
}

/** Capacity at this ambient temperature, kW; nothing for a system whose capacities are not known. */
export function tbalCapacityKw(system: TbalSystem, tAmbient: number): number | undefined {
  return system.q && interp(CATALOG_AMBIENTS, system.q, tAmbient) / 1000;
}

/**
 * Systems that carry a room whose load `q0Kw` is shared by so many equal ones, each with at most `margin` to
 * spare (0.3 is 30 %), the smallest first.
 */
export function pickTbalSystems(
  q0Kw: number,
  tRoom: number,
  tAmbient: number,
  systems: number,
  margin: number,
  list: readonly TbalSystem[] = catalog,
): TbalPick[] {
  const roomClass = tbalRoomClass(tRoom, list);
  const picks: TbalPick[] = [];
  for (const item of list) {
    const capacityKw = item.roomTemp === roomClass ? tbalCapacityKw(item, tAmbient) : undefined;
    if (capacityKw === undefined) continue;
    const excess = capacityKw / (q0Kw / systems) - 1;
    if (excess >= 0 && excess <= margin) picks.push({ item, capacityKw, excess });
  }
  return picks.sort((a, b) => a.capacityKw - b.capacityKw);
}

function known(values: (number | null)[]): number[] | undefined {
  return values.every((value) => value !== null) ? values : undefined;
}
