// What walls, ceilings, floors and doors consist of, in one table for the whole object.
import type { KpContext } from './context.ts';

export interface ConstructionRow {
  title: string;
  /** The layers. */
  comp: string;
  /** W/(m²·K), as text. */
  k: string;
  note: string;
}

export function constructionsTable(_context: Pick<KpContext, 'rooms' | 'doors'>): ConstructionRow[] {
  return [];
}
