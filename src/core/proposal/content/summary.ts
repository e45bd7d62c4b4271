// What each room needs and what its equipment gives, in a row for each group.
import type { KpContext } from './context.ts';

export interface SummaryRow {
  label: string;
  need: string;
  comp: string;
  compNote: string;
  coolers: string;
  coolersNote: string;
  /** Compressor or coolers fall short. */
  bad: boolean;
}

export function chamberSummary(_context: KpContext): SummaryRow[] {
  return [];
}
