// What the control panel of a room feeds: compressors, fans, heaters, lighting and its own circuits, split
// into groups that one protective device can guard.
import type { CoolerFigures } from '../../coolers/designedCoolers.ts';
import { fanMotor } from '../../coolers/designedCoolers.ts';
import type { RoomInput, SystemOptionId } from '../../records.ts';
import { num, roundTo, roundUp, sumOf, TOLERANCE } from '../../text/numbers.ts';
import { NODE } from '../nodeNumbers.ts';
import type { SystemDesign } from '../systemDesign.ts';
import { familyOf } from '../unit/compressors.ts';
import { COMPRESSOR_COS, compressorMaxA, KW_PER_HP, loadCurrent, type Phases } from './currents.ts';

/** What the panel has to feed. */
export interface SchemeInput {
  eq: SystemDesign;
  /** The designed coolers; absent: the panel feeds none. */
  cd?: CoolerFigures;
  /** Heaters of each own door. */
  doorHeatersW: number[];
  room: Pick<RoomInput, 'length' | 'width' | 'height'>;
  lightingW: number;
  /** Length of the route to the farthest cooler. */
  routeM: number;
  /** Length of the line to the remote condenser of a unit in the machine room. */
  condenserLineM?: number;
  tOutside: number;
  /** Distance from the main switchboard of the building; absent: 30. */
  inputM?: number;
}

export type GroupKind =
  'compressor' | 'condFans' | 'coolerFans' | 'defrost' | 'doorHeat' | 'lighting' | 'control';

/** A device ahead of a motor. */
export interface Drive {
  tag: string;
  text: string;
  /** Short text for the drawing. */
  short: string;
}

export interface ConsumerGroup {
  kind: GroupKind;
  title: string;
  /** Designations: "M1", "EK2…EK4". */
  load: string;
  phases: Phases;
  kw: number;
  cosPhi: number;
  /** Design current and highest operating current, A. */
  ib: number;
  iMax: number;
  /** Current in one of its cables. */
  iLine: number;
  /** A motor-protection breaker, or a circuit breaker with this curve. */
  guard: 'motor' | 'B' | 'C';
  hasContactor: boolean;
  /** Three phases whose consumers each stand between one of them and the neutral. */
  hasNeutral?: true;
  drive?: Drive;
  cable: { lengthM: number; count: number; outdoor: boolean; shielded?: true };
  note: string;
}

/** From this power on a direct start troubles the mains, kW. */
const SOFT_START_KW = 7.5;
/** Most current of one group, A. */
const FAN_GROUP_A = 16;
const HEATER_GROUP_A = 25;
/** More light than this is shared out among the three phases, kW. */
const LIGHT_PHASE_KW = 5;
/** Heaters of one phase are spread over the three. */
const LEAST_HEATER_GROUPS = 3;

/** The groups of consumers in the order of the panel. */
export function consumerGroups(input: SchemeInput): ConsumerGroup[] {
  const motors = counter('M');
  const heaters = counter('EK');
  return [
    ...compressorGroups(input, motors),
    condenserFanGroup(input, motors),
    ...coolerFanGroups(input, motors),
    ...defrostGroups(input, heaters),
    ...doorHeatGroups(input, heaters),
    ...lightingGroups(input),
    controlGroup(input),
  ];
}

/** Hands out designations: the next one, or a run of the next ones. */
function counter(letter: string): (count?: number) => string {
  let last = 0;
  return (count = 1) => {
    const first = last + 1;
    last += count;
    return count > 1 ? `${letter}${first}…${letter}${last}` : `${letter}${first}`;
  };
}

type Counter = ReturnType<typeof counter>;

export function isOptionOn({ eq }: Pick<SchemeInput, 'eq'>, id: SystemOptionId): boolean {
  return eq.options.some((option) => option.id === id && option.on);
}

export function leakDetectors(input: Pick<SchemeInput, 'eq'>): number {
  if (!isOptionOn(input, 'leakDetector')) return 0;
  return input.eq.nodes.find(({ n }) => n === NODE.leakDetector)?.qty ?? 1;
}

/** A cable to the unit runs outdoors, unless the unit stands in the machine room. */
function toUnit(input: SchemeInput): { lengthM: number; count: number; outdoor: boolean } {
  return { lengthM: toUnitM(input), count: 1, outdoor: input.condenserLineM === undefined };
}

/** Length from the panel to the unit, and into the room to the coolers, m. */
export function toUnitM({ routeM }: SchemeInput): number {
  return Math.max(5, roundTo(routeM + 5, 1));
}

export function toCoolersM({ room }: SchemeInput): number {
  return Math.max(5, roundTo(Math.max(room.length, room.width) + room.height + 3, 1));
}

function compressorGroups(input: SchemeInput, motors: Counter): ConsumerGroup[] {
  const { count, control, model, kwEach: kw } = input.eq.unit;
  const ib = loadCurrent(kw, 3, COMPRESSOR_COS);
  const iMax = compressorMaxA(kw, model?.hp);
  const basis = model?.hp
    ? `по номиналу ${num(model.hp, 1)} л. с.; уточнить по паспорту компрессора`
    : 'оценка по расчётной мощности; уточнить по паспорту компрессора';
  const needsSoftStart = largestKw(input.eq.unit) >= SOFT_START_KW - TOLERANCE;
  const hasLead = control === 'vfd' || control === 'digital';
  return Array.from({ length: count }, (_, i): ConsumerGroup => {
    const number = i + 1;
    const onConverter = control === 'vfd' && i === 0;
    const drive = onConverter
      ? { text: `частотный преобразователь не меньше ${roundUp(iMax, 1)} А`, short: 'ПЧ' }
      : needsSoftStart
        ? { text: 'плавный пуск или пуск с частичной обмоткой (PW)', short: 'УПП' }
        : undefined;
    return {
      kind: 'compressor',
      title: count > 1 ? `Компрессор ${number}${hasLead && i === 0 ? ' (ведущий)' : ''}` : 'Компрессор',
      load: motors(),
      phases: 3,
      kw,
      cosPhi: COMPRESSOR_COS,
      ib,
      iMax,
      iLine: ib,
      guard: onConverter ? 'C' : 'motor',
      hasContactor: !onConverter,
      ...(drive && { drive: { tag: `UZ${number}`, ...drive } }),
      cable: { ...toUnit(input), ...(onConverter && { shielded: true }) },
      note: `MOC ${num(iMax, 1)} А — ${basis}`,
    };
  });
}

/** Power of one compressor at the design regime, or the nominal one of its motor. */
function largestKw({ kwEach, model }: SystemDesign['unit']): number {
  return Math.max(kwEach, (model?.hp ?? 0) * KW_PER_HP);
}

/** What the engineer has to know about the start and the control of the compressors. */
export function compressorNotes(input: SchemeInput, groups: readonly ConsumerGroup[]): string[] {
  const { unit } = input.eq;
  const starts = unit.model && familyOf(unit.model).maxStartsPerHour;
  const digital = unit.digital ? ` ${unit.digital.model}` : '';
  const others =
    unit.count > 1 ? ' — один, на ведущем компрессоре; остальные включаются контакторами по ступеням' : '';
  return [
    groups.some(({ drive }) => drive?.short === 'УПП') &&
      'Компрессор от 7,5 кВт: прямой пуск даёт бросок тока 5–7 Iном; заложен плавный пуск или пуск с частичной обмоткой (PW) — согласовать с сетевой организацией.',
    unit.control === 'vfd' &&
      `Частотный преобразователь${others}: кабель ПЧ — компрессор экранированный, экран с двух сторон на PE; при дифференциальной защите на вводе — УЗО типа B.`,
    unit.control === 'digital' &&
      `Цифровой спиральный${digital}: компрессор включается контактором и работает на полной скорости, производительность меняет ШИМ-клапан разгрузки по сигналу контроллера (драйвер Copeland XEV02D или контроллер с выходом на цифровой компрессор).`,
    starts &&
      `${familyOf(unit.model!).name}: не больше ${starts} пусков в час (с плавным пуском — ${num(starts / 2, 1)}) — задержка повторного пуска в контроллере.`,
  ].filter((note) => typeof note === 'string');
}

function condenserFanGroup(input: SchemeInput, motors: Counter): ConsumerGroup {
  const { eq, condenserLineM } = input;
  // About 25 W for each kW of heat to reject.
  const kw = roundTo(Math.max(0.15, 0.025 * eq.qkSel), 0.01);
  const phases = kw > 0.8 + TOLERANCE ? 3 : 1;
  const lengthM = condenserLineM === undefined ? toUnitM(input) : Math.max(5, roundTo(condenserLineM + 5, 1));
  return {
    kind: 'condFans',
    title: 'Вентиляторы конденсатора',
    load: motors(),
    phases,
    kw,
    cosPhi: 0.8,
    ...steadyCurrents(loadCurrent(kw, phases, 0.8)),
    guard: phases === 3 ? 'motor' : 'C',
    hasContactor: true,
    ...(isOptionOn(input, 'lowAmbient') && {
      drive: {
        tag: 'A2',
        text: 'регулятор скорости вентиляторов по давлению конденсации',
        short: 'РС',
      },
    }),
    cable: { lengthM, count: 1, outdoor: true },
    note: `мощность — оценка ≈ 25 Вт на кВт теплоотвода (${num(eq.qkSel, 1)} кВт)`,
  };
}

function coolerFanGroups(input: SchemeInput, motors: Counter): ConsumerGroup[] {
  const { cd } = input;
  if (!cd || !(cd.fanKwEach > 0)) return [];
  const { fanKwEach, count } = cd;
  const isEc = fanMotor(cd) === 'EC';
  const isLarge = (cd.model?.m.fanDiaMm ?? 0) >= 630 || fanKwEach > 1.1 + TOLERANCE;
  const phases = !isEc && isLarge ? 3 : 1;
  const cosPhi = isEc ? 0.95 : 0.8;
  const iLine = loadCurrent(fanKwEach, phases, cosPhi);
  return coolerRuns(count, iLine, FAN_GROUP_A).map(
    ({ size, numbers }): ConsumerGroup => ({
      kind: 'coolerFans',
      title: `Вентиляторы ВО${numbers}`,
      load: motors(size),
      phases,
      kw: fanKwEach * size,
      cosPhi,
      ...steadyCurrents(iLine, size),
      guard: phases === 3 ? 'motor' : 'C',
      hasContactor: true,
      cable: { lengthM: toCoolersM(input), count: size, outdoor: false },
      note: `${isEc ? 'EC' : 'AC'}-вентиляторы ${num(fanKwEach, 2)} кВт на аппарат`,
    }),
  );
}

function defrostGroups(input: SchemeInput, heaters: Counter): ConsumerGroup[] {
  const { cd } = input;
  if (cd?.r.defrost.id !== 'electric' || !(cd.defrostKwEach > 0)) return [];
  const { defrostKwEach, count } = cd;
  const phases = defrostKwEach > 2 + TOLERANCE ? 3 : 1;
  const iLine = loadCurrent(defrostKwEach, phases, 1);
  const least = phases === 1 ? LEAST_HEATER_GROUPS : 1;
  const star = phases === 3 ? ', ТЭНы звездой на 400 В' : '';
  return coolerRuns(count, iLine, HEATER_GROUP_A, least).map(
    ({ size, numbers }): ConsumerGroup => ({
      kind: 'defrost',
      title: `ТЭНы оттайки ВО${numbers}`,
      load: heaters(size),
      phases,
      kw: defrostKwEach * size,
      cosPhi: 1,
      ...steadyCurrents(iLine, size),
      guard: 'C',
      hasContactor: true,
      cable: { lengthM: toCoolersM(input), count: size, outdoor: false },
      note: `${num(defrostKwEach, 1)} кВт на аппарат${star}, с подогревом поддона и дренажа`,
    }),
  );
}

/** Currents of `count` consumers that start without a peak, each with a cable of its own. */
function steadyCurrents(each: number, count = 1): Pick<ConsumerGroup, 'ib' | 'iMax' | 'iLine'> {
  return { ib: each * count, iMax: each * count, iLine: each };
}

/** Coolers split into even groups within a current, with the numbers that a title names: " 1–4". */
function coolerRuns(
  count: number,
  each: number,
  maxA: number,
  least = 1,
): { size: number; numbers: string }[] {
  const perGroup = Math.max(1, Math.floor(maxA / Math.max(each, 1e-6) + TOLERANCE));
  const groups = Math.max(Math.ceil(count / perGroup), Math.min(count, least));
  let last = 0;
  return Array.from({ length: groups }, (_, i) => {
    const size = Math.floor(count / groups) + (i < count % groups ? 1 : 0);
    const first = last + 1;
    last += size;
    const numbers = size > 1 ? ` ${first}–${last}` : ` ${first}`;
    return { size, numbers: count > 1 ? numbers : '' };
  });
}

function doorHeatGroups({ doorHeatersW }: SchemeInput, heaters: Counter): ConsumerGroup[] {
  const heated = doorHeatersW.filter((watts) => watts > 0);
  const doors = heated.length;
  if (doors === 0) return [];
  const kw = sumOf(heated) / 1000;
  const ib = loadCurrent(kw, 1, 1);
  return [
    {
      kind: 'doorHeat',
      title: doors > 1 ? `Обогрев дверей (${doors})` : 'Обогрев двери',
      load: heaters(doors),
      phases: 1,
      kw,
      cosPhi: 1,
      ib,
      iMax: ib,
      iLine: loadCurrent(Math.max(...heated) / 1000, 1, 1),
      guard: 'B',
      hasContactor: false,
      cable: { lengthM: 8, count: doors, outdoor: false },
      note: 'ПЭН рамы, порога и уплотнителя; включены постоянно',
    },
  ];
}

function lightingGroups({ lightingW, room }: SchemeInput): ConsumerGroup[] {
  if (!(lightingW > 0)) return [];
  const kw = lightingW / 1000;
  const phases = kw > LIGHT_PHASE_KW + TOLERANCE ? 3 : 1;
  return [
    {
      kind: 'lighting',
      title: 'Освещение камеры',
      load: 'EL1',
      phases,
      kw,
      cosPhi: 0.95,
      ...steadyCurrents(loadCurrent(kw, phases, 0.95)),
      guard: 'B',
      hasContactor: false,
      ...(phases === 3 && { hasNeutral: true }),
      cable: { lengthM: roundTo(room.length + room.width + 5, 1), count: 1, outdoor: false },
      note: `светодиодные светильники IP65${phases === 3 ? ', поровну на три фазы' : ''}, для камер ниже 0 °C — с рабочей температурой до −40 °C`,
    },
  ];
}

/** The panel's own circuits. Their powers are estimates: 80 W for controller, relay and valve, the rest for each option. */
function controlGroup(input: SchemeInput): ConsumerGroup {
  const { unit } = input.eq;
  const motorKw = largestKw(unit);
  const heaterW = (motorKw <= 5 ? 70 : motorKw <= 15 ? 100 : 140) * unit.count;
  const kw =
    (80 +
      heaterW +
      (isOptionOn(input, 'eev') ? 15 : 0) +
      8 * leakDetectors(input) +
      (isOptionOn(input, 'remoteMonitoring') ? 10 : 0)) /
    1000;
  return {
    kind: 'control',
    title: 'Цепи управления',
    load: 'A1',
    phases: 1,
    kw,
    cosPhi: 0.9,
    ...steadyCurrents(loadCurrent(kw, 1, 0.9)),
    guard: 'C',
    hasContactor: false,
    cable: toUnit(input),
    note: `контроллер, соленоид YA1, реле контроля фаз KV1, подогрев картера ${num(heaterW)} Вт`,
  };
}
