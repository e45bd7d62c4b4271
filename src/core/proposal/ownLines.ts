// Lines of the engineer's own in the price. They may sell anything under any name, so the program guesses nothing from
// their words: the lists that leave something to the customer say that the price comes first.
import type { KpExtraLine, KpState } from '../records.ts';

/** How the headings of these lists end. Only the price counts: drawings also show racks that nobody sells. */
export function unlessSold({ extra }: Pick<KpState, 'extra'>): string {
  return pricedLines(extra).length > 0 ? ', если иное не указано в цене' : '';
}

/** The lines that are in the price; a discount sells nothing. */
export function pricedLines(extra: readonly KpExtraLine[] = []): readonly KpExtraLine[] {
  return extra.filter(({ title, option, qty, price }) => title.trim() !== '' && !option && qty * price > 0);
}
