// The rooms of the object as the proposal tells of them: each with its heat balance, its refrigeration and its doors.
import type { CoolerDesign } from '../../coolers/design.ts';
import type { CalcResult } from '../../loads/calculate.ts';
import type { LoadItem } from '../../loads/items.ts';
import { projectLoads } from '../../loads/projectLoads.ts';
import { type RoomSystem, roomSystems } from '../../placement/roomSystems.ts';
import { planWarehouse, type UnitPlan } from '../../placement/units.ts';
import { doorsInWalls } from '../../plan/wallOwnership.ts';
import type { CompressorType, Door, LoadId, WorkingChamber } from '../../records.ts';
import type { ElectricalScheme } from '../../refrigeration/electrical/electrical.ts';
import type { Equipment } from '../../refrigeration/equipment.ts';
import type { SystemDesign } from '../../refrigeration/systemDesign.ts';
import { motorFit } from '../../refrigeration/unit/selection.ts';
import type { UnitConfig } from '../../refrigeration/unit/unitConfig.ts';
import { doorDesignT } from '../../room/doorSides.ts';
import { type DoorSpec, resolveDoor, withGasTightDefault } from '../../room/doorTypes.ts';
import { roomVolume } from '../../room/roof.ts';
import { sumAsWritten } from '../../text/numbers.ts';

/** A room that is built: existing ones are no part of the offer. */
export type KpChamber = KpWarmChamber | KpColdChamber;

export interface KpWarmChamber extends KpRoom {
  cooled: false;
}

export interface KpColdChamber extends KpRoom {
  cooled: true;
  /** The equipment record completed from the plan. */
  eqIn: Equipment;
  eq: SystemDesign;
  cd: CoolerDesign;
  plan: UnitPlan;
  /** The compressors; absent: no catalogue model, or one without data for this regime. */
  comp?: CompressorSummary;
  /** The control panel. */
  el: ElectricalScheme;
  /** Keys of the estimate's lines that the proposal leaves out. */
  taken?: ReadonlySet<string>;
}

interface KpRoom {
  c: WorkingChamber;
  r: CalcResult;
  /** The heat of the day's mean that counts, kW: with the credits, and without them. */
  sum: number;
  gross: number;
  /** m³ of air. */
  vol: number;
  /** The room's own doors; a warm room has none to explain. */
  doors: readonly KpDoor[];
}

/** A door as it is sold. */
export interface KpDoor {
  d: Door;
  res: DoorSpec;
}

/** The compressors of a unit. */
export interface CompressorSummary {
  brand: string;
  type: CompressorType;
  /** The digital model when it is the only compressor. */
  model: string;
  count: number;
  /** Capacity at the regime of the room, of one compressor and of all. */
  capKw: number;
  totalKw: number;
  /** Reserve over the duty; negative when they fall short. */
  reservePct: number;
  /** `capKw` is no figure of the maker's. */
  calculated: boolean;
  /** The whole row of the catalogue is worked out from others of the series. */
  estimated?: true;
  note?: string;
  analogOf?: string;
  source: string;
  /** What speaks against the motor at this evaporation. */
  motorWarn?: string;
}

/** The rooms that are built, in the order of the project. */
export function kpChamberRecords(chambers: readonly WorkingChamber[]): KpChamber[] {
  const systems = roomSystems(chambers);
  const plans = new Map(planWarehouse(chambers).plans.map((plan) => [plan.chamberId, plan]));
  const loads = projectLoads(chambers).rows;
  return chambers.flatMap((c, i): KpChamber[] => {
    const { id, input } = c;
    if (input.existingRoom) return [];
    const { result: r } = loads[i]!;
    const items = r.loads.filter(({ enabled }) => enabled);
    const room = {
      c,
      r,
      sum: kwOf(items),
      gross: kwOf(items.filter(({ credit }) => !credit)),
      vol: roomVolume(input),
    };
    const system = systems.get(id);
    const plan = plans.get(id);
    if (!system || !plan) return [{ ...room, cooled: false, doors: [] }];
    return [{ ...room, cooled: true, plan, ...coolingOf(system), doors: doorsToTell(chambers, c) }];
  });
}

/** The item of the balance when it counts. */
export function enabledLoad({ r }: { r: Pick<CalcResult, 'loads'> }, id: LoadId): LoadItem | undefined {
  return r.loads.find((item) => item.id === id && item.enabled);
}

export function compressorSummary(
  { model, digital, count, capEachW, calculated = false, capNote }: UnitConfig,
  qComp: number,
  t0: number,
): CompressorSummary | undefined {
  if (!model || capEachW === undefined) return undefined;
  const capKw = capEachW / 1000;
  const totalKw = capKw * count;
  const { warn } = motorFit(model, t0);
  return {
    brand: model.brand,
    type: model.type,
    model: digital && count === 1 ? digital.model : model.model,
    count,
    capKw,
    totalKw,
    reservePct: (totalKw / qComp - 1) * 100,
    calculated,
    ...(model.estimated && { estimated: true }),
    ...(capNote !== undefined && { note: capNote }),
    ...(model.analogOf !== undefined && { analogOf: model.analogOf }),
    source: model.source,
    ...(warn !== undefined && { motorWarn: warn }),
  };
}

/** The refrigeration under the names that the sheets know it by. */
function coolingOf({ equipment, design, coolers, panel }: RoomSystem) {
  const comp = compressorSummary(design.unit, design.qComp, design.t0);
  return { eqIn: equipment, eq: design, cd: coolers, ...(comp && { comp }), el: panel };
}

function doorsToTell(chambers: readonly WorkingChamber[], room: WorkingChamber): KpDoor[] {
  const { input } = room;
  return doorsInWalls(chambers, room).map((own) => {
    const d = withGasTightDefault(input, own);
    return { d, res: resolveDoor(d, doorDesignT(input, d)) };
  });
}

function kwOf(items: readonly LoadItem[]): number {
  const each = items.map(({ kw }) => kw);
  return sumAsWritten(each, 2);
}
