// The whole object priced: what every room, the machine room and the construction part need, with the prices and
// the works of the project.
import { type BuildItem, frameChambers } from '../construction/buildItems.ts';
import { constructionItems } from '../construction/construction.ts';
import { hallHangerItems } from '../construction/panels/hallHangers.ts';
import { panelSettings } from '../construction/panels/panelCut.ts';
import { mergePanelSpec, panelSpec } from '../construction/panels/panelSpec.ts';
import { type ChamberPanels, warehousePanels } from '../construction/panels/panels.ts';
import { memoByRef } from '../memo.ts';
import { type RoomSystem, roomSystems } from '../placement/roomSystems.ts';
import { doorsToSupply } from '../plan/doorsToSupply.ts';
import type {
  BuildPrices,
  BuildSettings,
  ChamberInput,
  CostSettings,
  KpExtraLine,
  ProjectCost,
  WorkingChamber,
} from '../records.ts';
import { cableList, lightingPowerW } from '../refrigeration/electrical/electrical.ts';
import { machineRoomLeakCheck } from '../refrigeration/leakDetection.ts';
import { type Remark, remark } from '../remark.ts';
import { hasGasTightDoor } from '../room/doorTypes.ts';
import { asSold, machineRoomLeakLines, type RoomCooling } from './coolingLines.ts';
import { DEFAULT_COST_SETTINGS, type Estimate, priceEstimate, withExtraLines } from './cost.ts';
import { withDefaultPrices } from './defaultPrices.ts';
import { type ChamberEstimateInput, constructionLines, estimateLines } from './estimateLines.ts';
import { type EstimateLine, type PanelArea, panelKey } from './line.ts';
import { type LineChoices, lineChoices } from './lineChoices.ts';
import type { PriceBook, PriceMemory } from './priceBook.ts';
import { type StaleChoices, staleChoices } from './staleChoices.ts';
import type { EstimateWork, GasTightAreas } from './works.ts';

export interface EstimateView extends LineChoices {
  /** All lines with their default prices, also those that the user has taken out. */
  bom: readonly EstimateLine[];
  res: Estimate;
  stale: StaleChoices;
  remarks: readonly Remark[];
}

/** What the estimate takes from outside the project. */
export interface EstimateSources {
  memory: PriceMemory;
  /** Decides which invoices are too old. One `Date` a day keeps an unchanged estimate as it is. */
  now: Date;
}

/** All prices that an estimate is made with. */
export interface Prices extends EstimateSources {
  book: PriceBook;
}

const NO_CHOICES = {};

/**
 * The estimate of the whole object. It stays the same while the project does: texts of the proposal, for one, do not
 * change it.
 */
export function warehouseEstimate(
  chambers: readonly WorkingChamber[],
  cost: ProjectCost | undefined,
  book: PriceBook,
  build: BuildSettings | undefined,
  { memory, now }: EstimateSources,
): EstimateView {
  const { settings = DEFAULT_COST_SETTINGS, choices = NO_CHOICES, remembered, amounts, kp } = cost ?? {};
  const needs = needsOf(chambers, build, settings.build, now);
  return pricedNeeds(needs, settings, choices, remembered, book, memory, amounts, kp?.hidden, kp?.extra);
}

/** What has to be bought and done, before anybody chose a price. */
interface Needs {
  lines: readonly EstimateLine[];
  /** Works of the construction part. */
  works: readonly EstimateWork[];
  gasTight: GasTightAreas;
  remarks: readonly Remark[];
}

const pricedNeeds = memoByRef(
  (
    { lines, works, gasTight, remarks }: Needs,
    settings: CostSettings,
    own: ProjectCost['choices'],
    remembered: ProjectCost['remembered'],
    book: PriceBook,
    memory: PriceMemory,
    amounts: ProjectCost['amounts'],
    hidden: readonly string[] = [],
    extraLines: readonly KpExtraLine[] = [],
  ): EstimateView => {
    const priced = lineChoices(lines, own, remembered, memory);
    const taken = new Set(hidden);
    const isSold = (key: string) => !taken.has(key);
    const sold = lines.filter(({ key }) => isSold(key)).map((line) => asSold(line, taken));
    // Panels that somebody else supplies are not installed here, so their sealing is no work either.
    const sealed = { ...gasTight, areas: gasTight.areas.filter((area) => isSold(panelKey(area))) };
    const estimate = priceEstimate(sold, priced.choices, book, settings, works, sealed);
    const stale = staleChoices(lines, estimate.lines, priced.choices, own, hidden, amounts);
    return {
      bom: lines,
      ...priced,
      res: withExtraLines(estimate, extraLines, settings.vatPct),
      stale,
      remarks: [...remarks, ...stale.remarks],
    };
  },
);

const needsOf = memoByRef(
  (
    chambers: readonly WorkingChamber[],
    build: BuildSettings | undefined,
    prices: Partial<BuildPrices>,
    now: Date,
  ): Needs => {
    const panels = warehousePanels(chambers, build);
    const systems = roomSystems(chambers);
    const items: BuildItem[] = [...constructionItems(chambers, build), ...hallHangerItems(chambers, build)];
    const construction = constructionLines(items, prices);
    const lines = [
      ...estimateLines(
        mergePanelSpec(panels.map(({ layout }) => layout.spec)),
        roomsToBuild(chambers, systems),
      ),
      ...machineRoomLeakLines(machineRoomLeakCheck(chambers, chargesOf(chambers, systems))),
      ...construction.lines,
    ];
    return {
      lines: withDefaultPrices(lines, now),
      works: construction.works,
      gasTight: gasTightAreas(panels),
      remarks: unsoldFrames(chambers, build),
    };
  },
);

function roomsToBuild(
  chambers: readonly WorkingChamber[],
  systems: ReadonlyMap<string, RoomSystem>,
): ChamberEstimateInput[] {
  const doors = doorsToSupply(chambers);
  return chambers
    .filter(({ input }) => !input.existingRoom)
    .map(({ id, name, input }) => {
      const system = systems.get(id);
      return {
        id,
        name,
        tRoom: input.room.tRoom,
        doors: doors.get(id) ?? [],
        ...(system && { cooling: coolingOf(system, input) }),
      };
    });
}

const coolingOf = memoByRef((system: RoomSystem, input: ChamberInput): RoomCooling => {
  const { equipment, design, panel } = system;
  const { pipeLength, pipeTotalM, pipeBranchM } = equipment;
  const { refrigerant, chargeKg, byPassport } = design.leak;
  return {
    nodes: design.nodes,
    hasHood: design.options.some(({ id, on }) => id === 'acousticHood' && on),
    pipeLength,
    ...(pipeTotalM !== undefined && { pipeTotalM }),
    ...(pipeBranchM !== undefined && { pipeBranchM }),
    refrigerant: { id: refrigerant, kg: chargeKg, byPassport },
    cables: cableList(panel),
    lightingW: lightingPowerW(input),
  };
});

function chargesOf(chambers: readonly WorkingChamber[], systems: ReadonlyMap<string, RoomSystem>) {
  return chambers.flatMap(({ id, name }) => {
    const system = systems.get(id);
    if (!system) return [];
    const { equipment, design } = system;
    return [{ name, leak: design.leak, ...(equipment.unitPlace && { unitPlace: equipment.unitPlace }) }];
  });
}

/** What is bought for the rooms that are sealed against gas, each common ceiling by the part over its room. */
function gasTightAreas(panels: readonly ChamberPanels[]): GasTightAreas {
  const sealed = panels.filter(({ chamber }) => hasGasTightDoor(chamber.input));
  const commonCeilings = panels.flatMap(({ contour }) => contour ?? []);
  const areas = sealed.flatMap(({ chamber: { id, input }, layout }): PanelArea[] => {
    const common = commonCeilings.find(({ ids }) => ids.includes(id));
    if (!common) return layout.spec;
    const own = layout.surfaces.filter((surface) => !surface.contour);
    const { filler, thicknessMm, ids, rects } = common;
    const { l, w } = rects[ids.indexOf(id)]!;
    const ceiling: PanelArea = { kind: 'Потолочная', filler, thicknessMm, areaM2: l * w };
    return [...panelSpec(own, panelSettings(input).widthMm).spec, ceiling];
  });
  return { rooms: sealed.map(({ chamber }) => chamber.name), areas };
}

/** Rooms whose roof needs frames, which the price lacks. */
function unsoldFrames(chambers: readonly WorkingChamber[], build: BuildSettings | undefined): Remark[] {
  const framed = build?.enabled ? [] : frameChambers(chambers);
  if (framed.length === 0) return [];
  const names = framed.map(({ name }) => name).join(', ');
  const these = framed.length > 1 ? 'этих камер' : 'этой камеры';
  return [
    remark(
      'framesNotSold',
      `${names} — кровля из сэндвич-панелей, а «Навес и стройка» выключены: каркаса, фундаментов и пола ${these} в смете нет. ` +
        'Включите «Навес и стройка» или договоритесь, что их делает заказчик: в КП это написано в «Что нужно от заказчика»',
    ),
  ];
}
