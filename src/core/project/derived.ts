// What is worked out from the stored project, each once for a state: everything that the editor shows, prices or
// draws asks here. The answers hang on the rooms and the site, so that choosing a room or a stage computes nothing.
//
// A further result gets a function of its own beside these: `memoByRef` over the parts of the project it reads.
import type { CoolerDesign } from '../coolers/design.ts';
import { type EstimateView, type Prices, warehouseEstimate } from '../estimate/warehouseEstimate.ts';
import type { CalcResult } from '../loads/calculate.ts';
import { type ProjectLoads, projectLoads } from '../loads/projectLoads.ts';
import { workingChambers } from '../placement/coolerLoads.ts';
import { type RoomSystem, roomSystems } from '../placement/roomSystems.ts';
import { planWarehouse, type UnitPlan, type WarehousePlan } from '../placement/units.ts';
import type { ProjectDigest, ProjectState, WorkingChamber } from '../records.ts';
import { type Check, collectChecks } from './checks.ts';
import { projectDigest } from './digest.ts';

/** The rooms as they are shown: with the site and their own coolers applied. Never stored, never edited. */
export function workingRooms({ chambers, site }: ProjectState): readonly WorkingChamber[] {
  return workingChambers(chambers, site);
}

/** The room in hand, as it is shown. */
export function activeRoom(project: ProjectState): WorkingChamber {
  const rooms = workingRooms(project);
  return rooms.find(({ id }) => id === project.activeId) ?? rooms[0]!;
}

/** The heat balance of every room, in their order. */
export function loadsOf(project: ProjectState): ProjectLoads {
  return projectLoads(workingRooms(project));
}

/** The heat balance of one room. */
export function balanceOf(project: ProjectState, id: string): CalcResult {
  return loadsOf(project).rows.find((row) => row.id === id)!.result;
}

/** The whole object priced line by line. */
export function estimateOf(project: ProjectState, { book, ...sources }: Prices): EstimateView {
  const { cost, build } = project;
  return warehouseEstimate(workingRooms(project), cost, book, build, sources);
}

/** What is wrong with the project. */
export function checksOf(project: ProjectState, prices: Prices): readonly Check[] {
  const { missing } = estimateOf(project, prices).res;
  return collectChecks(workingRooms(project), loadsOf(project), project.activeId, missing.length);
}

/** What the projects list shows of the project, with its price when prices are given. */
export function digestOf(project: ProjectState, prices?: Prices): ProjectDigest {
  const q0Kw = ifPossible(() => loadsOf(project).totalQ0) ?? 0;
  const saleGross = prices && ifPossible(() => estimateOf(project, prices).res.saleGross);
  return projectDigest(project, q0Kw, saleGross);
}

/** Where coolers, units and pipes of all rooms stand. */
export function equipmentPlan(project: ProjectState): WarehousePlan {
  return planWarehouse(workingRooms(project));
}

/** The equipment of one cooled room on the plan. */
export function planOfRoom(project: ProjectState, id: string): UnitPlan {
  return equipmentPlan(project).plans.find(({ chamberId }) => chamberId === id)!;
}

/** The refrigeration of every cooled room by its id. */
export function systemsOf(project: ProjectState): ReadonlyMap<string, RoomSystem> {
  return roomSystems(workingRooms(project));
}

/** The refrigeration of one cooled room: its coolers, its unit with the cycle and the pipes, its control panel. */
export function systemOf(project: ProjectState, id: string): RoomSystem {
  return systemsOf(project).get(id)!;
}

/** The coolers of a cooled room, held against its condensing unit. */
export function coolersOf(project: ProjectState, id: string): CoolerDesign {
  return systemOf(project, id).coolers;
}

/** A project that cannot be calculated has to be saved all the same; the editor shows what is wrong. */
function ifPossible(figure: () => number): number | undefined {
  try {
    return figure();
  } catch {
    return undefined;
  }
}
