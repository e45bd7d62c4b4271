// From which texts a window of this computer has made the one in a project's file, edit by edit.
import { isRecord, onlyText, parseJson } from '../../core/plainRecords.ts';
import { keepDurable, readDurable } from '../kit/durableStore.ts';
import { sha256Hex } from '../kit/sha256.ts';

interface Steps {
  /** Time of the file with the last text, ms. */
  modified: number;
  /** Hashes of the texts, each of them saved over the one before it. */
  hashes: readonly string[];
}

/** A laptop may be offline for days. */
const KEPT = 500;

/**
 * Notes the text that a file now has: one that was read from it, or saved there over that of the time `before`. Where the
 * browser keeps nothing, a comparison with an account makes a copy too many, but no text is lost.
 */
export async function noteText(text: string, modified: number, before?: number): Promise<void> {
  const project = parseJson(text);
  const id = isRecord(project) && isRecord(project.meta) ? onlyText(project.meta.id) : '';
  if (id === '') return;
  try {
    const [hash, known] = await Promise.all([sha256Hex(text), stepsOf(id)]);
    const isNext = before === undefined ? known?.hashes.at(-1) === hash : known?.modified === before;
    const earlier = isNext ? known!.hashes.filter((one) => one !== hash) : [];
    await keepDurable(keyOf(id), { modified, hashes: [...earlier, hash].slice(-KEPT) } satisfies Steps);
  } catch {}
}

/** Hashes of the texts that a project's text was made from. */
export async function madeFrom(id: string, hash: string): Promise<readonly string[]> {
  const steps = await stepsOf(id).catch(() => undefined);
  return steps?.hashes.at(-1) === hash ? steps.hashes : [];
}

async function stepsOf(id: string): Promise<Steps | undefined> {
  return (await readDurable(keyOf(id))) as Steps | undefined;
}

function keyOf(id: string): string {
  return `steps ${id}`;
}
