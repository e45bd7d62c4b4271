// Of two versions of a file that were written on computers out of touch, a synchronising program sets one aside under a
// name that is no project's. Its author had read that it was saved.
import { existsSync, mkdirSync, readFileSync, renameSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { kinship, saveName } from '../core/project/file/versions.ts';
import { freePath, moveEntry } from '../server/wholeFile.ts';
import { cleanBase, cut, EXT, safeFile } from './fileNames.ts';
import { keepingOlderCopy, VERSIONS } from './olderCopies.ts';
import { filesNamed } from './projectPaths.ts';
import { hasSave, readStored } from './storedProject.ts';

/**
 * Marks that such programs give: "-NOUTBUK", " (1)", " (конфликтующая копия …)", ".sync-conflict-…". With any other one
 * the user has copied the project, and wants both.
 */
const SET_ASIDE = /\.nivalocalc(-\S.*| \(\d+\)|.*(conflict|конфликт).*)\.json$/i;

/**
 * Finds such versions their place in `dir`. One that goes on from its project is that project. What another file has
 * already, or goes on from, is an older copy. All others get names of the usual form, so that they stand in the projects
 * list. `isDeleted`: the project in `dir` is about to go.
 */
export function nameSetAside(dir: string, { isDeleted = false } = {}): void {
  for (const file of filesNamed((name) => usualBase(name) !== undefined, dir)) {
    const path = join(dir, file);
    const project = path.replace(/(\.nivalocalc)[^/\\]+$/i, '$1.json');
    const base = cut(usualBase(basename(file))!, 96); // leaves room for a number
    try {
      const isSetAside = SET_ASIDE.test(file);
      if (isSetAside && !isDeleted && isAfter(path, project)) {
        keepingOlderCopy(project, () => moveEntry(path, project));
        continue;
      }
      const isOlder = isSetAside && isHeld(path, dir);
      const place = isOlder ? join(dirname(path), VERSIONS) : dirname(path);
      mkdirSync(place, { recursive: true });
      renameSync(
        path,
        freePath(place, (k) => safeFile(`${base}${k && ` -${k}`}`)),
      );
    } catch {
      // The other program still has it open: the next start tries again.
    }
  }
}

/** Whether the text of the one file goes on from that of the other. */
function isAfter(path: string, other: string): boolean {
  return existsSync(other) && kinship(readFileSync(path, 'utf8'), readFileSync(other, 'utf8')) === 'newer';
}

/** Whether a project in `dir` has this version, or goes on from it. While one cannot be read, nobody knows: not. */
function isHeld(path: string, dir: string): boolean {
  try {
    const text = readFileSync(path, 'utf8');
    return hasSave(readStored(text).meta?.id, saveName(text), dir);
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
