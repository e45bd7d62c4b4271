// What places coolers, units and pipes. Whatever else changes in a room leaves them where they are.
import { memoByRef } from '../memo.ts';
import type { AnyChamber, ChamberInput, PlacedInput, PlacedRoom } from '../records.ts';

const ROOM = ['id', 'place', 'at', 'building', 'steel'] as const;
const INPUT = [
  ...(['room', 'roof', 'door', 'moreDoors', 'sharedDoors', 'noDoors'] as const),
  ...(['equipment', 'existingRoom', 'machineRoom'] as const),
] as const satisfies (keyof PlacedInput)[];

export const placedRoom = memoByRef(
  (chamber: AnyChamber): PlacedRoom =>
    ({ ...picked(chamber, ROOM), input: placedInput(chamber.input) }) as PlacedRoom,
);

const placedInput = memoByRef(
  (input: ChamberInput): PlacedInput => ({
    ...picked(input, INPUT),
    surfaces: input.surfaces.map(({ id, adjacency }) => ({ id, ...(adjacency && { adjacency }) })),
  }),
);

function picked<T extends object, K extends string>(record: T, keys: readonly K[]): Pick<T, K & keyof T> {
  return Object.fromEntries(
    keys.flatMap((key) => (key in record ? [[key, record[key as keyof T & K]]] : [])),
  ) as Pick<T, K & keyof T>;
}
