// The refrigeration of the cooled rooms as their plan asks for it: what screens show, the estimate prices and the
// proposal tells of one state of the project.
import type { CoolerDesign } from '../coolers/design.ts';
import type { CalcResult } from '../loads/calculate.ts';
import { projectLoads } from '../loads/projectLoads.ts';
import { memoByContent, memoByRef } from '../memo.ts';
import type { AnyChamber, ChamberInput } from '../records.ts';
import { type ElectricalScheme, panelScheme, schemeInput } from '../refrigeration/electrical/electrical.ts';
import { PropsSI } from '../refrigeration/properties.ts';
import { designSystem, exactCycle, type SystemDesign } from '../refrigeration/systemDesign.ts';
import type { ExactCycle } from '../refrigeration/systemFacts.ts';
import { chamberCoolerDesign } from './chamberCoolers.ts';
import { type ResolvedEquipment, resolveEquipment } from './resolvedEquipment.ts';
import { planWarehouse } from './units.ts';

export interface RoomSystem {
  load: CalcResult;
  /** Equipment completed from the plan. */
  equipment: ResolvedEquipment;
  /** The coolers, checked against the condensing unit. */
  coolers: CoolerDesign;
  /** The cycle, where the properties of the refrigerant give one; `design` is then made with it. */
  exact?: ExactCycle;
  design: SystemDesign;
  /** The control panel. */
  panel: ElectricalScheme;
}

/** The refrigeration of every cooled room, by the id of the room. */
export const roomSystems = memoByRef((chambers: readonly AnyChamber[]): ReadonlyMap<string, RoomSystem> => {
  const plans = new Map(planWarehouse(chambers).plans.map((plan) => [plan.chamberId, plan]));
  const systems = projectLoads(chambers).rows.flatMap(({ id, result }, i): [string, RoomSystem][] => {
    const plan = plans.get(id);
    if (!plan) return [];
    return [[id, roomSystem(chambers[i]!.input, result, resolveEquipment(chambers, id, plan))]];
  });
  return new Map(systems);
});

/** The refrigeration of one room. An edit next door rarely changes what the plan gives the room. */
const roomSystem = memoByContent(
  (input: ChamberInput, load: CalcResult, equipment: ResolvedEquipment): RoomSystem => {
    const coolers = chamberCoolerDesign(input, load, equipment);
    const exact = exactCycle(input, load, equipment, PropsSI);
    const design = designSystem(input, load, equipment, exact);
    const panel = panelScheme(schemeInput(input, equipment, design, coolers));
    return { load, equipment, coolers, ...(exact && { exact }), design, panel };
  },
);
