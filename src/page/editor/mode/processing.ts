// What cooling or freezing a batch means, in the words of the product's step.
import { DEFAULT_GEOMETRY, phamFreezingTime } from '../../../core/loads/freezing.ts';
import { productEnthalpyDrop } from '../../../core/loads/product.ts';
import type { ProductLoad, ProductMode } from '../../../core/records.ts';
import { decimalText, numDisplay, numFixed, numShort, roundUp } from '../../../core/text/numbers.ts';

/** Time for a batch of which nobody said how long it takes, h. */
export const USUAL_BATCH_HOURS = 24;

/** The heat of a kilogram, and of a batch the capacity that it takes. */
export function heatText(product: ProductLoad, mode: ProductMode): string {
  const { tIn, tOut, tFreeze, mass, processHours = USUAL_BATCH_HOURS } = product;
  const heat = productEnthalpyDrop(product, tIn, tOut);
  const phaseChange =
    tIn > tFreeze && tFreeze > tOut
      ? ' (с фазовым переходом: охлаждение + кристаллизация + доохлаждение)'
      : '';
  const text = `Δh = ${numFixed(heat, 1)} кДж/кг${phaseChange}.`;
  if (mode === 'storage' || heat === 0) return text;
  const kw = (mass * heat) / (processHours * 3600);
  return `${text} Нагрузка при обработке партии: ${numFixed(kw, 2)} кВт.`;
}

export interface FreezingCheck {
  ok: boolean;
  text: string;
  /** The batch time to take over, h. */
  hours?: number;
}

/** Whether a batch freezes through in the time that it has; nothing for goods that take up no heat at all. */
export function freezingCheck(product: ProductLoad, tRoom: number): FreezingCheck | undefined {
  const time = phamFreezingTime(product, tRoom);
  if (!time) {
    const isCold = phamFreezingTime({ ...product, geometry: DEFAULT_GEOMETRY }, tRoom) !== undefined;
    if (isCold) return undefined;
    const text = `Температура воздуха в камере (${numShort(tRoom)} °C) должна быть заметно ниже точки замерзания и конечной температуры продукта.`;
    return { ok: false, text };
  }
  const given = product.processHours ?? USUAL_BATCH_HOURS;
  const ok = time.hours <= 1.05 * given;
  const verdict = ok ? 'укладывается в заданные' : 'больше заданных';
  return {
    ok,
    text:
      `При воздухе ${numDisplay(tRoom, 0)} °C заморозка до ${numDisplay(product.tOut, 0)} °C в центре займёт ` +
      `≈ ${numFixed(time.hours, 1)} ч — ${verdict} ${decimalText(given)} ч.`,
    hours: roundUp(time.hours, 0.5),
  };
}
