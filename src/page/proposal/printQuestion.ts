// What the engineer is asked before a proposal is printed: what the customer would read in it, or miss.
import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import { estimateOf, kpModelOf } from '../../core/project/derived.ts';
import { kpBasis } from '../../core/proposal/content/snapshot.ts';
import type { KpExtraLine, ProjectState } from '../../core/records.ts';
import { decimalText, parseDecimal, roundTo, sumOf } from '../../core/text/numbers.ts';
import { joinAnd, roomInText } from '../../core/text/words.ts';
import { hasOwnTexts, pitchState } from './pitchState.ts';

/** The question; nothing where the proposal is in order. */
export function printQuestion(project: ProjectState, prices: Prices): string | undefined {
  const { res } = estimateOf(project, prices);
  const { totalKw, summary } = kpModelOf(project, prices);
  const { pitch } = project.cost?.kp ?? {};
  const { isStale, text } = pitchState(pitch, kpBasis(totalKw, res.saleGross));
  const missing = res.missing.length;
  const weak = summary.flatMap(({ label, bad }) => (bad ? [roomInText(label)] : []));
  const remarks = [
    ...(missing > 0
      ? [
          `Нет цены у ${missing} поз. (экран «Стоимость и КП», вкладка «Смета и цены») — сумма в КП будет занижена.`,
        ]
      : []),
    ...(weak.length > 0
      ? [`Выбранное оборудование слабее нужного (${joinAnd(weak)}), и заказчик прочтёт, сколько не хватает.`]
      : []),
    ...(isStale && hasOwnTexts(pitch) ? [text] : []),
    ...otherDiscounts(project.cost?.kp.extra ?? [], res.saleNet),
  ];
  return remarks.length > 0 ? [...remarks, 'Всё равно сформировать КП?'].join(' ') : undefined;
}

/** A discount is typed as a sum. Its title goes on naming the percentage that it was of an earlier price. */
function otherDiscounts(extra: readonly KpExtraLine[], saleNet: number): string[] {
  const discounts = extra
    .filter(({ option, qty, price }) => !option && qty * price < 0)
    .map(({ title, qty, price }) => ({ title, sum: qty * price }));
  const full = saleNet - sumOf(discounts.map(({ sum }) => sum));
  return discounts.flatMap(({ title, sum }) => {
    const named = parseDecimal(/([\d,.]+)\s*%/.exec(title)?.[1] ?? '');
    const percent = roundTo((-100 * sum) / full, 0.1);
    if (named === undefined || Math.abs(percent - named) < 0.05) return [];
    return [`«${title}» — сейчас ${decimalText(percent)} % цены.`];
  });
}
