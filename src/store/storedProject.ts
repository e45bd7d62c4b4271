// What the store reads of a project. Files come from other programs and versions, too: nothing is taken for granted.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { names, saveName } from '../core/project/file/versions.ts';
import { projectFiles } from './projectPaths.ts';

/** The fields the store looks at, each of any type or absent. */
export interface StoredProject {
  meta?: Loose<'name' | 'customer' | 'engineer' | 'status' | 'id' | 'folder' | 'country' | 'currency'>;
  chambers?: unknown;
  build?: Loose<'city'>;
  cost?: { kp?: Loose<'number'> } | null;
  digest?: unknown;
  savedAt?: unknown;
  versions?: unknown;
}

type Loose<Keys extends string> = { [Key in Keys]?: unknown } | null;

/** The project of a text that parses; otherwise nothing is known of it. */
export function readStored(text: string): StoredProject {
  try {
    return parseStored(text);
  } catch {
    return {};
  }
}

export function parseStored(text: string): StoredProject {
  return (JSON.parse(text) as StoredProject | null) ?? {};
}

/**
 * Whether a folder has this save of a project, or a text of it that goes on from there. The save may lie there under
 * another id, which a comparison with an account has given its file.
 */
export function hasSave(id: unknown, save: string, dir: string): boolean {
  const opening = save.slice(0, save.lastIndexOf(' '));
  return projectFiles(dir).some((file) => {
    const text = readFileSync(join(dir, file), 'utf8');
    if (!text.includes(opening) || !names(text, save)) return false; // to parse them all would take seconds
    return saveName(text) === save || readStored(text).meta?.id === id;
  });
}
