// The first page: what is offered, in a few figures and lines.
import type { PanelSpecRow } from '../../construction/panelSpec.ts';
import type { KpBuildFlags } from './context.ts';
import type { KpChamber, KpColdChamber, KpDoor } from './rooms.ts';

export interface KpCover {
  title: string;
  subtitle: string;
  lead: string;
  /** Large figures. */
  facts: { v: string; unit: string; k: string }[];
  /** What the customer gets. */
  gets: { k: string; v: string; note?: string }[];
}

export function kpCover(
  _rooms: readonly KpChamber[],
  _cold: readonly KpColdChamber[],
  _spec: readonly PanelSpecRow[],
  _flags: KpBuildFlags,
  _doors: readonly KpDoor[],
): KpCover {
  return { title: '', subtitle: '', lead: '', facts: [], gets: [] };
}
