// Everything that the proposal says, worked out once: its sheets, the spreadsheet and the assistant read this record
// and compute nothing themselves. A builder of its own makes each part:
//
//   cover, object, storageFacts       the first pages and the rooms
//   inputs, balance, sensitivity      terms of reference and heat balance
//   power, climate, tempDiff          cards: why this capacity
//   coolers, defrost, unitPlaces,
//   compressor, options               cards: why this equipment; skippedOptions: what it does not have
//   panels, doors                     cards: why this envelope
//   supply                            the panels and doors to buy
//   constructions, cuttingNotes       walls and panels
//   summary, checks, passports,
//   planFacts, onRequest              the equipment in figures
//   needs, limits, sources            the customer's part and the appendix
//   priceBlocks, systemBlocks         the price by systems; made of the estimate, beside this record
//
// Builders get the `context`, take the rooms from `rooms`, tell equal ones once (`groups`), ask `whatIf` what another
// choice would mean, and share `facts` and the words of `vocabulary`. Their texts hold plain blanks.
import { frameChambers } from '../../construction/buildItems.ts';
import { canopyEnabled } from '../../construction/construction.ts';
import { isBearingWall } from '../../construction/frames/frameGrid.ts';
import { soldSlabs } from '../../construction/ground/floorAreas.ts';
import { floorHeatingPower } from '../../construction/ground/floorHeating.ts';
import type { PanelSpecRow } from '../../construction/panels/panelSpec.ts';
import { type ChamberPanels, warehousePanels } from '../../construction/panels/panels.ts';
import { type City, findCity } from '../../data/ru/climate.ts';
import type { PriceBook } from '../../estimate/priceBook.ts';
import {
  type EstimateSources,
  type EstimateView,
  warehouseEstimate,
} from '../../estimate/warehouseEstimate.ts';
import type { BuildSettings, ProjectCost, WorkingChamber } from '../../records.ts';
import { schemeKey } from '../../refrigeration/electrical/electrical.ts';
import { NODE } from '../../refrigeration/nodeNumbers.ts';
import { isWall } from '../../room/surfaces.ts';
import { sumOf } from '../../text/numbers.ts';
import { unsoldLines } from '../hiddenLines.ts';
import type { SoldScope } from '../soldScope.ts';
import { type BalanceTable, balanceTable } from './balance.ts';
import { type KpChecks, kpChecks } from './checks.ts';
import { climateCard } from './climate.ts';
import { compressorCard } from './compressor.ts';
import { type ConstructionRow, constructionsTable } from './constructions.ts';
import type { KpBuildFlags, KpContext, KpFact } from './context.ts';
import { coolersCard } from './coolers.ts';
import { type KpCover, kpCover } from './cover.ts';
import { type CuttingNotes, panelCuttingNotes } from './cuttingNotes.ts';
import { defrostCard } from './defrost.ts';
import { doorsCard } from './doors.ts';
import type { CustomerDuties } from './facts.ts';
import {
  balanceKey,
  type ChamberGroup,
  type DecisionBrief,
  type DecisionCard,
  type DecisionId,
  groupChambers,
  largestBy,
} from './groups.ts';
import { type TzGroup, tzInputRows } from './inputs.ts';
import { accuracyLimits, buildLimits } from './limits.ts';
import { buildingNeeds, customerNeeds, type NeedItem } from './needs.ts';
import { type ObjectParams, objectParams } from './object.ts';
import { type OnRequestOption, onRequestOptions } from './onRequest.ts';
import { leakDetectorsCard, optionsCard } from './options.ts';
import { panelsCard } from './panels.ts';
import { type EquipmentPassport, equipmentPassports } from './passports.ts';
import { planFacts } from './planFacts.ts';
import { powerCard } from './power.ts';
import { type KpChamber, type KpColdChamber, kpChamberRecords } from './rooms.ts';
import { mainDriverText, powerSensitivity, type Sensitivity } from './sensitivity.ts';
import { type SkippedGroup, skippedOptions } from './skippedOptions.ts';
import { buildSources, kpSources, type SourceRow } from './sources.ts';
import { type StorageGroup, storageGroups } from './storageFacts.ts';
import { chamberSummary, type SummaryRow } from './summary.ts';
import { asSold, contextOfPart, doorsToBuy, panelsToBuy, servedRooms } from './supply.ts';
import { tempDiffCard } from './tempDiff.ts';
import { unitsCard } from './unitPlaces.ts';

export interface KpModel {
  chambers: readonly WorkingChamber[];
  /** Rooms that stand already and that the price does not name. */
  existing: readonly WorkingChamber[];
  /** Rooms that are built, and the cooled ones among them. */
  rooms: readonly KpChamber[];
  cold: readonly KpColdChamber[];
  /** The cooled ones that get their refrigeration from us. */
  served: readonly KpColdChamber[];
  /** The first of those that need most cold. */
  top?: KpColdChamber;
  /** What the cooled rooms need in all. */
  totalKw: number;
  /** m³ of the cooled rooms, of all where none is cooled. */
  volume: number;

  cover: KpCover;
  object: ObjectParams;
  storage: readonly StorageGroup[];

  layouts: readonly ChamberPanels[];
  /** Panels to order. */
  spec: readonly PanelSpecRow[];
  /** Nothing where the customer has the panels himself. */
  cuts: readonly CuttingNotes[];
  constructions: readonly ConstructionRow[];
  scope: SoldScope;

  /** Cards on capacity and equipment, and on panels and doors. */
  decisions: readonly DecisionCard[];
  envelope: readonly DecisionCard[];
  /** The three decisions that matter most, in short. */
  key: readonly DecisionBrief[];

  /** Terms of reference. */
  inputs: readonly TzGroup[];
  /** `balanceTable`, `sens` and `driver` are there only with cooled rooms, and where there is something to say. */
  balanceTable?: BalanceTable;
  sens?: Sensitivity;
  driver?: string;

  summary: readonly SummaryRow[];
  checks: KpChecks;
  equipment: readonly EquipmentPassport[];
  skipped: readonly SkippedGroup[];
  onRequest: readonly OnRequestOption[];
  planFacts: readonly KpFact[];
  /** Cooled rooms whose refrigeration schemes, control panels and heat balances are alike. */
  schemes: readonly ChamberGroup<KpColdChamber>[];
  elec: readonly ChamberGroup<KpColdChamber>[];
  balance: readonly ChamberGroup<KpColdChamber>[];

  needs: readonly NeedItem[];
  limits: readonly string[];
  sources: readonly SourceRow[];
}

export interface KpModelOptions {
  build?: BuildSettings | undefined;
  /** Prices of the object, and what they are made of: without them the cards name no money. */
  view?: EstimateView | undefined;
  book?: PriceBook | undefined;
  sources?: EstimateSources | undefined;
  cost?: ProjectCost | undefined;
  scope: SoldScope;
  /** What the customer prepares. */
  duties: CustomerDuties;
}

/** Nodes of a system that make no other scheme: the separators of oil and of liquid. */
const NOT_IN_SCHEME_KEY = [2, 12];

export function buildKpModel(chambers: readonly WorkingChamber[], options: KpModelOptions): KpModel {
  const { build, view, duties } = options;
  const { namedRooms = [] } = options.scope;
  // What the engineer took out of the proposal is in no table, no text and no figure either.
  const taken = unsoldLines(view?.bom ?? [], options.cost?.kp.hidden);
  const rooms = kpChamberRecords(chambers).map((room) => asSold(room, taken));
  const existing = chambers.filter(({ id, input }) => input.existingRoom && !namedRooms.includes(id));
  const cold = rooms.filter((room) => room.cooled);
  const top = largestBy(cold, ({ r }) => r.q0);
  const layouts = warehousePanels(chambers, build);
  const spec = panelsToBuy(layouts, taken);
  const hasOwnPanels = spec.length === 0 && layouts.some(({ layout }) => layout.spec.length > 0);
  const served = servedRooms(cold, options.scope);
  const doors = doorsToBuy(chambers, taken);
  const flags = buildFlags(chambers, build);
  const city = cityOf(cold[0] ?? rooms[0]);
  const slabs = soldSlabs(chambers, build);
  const common = {
    chambers,
    existing,
    rooms,
    cold,
    served,
    totalKw: sumOf(cold.map(({ r }) => r.q0)),
    volume: sumOf((top ? cold : rooms).map(({ vol }) => vol)),
    cover: kpCover(rooms, cold, served, spec, soldFlags(flags, taken), doors, options.scope),
    object: objectParams(rooms, existing, { ...(city && { city }), canopy: flags.canopy }),
    storage: storageGroups(rooms),
    layouts,
    spec,
    cuts: hasOwnPanels ? [] : panelCuttingNotes(chambers, existing, layouts),
    constructions: constructionsTable({ chambers, existing, rooms, doors, slabs }),
    scope: options.scope,
  };
  if (!top) return { ...common, ...withoutCold(rooms, flags), needs: buildingNeeds(chambers, build) };

  const grossOf = estimateOfChanged(options);
  const topCity = cityOf(top);
  const context: KpContext = {
    chambers,
    existing,
    rooms,
    cold,
    doors,
    top,
    ...(topCity && { city: topCity }),
    slabs,
    floorHeating: floorHeatingPower(chambers, build),
    gross: view?.res.saleGross ?? 0,
    ...(grossOf && { grossOf }),
  };
  // What the customer has himself is not told of.
  const withCoolers = contextOfPart(context, NODE.cooler);
  const withUnits = contextOfPart(context, NODE.unit);
  const decisions = [
    ...powerCard(context),
    ...climateCard(context),
    ...withCoolers.flatMap(tempDiffCard),
    ...withCoolers.flatMap(coolersCard),
    ...withCoolers.flatMap(defrostCard),
    ...withUnits.flatMap(unitsCard),
    ...withUnits.flatMap(compressorCard),
    ...withUnits.flatMap(optionsCard),
    ...leakDetectorsCard(context, taken),
  ];
  const envelope = [
    ...(spec.length > 0 ? panelsCard(context) : []),
    ...(doors.length > 0 ? doorsCard(context) : []),
  ];
  const equipment = equipmentPassports(context);
  const sens = powerSensitivity(context);
  const driver = mainDriverText(context, sens);
  const isOneSystem = equipment.length === 1 && equipment[0]!.count === served.length;
  return {
    ...common,
    top,
    decisions,
    envelope,
    key: keyDecisions([...decisions, ...envelope]),
    inputs: tzInputRows(context),
    balanceTable: balanceTable(context),
    ...(sens && { sens }),
    ...(driver !== undefined && { driver }),
    summary: chamberSummary(context),
    checks: { ...kpChecks(context), ok: withCoolers.flatMap((part) => kpChecks(part).ok) },
    equipment,
    skipped: skippedOptions(context),
    onRequest: withUnits.flatMap(onRequestOptions),
    planFacts: planFacts(context),
    schemes: groupChambers(served, ({ eq }) => [
      eq.unit.count,
      eq.unit.control,
      eq.nodes.filter(({ n }) => !NOT_IN_SCHEME_KEY.includes(n)).map(({ n, title }) => [n, title]),
    ]),
    elec: groupChambers(served, ({ el }) => schemeKey(el)),
    balance: groupChambers(cold, balanceKey),
    needs: [...buildingNeeds(chambers, build), ...customerNeeds(context, duties, options.scope, isOneSystem)],
    limits: accuracyLimits(context, flags),
    sources: kpSources(context, flags),
  };
}

/** What remains of an object where nothing is cooled. */
function withoutCold(rooms: readonly KpChamber[], flags: KpBuildFlags) {
  const heat = { name: 'СП 50.13330.2012', what: 'сопротивление теплопередаче ограждений' };
  return {
    decisions: [],
    envelope: [],
    key: [],
    inputs: [],
    summary: [],
    checks: { ok: [], bad: [] },
    equipment: [],
    skipped: [],
    onRequest: [],
    planFacts: [],
    schemes: [],
    elec: [],
    balance: [],
    limits: buildLimits(flags),
    sources: [...buildSources(rooms, flags), heat],
  };
}

function cityOf(room: KpChamber | undefined): City | undefined {
  return findCity(room?.c.input.climate.region);
}

function buildFlags(chambers: readonly WorkingChamber[], build: BuildSettings | undefined): KpBuildFlags {
  const framed = build?.enabled ? frameChambers(chambers) : [];
  return {
    canopy: canopyEnabled(chambers, build),
    frame: framed.length > 0,
    wall: framed.some((room) => room.input.surfaces.some(({ id }) => isWall(id) && isBearingWall(room, id))),
  };
}

/** The flags of what the engineer has left in the price. */
function soldFlags(flags: KpBuildFlags, taken: ReadonlySet<string>): KpBuildFlags {
  const isSold = (...keys: string[]) => !keys.some((key) => taken.has(key));
  return {
    ...flags,
    canopy: flags.canopy && isSold('build|steel', 'build|roof'),
    frame: flags.frame && isSold('build|frame'),
  };
}

/** The subjects of the first sheet, the most telling first. */
const KEY_DECISIONS: readonly DecisionId[] = ['power', 'dt', 'units', 'coolers', 'compressor', 'panels'];
const KEY_COUNT = 3;

function keyDecisions(cards: readonly DecisionCard[]): DecisionBrief[] {
  return KEY_DECISIONS.flatMap((id) => cards.find((card) => card.id === id && card.brief)?.brief ?? []).slice(
    0,
    KEY_COUNT,
  );
}

/**
 * The price of changed rooms; only while every panel has its default price: one chosen by hand belongs to this
 * thickness alone.
 */
function estimateOfChanged({ build, view, book, sources, cost }: KpModelOptions): KpContext['grossOf'] {
  if (!view || !book || !sources) return undefined;
  const sold = new Map(view.res.lines.map((line) => [line.key, line]));
  const panels = view.bom.filter(({ group }) => group === 'panels');
  const follow = panels.every(({ key }) => sold.get(key)?.source === 'archive');
  return follow
    ? (changed) => warehouseEstimate(changed, cost, book, build, sources).res.saleGross
    : undefined;
}
