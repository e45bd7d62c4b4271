// Figures and names of catalogue coolers as their tables and cards write them.
import { catalogKind, KIND_TITLES } from '../../../core/coolers/coolerCatalog.ts';
import type { CoolerDesign } from '../../../core/coolers/design.ts';
import { numFixed, roundTo } from '../../../core/text/numbers.ts';

/** A figure of the catalogues, which write 0 for what is not there. */
export function figureOrDash(value: number | null | undefined, decimals: number): string {
  return numFixed(value || undefined, decimals);
}

/** A surplus or a shortfall in whole per cent: "+12", "−3". */
export function reserveText(percent: number): string {
  const whole = roundTo(percent, 1);
  return whole === 0 ? '0' : `${whole > 0 ? '+' : '−'}${Math.abs(whole)}`;
}

/** What a chosen model of another type than the ordered one needs to be told; empty for one of the right type. */
export function otherKindText({ model, r }: Pick<CoolerDesign, 'model' | 'r'>): string {
  if (!model || model.m.kind === catalogKind(r.type.id)) return '';
  return ` Модель другого типа: ${KIND_TITLES[model.m.kind]}, а выбран «${r.type.title}».`;
}

/** " (оценка)" behind the name of a model that no maker vouches for. */
export function estimatedText({ estimated }: { estimated?: true }): string {
  return estimated ? ' (оценка)' : '';
}

export function orderNote(model: string): string {
  return `Данные ${model} — оценка по ряду: до заказа сверьте с каталогом.`;
}
