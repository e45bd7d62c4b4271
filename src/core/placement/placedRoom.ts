// What places coolers, units and pipes. Whatever else changes in a room leaves them where they are.
import { memoByRef } from '../memo.ts';
import type { Opening, PlacedInput, PlacedRoom } from '../records.ts';

/** With every field, so that the compiler misses those that are forgotten here. */
type Whole<Fields> = { [Key in keyof Required<Fields>]: Fields[Key] | undefined };

export const placedRoom = memoByRef(({ id, place, at, building, steel, input }: PlacedRoom): PlacedRoom => {
  const room: Whole<PlacedRoom> = { id, place, at, building, steel, input: placedInput(input) };
  return room as PlacedRoom;
});

const placedInput = memoByRef((input: PlacedInput): PlacedInput => {
  const { roof, noDoors, equipment, existingRoom, machineRoom } = input;
  const { length, width, height } = input.room;
  const placed: Whole<PlacedInput> = {
    roof,
    noDoors,
    equipment,
    existingRoom,
    machineRoom,
    room: { length, width, height },
    door: opening(input.door),
    moreDoors: input.moreDoors?.map(opening),
    sharedDoors: input.sharedDoors?.map(opening),
    surfaces: input.surfaces.map(({ id, adjacency }) => ({ id, ...(adjacency && { adjacency }) })),
  };
  return placed as PlacedInput;
});

function opening({ wall = 'wallA', position = 0.5, width, height }: Opening): Opening {
  return { wall, position, width, height };
}
