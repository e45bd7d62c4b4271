// Which texts of a project this computer has had in common with the service.
import { keepDurable, readDurable } from '../kit/durableStore.ts';
import type { CommonTexts } from './syncProjects.ts';

/** More than a minute's saves: so much the browser's plain storage may lag behind. */
const KEPT = 20;

/**
 * The hashes of common texts, as the browser keeps them. Where it keeps nothing, a lost answer may end in a second
 * copy, but no text is lost. `between`: the folder and the account that had them. Another folder may hold older texts.
 */
export function commonTexts(between: string): CommonTexts {
  const keyOf = (id: string) => `project ${between} ${id}`;
  const of = async (id: string) => {
    const hashes = await readDurable(keyOf(id)).catch(() => undefined);
    return Array.isArray(hashes) ? (hashes as string[]) : [];
  };
  const keep = (id: string, hashes: readonly string[]) => keepDurable(keyOf(id), hashes).catch(() => {});
  return {
    of,
    sending: async (id, hash) => keep(id, [...(await of(id)), hash].slice(-KEPT)),
    taken: (id, hash) => keep(id, [hash]),
  };
}
