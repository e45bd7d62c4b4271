// Why this compressor, and at which regime it works.
import type { KpContext } from './context.ts';
import type { DecisionCard } from './groups.ts';

export function compressorCard(_context: KpContext): DecisionCard[] {
  return [];
}
