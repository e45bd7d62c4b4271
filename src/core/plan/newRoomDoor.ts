// A room copied from another one has that room's door, which may now open into a neighbour.
import type { Chamber, ChamberInput, WallId } from '../records.ts';
import { isCooled, PASSING, purposeIn } from '../room/purpose.ts';
import { WALLS } from '../room/surfaces.ts';
import { neighboursOf } from './contacts.ts';
import { syncLinks } from './links.ts';

/** Moves the main door of an existing room to its first wall without a neighbour. */
export function doorToFreeWall(chambers: Chamber[], id: string): Chamber[] {
  const chamber = chambers.find((one) => one.id === id);
  if (!chamber?.input.existingRoom || chamber.input.noDoors) return chambers;
  const busy = new Set(neighboursOf(chambers, id).map(({ wall }) => wall));
  return withDoorOn(
    chambers,
    chamber,
    WALLS.find((wall) => !busy.has(wall)),
  );
}

/**
 * Moves the main door of a chamber that opens into another chamber to a corridor, else into the open or to where people
 * work. `isShut`: whether a wall without neighbours must not have the door either.
 */
export function doorForChamber(
  chambers: Chamber[],
  id: string,
  isShut: (wall: WallId) => boolean = () => false,
): Chamber[] {
  const chamber = chambers.find((one) => one.id === id);
  if (!chamber || chamber.input.existingRoom || chamber.input.noDoors) return chambers;
  const neighbours = neighboursOf(chambers, id);
  const byId = new Map(chambers.map((one) => [one.id, one.input]));
  // The corridor of a new building is a room without cold, not an existing one.
  const isCorridor = (input: ChamberInput | undefined) =>
    input && !input.machineRoom && (input.existingRoom || (isCooled(chamber.input) && !isCooled(input)));
  const rank = (wall: WallId) => {
    const beyond = neighbours
      .filter((contact) => contact.wall === wall)
      .map((contact) => byId.get(contact.id));
    if (beyond.length === 0) return isShut(wall) ? 0 : 1;
    if (beyond.every(isCorridor)) return 2;
    return beyond.every((input) => input && isCooled(input) && PASSING.includes(purposeIn(input))) ? 1 : 0;
  };
  if (rank(chamber.input.door.wall ?? 'wallA') > 0) return chambers;
  const best = WALLS.reduce((found, wall) => (rank(wall) > rank(found) ? wall : found));
  return rank(best) > 0 ? withDoorOn(chambers, chamber, best) : chambers;
}

function withDoorOn(chambers: Chamber[], chamber: Chamber, wall: WallId | undefined): Chamber[] {
  const { input } = chamber;
  if (!wall || wall === (input.door.wall ?? 'wallA')) return chambers;
  const moved = { ...chamber, input: { ...input, door: { ...input.door, wall } } };
  return syncLinks(chambers.map((one) => (one === chamber ? moved : one)));
}
