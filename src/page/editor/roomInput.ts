import type { ChamberInput } from '../../core/records.ts';

/** What a part of a room's step gets: the room as it is shown, and the way to change the stored one. */
export interface RoomInputProps {
  input: ChamberInput;
  /** Runs the change on a copy of the stored input. */
  update: (change: (input: ChamberInput) => void) => void;
}
