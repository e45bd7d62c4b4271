// The condensing unit of a room: its compressors, how their capacity is controlled, and what is wrong with
// the choice.
import type { Compressor } from '../data/compressors/catalog.ts';
import type { ChamberInput, CompressorChoice, CompressorType, Refrigerant } from '../records.ts';
import { rounded, roundTo } from '../text/numbers.ts';
import { plural } from '../text/words.ts';
import { type CompressorCapacity, capacityAt } from './capacity.ts';
import {
  BRANDS,
  DEFAULT_BRAND,
  DIGITAL_SIZES,
  type DigitalTwin,
  digitalTwin,
  familyOf,
  findCompressor,
  isLowTemp,
  refrigerantAllowed,
  T_DISCHARGE_GENERIC,
  TYPE_TEXT,
} from './compressors.ts';
import { equipmentOf } from './equipment.ts';
import { systemRegime } from './regime.ts';
import { coversDuty, dutyFit, fallsShort, ratedCompressors, reservePct } from './selection.ts';
import { typeVfdRule, type VfdRule, vfdRule } from './speedRules.ts';

/** Mains frequency, to which the rated capacity belongs. */
const NET_HZ = 50;
/** Lowest frequency of a compressor whose maker names no range. */
const ASSUMED_MIN_HZ = 30;
/** Lowest capacity of a digital scroll compressor, %. */
const DIGITAL_MIN_PCT = 10;
/** Discharge temperature from which a compressor may need cooling, °C. */
const DISCHARGE_WARN_C = 120;
const GENERIC_DISCHARGE = { ...T_DISCHARGE_GENERIC, dischargeSource: 'типичный предел производителей' };
/** Copeland's scroll compressors without vapour injection, °C. */
const SCROLL_MIN_T0 = -25;
/** Most compressors that the count advice tries. */
const MAX_COMPRESSORS = 6;
const TOLERANCE = 1e-9;

/** The stored choice with everything that it leaves to the program. */
export interface ResolvedCompressor {
  type: CompressorType;
  brand: string;
  count: number;
  /** In the catalogue. */
  model?: Compressor;
}

export function choiceOf(stored: CompressorChoice = {}): ResolvedCompressor {
  const model = findCompressor(stored.brand, stored.model);
  const ownType = stored.type && Object.hasOwn(TYPE_TEXT, stored.type) ? stored.type : 'piston';
  const type = model?.type ?? ownType;
  return {
    type,
    brand: model?.brand ?? stored.brand ?? DEFAULT_BRAND[type],
    count: Math.max(1, roundTo(stored.count ?? 1, 1)),
    ...(model && { model }),
  };
}

/** What the chosen compressors of a room give at its design regime, W; nothing without a model or its data. */
export function unitCapacityW(
  input: Pick<ChamberInput, 'room' | 'climate' | 'equipment'>,
): number | undefined {
  const { model, count } = choiceOf(input.equipment?.compressor);
  if (!model) return undefined;
  const equipment = equipmentOf(input.equipment);
  const { t0, tk } = systemRegime(input, equipment);
  const capacity = capacityAt(model, t0, tk, equipment.refrigerant);
  return capacity && capacity.w * count;
}

/** How the capacity of the lead compressor can follow the load. */
export interface Modulation {
  /** Absent: it runs or stands. */
  method?: 'vfd' | 'digital';
  rule: VfdRule;
  /** The digital model of the same size. */
  twin?: DigitalTwin;
  /** Why this method, or why none. */
  why: string;
}

export function modulationOf(stored?: CompressorChoice): Modulation {
  const { type, brand, model } = choiceOf(stored);
  const rule = model ? vfdRule(model) : typeVfdRule(type, brand);
  const why = rule.text;
  if (rule.status === 'approved' || rule.status === 'request') return { method: 'vfd', rule, why };
  const twin = digitalTwin(model);
  if (twin) return { method: 'digital', rule, twin, why };
  if (!model && type === 'scroll' && brand === 'Copeland') return { method: 'digital', rule, why };
  if (model?.brand !== 'Copeland') return { rule, why };
  const sizes = DIGITAL_SIZES.map((size) => size.replace('KQE', '')).join(', ');
  return {
    rule,
    why: `${why}; у ${model.model} цифрового исполнения того же размера нет — ZBD выпускают под ${sizes}`,
  };
}

export interface UnitRequest {
  compressor?: CompressorChoice | undefined;
  refrigerant: Refrigerant;
  /** Evaporation and condensation, °C. */
  t0: number;
  tk: number;
  /** Of the whole unit at the design regime. */
  qCompKw: number;
  powerKw: number;
  /** The capacity is to follow the load. */
  modulation: boolean;
  /** The engineer asks for it, not the program. */
  modulationByUser: boolean;
  /** Discharge temperature of the cycle, when it was computed, °C. */
  t2?: number;
}

export interface UnitIssue {
  level: 'error' | 'warn' | 'info';
  code:
    | 'refrigerant'
    | 'no-data'
    | 'duty'
    | 'undersized'
    | 'count'
    | 'vfd-request'
    | 'digital'
    | 'no-modulation'
    | 'discharge'
    | 'lt-scroll'
    | 'coolers';
  /** Begins small and has no full stop. */
  text: string;
}

export type UnitControl = 'onoff' | 'steps' | 'vfd' | 'digital';

export interface UnitConfig extends ResolvedCompressor {
  typeText: string;
  /** These are there together, when the catalogue rates the model at the regime. */
  capEachW?: number;
  capTotalW?: number;
  /** Over the duty, %. */
  reservePct?: number;
  calculated?: boolean;
  capNote?: string;
  control: UnitControl;
  controlText: string;
  /** Lowest capacity of the unit, %. */
  minPct: number;
  /** The frequency converter of the lead compressor. */
  vfd?: {
    rule: VfdRule;
    hz: readonly [min: number, max: number];
    /** The maker names no range. */
    assumed: boolean;
    /** Power input of the lead compressor. */
    leadKw: number;
  };
  /** The digital model that leads, and the one it stands in for. */
  digital?: DigitalTwin & { instead: string };
  canModulate: boolean;
  modulationWhy: string;
  /** Why the capacity cannot follow the load although it was asked to. */
  blocked?: string;
  unitTitle: string;
  nodeTitle: string;
  issues: UnitIssue[];
}

export function resolveUnit(request: UnitRequest): UnitConfig {
  const choice = choiceOf(request.compressor);
  const { type, model, count } = choice;
  const capacity = model && capacityAt(model, request.t0, request.tk, request.refrigerant);
  const modulation = modulationOf(request.compressor);
  const control = controlOf(request, choice, modulation);
  const isBlocked = request.modulation && !modulation.method;
  return {
    ...choice,
    typeText: TYPE_TEXT[type],
    ...(capacity && unitCapacity(capacity, count, request.qCompKw)),
    ...control,
    controlText: controlTextOf({ ...control, count, brand: choice.brand }),
    canModulate: modulation.method !== undefined,
    modulationWhy: modulation.why,
    ...(isBlocked && { blocked: modulation.why }),
    unitTitle: `Компрессорно-конденсаторный агрегат${count > 1 ? ` на ${onCompressors(count)}` : ''}`,
    nodeTitle: nodeTitle(control.control, count),
    issues: unitIssues(request, choice, capacity, modulation),
  };
}

function unitCapacity({ w, calculated, note }: CompressorCapacity, count: number, qCompKw: number) {
  return {
    capEachW: w,
    capTotalW: w * count,
    reservePct: reservePct(w * count, qCompKw * 1000),
    calculated,
    ...(note !== undefined && { capNote: note }),
  };
}

type Control = Pick<UnitConfig, 'control' | 'minPct' | 'vfd' | 'digital'>;

function controlOf(
  { modulation: isAsked, powerKw }: UnitRequest,
  { count, model }: ResolvedCompressor,
  { method, rule, twin }: Modulation,
): Control {
  if (isAsked && method === 'vfd') {
    const hz = rule.hz ?? ([ASSUMED_MIN_HZ, NET_HZ] as const);
    const vfd = { rule, hz, assumed: !rule.hz, leadKw: powerKw / count };
    return { control: 'vfd', minPct: ((hz[0] / NET_HZ) * 100) / count, vfd };
  }
  if (isAsked && method === 'digital') {
    const digital = twin && model ? { digital: { ...twin, instead: model.model } } : {};
    return { control: 'digital', minPct: DIGITAL_MIN_PCT / count, ...digital };
  }
  return { control: count > 1 ? 'steps' : 'onoff', minPct: 100 / count };
}

function nodeTitle(control: UnitControl, count: number): string {
  if (control === 'vfd') {
    return count > 1
      ? 'Компрессоры, ведущий с частотным регулированием'
      : 'Компрессор с частотным регулированием';
  }
  if (control === 'digital') {
    return count > 1 ? 'Компрессоры, ведущий цифровой спиральный' : 'Компрессор цифровой спиральный';
  }
  return count > 1 ? 'Компрессоры' : 'Компрессор';
}

/** The control of the unit in words. */
function controlTextOf(unit: Control & Pick<UnitConfig, 'count' | 'brand'>): string {
  const { control, count, brand, minPct, vfd, digital } = unit;
  const range = `${rounded(minPct, 0)}–100 %`;
  switch (control) {
    case 'onoff':
      return 'пуском и остановом компрессора (pump-down по реле низкого давления)';
    case 'steps': {
      const steps = Array.from({ length: count }, (_, k) => rounded((100 * (k + 1)) / count, 0));
      return `ступенями: ${compressorsWord(count)}, ${steps.join(', ')} %`;
    }
    case 'vfd': {
      const [min, max] = vfd!.hz;
      const hz = `${min}–${max} Гц${
        vfd!.assumed
          ? ' (диапазон подтвердить у производителя)'
          : ` по допуску производителя, производительность считаем до ${NET_HZ} Гц`
      }`;
      return count > 1
        ? `частотный преобразователь на ведущем компрессоре (${hz}), остальные — ступенями; регулирование агрегата ${range}`
        : `частотный преобразователь (${hz}); регулирование ${range}`;
    }
    case 'digital': {
      const lead = digital ? `${brand} ${digital.model}` : 'цифровой спиральный Copeland ZBD';
      const unloading = `разгрузка ${DIGITAL_MIN_PCT}–100 %`;
      return count > 1
        ? `ведущий — ${lead} (${unloading}), остальные — ступенями; регулирование агрегата ${range}`
        : `${lead}, ${unloading}`;
    }
  }
}

/** "3 компрессора". */
export function compressorsWord(n: number): string {
  return `${n} ${plural(n, 'компрессор', 'компрессора', 'компрессоров')}`;
}

/** "3 компрессорах", as in "на 3 компрессорах". */
function onCompressors(n: number): string {
  return `${n} ${plural(n, 'компрессоре', 'компрессорах', 'компрессорах')}`;
}

/** "−25 °C", "+4 °C": a temperature in the remarks on a unit. */
export function unitT(t: number): string {
  const sign = t < 0 ? '−' : t > 0 ? '+' : '';
  return `${sign}${rounded(Math.abs(t))} °C`;
}

// ---------------------------------------------------------------- what is wrong

function unitIssues(
  request: UnitRequest,
  choice: ResolvedCompressor,
  capacity: CompressorCapacity | undefined,
  modulation: Modulation,
): UnitIssue[] {
  const { model } = choice;
  const issues = [
    ...(model ? modelIssues(request, { ...choice, model }, capacity) : choiceIssues(request, choice)),
    modulationIssue(request, choice, modulation),
    dischargeIssue(request, model),
  ].filter((issue) => issue !== undefined);
  const isWarned = issues.some(({ code }) => code === 'duty');
  if (choice.type === 'scroll' && isLowTemp(request.t0) && !isWarned) {
    issues.push({
      level: 'warn',
      code: 'lt-scroll',
      text: `кипение ${unitT(request.t0)}: спиральный ZB у нижнего предела; для низких температур Copeland выпускает ZF/ZFI с впрыском пара (EVI)`,
    });
  }
  return issues;
}

type MaybeIssue = UnitIssue | undefined;

function modelIssues(
  { refrigerant, t0, tk, qCompKw }: UnitRequest,
  { model, count }: ResolvedCompressor & { model: Compressor },
  capacity: CompressorCapacity | undefined,
): MaybeIssue[] {
  const name = `${model.brand} ${model.model}`;
  const family = familyOf(model);
  const series = dutyFit(model, t0);
  const isHardLimit = series !== undefined && /(ниже|выше) предела/.test(series);
  const tail =
    refrigerant === 'R290'
      ? ' (горючий хладагент: нужен компрессор в исполнении для пропана)'
      : `: допущены ${family.refrigerants?.join(', ')}`;
  const isWeak = capacity !== undefined && fallsShort(capacity.w * count, qCompKw * 1000);
  return [
    refrigerantAllowed(model, refrigerant)
      ? undefined
      : {
          level: 'error',
          code: 'refrigerant',
          text: `${family.name} не допущен производителем к ${refrigerant}${tail}`,
        },
    capacity
      ? undefined
      : {
          level: 'error',
          code: 'no-data',
          text: `${name}: для кипения ${unitT(t0)}, конденсации ${unitT(tk)} и ${refrigerant} данных производителя нет — модель подберите в программе производителя`,
        },
    series === undefined ? undefined : { level: isHardLimit ? 'error' : 'warn', code: 'duty', text: series },
    isWeak
      ? {
          level: 'error',
          code: 'undersized',
          text: `${count > 1 ? `${count} × ${name} дают` : `${name} даёт`} ${rounded((capacity.w * count) / 1000)} кВт при нужных ${rounded(qCompKw)} кВт`,
        }
      : undefined,
  ];
}

/** While only the type and the maker are chosen. */
function choiceIssues(request: UnitRequest, choice: ResolvedCompressor): MaybeIssue[] {
  const isTooCold = choice.type === 'scroll' && request.t0 < SCROLL_MIN_T0 - TOLERANCE;
  return [
    isTooCold
      ? {
          level: 'error',
          code: 'duty',
          text: `спиральные Copeland ZB — до кипения −25 °C, здесь ${unitT(request.t0)}: низкотемпературные ZF/ZFI с впрыском пара (EVI) подбираются в Copeland Select или берите поршневой`,
        }
      : undefined,
    countIssue(request, choice),
  ];
}

/** How many compressors of the maker would carry the load, when the chosen number does not. */
function countIssue(
  { refrigerant, t0, tk, qCompKw }: UnitRequest,
  { type, brand, count }: ResolvedCompressor,
): MaybeIssue {
  const hasTables = BRANDS[type].some(({ name, available }) => name === brand && available);
  if (!hasTables || !(qCompKw > 0)) return undefined;
  const range = ratedCompressors({ type, brand, refrigerant, t0, tc: tk });
  const fits = (n: number) => range.some(({ w }) => coversDuty(w, (qCompKw * 1000) / n));
  if (fits(count)) return undefined;
  const better = Array.from({ length: MAX_COMPRESSORS }, (_, i) => i + 1).find(fits);
  const warning = (text: string): UnitIssue => ({ level: 'warn', code: 'count', text });
  if (better === undefined) {
    return warning(
      `в каталоге ${brand} нет модели для этого режима и ${refrigerant}: подберите в программе производителя или смените тип`,
    );
  }
  const none = `модели ${brand} на ${rounded(qCompKw / count)} кВт в этом режиме нет`;
  const share = `${compressorsWord(better)} по ${rounded(qCompKw / better)} кВт`;
  if (better > count) return warning(`${none}: нужно ${share}`);
  const advice =
    better === 1 ? `нагрузку ${rounded(qCompKw)} кВт закрывает один компрессор` : `возьмите ${share}`;
  return warning(`${none}, самая малая больше: ${advice}`);
}

function modulationIssue(
  { modulation: isAsked, modulationByUser }: UnitRequest,
  { type, count, model }: ResolvedCompressor,
  { method, rule, twin, why }: Modulation,
): MaybeIssue {
  if (!isAsked) return undefined;
  if (method === 'vfd') {
    return rule.status === 'request'
      ? { level: 'info', code: 'vfd-request', text: `ЧП на ведущем компрессоре: ${rule.text}` }
      : undefined;
  }
  if (method === 'digital') {
    const who = count > 1 ? 'ведущий' : 'компрессор';
    const exchange = twin && model ? `; ${who} — ${twin.model} вместо ${model.model}` : '';
    return { level: 'info', code: 'digital', text: `${rule.text}${exchange}` };
  }
  const how = count > 1 ? `ступенями из ${count} компрессоров` : 'пуском и остановом';
  const others =
    type === 'hermetic' ? '. Плавно — полугерметичный поршневой с ЧП или спиральный с цифровым ведущим' : '';
  return {
    level: modulationByUser ? 'warn' : 'info',
    code: 'no-modulation',
    text: `плавное регулирование не заложено: ${why}; регулирование — ${how}${others}`,
  };
}

function dischargeIssue({ t2 }: UnitRequest, model: Compressor | undefined): MaybeIssue {
  if (t2 === undefined || !Number.isFinite(t2)) return undefined;
  const { maxDischargeC, dischargeSource } = model ? familyOf(model) : GENERIC_DISCHARGE;
  const text = `температура нагнетания по расчёту цикла ≈ ${rounded(t2, 0)} °C`;
  if (t2 > maxDischargeC + TOLERANCE) {
    return {
      level: 'error',
      code: 'discharge',
      text: `${text} выше предела ${maxDischargeC} °C (${dischargeSource}): нужен впрыск жидкости или пара (EVI), двухступенчатое сжатие или ниже конденсация`,
    };
  }
  if (t2 <= DISCHARGE_WARN_C + TOLERANCE) return undefined;
  return {
    level: 'warn',
    code: 'discharge',
    text: `${text}: при подборе проверьте в программе производителя, нужен ли вентилятор охлаждения головок или впрыск жидкости`,
  };
}
