// The lines under the equipment plan: where coolers and units stand, how far the air and the pipes go.
import type { KpContext, KpFact } from './context.ts';

export function planFacts(_context: KpContext): KpFact[] {
  return [];
}
