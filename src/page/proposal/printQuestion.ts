// What the engineer is asked before a proposal is printed: what the customer would read in it, or miss.
import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import { estimateOf, kpModelOf } from '../../core/project/derived.ts';
import { kpBasis } from '../../core/proposal/content/snapshot.ts';
import type { KpExtraLine, ProjectState } from '../../core/records.ts';
import { money, parseDecimal, rounded, sumOf } from '../../core/text/numbers.ts';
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

/** A discount is a sum. One that is called "Скидка 5 %" may have become another share of the price since. */
function otherDiscounts(extra: readonly KpExtraLine[], saleNet: number): string[] {
  const discounts = extra
    .filter(({ option }) => !option)
    .map(({ title, qty, price }) => ({ title: title.trim(), sum: -qty * price }))
    .filter(({ sum }) => sum > 0);
  const full = saleNet + sumOf(discounts.map(({ sum }) => sum));
  return discounts.flatMap(({ title, sum }) => {
    // "Скидка 5 % на монтаж" is a share of something else.
    const named = parseDecimal(/^скидка\s+([\d,.]+)\s*%$/i.exec(title)?.[1] ?? '');
    const percent = (100 * sum) / full;
    if (named === undefined || Math.abs(percent - named) < 0.05) return [];
    const meant = money((full * named) / 100);
    return [`«${title}» — сейчас ${rounded(percent)} % цены, а ${rounded(named)} % — это ${meant} без НДС.`];
  });
}
