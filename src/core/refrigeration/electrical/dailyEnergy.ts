// What the refrigeration of a room takes from the mains in a day.
import type { DefrostKindId } from '../../records.ts';
import { sumOf } from '../../text/numbers.ts';
import type { ElectricalScheme } from './electrical.ts';
import type { GroupKind } from './panelGroups.ts';

export interface RunningHours {
  /** Running time of the refrigeration equipment while it covers the load. */
  runHours: number;
  /** What the compressors take for the load: larger ones run for a shorter time instead. */
  compressorKw: number;
  lightingHours: number;
  /** Cycles a day, minutes a cycle. */
  defrost?: { id: DefrostKindId; cycles: number; minutes: number };
}

/** kWh a day. */
export interface DailyEnergy {
  compressor: number;
  total: number;
  parts: { what: string; kwh: number }[];
}

export function dailyEnergy({ feeders }: ElectricalScheme, hours: RunningHours): DailyEnergy {
  const { runHours, compressorKw, lightingHours, defrost } = hours;
  const defrostHours = defrost && defrost.id !== 'off' ? (defrost.cycles * defrost.minutes) / 60 : 0;
  // Natural defrost is done by the fans themselves.
  const fanStop = defrost?.id === 'air' ? 0 : defrostHours;
  const hoursOf: Record<Exclude<GroupKind, 'compressor'>, [what: string, hours: number]> = {
    condFans: ['вентиляторы конденсатора', runHours],
    coolerFans: ['вентиляторы воздухоохладителей', 24 - fanStop],
    defrost: ['ТЭНы оттайки', defrostHours],
    doorHeat: ['обогрев дверей', 24],
    lighting: ['освещение', lightingHours],
    control: ['управление и подогрев картера', 24],
  };
  const compressor = Math.max(0, compressorKw * runHours);
  const kwOf = (kind: string) =>
    feeders.reduce((sum, feeder) => (feeder.kind === kind ? sum + feeder.kw : sum), 0);
  const parts = [
    { what: 'компрессор', kwh: compressor },
    ...Object.entries(hoursOf).map(([kind, [what, running]]) => ({ what, kwh: kwOf(kind) * running })),
  ].filter(({ kwh }) => kwh > 0);
  return {
    compressor,
    total: sumOf(parts.map((part) => part.kwh)),
    parts,
  };
}
