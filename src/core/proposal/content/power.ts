// Why the refrigerating capacity was taken as it was: by the day, or by the worst hours of the shift.
import type { KpContext } from './context.ts';
import type { DecisionCard } from './groups.ts';

export function powerCard(_context: KpContext): DecisionCard[] {
  return [];
}
