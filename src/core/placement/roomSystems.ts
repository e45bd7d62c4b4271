// The refrigeration of the cooled rooms as their plan asks for it: what screens show, the estimate prices and the
// proposal tells of one state of the project.
import type { CoolerDesign } from '../coolers/design.ts';
import type { CalcResult } from '../loads/calculate.ts';
import { projectLoads } from '../loads/projectLoads.ts';
import { memoByRef } from '../memo.ts';
import { isEqualRecord } from '../plainRecords.ts';
import type { AnyChamber, ChamberInput } from '../records.ts';
import { type ElectricalScheme, panelScheme, schemeInput } from '../refrigeration/electrical.ts';
import type { Equipment } from '../refrigeration/equipment.ts';
import { PropsSI } from '../refrigeration/properties.ts';
import { designSystem, exactCycle, type SystemDesign } from '../refrigeration/systemDesign.ts';
import type { ExactCycle } from '../refrigeration/systemFacts.ts';
import { chamberCoolerDesign } from './chamberCoolers.ts';
import { resolveEquipment } from './resolvedEquipment.ts';
import { planWarehouse, type UnitPlan } from './units.ts';

export interface RoomSystem {
  load: CalcResult;
  /** Completed from the plan. */
  equipment: Equipment;
  /** Held against the condensing unit. */
  coolers: CoolerDesign;
  /** Where the properties of the refrigerant give a cycle; `design` is then made with it. */
  exact?: ExactCycle;
  design: SystemDesign;
  /** The control panel. */
  panel: ElectricalScheme;
}

/** By the id of the room. */
export const roomSystems = memoByRef((chambers: readonly AnyChamber[]): ReadonlyMap<string, RoomSystem> => {
  const plans = new Map(planWarehouse(chambers).plans.map((plan) => [plan.chamberId, plan]));
  const systems = projectLoads(chambers).rows.flatMap(({ id, result }, i): [string, RoomSystem][] => {
    const plan = plans.get(id);
    return plan ? [[id, roomSystem(chambers, chambers[i]!, result, plan)]] : [];
  });
  return new Map(systems);
});

/** The last system of each room: an edit next door rarely changes what the plan gives this one. */
const known = new WeakMap<ChamberInput, RoomSystem>();

function roomSystem(
  chambers: readonly AnyChamber[],
  { id, input }: AnyChamber,
  load: CalcResult,
  plan: UnitPlan,
): RoomSystem {
  const equipment = resolveEquipment(chambers, id, plan);
  const before = known.get(input);
  if (before && isEqualRecord(before.equipment, equipment)) return before;
  const coolers = chamberCoolerDesign(chambers, id, input, load, plan);
  const exact = exactCycle(input, load, equipment, PropsSI);
  const design = designSystem(input, load, equipment, exact);
  const panel = panelScheme(schemeInput(input, equipment, design, coolers));
  const system = { load, equipment, coolers, ...(exact && { exact }), design, panel };
  known.set(input, system);
  return system;
}
