import { useLayoutEffect, useRef } from 'react';
import type { PriceMemory } from '../../../core/estimate/priceBook.ts';
import { estimateOf } from '../../../core/project/derived.ts';
import type { PriceChoice, ProjectState } from '../../../core/records.ts';
import { pricesOfToday, rememberPrice } from '../../company/prices.ts';

type Choices = Readonly<Record<string, PriceChoice>>;

const NO_CHOICES: Choices = {};

/**
 * What is remembered for other rooms and projects follows the choices made in this one. Undo and redo bring back what
 * was remembered then: else an article taken back would return from memory at once.
 */
export function usePriceMemory(project: ProjectState): void {
  const choices = project.cost?.choices ?? NO_CHOICES;
  const known = useRef({ choices, memories: new WeakMap<Choices, PriceMemory>() });
  useLayoutEffect(() => {
    const { choices: before, memories } = known.current;
    if (before === choices) return;
    known.current.choices = choices;
    const prices = pricesOfToday();
    memories.set(before, prices.memory);
    const then = memories.get(choices);
    const { bom } = estimateOf(project, prices);
    for (const { key, matchKey } of bom) {
      if (before[key] === choices[key]) continue;
      rememberPrice(matchKey, (then ? then[matchKey] : choices[key]) ?? {});
    }
  }, [choices, project]);
}
