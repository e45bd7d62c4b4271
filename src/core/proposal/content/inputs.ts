// The terms of reference: what the customer gave, what norms say, and what was assumed.
import type { KpContext } from './context.ts';

export interface TzGroup {
  /** By the customer, by norms, assumed. */
  k: 'c' | 'n' | 'a';
  title: string;
  rows: TzRow[];
}

export interface TzRow {
  /** Empty on further rows of the same subject. */
  k: string;
  v: string;
  /** The rooms that it is about, where it is not about all. */
  scope?: string;
}

export function tzInputRows(_context: KpContext): TzGroup[] {
  return [];
}
