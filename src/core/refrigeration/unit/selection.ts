// Which catalogue compressors suit a duty, in the order in which they are offered, and what speaks against
// the series or the motor of each.
import { COMPRESSORS, type Compressor } from '../../data/compressors/catalog.ts';
import type { CompressorType, Refrigerant } from '../../records.ts';
import { TOLERANCE } from '../../text/numbers.ts';
import { type CompressorCapacity, capacityAt } from './capacity.ts';
import { familyOf, isLowTemp, refrigerantAllowed, tText } from './compressors.ts';

/** One set of cylinders is sold with two motors: at RDL LP and MP, at Bitzer 2 (the smaller one) and 1. */
export type MotorVersion = 'LP' | 'MP' | 'M1' | 'M2';

export interface MotorFit {
  version?: MotorVersion;
  /** The right motor and series for the duty. */
  preferred: boolean;
  info?: string;
  warn?: string;
}

/** What the refrigeration of a room asks of each compressor. */
export interface CompressorDuty {
  type: CompressorType;
  brand: string;
  refrigerant: Refrigerant;
  /** Evaporation and condensation, °C. */
  t0: number;
  tc: number;
}

export interface CompressorQuery extends CompressorDuty {
  qEachW: number;
  /** Most candidates in the answer; absent: 6. */
  limit?: number;
}

export interface CompressorCandidate {
  c: Compressor;
  /** Capacity at the duty, W. */
  capW: number;
  /** Reserve over the capacity asked for, negative for a deficit. */
  reservePct: number;
  calculated: boolean;
  note?: string;
  fit: MotorFit;
}

/** A model with what it gives at the regime. */
export interface RatedCompressor extends CompressorCapacity {
  compressor: Compressor;
}

/** Reserves that a candidate may have, %. */
const RESERVE = { min: -0.5, max: 50 };
/** The reserve that is best to have, %. */
const BEST_RESERVE = 10;
/** Above this evaporation a low-temperature series is out of its duty, °C. */
const LT_SERIES_MAX_T0 = -10;
/** Above this evaporation Bitzer's larger motor is the right one, °C. */
const LARGE_MOTOR_T0 = 0;

export function selectCompressors(query: CompressorQuery): CompressorCandidate[] {
  const { qEachW, limit = 6 } = query;
  const covering = ratedCompressors(query).filter(({ w }) => coversDuty(w, qEachW));
  return inOrder(covering, query).slice(0, limit);
}

/** The smallest model that is only too large, with each of its motors: for a load below all that is made. */
export function smallestLarger(query: CompressorQuery): CompressorCandidate[] {
  const { qEachW } = query;
  if (!(qEachW > 0)) return [];
  const larger = ratedCompressors(query).filter(({ w }) => !fallsShort(w, qEachW));
  const ordered = inOrder(larger, query);
  return ordered.filter(({ c }) => geometryOf(c) === geometryOf(ordered[0]!.c));
}

function inOrder(
  rated: readonly RatedCompressor[],
  { t0, qEachW }: Pick<CompressorQuery, 't0' | 'qEachW'>,
): CompressorCandidate[] {
  const candidates = rated.map(
    ({ compressor: c, w: capW, calculated, note }): CompressorCandidate => ({
      c,
      capW,
      reservePct: reservePct(capW, qEachW),
      calculated,
      ...(note !== undefined && { note }),
      fit: motorFit(c, t0),
    }),
  );
  // Motors of one geometry stay together: the one for this duty leads, whatever its reserve.
  return [...Map.groupBy(candidates, ({ c }) => geometryOf(c))]
    .map(([key, motors]) => ({
      key,
      motors: motors.sort(
        (a, b) => Number(b.fit.preferred) - Number(a.fit.preferred) || (a.c.hp ?? 0) - (b.c.hp ?? 0),
      ),
      outOfSeries: dutyFit(motors[0]!.c, t0) === undefined ? 0 : 1,
      rank: Math.min(...motors.map((motor) => Math.abs(motor.reservePct - BEST_RESERVE))),
    }))
    .sort((a, b) => a.outOfSeries - b.outOfSeries || a.rank - b.rank || byAlphabet.compare(a.key, b.key))
    .flatMap(({ motors }) => motors);
}

const byAlphabet = new Intl.Collator('ru');

/** Models that differ only in their motor. A model of unknown displacement stands alone. */
function geometryOf({ series, dispM3h, model }: Compressor): string {
  return dispM3h === null ? model : `${series}|${dispM3h}`;
}

/** All models of the type and maker that may run with the refrigerant, with what they give at the regime. */
export function ratedCompressors(duty: CompressorDuty): RatedCompressor[] {
  const { type, brand, refrigerant, t0, tc } = duty;
  return COMPRESSORS.filter((compressor) => compressor.type === type && compressor.brand === brand)
    .filter((compressor) => refrigerantAllowed(compressor, refrigerant))
    .map((compressor) => ({ compressor, capacity: capacityAt(compressor, t0, tc, refrigerant) }))
    .flatMap(({ compressor, capacity }) => (capacity ? [{ ...capacity, compressor }] : []));
}

export function coversDuty(capW: number, qW: number): boolean {
  const reserve = reservePct(capW, qW);
  return reserve >= RESERVE.min - TOLERANCE && reserve <= RESERVE.max + TOLERANCE;
}

/** Whether a capacity falls short by more than a catalogue can tell. */
export function fallsShort(capW: number, qW: number): boolean {
  return reservePct(capW, qW) < RESERVE.min - TOLERANCE;
}

export function reservePct(capW: number, qW: number): number {
  return (capW / qW - 1) * 100;
}

export function motorVersion(compressor: Compressor): MotorVersion | undefined {
  const { brand, series, model, hp, dispM3h } = compressor;
  if (brand === 'RDL') return model.endsWith('LP') ? 'LP' : model.endsWith('MP') ? 'MP' : undefined;
  if (brand !== 'Bitzer' || hp === null || dispM3h === null) return undefined;
  const motors = COMPRESSORS.filter(
    (other) =>
      other.brand === brand && other.series === series && other.dispM3h === dispM3h && other.hp !== null,
  ).map((other) => other.hp!);
  if (motors.length !== 2 || motors[0] === motors[1]) return undefined;
  return hp === Math.min(...motors) ? 'M2' : 'M1';
}

/** Why a series does not suit an evaporation. */
export interface DutyMisfit {
  /** The maker does not allow it, rather than advises against it. */
  isForbidden: boolean;
  text: string;
}

/** Why a series does not suit this evaporation; nothing where it does. */
export function dutyFit(compressor: Compressor, t0: number): DutyMisfit | undefined {
  const { name, duty, t0Min, t0Max, ltText, mtText } = familyOf(compressor);
  const tail = (before: string, hint: string | undefined, after = '') =>
    hint ? `${before}${hint}${after}` : '';
  if (t0Min !== undefined && t0 < t0Min - 0.05 - TOLERANCE) {
    const text = `${name}: кипение ${tText(t0)} ниже предела серии ${tText(t0Min)}${tail(' — ', ltText)}`;
    return { isForbidden: true, text };
  }
  if (t0Max !== undefined && t0 > t0Max + 0.05 + TOLERANCE) {
    const text = `${name}: кипение ${tText(t0)} выше предела серии ${tText(t0Max)}${tail(' — ', mtText)}`;
    return { isForbidden: true, text };
  }
  if (duty === 'MT' && isLowTemp(t0)) {
    const text = `${name} — серия для средних температур, при кипении ${tText(t0)} она у предела${tail(' (', ltText, ')')}`;
    return { isForbidden: false, text };
  }
  if (duty === 'LT' && t0 > LT_SERIES_MAX_T0 + TOLERANCE) {
    return { isForbidden: false, text: `${name} — низкотемпературная серия${tail(': ', mtText)}` };
  }
  return undefined;
}

/** How the motor version alone suits the duty. */
function motorOnlyFit(compressor: Compressor, t0: number): MotorFit {
  const version = motorVersion(compressor);
  const isWarm = t0 > LARGE_MOTOR_T0 + TOLERANCE;
  switch (version) {
    case 'LP':
      return isLowTemp(t0)
        ? { version, preferred: true, info: 'исполнение LP: низкотемпературное' }
        : {
            version,
            preferred: false,
            warn: `исполнение LP низкотемпературное (двигатель меньше): для кипения ${tText(t0)} берите MP или подтвердите область применения у поставщика`,
          };
    case 'MP':
      return isLowTemp(t0)
        ? {
            version,
            preferred: false,
            info: 'исполнение MP: среднетемпературное; для этого режима выпускается LP с меньшим двигателем',
          }
        : { version, preferred: true, info: 'исполнение MP: среднетемпературное' };
    case 'M2':
      return isWarm
        ? {
            version,
            preferred: false,
            warn: `мотор 2 рассчитан на средне- и низкотемпературный холод: при кипении ${tText(t0)} проверьте область применения в BITZER Software или берите мотор 1`,
          }
        : {
            version,
            preferred: true,
            info: 'мотор 2: универсальный для средне- и низкотемпературного холода',
          };
    case 'M1':
      return isWarm
        ? {
            version,
            preferred: true,
            info: 'мотор 1: для высоких температур кипения и кондиционирования',
          }
        : {
            version,
            preferred: false,
            info: 'мотор 1: двигатель больше, чем нужно для холода; для этого режима Bitzer рекомендует мотор 2',
          };
    default:
      return { preferred: true };
  }
}

/** How motor and series suit the duty. */
export function motorFit(compressor: Compressor, t0: number): MotorFit {
  const motor = motorOnlyFit(compressor, t0);
  const series = dutyFit(compressor, t0);
  if (!series) return motor;
  return { ...motor, preferred: false, warn: motor.warn ? `${motor.warn}; ${series.text}` : series.text };
}
