// The engineer's few choices completed by the purpose of the room, and whether the fans and the defrost of
// the heat balance follow the coolers.
import type { ChamberInput, CoolerSettings, DefrostInput, FanMotor, FansInput } from '../records.ts';
import { DEFAULT_DEFROST, DEFAULT_FANS } from '../room/defaults.ts';
import { decimalText, type NumberRange } from '../text/numbers.ts';
import { dtByHumidity, finAuto, kAuto } from './coolerDefaults.ts';
import { defrostInForce } from './defrost.ts';
import {
  type CoolerType,
  type DefrostKind,
  defrostOf,
  purposeOf,
  type RoomPurpose,
  typeOf,
} from './purposes.ts';

/** Width of the band of models that suit a room, %. */
export const DEFAULT_RANGE_PCT = 20;

export interface ResolvedCooler {
  purpose: RoomPurpose;
  type: CoolerType;
  defrost: DefrostKind;
  /** Difference between room air and evaporation, K. */
  dt: number;
  fans: FanMotor;
  coating: NonNullable<CoolerSettings['coating']>;
  casing: NonNullable<CoolerSettings['casing']>;
  /** Air changes an hour; the upper bound may be infinite. */
  circ: NumberRange | undefined;
  /** m/s. */
  vZoneMax: number | undefined;
  vProduct: number | undefined;
  /** Free share of the cross-section, 0 … 1. */
  freeShare: number;
  /** dB(A) at 3 m. */
  noiseDb: number | undefined;
  /** The fin pitch as it is written. */
  fin: string;
  finMm: number;
  /** W/(m²·K). */
  kAuto: number;
  /** The coefficient in force. */
  k: number;
  /** What the engineer set. */
  manual: ReadonlySet<keyof CoolerSettings | 'dt'>;
}

/** The chosen type, else that of the purpose. */
export function coolerType({ type, purpose }: CoolerSettings): CoolerType {
  return typeOf(type) ?? typeOf(purposeOf(purpose).type)!;
}

/**
 * The settings of the coolers with everything that was left open. `dtEvap` is the engineer's temperature difference.
 */
export function resolveCooler(
  { room }: Pick<ChamberInput, 'room'>,
  settings: CoolerSettings = {},
  dtEvap?: number,
): ResolvedCooler {
  const t = room.tRoom;
  const purpose = purposeOf(settings.purpose);
  const type = coolerType(settings);
  const dt = dtEvap !== undefined && dtEvap > 0 ? dtEvap : undefined;
  const finMm = settings.finMm ?? finAuto(t, type.id, purpose.id);
  const automatic = kAuto(finMm, t, type.id);
  const isShock = type.id === 'shock';
  return {
    purpose,
    type,
    defrost: defrostInForce(settings, t),
    dt: dt ?? purpose.dt ?? dtByHumidity(room.rhRoom),
    fans: settings.fans ?? purpose.fans,
    coating: settings.coating ?? 'al',
    casing: settings.casing ?? 'painted',
    circ: circulation(settings, purpose),
    vZoneMax: settings.vZoneMax ?? purpose.vZone,
    vProduct: settings.vProduct ?? purpose.vProduct ?? (isShock ? (t < -15 ? 4 : 2) : undefined),
    freeShare: settings.freeShare ?? 0.25,
    noiseDb: settings.noiseDb ?? purpose.noiseDb,
    // A blast freezer has wider fins where the air enters, whatever its mean pitch.
    fin: isShock && t < -25 ? '8–12–16 (переменный)' : decimalText(finMm),
    finMm,
    kAuto: automatic,
    k: settings.kOverride !== undefined && settings.kOverride > 0 ? settings.kOverride : automatic,
    manual: setByHand(settings, dt),
  };
}

function circulation({ circMin, circMax }: CoolerSettings, { circ }: RoomPurpose): NumberRange | undefined {
  if (circMin === undefined && circMax === undefined) return circ;
  return [circMin ?? circ?.[0] ?? 0, circMax ?? circ?.[1] ?? Number.POSITIVE_INFINITY];
}

/** A type or defrost that no table knows counts as not set. */
function setByHand(settings: CoolerSettings, dt: number | undefined): ResolvedCooler['manual'] {
  const keys = Object.keys(settings) as (keyof CoolerSettings)[];
  const manual = new Set<keyof CoolerSettings | 'dt'>(keys.filter((key) => settings[key] !== undefined));
  if (!typeOf(settings.type)) manual.delete('type');
  if (!defrostOf(settings.defrost)) manual.delete('defrost');
  if (dt !== undefined) manual.add('dt');
  return manual;
}

/** Whether a record holds every value of the defaults; what else it holds does not matter. */
function matchesDefaults<Defaults extends object>(record: Defaults, defaults: Defaults): boolean {
  return (Object.keys(defaults) as (keyof Defaults)[]).every((key) => record[key] === defaults[key]);
}

/** Whether the fans of the balance come from the coolers: marked so, or never changed. */
export function fansFollowCooler(fans: FansInput): boolean {
  return fans.manual === undefined ? matchesDefaults(fans, DEFAULT_FANS) : !fans.manual;
}

/** Whether the defrost of the balance comes from the coolers: marked so, or never changed. */
export function defrostFollowsCooler(defrost: DefrostInput): boolean {
  return defrost.manual === undefined ? matchesDefaults(defrost, DEFAULT_DEFROST) : !defrost.manual;
}
