// Files that are never half-written: whatever happens, the old file or the new one is there.
import {
  closeSync,
  existsSync,
  fsyncSync,
  futimesSync,
  openSync,
  renameSync,
  rmSync,
  type Stats,
  statSync,
  writeFileSync,
} from 'node:fs';
import { basename, dirname, join } from 'node:path';

/** Permissions of a file that holds secrets: for its owner alone. */
export const OWNER_ONLY = 0o600;

/**
 * Writes a file beside its target, flushes it to the disk and puts it in place; `times` are given to it. Without a
 * `mode` it keeps the permissions of the old file.
 */
export function writeWhole(
  target: string,
  data: string | Uint8Array,
  times?: Stats,
  mode = statSync(target, { throwIfNoEntry: false })?.mode,
): void {
  // The process id keeps two programs on one folder apart; the leading dot hides a leftover from the lists.
  const name = `.${basename(target).replace(/^\.+/, '')}.${process.pid}.tmp`;
  const temporary = join(dirname(target), name);
  try {
    const file = openSync(temporary, 'w', mode);
    try {
      writeFileSync(file, data);
      // Whole milliseconds: the time is also the token by which clients recognise a file.
      if (times) futimesSync(file, modifiedOf({ mtimeMs: times.atimeMs }) / 1000, modifiedOf(times) / 1000);
      fsyncSync(file);
    } finally {
      closeSync(file);
    }
    moveEntry(temporary, target);
  } catch (error) {
    rmSync(temporary, { force: true });
    throw error;
  }
}

/** What a rename meets where another program has the file open. */
const IN_USE = ['EPERM', 'EACCES', 'EBUSY'];

/** Pauses between the tries, ms. */
const WAITS = [10, 20, 40, 80, 160, 320, 400];

/**
 * Renames a file or a folder. Virus scanners, the search index and synchronised folders hold one for a moment: then it
 * is tried again for about a second. Nothing else runs meanwhile, since the steps of a save belong together.
 */
export function moveEntry(from: string, to: string): void {
  for (const wait of WAITS) {
    try {
      renameSync(from, to);
      return;
    } catch (error) {
      if (!IN_USE.includes((error as NodeJS.ErrnoException).code ?? '')) throw error;
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, wait);
    }
  }
  renameSync(from, to);
}

/** The file's modification time in whole milliseconds, as every client sees it. */
export function modifiedOf(stats: Pick<Stats, 'mtimeMs'>): number {
  return Math.round(stats.mtimeMs);
}

/**
 * The first free path of a folder: `nameOf('')`, then `nameOf(2)`, `nameOf(3)` and so on. The entry at `own`, which
 * is to be renamed, takes no name from itself.
 */
export function freePath(folder: string, nameOf: (k: number | '') => string, own?: string): string {
  for (let k = 1; ; k++) {
    const path = join(folder, nameOf(k === 1 ? '' : k));
    if (!existsSync(path) || path === own || (own && isSameEntry(path, own))) return path;
  }
}

/** Whether two paths differ in letter case only and the system sees one entry in them. */
function isSameEntry(path: string, other: string): boolean {
  if (path.toLowerCase() !== other.toLowerCase()) return false;
  const [a, b] = [statSync(path, { bigint: true }), statSync(other, { bigint: true })];
  return a.ino === b.ino && a.dev === b.dev;
}
