// The project as the assistant reads it: plain words and rounded numbers, members named in their units. Page and
// service make it of the same rooms by the same functions, so that both say the same of one state.
import { purposeOf } from '../coolers/purposes.ts';
import type { EstimateView } from '../estimate/warehouseEstimate.ts';
import { wholeTotals } from '../estimate/wholeSums.ts';
import type { LoadItem } from '../loads/items.ts';
import { balanceRemarks, projectLoads } from '../loads/projectLoads.ts';
import { type RoomSystem, roomSystems } from '../placement/roomSystems.ts';
import type { EditState } from '../project/edits/editState.ts';
import { specificationOf } from '../proposal/content/specification.ts';
import type { KpState, ProductMode, WorkingChamber } from '../records.ts';
import type { SystemDesign } from '../refrigeration/systemDesign.ts';
import { isCooled } from '../room/purpose.ts';
import { hasPanelRoof, roofGeom, roofText } from '../room/roof.ts';
import { decimalText, roundTo, sumOf } from '../text/numbers.ts';
import { inputsOf } from './inputsDigest.ts';

/** The project as it goes with every question, and as other programs read it. */
export interface AssistantProjectPayload extends ProjectSummary {
  /** Why `cost` is missing after edits. */
  cost_note?: string;
  /** What the proposal says, or that it could not be made. */
  kp?: object | null;
  raw: RawProject;
}

/** The part of the project that edits are made on. */
export interface RawProject extends EditState {
  kp: KpState;
}

export interface ProjectSummary {
  project: string;
  chambers: ChamberSummary[];
  cost: CostSummary | null;
  traces: LoadTraces;
}

export type ChamberSummary = ReturnType<typeof chamberSummary>;
export type CostSummary = ReturnType<typeof costOf>;
/** Steps of the heat loads by the name of the cooled room. */
export type LoadTraces = Record<string, LoadTrace[]>;
export type LoadTrace = ReturnType<typeof traceOf>;

const MODE: Readonly<Record<ProductMode, string>> = {
  storage: 'хранение',
  cooling: 'охлаждение продукта',
  freezing: 'заморозка',
};

export function projectSummary(
  name: string,
  chambers: readonly WorkingChamber[],
  cost: CostSummary | null = null,
): ProjectSummary {
  const systems = roomSystems(chambers);
  return {
    project: name,
    chambers: chambers.map((chamber) => chamberSummary(chamber, systems.get(chamber.id))),
    cost,
    traces: loadTraces(chambers),
  };
}

/** The price as the proposal asks it, to the same rouble. `vatFactor`: what its sums are multiplied with. */
export function costOf({ res }: Pick<EstimateView, 'res'>, vatFactor: number) {
  const { net, vat, gross } = wholeTotals(res);
  const sold = specificationOf(res, vatFactor).groups.filter(({ sum }) => sum !== 0);
  return {
    shown_with_vat: vatFactor !== 1,
    sale_by_section_rub: byText(sold, ({ title, sum }) => [title, sum]),
    // The engineer may have given two lines of his own the same title.
    works_rub: byText([...Map.groupBy(res.works, ({ title }) => title)], ([title, works]) => [
      title,
      sumOf(works.map(({ sale }) => whole(sale * vatFactor))),
    ]),
    total_without_vat_rub: net,
    vat_rub: vat,
    total_with_vat_rub: gross,
    internal: {
      note: 'суммы без НДС',
      purchase_rub: whole(res.costTotal),
      margin_rub: whole(res.margin),
      margin_pct: tenths(res.marginPct),
    },
    lines_without_price: res.missing.map(({ title }) => title),
  };
}

export function loadTraces(chambers: readonly WorkingChamber[]): LoadTraces {
  const { rows } = projectLoads(chambers);
  const cooled = rows.filter((_, i) => isCooled(chambers[i]!.input));
  return byText(cooled, ({ name, result }) => [name, result.loads.map(traceOf)]);
}

function traceOf({ id, title, kw, peakKw, enabled, steps, notes }: LoadItem) {
  return {
    id,
    title,
    kw: tenths(kw),
    ...(peakKw !== undefined && { peak_kw: tenths(peakKw) }),
    enabled,
    steps: steps.map(({ label, formula, value, unit }) =>
      [label, ...(formula ? [formula] : []), `${decimalText(roundTo(value, 0.001))} ${unit}`].join(' = '),
    ),
    ...(notes && { notes }),
  };
}

function chamberSummary({ name, input, at }: WorkingChamber, system: RoomSystem | undefined) {
  const { room, equipment } = input;
  return {
    name,
    length_m: room.length,
    width_m: room.width,
    height_m: room.height,
    roof: hasPanelRoof(input) ? roofSummary(input) : null,
    t_room_c: room.tRoom,
    rh_pct: room.rhRoom,
    purpose: purposeOf(equipment?.cooler?.purpose).title,
    existing_building: input.existingBuilding === true,
    plan: { x: tenths(at?.x ?? 0), y: tenths(at?.y ?? 0), length: room.length, width: room.width },
    ...(input.machineRoom && { machine_room: true }),
    ...(input.existingRoom && {
      existing_room: true,
      cooled: false,
      note: 'существующее помещение: не в поставке, смете и КП',
    }),
    ...(!input.existingRoom && !system && { cooled: false }),
    ...(system && coolingSummary(input, system)),
  };
}

function roofSummary(input: WorkingChamber['input']) {
  const { high, pct, volume } = roofGeom(input.room, input.roof);
  return {
    kind: input.roof!.kind,
    high_m: high,
    low_wall: input.roof!.lowWall,
    slope_pct: tenths(pct),
    text: roofText(input),
    volume_m3: tenths(volume),
  };
}

function coolingSummary(input: WorkingChamber['input'], { load, equipment, design }: RoomSystem) {
  const enabled = load.loads.filter((item) => item.enabled);
  return {
    cooled: true,
    mode: MODE[input.mode],
    inputs: inputsOf(input),
    product: input.products[0]?.name ?? null,
    q0_kw: tenths(load.q0),
    loads_kw: byText(enabled, ({ title, kw }) => [title, tenths(kw)]),
    refrigerant: equipment.refrigerant,
    t0_c: tenths(design.t0),
    tk_c: tenths(design.tk),
    compressor_q_kw: tenths(design.qComp),
    power_kw: tenths(design.power),
    condenser_heat_kw: tenths(design.qk),
    condenser_heat_basis: condenserBasis(design),
    condenser_heat_required_kw: tenths(design.qkNeed),
    condenser_selection_kw: tenths(design.qkSel),
    condenser_margin_pct: design.condMarginPct,
    coolers: equipment.evaporators,
    pipe_m: equipment.pipeLength,
    compressor_unit: unitSummary(design),
    spec: design.nodes.map(({ n, title, qty, spec }) => ({ n, title, qty, requirement: spec })),
    warnings: balanceRemarks(input).map(({ text }) => text),
  };
}

function condenserBasis({ qkBasis }: SystemDesign): string {
  return qkBasis.by === 'compressor'
    ? `по выбранному компрессору ${qkBasis.label}`
    : `по требуемой производительности (${qkBasis.why})`;
}

function unitSummary({ unit }: SystemDesign) {
  return {
    type: unit.typeText,
    brand: unit.brand,
    model: unit.model?.model ?? null,
    count: unit.count,
    control: unit.control,
    regulation: unit.controlText,
    min_capacity_pct: whole(unit.minPct),
    digital_lead: unit.digital?.model ?? null,
    issues: unit.remarks.map(({ level, text }) => `${level}: ${text}`),
  };
}

/** A record by texts of the project, whatever they say: "__proto__" is a name like any other. */
function byText<Item, Value>(
  items: readonly Item[],
  entryOf: (item: Item) => [string, Value],
): Record<string, Value> {
  return Object.fromEntries(items.map(entryOf));
}

function tenths(value: number): number {
  return roundTo(value, 0.1);
}

function whole(value: number): number {
  return roundTo(value, 1);
}
