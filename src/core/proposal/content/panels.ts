// Why the panels are as thick as they are, and what the next thinner and thicker ones would mean.
import type { KpContext } from './context.ts';
import type { DecisionCard } from './groups.ts';

export function panelsCard(_context: KpContext): DecisionCard[] {
  return [];
}
