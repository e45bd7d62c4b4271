// Which rooms buy which doors: a door between two rooms is supplied once, by the cooled one of them.
import type { AnyChamber, Door, SharedDoor } from '../records.ts';
import { doorDesignT, exchangeDoors } from '../room/doorSides.ts';
import { doorsOf, isOpening, withGasTightDefault } from '../room/doorTypes.ts';
import { isCooled } from '../room/purpose.ts';
import { orderOf } from './links.ts';
import { isInLeftOut } from './wallOwnership.ts';

/** `tDesign` is the temperature on the colder side. */
export type DoorToSupply = (Door | SharedDoor) & { tDesign: number };

/**
 * The doors to buy for every room that is to be built, by its id. Existing rooms have their doors, and a partition that
 * is left out has none.
 */
export function doorsToSupply(chambers: readonly AnyChamber[]): Map<string, DoorToSupply[]> {
  const built = chambers.filter(({ input }) => !input.existingRoom);
  const uncooled = new Set(built.filter(({ input }) => !isCooled(input)).map(({ id }) => id));
  const intoCooled = new Set(
    built
      .filter(({ id }) => !uncooled.has(id))
      .flatMap(({ input }) => (input.sharedDoors ?? []).map(doorKey)),
  );
  const order = orderOf(chambers);
  return new Map(
    built.map((room) => {
      const { id, input } = room;
      const hasWall = (door: Door) => !isInLeftOut(chambers, room, door);
      const { duplicates } = exchangeDoors(input, 'modern');
      const own = doorsOf(input).map((door, fromIndex) => ({
        door: { ...withGasTightDefault(input, door), tDesign: doorDesignT(input, door) },
        isBoughtBeyond:
          intoCooled.has(doorKey({ fromId: id, fromIndex })) ||
          duplicates.some(
            ({ own: index, shared }) =>
              index === fromIndex &&
              uncooled.has(shared.fromId) &&
              order.get(shared.fromId)! < order.get(id)!,
          ),
      }));
      const toBuy: DoorToSupply[] = own
        .filter(({ door, isBoughtBeyond }) => !isOpening(door) && !(uncooled.has(id) && isBoughtBeyond))
        .map(({ door }) => door)
        .filter(hasWall);
      if (uncooled.has(id)) return [id, toBuy];
      const sameAsOwn = new Set(duplicates.map(({ shared }) => shared));
      const theirs = (input.sharedDoors ?? []).filter(
        (door) => uncooled.has(door.fromId) && !sameAsOwn.has(door) && !isOpening(door) && hasWall(door),
      );
      const colderSide = (door: SharedDoor) => Math.min(input.room.tRoom, door.tBeyond);
      return [id, [...toBuy, ...theirs.map((door) => ({ ...door, tDesign: colderSide(door) }))]];
    }),
  );
}

function doorKey({ fromId, fromIndex }: Pick<SharedDoor, 'fromId' | 'fromIndex'>): string {
  return `${fromId}|${fromIndex}`;
}
