// Norms, handbooks and catalogues behind the proposal.
import type { KpBuildFlags, KpContext } from './context.ts';
import type { KpChamber } from './rooms.ts';

export interface SourceRow {
  name: string;
  what: string;
}

export function kpSources({ rooms }: KpContext, flags: KpBuildFlags): SourceRow[] {
  return buildSources(rooms, flags);
}

/** Of walls, roofs and the construction part; all that an object without cold rests on. */
export function buildSources(_rooms: readonly KpChamber[], _flags: KpBuildFlags): SourceRow[] {
  return [];
}
