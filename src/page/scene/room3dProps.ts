import type { MouseEvent } from 'react';
import type { PanelLayout } from '../../core/construction/panels/panelSpec.ts';
import type { ElementRef } from '../../core/plan/elementRef.ts';
import type { ChamberInput, SurfaceId } from '../../core/records.ts';
import type { RoomAround } from '../../core/scene/roomModel.ts';

/** What every 3D view of one room gets. */
export interface Room3dProps {
  input: ChamberInput;
  chamberId: string;
  chamberName?: string;
  /** The chosen surface. */
  selected?: SurfaceId | undefined;
  onSelect: (surface: SurfaceId) => void;
  /** Layout of its panels, given while their joints are shown. */
  panels?: PanelLayout | undefined;
  neighbors: readonly RoomAround[];
  onNeighbor?: (id: string) => void;
  /** A door was dragged along its wall: which of the room's own, and its new position. */
  onDoorMove?: (index: number, position: number) => void;
  onMenu?: (event: MouseEvent, element: ElementRef) => void;
}
