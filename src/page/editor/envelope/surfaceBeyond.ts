// What the table and the panel of surfaces say of the things beyond them.
import { splitLayers } from '../../../core/data/wallBases.ts';
import { wallOwnership } from '../../../core/plan/wallOwnership.ts';
import type { ChamberInput, Surface } from '../../../core/records.ts';
import { ROOF_EXTRA_K } from '../../../core/room/outdoorAir.ts';
import { hasPanelRoof } from '../../../core/room/roof.ts';
import { isWall, SURFACE_LABELS } from '../../../core/room/surfaces.ts';
import type { Editor } from '../editor.ts';

export function surfaceTitle(input: ChamberInput, { id }: Surface): string {
  return id === 'ceiling' && hasPanelRoof(input) ? 'Кровля (сэндвич-панели)' : SURFACE_LABELS[id];
}

/** Whether the plan knows what lies there. */
export function isFoundOnPlan({ adjacentChamberId, byBuilding, parts }: Surface): boolean {
  return adjacentChamberId !== undefined || byBuilding === true || parts !== undefined;
}

/** Whether a neighbour's wall closes this one: the room puts no panels there. */
export function isClosedByNeighbour({ rooms, room }: Editor, { id }: Surface): boolean {
  return isWall(id) && wallOwnership(rooms, room.id).skip.includes(id);
}

/** Whether the neighbour is an existing room, whose own wall is what stands here. */
export function isNeighbourWall(editor: Editor, surface: Surface): boolean {
  return surface.existingLayers !== undefined && isClosedByNeighbour(editor, surface);
}

/** Base and insulation of what stands here: of the neighbour's own wall, or of the room's. */
export function baseAndInsulation(surface: Surface, ofNeighbour: boolean): ReturnType<typeof splitLayers> {
  const { existingLayers, layers } = surface;
  return splitLayers({ ...surface, layers: (ofNeighbour && existingLayers) || layers });
}

/** The outdoor air of a surface, by its source. */
export function cityText({ climate }: ChamberInput, { id }: Surface): string {
  return id === 'ceiling' ? `${climate.region}, над кровлей +${ROOF_EXTRA_K} К` : climate.region;
}
