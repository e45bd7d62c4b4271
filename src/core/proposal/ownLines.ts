// Lines of the engineer's own in the price. They may sell anything under any name, so the program guesses nothing from
// their words: the lists that leave something to the customer say that the price comes first.
import type { KpExtraLine, KpState } from '../records.ts';

/** How the headings of these lists end. Only the price counts: drawings also show racks that nobody sells. */
export function unlessSold({ extra }: Pick<KpState, 'extra'>): string {
  return pricedLines(extra).length > 0 ? ', если иное не указано в цене' : '';
}

const NO_LETTERS = /[^\p{L}\p{N}]+/gu;

/**
 * Whether a line begins with the full name of the room, as the list of checks advises: "Агрегатная: контейнер". The
 * proposal then says nothing of the room that the price may say otherwise.
 */
export function isNamedIn(extra: readonly KpExtraLine[] | undefined, { name }: { name: string }): boolean {
  const words = (text: string) => ` ${text.toLowerCase().replace(NO_LETTERS, ' ').trim()} `;
  return pricedLines(extra).some(({ title }) => words(title).startsWith(words(name)));
}

/** The lines that are in the price; a discount sells nothing. */
export function pricedLines(extra: readonly KpExtraLine[] = []): readonly KpExtraLine[] {
  return extra.filter(({ title, option, qty, price }) => title.trim() !== '' && !option && qty * price > 0);
}
