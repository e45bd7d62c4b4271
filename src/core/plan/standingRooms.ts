// Rooms that count as built although no building stands on the site: neither they nor the walls that the new rooms
// share with them are sold, which is right only when somebody else builds them.
import type { WorkingChamber } from '../records.ts';
import { isWall } from '../room/surfaces.ts';
import { isLower } from './places.ts';

export interface StandingRoom {
  room: WorkingChamber;
  /** New rooms have no panels of their own towards it. */
  sharesWalls: boolean;
}

/** The rooms that stand already; none in an existing building, where that is plain. */
export function standingRooms(chambers: readonly WorkingChamber[]): StandingRoom[] {
  if (chambers.some(({ building }) => building)) return [];
  return chambers
    .filter(({ input }) => input.existingRoom)
    .map((room) => ({ room, sharesWalls: chambers.some((other) => restsOn(other, room)) }));
}

function restsOn({ input }: WorkingChamber, standing: WorkingChamber): boolean {
  // Above a lower room a chamber has panels of its own.
  if (input.existingRoom || isLower(standing.input.room.height, input.room.height)) return false;
  return input.surfaces.some(
    ({ id, adjacentChamberId, parts = [] }) =>
      isWall(id) &&
      (adjacentChamberId === standing.id || parts.some(({ chamberId }) => chamberId === standing.id)),
  );
}
