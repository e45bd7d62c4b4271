// Figures and names of catalogue coolers as their tables and cards write them.
import type { CoolerModelFit } from '../../../core/coolers/designedCoolers.ts';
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

/**
 * Surplus or shortfall of a chosen model, %. A model that gives just what is needed may fall short by a hair, since
 * the balance and its coolers are worked out in turn.
 */
export function reserveOf({ reservePct }: Pick<CoolerModelFit, 'reservePct'>): number {
  return Math.abs(reservePct) < 0.05 ? 0 : reservePct;
}

/** " (оценка)" behind the name of a model that no maker vouches for. */
export function estimatedText({ estimated }: { estimated?: true }): string {
  return estimated ? ' (оценка)' : '';
}

export function orderNote(model: string): string {
  return `Данные ${model} — оценка по ряду: до заказа сверьте с каталогом.`;
}
