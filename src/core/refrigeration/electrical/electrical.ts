// The control panel of a room's refrigeration: every group with its breaker, contactor and cable, and the
// supply of the panel.
import type { CoolerFigures } from '../../coolers/designedCoolers.ts';
import type { ChamberInput } from '../../records.ts';
import { doorDesignT } from '../../room/doorSides.ts';
import { doorsOf, resolveDoor } from '../../room/doorTypes.ts';
import { floorM2 } from '../../room/roof.ts';
import { num, roundTo, TOLERANCE } from '../../text/numbers.ts';
import { equipmentOf, type PlannedEquipment } from '../equipment.ts';
import type { SystemDesign } from '../systemDesign.ts';
import { breakerText, contactorFor, type Device, deviceOf, instantTripA, supplyBreaker } from './breakers.ts';
import { type CableSection, cableSection, POWER_CABLE, SHIELDED_POWER_CABLE } from './cables.ts';
import { type ControlCable, controlCables } from './controlCables.ts';
import { loadCurrent } from './currents.ts';
import { type ConsumerGroup, compressorNotes, consumerGroups, type SchemeInput } from './panelGroups.ts';
import {
  balancePhases,
  hasElectricDefrost,
  type Mode,
  type Phase,
  type PhaseBalance,
  runsIn,
} from './phaseBalance.ts';

export interface SchemeCable extends CableSection {
  mark: string;
  cores: number;
  /** Length of one of `count` equal runs. */
  lengthM: number;
  count: number;
  outdoor: boolean;
}

/** One outgoing group of the panel. */
export interface Feeder
  extends Pick<
    ConsumerGroup,
    'kind' | 'title' | 'load' | 'phases' | 'kw' | 'cosPhi' | 'ib' | 'iMax' | 'drive' | 'note'
  > {
  /** Phase of a single-phase group. */
  phase?: Phase;
  tag: string;
  device: Device;
  contactor?: { tag: string; ac3: number; beyond?: true };
  cable: SchemeCable;
}

/** What a panel needs of the main switchboard of the building. */
export interface MainsSupply {
  /** Design current, A. */
  ib: number;
  breaker: number;
  /** "3P C25". */
  breakerText: string;
  /** No breaker of the table is large enough. */
  beyond?: true;
  cable: SchemeCable;
}

export interface PanelInput extends MainsSupply {
  /** Installed power while the room is cooled, and while the coolers defrost. */
  kwCool: number;
  kwDefrost: number;
  /** The larger of the two: so much the building has to have for the panel. */
  kwMax: number;
  /**
   * The mode with the higher current in one phase, which may be the one of less power; the currents are those of it.
   */
  mode: Mode;
  phaseA: Record<Phase, number>;
}

export interface ElectricalScheme {
  feeders: Feeder[];
  control: ControlCable[];
  input: PanelInput;
  notes: string[];
}

const DEFAULT_INPUT_M = 30;
/** Highest voltage drop to a consumer and to the panel, %. */
const DU_MAX = { feeder: 3, input: 2 };

export function schemeInput(
  input: ChamberInput,
  planned: PlannedEquipment | undefined,
  design: SystemDesign,
  coolers?: CoolerFigures,
): SchemeInput {
  const { pipeLength, unitPlace, condenserLineM } = equipmentOf(planned);
  const { length, width, height } = input.room;
  return {
    eq: design,
    ...(coolers && { cd: coolers }),
    doorHeatersW: doorsOf(input).map((door) => resolveDoor(door, doorDesignT(input, door)).heaters.totalW),
    room: { length, width, height },
    lightingW: lightingPowerW(input),
    routeM: pipeLength,
    ...(unitPlace === 'machineRoom' && condenserLineM !== undefined && { condenserLineM }),
    tOutside: input.climate.tOutside,
  };
}

export function lightingPowerW(input: Pick<ChamberInput, 'internal' | 'room' | 'inner'>): number {
  return input.internal.lightingWPerM2 * floorM2(input);
}

export function panelScheme(input: SchemeInput): ElectricalScheme {
  const groups = consumerGroups(input);
  const balance = balancePhases(groups);
  const feeders = feedersOf(groups, balance.phaseOf, input.tOutside);
  const supply = panelInput(groups, feeders, balance.currents, input.inputM ?? DEFAULT_INPUT_M);
  return {
    feeders,
    control: controlCables(input),
    input: supply,
    notes: [
      ...compressorNotes(input, groups),
      ...beyondTables(feeders, supply),
      ...supplyNotes(supply, hasElectricDefrost(groups)),
    ],
  };
}

// ---------------------------------------------------------------- groups

function feedersOf(
  groups: readonly ConsumerGroup[],
  phaseOf: PhaseBalance['phaseOf'],
  tOutside: number,
): Feeder[] {
  const bunched = groups.length === 1 ? 1 : groups.length === 2 ? 0.88 : 0.82;
  const hot = Math.sqrt(Math.max(0, 70 - Math.max(30, tOutside)) / 40);
  let contactors = 0;
  return groups.map((group, i) => {
    const { kind, title, load, phases, kw, cosPhi, ib, iMax, iLine, drive, note, cable } = group;
    const phase = phaseOf.get(group);
    const device = deviceOf(group);
    const section = cableSection({
      protect: device.type === 'mpcb' ? device.setting : device.rating,
      ib: iLine,
      lengthM: cable.lengthM,
      phases,
      cos: cosPhi,
      k: bunched * (cable.outdoor ? hot : 1),
      duMax: DU_MAX.feeder,
      tripA: instantTripA(device),
    });
    if (group.hasContactor) contactors += 1;
    const { rating: ac3, ...size } = contactorFor(iMax);
    return {
      kind,
      title,
      load,
      phases,
      kw: roundTo(kw, 0.01),
      cosPhi,
      ib: roundTo(ib, 0.1),
      iMax: roundTo(iMax, 0.1),
      ...(drive && { drive }),
      note,
      ...(phase && { phase }),
      tag: `QF${i + 2}`, // QF1 is the breaker of the panel's supply
      device,
      ...(group.hasContactor && { contactor: { tag: `KM${contactors}`, ac3, ...size } }),
      cable: {
        mark: cable.shielded ? SHIELDED_POWER_CABLE : POWER_CABLE,
        cores: phases + (phases === 1 || group.hasNeutral ? 2 : 1),
        ...section,
        lengthM: cable.lengthM,
        count: cable.count,
        outdoor: cable.outdoor,
      },
    };
  });
}

// ---------------------------------------------------------------- the supply of the panel

function panelInput(
  groups: readonly ConsumerGroup[],
  feeders: readonly Feeder[],
  currents: PhaseBalance['currents'],
  lengthM: number,
): PanelInput {
  const kwIn = (mode: Mode) =>
    roundTo(
      groups.reduce((sum, { kind, kw }) => (runsIn(mode, kind) ? sum + kw : sum), 0),
      0.01,
    );
  const kwCool = kwIn('cooling');
  const kwDefrost = hasElectricDefrost(groups) ? kwIn('defrost') : 0;
  const phasesIn = (mode: Mode) => ({
    L1: roundTo(currents[mode].L1, 0.1),
    L2: roundTo(currents[mode].L2, 0.1),
    L3: roundTo(currents[mode].L3, 0.1),
  });
  const highest = (mode: Mode) => Math.max(...Object.values(phasesIn(mode)));
  const mode = highest('defrost') > highest('cooling') ? 'defrost' : 'cooling';
  const devices = feeders.map(({ device }) => device);
  return {
    kwCool,
    kwDefrost,
    kwMax: Math.max(kwCool, kwDefrost),
    mode,
    phaseA: phasesIn(mode),
    ...supplyFor(highest(mode), devices, lengthM, 0.88),
  };
}

/** Supply of a panel that feeds these groups and this current in its most loaded phase. */
function supplyFor(ib: number, groups: readonly Device[], lengthM: number, cos: number): MainsSupply {
  const { rating: breaker, ...size } = supplyBreaker(ib, groups);
  const load = { protect: breaker, ib, lengthM, phases: 3, cos, k: 1 } as const;
  const section = cableSection({ ...load, duMax: DU_MAX.input, min: 2.5 });
  return {
    ib,
    breaker,
    breakerText: breakerText(3, 'C', breaker),
    ...size,
    cable: { mark: POWER_CABLE, cores: 5, ...section, lengthM, count: 1, outdoor: false },
  };
}

/** Supply of a panel that shares out nothing but heaters among its phases. */
export function heaterPanelSupply(kw: number): MainsSupply {
  return supplyFor(roundTo(loadCurrent(kw, 3, 1), 0.1), [], DEFAULT_INPUT_M, 1);
}

function supplyNotes(supply: PanelInput, defrosts: boolean): string[] {
  const { ib, phaseA, kwCool, kwDefrost, mode, cable } = supply;
  const imbalance = ib > 0 ? (ib - Math.min(...Object.values(phaseA))) / ib : 0;
  const chosenBy = mode === 'defrost' ? 'оттайке' : 'охлаждению';
  return [
    ...(imbalance > 0.3 + TOLERANCE && ib > 10
      ? [
          `Перекос фаз на вводе ${num(imbalance * 100)} %: однофазные группы стоит перераспределить при сборке щита.`,
        ]
      : []),
    ...(defrosts
      ? [
          `Оттайка и охлаждение не совпадают по времени (на оттайку контроллер останавливает компрессор и вентиляторы): охлаждение ${num(kwCool, 1)} кВт, оттайка ${num(kwDefrost, 1)} кВт. Ввод выбран по ${chosenBy} — в нём больше ток самой нагруженной фазы (${num(ib, 1)} А).`,
        ]
      : []),
    'Аварийная кнопка «Человек в камере» с сиреной у двери изнутри (ГОСТ 34891.3-2022), питание от цепей управления.',
    `Кабель ввода ${cable.cores}×${num(cable.mm2, 1)} мм² — при длине от ВРУ до ${num(cable.lengthM, 1)} м; точная длина, сечение и проверка отключения КЗ (ПУЭ 1.7.79) — по проекту электроснабжения здания.`,
  ];
}

/** Devices and cables that would have to be larger than the tables go. */
function beyondTables(feeders: readonly Feeder[], supply: PanelInput): string[] {
  const rows = [
    ...feeders.map(({ title, tag, device, contactor, cable }) => ({
      title,
      parts: [
        device.beyond && `аппарат защиты ${tag}`,
        contactor?.beyond && `контактор ${contactor.tag}`,
        cable.beyond && 'кабель',
      ],
    })),
    { title: 'Ввод щита', parts: [supply.beyond && 'автомат QF1', supply.cable.beyond && 'кабель'] },
  ];
  return rows
    .map(({ title, parts }) => ({ title, missing: parts.filter((part) => part).join(', ') }))
    .filter(({ missing }) => missing !== '')
    .map(({ title, missing }) => `${title}: ${missing} — нет в таблице: подобрать отдельно.`);
}

// ---------------------------------------------------------------- what others read off a scheme

/** Metres to buy, a line for each group and control cable. */
export function cableList(
  scheme: ElectricalScheme,
): (Pick<SchemeCable, 'mark' | 'cores' | 'mm2'> & { m: number })[] {
  const cables = [...scheme.feeders.map(({ cable }) => cable), ...scheme.control];
  return cables.map(({ mark, cores, mm2, lengthM, count }) => ({ mark, cores, mm2, m: lengthM * count }));
}

/** A key that is equal for schemes that are drawn alike. */
export function schemeKey({ feeders }: ElectricalScheme): string {
  return JSON.stringify(
    feeders.map(({ kind, title, load, phases, device, contactor, drive }) => [
      kind,
      title,
      load,
      phases,
      device.type,
      contactor !== undefined,
      drive?.short ?? null,
    ]),
  );
}
