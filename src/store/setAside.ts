// Of two versions of a file that were written on computers out of touch, a synchronising program sets one aside under a
// name that is no project's. Its author had read that it was saved.
import { mkdirSync, readFileSync, renameSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { saveName } from '../core/project/file/versions.ts';
import { freePath } from '../server/wholeFile.ts';
import { cleanBase, cut, EXT, safeFile } from './fileNames.ts';
import { VERSIONS } from './olderCopies.ts';
import { filesNamed } from './projectPaths.ts';
import { textsWithSave } from './storedProject.ts';

/**
 * Gives such versions names of the usual form, so that they stand in the projects list. What a project in `dir` has
 * already, or goes on from, is an older copy.
 */
export function nameSetAside(dir: string): void {
  for (const file of filesNamed((name) => usualBase(name) !== undefined, dir)) {
    const path = join(dir, file);
    const base = cut(usualBase(basename(file))!, 96); // leaves room for a number
    try {
      const folder = isHeld(path, dir) ? join(dirname(path), VERSIONS) : dirname(path);
      mkdirSync(folder, { recursive: true });
      renameSync(
        path,
        freePath(folder, (k) => safeFile(`${base}${k && ` -${k}`}`)),
      );
    } catch {
      // The other program still has it open: the next start tries again.
    }
  }
}

/** Whether a project in `dir` has this version, or goes on from it. While one cannot be read, nobody knows: not. */
function isHeld(path: string, dir: string): boolean {
  try {
    return textsWithSave(saveName(readFileSync(path, 'utf8')), dir).length > 0;
  } catch {
    return false;
  }
}

/** "Юг-NOUTBUK" for "Юг.nivalocalc-NOUTBUK.json"; nothing for other names, also those of projects. */
function usualBase(name: string): string | undefined {
  if (name.toLowerCase().endsWith(EXT)) return undefined;
  const [, base, mark] = /^(.+)\.nivalocalc(.+)\.json$/i.exec(name) ?? [];
  return base && (cleanBase(base + mark) || undefined);
}
