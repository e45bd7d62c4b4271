// What places coolers, units and pipes. Whatever else changes in a room leaves them where they are.
import { memoByRef } from '../memo.ts';
import type { Opening, PlacedInput, PlacedRoom } from '../records.ts';

export const placedRoom = memoByRef(
  (room: PlacedRoom): PlacedRoom => ({
    ...picked(room, ['id', 'place', 'at', 'building', 'steel']),
    input: placedInput(room.input),
  }),
);

const placedInput = memoByRef(
  (input: PlacedInput): PlacedInput => ({
    ...picked(input, ['roof', 'noDoors', 'equipment', 'existingRoom', 'machineRoom']),
    room: picked(input.room, ['length', 'width', 'height']),
    door: opening(input.door),
    moreDoors: (input.moreDoors ?? []).map(opening),
    sharedDoors: (input.sharedDoors ?? []).map(opening),
    surfaces: input.surfaces.map((surface) => picked(surface, ['id', 'adjacency'])),
  }),
);

function opening(door: Opening): Opening {
  return picked(door, ['wall', 'position', 'width', 'height']);
}

function picked<T extends object, K extends keyof T>(record: T, keys: readonly K[]): Pick<T, K> {
  const part = {} as Pick<T, K>;
  for (const key of keys) if (key in record) part[key] = record[key];
  return part;
}
