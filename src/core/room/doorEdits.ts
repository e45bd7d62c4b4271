// What the engineer does to the doors of a room, in place.
import type { ChamberInput } from '../records.ts';
import { doorsOf } from './doorTypes.ts';

/** Removes a door by its place among the room's own ones. Without the last one the room has none. */
export function removeDoor(input: ChamberInput, index: number): void {
  const [first, ...others] = doorsOf(input).filter((_, i) => i !== index);
  delete input.moreDoors;
  if (!first) {
    // The record stays: it is the door that the room gets back.
    input.noDoors = true;
    return;
  }
  input.door = first;
  if (others.length > 0) input.moreDoors = others;
}
