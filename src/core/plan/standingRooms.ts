// Rooms that count as built although no building stands on the site: neither they nor the walls that the new rooms
// share with them are sold, which is right only when somebody else builds them.
import { memoByRef } from '../memo.ts';
import type { AnyChamber, WorkingChamber } from '../records.ts';
import { wallOwnership } from './wallOwnership.ts';

export interface StandingRoom {
  room: WorkingChamber;
  /** New rooms have no panels of their own towards it. */
  sharesWalls: boolean;
}

/** The rooms that stand already; none in an existing building, where that is plain. */
export const standingRooms = memoByRef((chambers: readonly WorkingChamber[]): StandingRoom[] => {
  if (chambers.some(({ building }) => building)) return [];
  return chambers
    .filter(({ input }) => input.existingRoom)
    .map((room) => ({ room, sharesWalls: takesWalls(room.id, chambers) }));
});

/** Whether new rooms have no panels of their own towards a room that stands. */
export function takesWalls(standing: string, chambers: readonly AnyChamber[]): boolean {
  return chambers.some(
    ({ id, input }) =>
      !input.existingRoom &&
      Object.values(wallOwnership(chambers, id).walls).some(({ taken }) =>
        taken.some(({ chamberId }) => chamberId === standing),
      ),
  );
}
