// How the coolers are defrosted and why their fins stand so far apart.
import type { KpContext } from './context.ts';
import type { DecisionCard } from './groups.ts';

export function defrostCard(_context: KpContext): DecisionCard[] {
  return [];
}
