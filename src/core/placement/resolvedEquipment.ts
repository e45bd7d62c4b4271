// The equipment record of a room completed from the plan: what the system design, the estimate and the
// proposal read.
import type { AnyChamber } from '../records.ts';
import { type Equipment, equipmentOf } from '../refrigeration/equipment.ts';
import { roundTo } from '../text/numbers.ts';
import { planUnits, planWarehouse, type UnitPlan } from './units.ts';

export interface ResolvedEquipment extends Equipment {
  evaporators: number;
  planThrowM: number;
}

/** The plan of a room among the others; a room without cooling is planned as if it had some. */
export function unitPlanOf(chambers: readonly AnyChamber[], id: string): UnitPlan {
  const { plans } = planWarehouse(chambers);
  return plans.find(({ chamberId }) => chamberId === id) ?? planUnits(chambers, id);
}

export function resolveEquipment(
  chambers: readonly AnyChamber[],
  id: string,
  plan: UnitPlan = unitPlanOf(chambers, id),
): ResolvedEquipment {
  const equipment = equipmentOf(chambers.find((chamber) => chamber.id === id)?.input.equipment);
  const pipeLength = equipment.pipeAuto === false ? equipment.pipeLength : plan.routeM;
  return {
    ...equipment,
    evaporators: plan.coolers.length,
    planThrowM: plan.throwM,
    pipeLength,
    ...pipeTotals(plan, pipeLength),
    unitPlace: plan.machine ? 'machineRoom' : 'outdoor',
    ...(plan.machine && { condenserLineM: plan.machine.routeM }),
  };
}

/** Lengths of all pipes and of the branches, m. A length set by hand stretches them as it does the longest route. */
function pipeTotals(
  { routeM, pipeM, branchM }: Pick<UnitPlan, 'routeM' | 'pipeM' | 'branchM'>,
  lengthM: number,
): Pick<Equipment, 'pipeTotalM' | 'pipeBranchM'> {
  if (!(routeM > 0)) return {};
  const stretch = lengthM / routeM;
  return {
    pipeTotalM: roundTo(Math.max(lengthM, pipeM * stretch), 0.1),
    pipeBranchM: roundTo(branchM * stretch, 0.1),
  };
}
