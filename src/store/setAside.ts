// Of two versions of a file that were written on computers out of touch, a synchronising program sets one aside under a
// name that is no project's. Its author had read that it was saved.
import { renameSync } from 'node:fs';
import { basename, join } from 'node:path';
import { freePath } from '../server/wholeFile.ts';
import { cleanBase, cut, EXT, safeFile } from './fileNames.ts';
import { filesNamed, folderOf } from './projectPaths.ts';

/** Gives such versions names of the usual form, so that they stand in the projects list. */
export function nameSetAside(dir: string): void {
  for (const file of filesNamed((name) => usualBase(name) !== undefined, dir)) {
    const base = cut(usualBase(basename(file))!, 96); // leaves room for a number
    try {
      renameSync(
        join(dir, file),
        freePath(join(dir, folderOf(file)), (k) => safeFile(`${base}${k && ` -${k}`}`)),
      );
    } catch {
      // The other program still has it open: the next start tries again.
    }
  }
}

/** "Юг-NOUTBUK" for "Юг.nivalocalc-NOUTBUK.json"; nothing for other names, also those of projects. */
function usualBase(name: string): string | undefined {
  if (name.toLowerCase().endsWith(EXT)) return undefined;
  const [, base, mark] = /^(.+)\.nivalocalc(.+)\.json$/i.exec(name) ?? [];
  return base && (cleanBase(base + mark) || undefined);
}
