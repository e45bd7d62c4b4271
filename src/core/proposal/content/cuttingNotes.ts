// Which surfaces of each room are drawn with their panels, and what the customer should know about the others.
import type { PanelSurface } from '../../construction/panelCut.ts';
import type { ChamberPanels } from '../../construction/panels.ts';
import type { WallId, WorkingChamber } from '../../records.ts';

/** Of one room with panels. */
export interface CuttingNotes {
  chamber: WorkingChamber;
  /** Those that no earlier room shows already. */
  draw: PanelSurface[];
  /** Surfaces cut like those of an earlier room, by their names. */
  same: { ids: string[]; as: string }[];
  shared: SharedWall[];
  notes: string[];
}

/** A wall that the room has in common with others, or that they build. */
export interface SharedWall {
  wall: WallId;
  /** Name of the room behind it. */
  with: string;
  /** That room stands already. */
  existing: boolean;
  /** There is no partition. */
  off: boolean;
}

export function panelCuttingNotes(
  _chambers: readonly WorkingChamber[],
  _layouts: readonly ChamberPanels[],
): CuttingNotes[] {
  return [];
}
