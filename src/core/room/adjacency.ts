// What lies behind a surface of a room.
import type { Adjacency, Surface } from '../records.ts';

export const ADJACENCY_TITLES: Readonly<Record<Adjacency, string>> = {
  outdoor: 'Улица',
  adjacentRoom: 'Соседнее помещение',
  corridor: 'Коридор / помещение',
  ground: 'Грунт',
};

/** What lies beyond a surface: the engineer's word counts over that of the plan. */
export function adjacencyOf({ manual, adjacency }: Surface): Adjacency | undefined {
  return manual ? manual.adjacency : adjacency;
}
