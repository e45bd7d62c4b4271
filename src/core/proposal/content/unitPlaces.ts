// Why the condensing units stand where they stand.
import type { KpContext } from './context.ts';
import type { DecisionCard } from './groups.ts';

export function unitsCard(_context: KpContext): DecisionCard[] {
  return [];
}
