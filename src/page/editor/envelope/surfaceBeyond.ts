// What the table and the panel of surfaces say of the things beyond them.
import type { Adjacency, ChamberInput, Surface } from '../../../core/records.ts';
import { ROOF_EXTRA_K } from '../../../core/room/outdoorAir.ts';
import { hasPanelRoof } from '../../../core/room/roof.ts';
import { SURFACE_LABELS } from '../../../core/room/surfaces.ts';

export const ADJACENCY_TITLES: Readonly<Record<Adjacency, string>> = {
  outdoor: 'Улица',
  adjacentRoom: 'Соседнее помещение',
  corridor: 'Коридор / помещение',
  ground: 'Грунт',
};

export function surfaceTitle(input: ChamberInput, { id }: Surface): string {
  return id === 'ceiling' && hasPanelRoof(input) ? 'Кровля (сэндвич-панели)' : SURFACE_LABELS[id];
}

/** What counts: the engineer's word over that of the plan. */
export function adjacencyOf({ manual, adjacency }: Surface): Adjacency | undefined {
  return manual ? manual.adjacency : adjacency;
}

/** The plan knows what lies there. */
export function isFoundOnPlan({ adjacentChamberId, byBuilding, parts }: Surface): boolean {
  return adjacentChamberId !== undefined || byBuilding === true || parts !== undefined;
}

/** The outdoor air of a surface, by its source. */
export function cityText({ climate }: ChamberInput, { id }: Surface): string {
  return id === 'ceiling' ? `${climate.region}, над кровлей +${ROOF_EXTRA_K} К` : climate.region;
}
