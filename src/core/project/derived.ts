// What is worked out from the stored project, each once for a state: everything that the editor shows, prices or
// draws asks here. The answers hang on the rooms and the site, so that choosing a room or a stage computes nothing.
//
// A further result gets a function of its own beside these: `memoByRef` over the parts of the project it reads.
import { type BuildDesigns, buildDesigns } from '../construction/buildDesigns.ts';
import { switchedOn } from '../construction/buildSettings.ts';
import { type ChamberPanels, warehousePanels } from '../construction/panels/panels.ts';
import type { CoolerDesign } from '../coolers/design.ts';
import { DEFAULT_COST_SETTINGS } from '../estimate/cost.ts';
import { type EstimateTable, estimateTable } from '../estimate/estimateTable.ts';
import type { PriceBook, PriceMemory } from '../estimate/priceBook.ts';
import { type EstimateView, type Prices, warehouseEstimate } from '../estimate/warehouseEstimate.ts';
import type { CalcResult } from '../loads/calculate.ts';
import { type ProjectLoads, projectLoads } from '../loads/projectLoads.ts';
import { memoByRef } from '../memo.ts';
import { type RoomSystem, roomSystems } from '../placement/roomSystems.ts';
import { planWarehouse, type UnitPlan, type WarehousePlan } from '../placement/units.ts';
import { customerDuties } from '../proposal/content/facts.ts';
import { buildKpModel, type KpModel } from '../proposal/content/kpModel.ts';
import { kpPriceBlocks } from '../proposal/content/priceBlocks.ts';
import { type PrintedBlock, vatFactorOf } from '../proposal/content/priceRows.ts';
import type { KpChamber } from '../proposal/content/rooms.ts';
import type { KpParts } from '../proposal/content/snapshot.ts';
import { DEFAULT_KP } from '../proposal/kpDefaults.ts';
import { kpExcluded } from '../proposal/kpLists.ts';
import { type SoldScope, soldScope } from '../proposal/soldScope.ts';
import type {
  BuildSettings,
  CostSettings,
  ProjectCost,
  ProjectDigest,
  ProjectState,
  WorkingChamber,
} from '../records.ts';
import { objectScene } from '../scene/objectScene.ts';
import type { SceneDescription } from '../scene/sceneDescription.ts';
import { projectDigest } from './digest.ts';
import { buildOf } from './edits/buildEdits.ts';
import { workingRooms } from './workingRooms.ts';

/** The open room, as it is shown. */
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

/** The estimate as the texts that the user reads. */
export function estimateTableOf(project: ProjectState, prices: Prices): EstimateTable {
  return estimateTable(estimateOf(project, prices), project.cost);
}

/**
 * The settings that the construction part is designed with. It is designed as if it were sold: otherwise there would
 * be no floors, and nobody could see it before it is.
 */
export function shownBuildOf(project: ProjectState): BuildSettings {
  return switchedOn(buildOf(project));
}

/** The designs of canopy and frames. */
export function buildDesignsOf(project: ProjectState): BuildDesigns {
  return buildDesigns(workingRooms(project), shownBuildOf(project));
}

/** The panels of every room to be built, as they are bought. */
export function panelsOf(project: ProjectState): readonly ChamberPanels[] {
  return warehousePanels(workingRooms(project), project.build);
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

/** The whole object as its lit picture shows it. */
export function sceneOf(project: ProjectState): SceneDescription {
  return objectScene(workingRooms(project), project.build);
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

/** Everything that the proposal says. Texts typed into it and lines outside the calculation change nothing here. */
export function kpModelOf(project: ProjectState, prices: Prices): KpModel {
  const { book, memory, now } = prices;
  const { build, cost } = project;
  const { settings = DEFAULT_COST_SETTINGS, choices = NO_CHOICES, remembered, kp = DEFAULT_KP } = cost ?? {};
  const rooms = workingRooms(project);
  const scope = soldScope(rooms, build, estimateOf(project, prices).bom, kp);
  // Duties are known by the words of the lines, and names of rooms and parts may hold any words.
  const { removed: _removed, byOthers: _byOthers, ...works } = scope;
  const { site, floor, drain } = customerDuties(kpExcluded(kp, works));
  const sources = [book, memory, now] as const;
  const said = [scope, site, floor, drain] as const;
  return kpModelOnce(rooms, build, settings, choices, remembered, kp.hidden, ...sources, ...said);
}

/** The price by systems, in blocks: with VAT where the proposal shows it, or with a factor of the caller's. */
export function kpBlocksOf(
  project: ProjectState,
  prices: Prices,
  vatFactor = vatFactorOf(project.cost),
): readonly PrintedBlock[] {
  const { rooms } = kpModelOf(project, prices);
  return kpBlocksOnce(estimateOf(project, prices), rooms, vatFactor);
}

/** What the proposal says and its price, with what both were made of, for those who read the proposal as a whole. */
export function kpPartsOf(project: ProjectState, prices: Prices): KpParts {
  return {
    model: kpModelOf(project, prices),
    blocks: kpBlocksOf(project, prices),
    view: estimateOf(project, prices),
    cost: project.cost,
  };
}

/**
 * A figure, or nothing where it cannot be worked out. A project that cannot be calculated has to be saved all the same;
 * the editor shows what is wrong.
 */
function ifPossible(figure: () => number): number | undefined {
  try {
    return figure();
  } catch {
    return undefined;
  }
}

const NO_CHOICES = {};

const kpModelOnce = memoByRef(
  (
    chambers: readonly WorkingChamber[],
    build: BuildSettings | undefined,
    settings: CostSettings,
    choices: ProjectCost['choices'],
    remembered: ProjectCost['remembered'],
    hidden: string[] | undefined,
    book: PriceBook,
    memory: PriceMemory,
    now: Date,
    scope: SoldScope,
    // These three alone change what the proposal says of what is not included.
    site: boolean,
    floor: boolean,
    drain: boolean,
  ): KpModel => {
    const kp = { ...DEFAULT_KP, ...(hidden && { hidden }) };
    const cost: ProjectCost = { settings, choices, ...(remembered && { remembered }), kp };
    const sources = { memory, now };
    const view = warehouseEstimate(chambers, cost, book, build, sources);
    const duties = { site, floor, drain };
    return buildKpModel(chambers, { build, view, book, sources, cost, scope, duties });
  },
);

const kpBlocksOnce = memoByRef((view: EstimateView, rooms: readonly KpChamber[], vatFactor: number) =>
  kpPriceBlocks(view, rooms, vatFactor),
);
