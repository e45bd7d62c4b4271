// The refrigeration of the cooled rooms as their plan asks for it: what screens show, the estimate prices and the
// proposal tells of one state of the project.
import { type CoolerFigures, coolerFigures } from '../coolers/design.ts';
import type { CalcResult } from '../loads/calculate.ts';
import { projectLoads } from '../loads/projectLoads.ts';
import { memoByRef } from '../memo.ts';
import { isEqualRecord } from '../plainRecords.ts';
import type { AnyChamber, ChamberInput } from '../records.ts';
import type { Equipment } from '../refrigeration/equipment.ts';
import { designSystem, type SystemDesign } from '../refrigeration/systemDesign.ts';
import { resolveEquipment } from './resolvedEquipment.ts';
import { planWarehouse } from './units.ts';

export interface RoomSystem {
  load: CalcResult;
  /** Completed from the plan. */
  equipment: Equipment;
  coolers: CoolerFigures;
  /** Without the cycle by the properties of the refrigerant. */
  design: SystemDesign;
}

/** By the id of the room. */
export const roomSystems = memoByRef((chambers: readonly AnyChamber[]): ReadonlyMap<string, RoomSystem> => {
  const plans = new Map(planWarehouse(chambers).plans.map((plan) => [plan.chamberId, plan]));
  const systems = projectLoads(chambers).rows.flatMap(({ id, result }, i): [string, RoomSystem][] => {
    const plan = plans.get(id);
    if (!plan) return [];
    return [[id, roomSystem(chambers[i]!.input, result, resolveEquipment(chambers, id, plan))]];
  });
  return new Map(systems);
});

/** The last system of each room: an edit next door rarely changes what the plan gives this one. */
const known = new WeakMap<ChamberInput, RoomSystem>();

function roomSystem(input: ChamberInput, load: CalcResult, equipment: Equipment): RoomSystem {
  const before = known.get(input);
  if (before && isEqualRecord(before.equipment, equipment)) return before;
  const { cooler, evaporators = 1, planThrowM = 0, dtEvap } = equipment;
  const system = {
    load,
    equipment,
    coolers: coolerFigures(input, load, cooler, evaporators, planThrowM, dtEvap),
    design: designSystem(input, load, equipment),
  };
  known.set(input, system);
  return system;
}
