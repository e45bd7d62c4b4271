// Why the doors of each room are of this kind, and what their protection does to the heat balance.
import type { KpContext } from './context.ts';
import type { DecisionCard } from './groups.ts';

export function doorsCard(_context: KpContext): DecisionCard[] {
  return [];
}
