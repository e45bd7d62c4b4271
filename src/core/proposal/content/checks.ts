// What was checked, and what the checks found.
import type { KpContext } from './context.ts';

export interface KpChecks {
  ok: string[];
  bad: string[];
}

export function kpChecks(_context: KpContext): KpChecks {
  return { ok: [], bad: [] };
}
