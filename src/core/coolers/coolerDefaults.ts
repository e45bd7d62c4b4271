// Figures of a cooler that nobody has typed: its temperature difference, fins, heat transfer and fans.
import { interp } from '../data/interp.ts';
import type { CoolerTypeId, PurposeId } from '../records.ts';
import { roundTo } from '../text/numbers.ts';
import type { CoolerType } from './purposes.ts';
import { latentFactor } from './wetCoil.ts';

/** Difference between room air and evaporation that keeps this humidity, K: a colder coil dries the air. */
export function dtByHumidity(rh: number): number {
  if (rh >= 90) return 5;
  if (rh >= 85) return 7;
  return rh >= 80 ? 9 : 11;
}

/** Fin pitch for a room, mm: the more frost, the wider. */
export function finAuto(t: number, type: CoolerTypeId, purpose: PurposeId): number {
  if (type === 'shock') return t < -25 ? 12 : 8;
  const base = t < -25 ? 10 : t < -5 ? 7 : t < 2 ? 6 : 4.5;
  if (type === 'agro') return Math.max(base, 6);
  return purpose === 'dispatch' ? Math.max(base, 5) : base;
}

/** Heat transfer of a dry cooler by fin pitch: mm, W/(m²·K). */
const K_BY_FIN = { finMm: [3, 4.5, 6, 7, 7.5, 10, 12], k: [22, 27.6, 31.4, 33.2, 35, 35.5, 36] };

/** Heat transfer of a working cooler, W/(m²·K). */
export function kAuto(finMm: number, t: number, type: CoolerTypeId): number {
  const dry = interp(K_BY_FIN.finMm, K_BY_FIN.k, Math.min(12, Math.max(3, finMm)));
  return roundTo(dry * latentFactor(t) * (type === 'shock' ? 1.3 : 1), 0.1);
}

/** Fan power per 1000 m³/h of a cooler with this air flow (m³/h), kW: large units blow against more resistance. */
export function fanKwPer1000(type: CoolerType, air: number): number {
  const base = type.fanKwPer1000;
  const ramp = (x0: number, y0: number, x1: number, y1: number) =>
    y0 + (y1 - y0) * Math.min(1, Math.max(0, (air - x0) / (x1 - x0)));
  if (type.id === 'twoWay') return ramp(15_000, base, 30_000, 0.11);
  if (type.id === 'lowProfile' || type.id === 'shock') return base;
  return air <= 15_000 ? ramp(8_000, base, 15_000, 0.08) : ramp(15_000, 0.08, 30_000, 0.11);
}
