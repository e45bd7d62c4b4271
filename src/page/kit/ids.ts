// Names that no other computer gives: of projects, devices and installations.
import { readText, writeText } from './browserStorage.ts';
import { hex, sha256Hex } from './sha256.ts';

const ID_BYTES = 12;

export function randomId(prefix: string): string {
  return prefix + hex(crypto.getRandomValues(new Uint8Array(ID_BYTES)));
}

/** An id that is the same for the same text, in whichever form its letters are composed. */
export async function textId(prefix: string, text: string): Promise<string> {
  return prefix + (await sha256Hex(text.normalize('NFC'))).slice(0, 2 * ID_BYTES);
}

/** The id that this browser keeps under a key; made at the first question. */
export function keptId(key: string, prefix: string): string {
  const kept = readText(key);
  if (/^[A-Za-z0-9_-]{8,64}$/.test(kept)) return kept;
  const id = randomId(prefix);
  writeText(key, id);
  return id;
}
