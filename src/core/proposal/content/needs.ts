// What the customer provides.
import type { KpContext } from './context.ts';
import type { CustomerDuties } from './facts.ts';

export interface NeedItem {
  title: string;
  text: string;
}

/** `oneSystem`: all rooms have equal systems. `frames`: rooms whose steel frames are not offered, by name. */
export function customerNeeds(
  _context: KpContext,
  _duties: CustomerDuties,
  _oneSystem: boolean,
  _frames: readonly string[],
): NeedItem[] {
  return [];
}
