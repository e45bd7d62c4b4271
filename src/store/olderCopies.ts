// Older copies of a project, kept beside it in ".versions".
import { mkdirSync, readdirSync, readFileSync, rmSync, type Stats } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { freePath, modifiedOf, writeWhole } from '../server/wholeFile.ts';
import { EXT, stampOf, withoutEnding } from './fileNames.ts';

const VERSIONS = '.versions';

/** Older copies kept of each project. */
const KEEP_VERSIONS = 20;

/** Copies a project that is about to be overwritten, and drops its oldest copies. */
export function keepOlderCopy(path: string, stats: Stats): void {
  const folder = join(dirname(path), VERSIONS);
  const base = withoutEnding(basename(path), EXT);
  mkdirSync(folder, { recursive: true });
  const copy = `${base} ${stampOf(modifiedOf(stats))}`;
  writeWhole(
    freePath(folder, (k) => `${copy}${k && `-${k}`}${EXT}`),
    readFileSync(path),
  );
  for (const old of copiesOf(base, folder).slice(0, -KEEP_VERSIONS)) {
    try {
      rmSync(join(folder, old));
    } catch {
      // A copy that is open elsewhere goes with a later save.
    }
  }
}

/** The copies of one project, oldest first; "Склад 2" lies in the same folder as "Склад". */
function copiesOf(base: string, folder: string): string[] {
  const copies: { name: string; stamp: string; number: number }[] = [];
  for (const name of readdirSync(folder)) {
    if (!name.startsWith(`${base} `) || !name.endsWith(EXT)) continue;
    const rest = name.slice(base.length + 1, -EXT.length);
    const [, stamp, number] = /^(\d{4}-\d\d-\d\dT\d\d-\d\d-\d\d-\d{3}Z)(?:-(\d+))?$/.exec(rest) ?? [];
    if (stamp) copies.push({ name, stamp, number: Number(number ?? 1) });
  }
  // By number within a moment: as text, "-10" and "-2" would stand before the first copy.
  copies.sort((a, b) => (a.stamp === b.stamp ? a.number - b.number : a.stamp < b.stamp ? -1 : 1));
  return copies.map(({ name }) => name);
}
