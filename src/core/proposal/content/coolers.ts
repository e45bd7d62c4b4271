// Why these air coolers: what they give at the regime of the room, and what the next smaller ones would.
import type { KpContext } from './context.ts';
import type { DecisionCard } from './groups.ts';

export function coolersCard(_context: KpContext): DecisionCard[] {
  return [];
}
