// The temperatures at which the refrigeration of a room works.
import { type ResolvedCooler, resolveCooler } from '../../coolers/settings.ts';
import type { ChamberInput } from '../../records.ts';
import type { Equipment } from '../equipment.ts';
import { isLowTemp } from './compressors.ts';

export interface SystemRegime {
  cooler: ResolvedCooler;
  /** Evaporation and condensation, °C. */
  t0: number;
  tk: number;
  lowTemp: boolean;
}

export function systemRegime(
  input: Pick<ChamberInput, 'room' | 'climate'>,
  { cooler: settings, dtEvap, dtCond }: Equipment,
): SystemRegime {
  // The cooler is resolved first because its `dt` fixes the evaporation: a room at −18 °C with a
  // `dt` of 7 K boils at −25 °C, which counts as low temperature, while −20 °C exactly does not.
  const cooler = resolveCooler(input, settings, dtEvap);
  const t0 = input.room.tRoom - cooler.dt;
  return { cooler, t0, tk: input.climate.tOutside + dtCond, lowTemp: isLowTemp(t0) };
}
