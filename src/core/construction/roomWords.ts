import type { AnyChamber } from '../records.ts';
import { isCooled } from '../room/purpose.ts';
import { roomsForChambers } from '../text/words.ts';

/** Puts the texts of the construction part in the words of the object: without cold it has no chambers. */
export function roomWords(chambers: readonly AnyChamber[]): (text: string) => string {
  return chambers.some(({ input }) => isCooled(input)) ? (text) => text : roomsForChambers;
}
