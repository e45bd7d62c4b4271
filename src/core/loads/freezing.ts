// How long a product takes to freeze through in moving air: Pham's method, ASHRAE Refrigeration, ch. 20.
import type { ChamberInput, ProductGeometry, ProductLoad } from '../records.ts';
import { decimalText, TOLERANCE } from '../text/numbers.ts';
import type { CalcStep } from './items.ts';

/** Shape of a product for which none was entered. */
export const DEFAULT_GEOMETRY: Readonly<ProductGeometry> = {
  shape: 'slab',
  thicknessMm: 100,
  airVelocity: 3,
  density: 1000,
  kFrozen: 1.4,
};

export const SHAPE_TITLES: Readonly<Record<ProductGeometry['shape'], string>> = {
  slab: 'Пластина, блок, коробка',
  cylinder: 'Цилиндр (тушка, батон)',
  sphere: 'Шар (плод, ягода)',
};

/** How many times faster than a slab of the same thickness. */
const SHAPE_E = { slab: 1, cylinder: 2, sphere: 3 };

/** Heat transfer between the product's surface and air of a speed in m/s, W/(m²·K). */
export function heatTransferFromVelocity(airVelocity: number): number {
  return 5.7 + 3.8 * airVelocity;
}

/** Hours until the centre has the product's `tOut`. Nothing when air of `tAir` never brings it there. */
export function phamFreezingTime(
  p: ProductLoad,
  tAir: number,
): { hours: number; steps: CalcStep[] } | undefined {
  const { shape, thicknessMm, airVelocity, density, kFrozen, h: givenH } = p.geometry ?? DEFAULT_GEOMETRY;
  const d = thicknessMm / 1000 / 2;
  const h = givenH ?? heatTransferFromVelocity(airVelocity);
  const tMean = 1.8 + 0.263 * p.tOut + 0.105 * tAir;
  if (tAir >= tMean || p.tOut <= tAir) return undefined;

  // J/m³ over K: first down to the mean freezing temperature, then through it to the end.
  const cooling =
    p.tIn > tMean ? (density * p.cpAbove * 1000 * (p.tIn - tMean)) / ((p.tIn + tMean) / 2 - tAir) : 0;
  const freezing = (density * 1000 * (p.latent + p.cpBelow * (tMean - p.tOut))) / (tMean - tAir);
  const biot = (h * d) / kFrozen;
  const seconds = (d / (SHAPE_E[shape] * h)) * (cooling + freezing) * (1 + biot / 4);
  if (!Number.isFinite(seconds)) return undefined; // no heat passes: h or kFrozen of 0
  const hours = seconds / 3600;
  return {
    hours,
    steps: [
      { label: 'Половина толщины / радиус d', value: d * 1000, unit: 'мм' },
      {
        label: 'Теплоотдача h',
        formula: givenH === undefined ? `5,7 + 3,8·v, v = ${decimalText(airVelocity)} м/с` : 'задана',
        value: h,
        unit: 'Вт/(м²·К)',
      },
      { label: 'Средняя t замерзания Tfm', formula: '1,8 + 0,263·Tc + 0,105·Ta', value: tMean, unit: '°C' },
      { label: 'Bi', formula: 'h·d/kf', value: biot, unit: '' },
      {
        label: 'Время заморозки (Pham)',
        formula: 'd/(E·h)·(ΔH1/ΔT1 + ΔH2/ΔT2)·(1 + Bi/4)',
        value: hours,
        unit: 'ч',
      },
    ],
  };
}

/** How long a batch takes, h: as it was entered, or longer where the product freezes through more slowly. */
export function batchHours(p: ProductLoad, { mode, room }: Pick<ChamberInput, 'mode' | 'room'>): number {
  const given = p.processHours ?? 24;
  if (mode !== 'freezing') return given;
  return Math.max(given, phamFreezingTime(p, room.tRoom)?.hours ?? 0);
}

/** The batches of a day: those that were entered, or fewer where each takes longer. 0: one takes more than a day. */
export function batchesADay(p: ProductLoad, input: Pick<ChamberInput, 'mode' | 'room'>): number {
  const { batchesPerDay = 1 } = p;
  return Math.min(batchesPerDay, Math.floor(24 / batchHours(p, input) + TOLERANCE));
}

/** The batches that the loads count with: "6 парт./сут", and how many a day has room for where these are fewer. */
export function batchesADayText(
  p: ProductLoad | undefined,
  input: Pick<ChamberInput, 'mode' | 'room'>,
): string {
  const { batchesPerDay = 1 } = p ?? {};
  const possible = p ? batchesADay(p, input) : batchesPerDay;
  const batches = `${decimalText(batchesPerDay)} парт./сут`;
  if (possible >= batchesPerDay) return batches;
  return `${batches} с запасом (успеет ${possible > 0 ? decimalText(possible) : 'меньше одной'})`;
}
