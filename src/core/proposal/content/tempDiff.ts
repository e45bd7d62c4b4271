// Why the air of a room is that much warmer than the evaporation.
import type { KpContext } from './context.ts';
import type { DecisionCard } from './groups.ts';

export function tempDiffCard(_context: KpContext): DecisionCard[] {
  return [];
}
