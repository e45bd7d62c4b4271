// Files that are known and lie elsewhere now: nobody reads them, or pays for them, a second time.
import { basename } from 'node:path/posix';
import type { ArchiveFile } from './database.ts';

export type PlacedFile = Pick<ArchiveFile, 'path' | 'rel' | 'size' | 'mtime'>;

/** The old paths by the new ones, of files that are gone and files that nobody knew. */
export function movedFiles(
  gone: readonly PlacedFile[],
  found: readonly PlacedFile[],
): ReadonlyMap<string, string> {
  const moved = new Map<string, string>();
  // The whole archive lies elsewhere, or under another name. A copy of it may have new times.
  pair(gone, found, ({ rel, size }) => `${size} ${plain(rel)}`, moved);
  // A folder has another name, or the file another folder.
  pair(gone, found, ({ rel, size, mtime }) => `${size} ${mtime} ${basename(plain(rel))}`, moved);
  return moved;
}

/** Notes files with equal keys as moved. Of equal copies each gets the one whose place was called most like its own. */
function pair(
  gone: readonly PlacedFile[],
  found: readonly PlacedFile[],
  keyOf: (file: PlacedFile) => string,
  moved: Map<string, string>,
): void {
  const taken = new Set(moved.values());
  const goneBy = Map.groupBy(
    gone.filter(({ path }) => !taken.has(path)),
    keyOf,
  );
  const foundBy = Map.groupBy(
    found.filter(({ path }) => !moved.has(path)),
    keyOf,
  );
  for (const [key, files] of foundBy) {
    const pairs = files.flatMap((file) =>
      (goneBy.get(key) ?? []).map((old) => ({
        file,
        old,
        likeness: likeness(plain(file.rel), plain(old.rel)),
      })),
    );
    for (const { file, old } of pairs.sort((a, b) => b.likeness - a.likeness)) {
      if (moved.has(file.path) || taken.has(old.path)) continue;
      moved.set(file.path, old.path);
      taken.add(old.path);
    }
  }
}

/** Letters that two names have in common at their beginnings and at their ends. */
function likeness(a: string, b: string): number {
  const shorter = Math.min(a.length, b.length);
  let start = 0;
  while (start < shorter && a[start] === b[start]) start += 1;
  let end = 0;
  while (end < shorter - start && a.at(-1 - end) === b.at(-1 - end)) end += 1;
  return start + end;
}

/** The path in one spelling: disks write й as one letter or as two, and systems have different separators. */
function plain(rel: string): string {
  return rel.normalize('NFC').replaceAll('\\', '/');
}
