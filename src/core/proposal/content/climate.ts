// Which outdoor air the object is designed for.
import type { KpContext } from './context.ts';
import type { DecisionCard } from './groups.ts';

export function climateCard(_context: KpContext): DecisionCard[] {
  return [];
}
