import { useLayoutEffect, useRef } from 'react';
import type { PriceMemory } from '../../../core/estimate/priceBook.ts';
import { estimateOf } from '../../../core/project/derived.ts';
import type { PriceChoice, ProjectState } from '../../../core/records.ts';
import { pricesOfToday, rememberPrice } from '../../company/prices.ts';

type Choices = Readonly<Record<string, PriceChoice>>;

const NO_CHOICES: Choices = {};

/**
 * What the firm remembers for new projects follows the choices made in this one. Undo and redo bring back what was
 * remembered then.
 */
export function usePriceMemory(project: ProjectState, isEdit: boolean): void {
  const choices = project.cost?.choices ?? NO_CHOICES;
  const known = useRef({ choices, memories: new WeakMap<Choices, PriceMemory>() });
  useLayoutEffect(() => {
    const { choices: before, memories } = known.current;
    if (before === choices) return;
    known.current.choices = choices;
    if (!isEdit) return; // a colleague's, taken over with his file
    const prices = pricesOfToday();
    memories.set(before, prices.memory);
    const then = memories.get(choices);
    const { bom } = estimateOf(project, prices);
    for (const { key, matchKey, size } of bom) {
      if (before[key] === choices[key]) continue;
      const chosen = { ...choices[key], ...(size !== undefined && { size }) };
      rememberPrice(matchKey, (then ? then[matchKey] : chosen) ?? {});
    }
  }, [choices, project, isEdit]);
}
