// The refrigeration system of one room, from its heat load: temperatures, compressors, condenser, options,
// the numbered specification, charge and leak check.
import { capacityW, findModel } from '../coolers/coolerCatalog.ts';
import type { CalcResult } from '../loads/calculate.ts';
import type { ChamberInput, SystemOptionId } from '../records.ts';
import { roomVolume } from '../room/roof.ts';
import { roundTo, TOLERANCE } from '../text/numbers.ts';
import { type ChargeEstimate, coolerTubeL, estimateCharge } from './charge.ts';
import { type CondenserBasis, condenserDuty } from './condenserDuty.ts';
import { autoCoolerCount } from './coolerLayouts.ts';
import { type CycleState, cachedCycle, cycleParams } from './cycle.ts';
import {
  condenserMargin,
  DEFAULT_CONDENSER_LINE_M,
  type Equipment,
  equipmentOf,
  type PlannedEquipment,
} from './equipment.ts';
import { type LeakCheck, leakCheck } from './leakDetection.ts';
import { orderedTubes, type PipeLine, pipeLengths, sizePipes } from './pipeSizing.ts';
import type { PropertyFunction } from './properties.ts';
import { checkSystem } from './systemChecks.ts';
import type { ExactCycle, RouteTubes, SystemFacts } from './systemFacts.ts';
import { type SystemNode, systemNodes } from './systemNodes.ts';
import { type SystemOption, systemOptions } from './systemOptions.ts';
import { type SystemRegime, systemRegime } from './unit/regime.ts';
import { modulationOf } from './unit/unitChoice.ts';
import { resolveUnit, type UnitConfig } from './unit/unitConfig.ts';

/** The suction gas warms up on its way: the compressor has to give more than the room takes. */
export const COMPRESSOR_SHARE = 1.03;
/** Share of the ideal cycle's efficiency that a real one reaches. */
const CARNOT_SHARE = { low: 0.45, medium: 0.52 };
/** A peak above the day's mean by this factor is a variable load. */
const PEAK_FACTOR = 1.2;
/** Floor of a cooled room that one leak detector watches, m². */
const DETECTOR_M2 = 100;

export type SystemLoad = Pick<CalcResult, 'q0' | 'q0Daily' | 'peak'>;

export interface SystemDesign {
  /** Evaporation and condensation, °C. */
  t0: number;
  tk: number;
  /** Difference between room air and evaporation, K. */
  dtEvap: number;
  /** Powers are in kW. */
  q0: number;
  qComp: number;
  cop: number;
  power: number;
  /** Heat to reject at the condenser, and what it would be for the required duty. */
  qk: number;
  qkBasis: CondenserBasis;
  qkNeed: number;
  condMarginPct: number;
  /** What the condenser is chosen by. */
  qkSel: number;
  lowTemp: boolean;
  options: SystemOption[];
  nodes: SystemNode[];
  notes: string[];
  unit: UnitConfig;
  /** Computed from the properties of the refrigerant. */
  exact?: true;
  /** Lines sized by the cycle; absent without it. */
  pipes?: PipeLine[];
  charge: ChargeEstimate;
  leak: LeakCheck;
}

/** The refrigeration of a room. `planned` is the room's record, completed by the plan where there is one. */
export function designSystem(
  input: ChamberInput,
  load: SystemLoad,
  planned?: PlannedEquipment,
  exact?: ExactCycle,
): SystemDesign {
  const equipment = equipmentOf(planned);
  const regime = systemRegime(input, equipment);
  const { t0, tk, lowTemp } = regime;
  const { q0 } = load;
  const qComp = q0 * COMPRESSOR_SHARE;
  const { cop, power, qkNeed } = exact ? cycleFigures(exact.cycle) : estimatedFigures(regime, qComp);

  const { facts, charge } = factsOf(input, load, { equipment, regime, qComp, power }, exact);

  const options = systemOptions(facts);
  const isOn = (id: SystemOptionId) => options.some((option) => option.id === id && option.on);
  const unit = resolveUnit({
    compressor: equipment.compressor,
    refrigerant: equipment.refrigerant,
    t0,
    tk,
    qCompKw: qComp,
    cop,
    modulation: isOn('inverter'),
    modulationByUser: equipment.options.inverter === true,
    ...(exact && { t2: exact.cycle.t2 }),
  });
  unit.remarks.push(...checkSystem(facts, unit, isOn));
  const condenser = condenserDuty(unit, { qComp, power, qkNeed }, condenserMargin(equipment));
  return {
    t0,
    tk,
    dtEvap: regime.cooler.dt,
    q0,
    qComp,
    cop,
    power,
    qk: condenser.qk,
    qkBasis: condenser.basis,
    qkNeed,
    condMarginPct: condenser.marginPct,
    qkSel: condenser.qkSel,
    lowTemp,
    options,
    nodes: systemNodes(facts, isOn, unit, condenser),
    notes: systemNotes(facts),
    unit,
    ...(exact && { exact: true, pipes: exact.pipes }),
    charge,
    leak: facts.leak,
  };
}

/**
 * The system by the properties of its refrigerant. Without them, or where they give no cycle, the plain
 * design.
 */
export function designWithCycle(
  input: ChamberInput,
  load: SystemLoad,
  planned?: PlannedEquipment,
  props?: PropertyFunction,
): SystemDesign {
  return designSystem(input, load, planned, props && exactCycle(input, load, planned, props));
}

/** The cycle by the properties of the refrigerant; nothing where they give none that could run. */
export function exactCycle(
  input: ChamberInput,
  { q0 }: Pick<SystemLoad, 'q0'>,
  planned: PlannedEquipment | undefined,
  props: PropertyFunction,
): ExactCycle | undefined {
  const equipment = equipmentOf(planned);
  const system = { ...systemRegime(input, equipment), qComp: q0 * COMPRESSOR_SHARE };
  try {
    const cycle = cachedCycle(props, cycleParams(system, equipment.refrigerant));
    const isPhysical = [cycle.powerKw, cycle.cop, cycle.qkKw].every((value) => value > 0 && value < Infinity);
    return isPhysical ? { cycle, pipes: sizePipes(cycle, pipeLengths(equipment)) } : undefined;
  } catch {
    return undefined; // a state outside the properties: the estimate stands
  }
}

/** What the parts of the system are chosen by, and the charge that its pipes and coolers hold. */
function factsOf(
  input: ChamberInput,
  load: SystemLoad,
  system: Pick<SystemFacts, 'equipment' | 'regime' | 'qComp' | 'power'>,
  exact: ExactCycle | undefined,
): { facts: SystemFacts; charge: ChargeEstimate } {
  const { equipment, regime } = system;
  const { refrigerant, cooler, compressor, pipeLength, pipeTotalM, pipeBranchM, unitPlace } = equipment;
  const { q0 } = load;
  const placed = equipment.coolers?.length || equipment.evaporators;
  const coolerCount = Math.max(1, roundTo(placed ?? autoCoolerCount(input.room, equipment), 1));
  const coolerModel =
    findModel(cooler?.catalogModel, cooler?.catalogBrand) ?? findModel(cooler?.catalogModel);
  const inMachineRoom = unitPlace === 'machineRoom';
  const condenserLineM = equipment.condenserLineM ?? DEFAULT_CONDENSER_LINE_M;
  const tubeL = coolerTubeL(coolerModel);
  const tubes = exact && routeTubes(exact, equipment, coolerCount);
  const charge = estimateCharge({
    refrigerant,
    q0Kw: q0,
    pipeM: pipeTotalM ?? pipeLength,
    ...(pipeBranchM !== undefined && { branchM: pipeBranchM }),
    coolers: coolerCount,
    ...(inMachineRoom && { condenserLineM }),
    ...(tubeL !== undefined && { coolerL: tubeL * coolerCount }),
    ...(tubes && { liquidTubes: { main: tubes.main.liquid, branch: tubes.branch.liquid } }),
  });
  const facts: SystemFacts = {
    ...system,
    input,
    q0,
    coolerCount,
    qEvap: q0 / coolerCount,
    ...(coolerModel && {
      chosenCooler: {
        brand: coolerModel.brand,
        model: coolerModel.model,
        capW: capacityW(coolerModel, input.room.tRoom, regime.cooler.dt, refrigerant),
      },
    }),
    routeM: Math.max(pipeLength, pipeTotalM ?? 0),
    inMachineRoom,
    condenserLineM,
    leak: roomLeak(input, equipment, charge, coolerCount),
    modulation: modulationOf(compressor),
    hasVariableLoad: input.mode !== 'storage' || (load.peak ?? 0) > PEAK_FACTOR * load.q0Daily + TOLERANCE,
    ...(exact && { exact }),
    ...(tubes && { tubes }),
  };
  return { facts, charge };
}

/** The main line, and the branch to one cooler by the same rules. */
function routeTubes({ cycle, pipes }: ExactCycle, equipment: Equipment, coolers: number): RouteTubes {
  const toOne = { ...cycle, massFlowKgS: cycle.massFlowKgS / coolers };
  const branch = coolers > 1 ? sizePipes(toOne, pipeLengths(equipment)) : pipes;
  return { main: orderedTubes(pipes), branch: orderedTubes(branch) };
}

interface CycleFigures {
  cop: number;
  power: number;
  qkNeed: number;
}

function cycleFigures({ cop, powerKw, qkKw }: CycleState): CycleFigures {
  return { cop, power: powerKw, qkNeed: qkKw };
}

function estimatedFigures({ t0, tk, lowTemp }: SystemRegime, qComp: number): CycleFigures {
  const share = lowTemp ? CARNOT_SHARE.low : CARNOT_SHARE.medium;
  const cop = (share * (t0 + 273.15)) / (tk - t0);
  const power = qComp / cop;
  return { cop, power, qkNeed: qComp + power };
}

function roomLeak(
  input: ChamberInput,
  { refrigerant, chargeKg = 0 }: Equipment,
  estimate: ChargeEstimate,
  coolerCount: number,
): LeakCheck {
  const byPassport = chargeKg > 0 && Number.isFinite(chargeKg);
  return leakCheck({
    refrigerant,
    chargeKg: byPassport ? chargeKg : estimate.kg,
    byPassport,
    volumeM3: roomVolume(input),
    floorM2: input.room.length * input.room.width,
    perM2: DETECTOR_M2,
    maxCount: coolerCount,
  });
}

function systemNotes({ equipment: { refrigerant }, regime, q0, inMachineRoom }: SystemFacts): string[] {
  return [
    inMachineRoom &&
      'Агрегат в агрегатной: нужна вентиляция агрегатной (тепло компрессоров), конденсатор — снаружи, трасса нагнетания и жидкости до него.',
    refrigerant === 'R290' &&
      q0 > 10 + TOLERANCE &&
      'R290 — горючий (A3): для такой мощности заправка, вероятно, превысит допустимую в помещении камеры; рассмотрите R448A/R449A или схему с промежуточным хладоносителем.',
    refrigerant === 'R134a' &&
      regime.t0 < -15 - TOLERANCE &&
      'R134a неэффективен при кипении ниже −15 °C — для этой камеры лучше R448A/R449A.',
    refrigerant === 'R404A' &&
      'R404A выводится из оборота (высокий GWP); для новых систем — R507A или R448A/R449A.',
  ].filter((note) => note !== false);
}
