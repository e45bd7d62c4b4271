// Articles of the price lists for what a line of the estimate asks for.
import { memoByRef } from '../memo.ts';
import { articleKey } from '../text/words.ts';
import type { EstimateLine } from './line.ts';
import type { PriceItem } from './priceBook.ts';

/** Share of the line's words that an article has to name. */
const LEAST_MATCH = 0.34;

/** The articles most like a line, the best first. */
export function matchPriceItems(
  { title, spec, group }: Pick<EstimateLine, 'title' | 'spec' | 'group'>,
  items: readonly PriceItem[],
  limit = 5,
): PriceItem[] {
  const words = wordsOf(group === 'panels' || group === 'doors' ? `${title} ${spec}` : title);
  const itemsWith = wordIndex(items);
  const scores = new Map<number, number>();
  for (const word of words) {
    // A size tells more than a word.
    const weight = /\d/.test(word) ? 2 : 1;
    for (const i of itemsWith.get(word) ?? []) scores.set(i, (scores.get(i) ?? 0) + weight);
  }
  return [...scores]
    .filter(([, score]) => score / words.length >= LEAST_MATCH - 1e-9)
    .sort(([i, a], [j, b]) => b - a || i - j)
    .slice(0, limit)
    .map(([i]) => items[i]!);
}

/** The articles that name each word: a screen asks for the matches of a thousand lines. */
const wordIndex = memoByRef((items: readonly PriceItem[]) => {
  const index = new Map<string, number[]>();
  items.forEach(({ name }, i) => {
    for (const word of new Set(wordsOf(name))) {
      const known = index.get(word);
      if (known) known.push(i);
      else index.set(word, [i]);
    }
  });
  return index;
});

/** The words of a text. Single letters tell nothing and are left out, single digits stay. */
function wordsOf(text: string): string[] {
  return articleKey(text)
    .split(/[^\p{Script=Latin}\p{Script=Cyrillic}\d]+/u)
    .filter((word) => word.length > 1 || /\d/.test(word));
}
