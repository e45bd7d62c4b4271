// Older copies of a file, kept beside it in ".versions": of the projects, and of the firm's settings.
import { mkdirSync, readdirSync, readFileSync, rmSync, type Stats, statSync } from 'node:fs';
import { basename, dirname, extname, join } from 'node:path';
import { freePath, modifiedOf, writeWhole } from '../server/wholeFile.ts';
import { EXT, stampOf, withoutEnding } from './fileNames.ts';

export const VERSIONS = '.versions';

/** Older copies kept of each file. */
const KEEP_VERSIONS = 20;

/** Copies the file that `write` is about to replace, if there is one. The oldest copies go after the write only. */
export function keepingOlderCopy(path: string, write: () => void): void {
  const old = statSync(path, { throwIfNoEntry: false });
  if (old) keepCopy(path, old);
  write();
  if (old) dropOldest(path);
}

function keepCopy(path: string, stats: Stats): void {
  const { folder, base, ending } = copiesPlace(path);
  mkdirSync(folder, { recursive: true });
  const stamp = stampOf(modifiedOf(stats));
  const bytes = readFileSync(path);
  // A write that was refused has left its copy here already.
  const isKept = copiesOf(path).some(
    (copy) => copy.stamp === stamp && readFileSync(join(folder, copy.name)).equals(bytes),
  );
  if (isKept) return;
  writeWhole(
    freePath(folder, (k) => `${base} ${stamp}${k && `-${k}`}${ending}`),
    bytes,
  );
}

function dropOldest(path: string): void {
  for (const { name } of copiesOf(path).slice(0, -KEEP_VERSIONS)) {
    try {
      rmSync(join(copiesPlace(path).folder, name));
    } catch {
      // A copy that is open elsewhere goes with a later save.
    }
  }
}

/** The copies of one file, oldest first; "Склад 2" lies in the same folder as "Склад". */
function copiesOf(path: string): { name: string; stamp: string }[] {
  const { folder, base, ending } = copiesPlace(path);
  const copies: { name: string; stamp: string; number: number }[] = [];
  for (const name of readdirSync(folder)) {
    if (!name.startsWith(`${base} `) || !name.endsWith(ending)) continue;
    const rest = name.slice(base.length + 1, -ending.length);
    const [, stamp, number] = /^(\d{4}-\d\d-\d\dT\d\d-\d\d-\d\d-\d{3}Z)(?:-(\d+))?$/.exec(rest) ?? [];
    if (stamp) copies.push({ name, stamp, number: Number(number ?? 1) });
  }
  // Copies of one moment stand by number: as text, "-10" and "-2" would stand before the first copy.
  return copies.sort((a, b) => (a.stamp === b.stamp ? a.number - b.number : a.stamp < b.stamp ? -1 : 1));
}

/** Where the copies of a file lie, and how their names begin and end. A hidden file has visible copies. */
function copiesPlace(path: string): { folder: string; base: string; ending: string } {
  const file = basename(path).replace(/^\.+/, '');
  const ending = file.toLowerCase().endsWith(EXT) ? EXT : extname(file);
  return { folder: join(dirname(path), VERSIONS), base: withoutEnding(file, ending), ending };
}
