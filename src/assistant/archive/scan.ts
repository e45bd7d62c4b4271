// Which files the archive has: new and changed ones are noted to be read. Nothing is read here.
import { type Dirent, existsSync } from 'node:fs';
import { readdir, stat } from 'node:fs/promises';
import { extname, join, relative, sep } from 'node:path';
import type { DatabaseSync } from 'node:sqlite';
import { setImmediate } from 'node:timers/promises';
import { OFFICE, PDF } from '../../core/assistant/attachments.ts';
import { together } from '../../server/together.ts';
import { modifiedOf } from '../../server/wholeFile.ts';
import { type Config, DEFAULT_ARCHIVE_DIRS, loadIndexConfig } from '../config.ts';
import { type ArchiveFile, moveFiles, moveOn } from './database.ts';
import { movedFiles, type PlacedFile } from './movedFiles.ts';

const SUPPORTED = [...OFFICE, '.txt', PDF];
/** A year's folder as firms name it. */
const YEAR_FOLDER = /^20\d\d год$/i;
/** A text in the error of a file that may well be read another time. */
export const NOT_OPENED = 'файл не открывается';
/** Files asked about at once. The system has few threads for it, and the chat needs them, too. */
const AT_ONCE = 2;
/** Files noted before other requests get their turn. */
const CHUNK = 200;

type Stamp = Pick<ArchiveFile, 'size' | 'mtime'>;
type FoundFile = Stamp & Pick<ArchiveFile, 'path'>;

export interface ScanResult {
  found: number;
  changed: number;
}

export async function scan(
  db: DatabaseSync,
  config: Pick<Config, 'archiveRoots' | 'indexDir'>,
): Promise<ScanResult> {
  const { archiveRoots } = config;
  const root = archiveRoots.find((folder) => existsSync(folder));
  // A drive that is not there must not count as an empty archive.
  if (!root) throw new Error(`папка архива не открывается: ${archiveRoots[0]}`);
  const { archiveDirs, exclude } = loadIndexConfig(config);
  // The usual folders get a new one every year.
  const folders = archiveDirs === DEFAULT_ARCHIVE_DIRS ? await yearFolders(root) : archiveDirs;
  const found: FoundFile[] = [];
  for (const folder of folders) await walk(join(root, folder), found);

  const left = exclude.map((part) => part.toLowerCase());
  const files = found
    .map((file) => ({ ...file, rel: relative(root, file.path) }))
    .filter(({ rel }) => !left.some((part) => rel.toLowerCase().includes(part)));
  const known = knownFiles(db, files, new Set(found.map(({ path }) => path)));
  let changed = 0;
  for (let start = 0; start < files.length; start += CHUNK) {
    changed += noteFiles(db, files.slice(start, start + CHUNK), known);
    await setImmediate();
  }
  return { found: found.length, changed };
}

async function yearFolders(root: string): Promise<string[]> {
  return (await listing(root)).map(({ name }) => name).filter((name) => YEAR_FOLDER.test(name));
}

/** Adds every file under the folder that can be read. Links are not followed: they may lead out, or in a circle. */
export async function walk(folder: string, found: FoundFile[]): Promise<void> {
  const entries = (await listing(folder)).filter(({ name }) => !/^(~\$|\.)/.test(name));
  const names = entries.flatMap((entry) =>
    entry.isFile() && SUPPORTED.includes(extname(entry.name).toLowerCase()) ? [entry.name] : [],
  );
  for (let start = 0; start < names.length; start += AT_ONCE) {
    const paths = names.slice(start, start + AT_ONCE).map((name) => join(folder, name));
    const stamps = await Promise.all(paths.map((path) => stat(path).catch(() => undefined)));
    for (const [i, stats] of stamps.entries()) {
      if (stats) found.push({ path: paths[i]!, size: stats.size, mtime: modifiedOf(stats) });
    }
  }
  for (const entry of entries) if (entry.isDirectory()) await walk(join(folder, entry.name), found);
}

/** The entries of a folder; none when it is missing or closed. */
async function listing(folder: string): Promise<Dirent[]> {
  return readdir(folder, { withFileTypes: true }).catch(() => []);
}

// ---------------------------------------------------------------- what is known of them

interface KnownFiles {
  byPath: ReadonlyMap<string, Stamp>;
  notOpened: ReadonlySet<string>;
  /** Old paths of the files that lie elsewhere now, by the new ones. */
  moved: ReadonlyMap<string, string>;
}

function knownFiles(
  db: DatabaseSync,
  files: readonly PlacedFile[],
  present: ReadonlySet<string>,
): KnownFiles {
  const rows = db.prepare('SELECT rel, path, size, mtime FROM files').all() as unknown as PlacedFile[];
  const byPath = new Map(rows.map((row) => [row.path, row]));
  const notOpened = db
    .prepare("SELECT path FROM files WHERE status = 'error' AND instr(error, ?)")
    .all(NOT_OPENED);
  return {
    byPath,
    notOpened: new Set(notOpened.map(({ path }) => path as string)),
    moved: movedFiles(
      rows.filter(({ path }) => !present.has(path)),
      files.filter(({ path }) => !byPath.has(path)),
    ),
  };
}

/** Notes files in the index, and answers how many of them are to be read. */
function noteFiles(
  db: DatabaseSync,
  files: readonly PlacedFile[],
  { byPath, notOpened, moved }: KnownFiles,
): number {
  const moves = new Map(
    files.flatMap((file): [string, PlacedFile & { year: number | null }][] => {
      const from = moved.get(file.path);
      return from === undefined ? [] : [[from, { ...file, year: yearOf(file.rel) }]];
    }),
  );
  const changed = files.filter(({ path, size, mtime }) => {
    const known = byPath.get(path);
    if (known) return known.size !== size || known.mtime !== mtime || notOpened.has(path);
    return !moved.has(path);
  });
  if (changed.length + moves.size === 0) return 0;
  together(db, () => {
    moveFiles(db, moves);
    const add = db.prepare(
      "INSERT INTO files (path, rel, year, ext, size, mtime, status, updated) VALUES (?, ?, ?, ?, ?, ?, 'new', datetime())",
    );
    for (const { path, rel, size, mtime } of changed) {
      if (byPath.has(path)) moveOn(db, path, 'new', { size, mtime, text: null, error: null });
      else add.run(path, rel, yearOf(rel), extname(path).toLowerCase(), size, mtime);
    }
  });
  return changed.length;
}

/** The year that the first folder of a path names. */
function yearOf(rel: string): number | null {
  const [folder = ''] = rel.split(sep);
  const year = /20\d\d/.exec(folder)?.[0];
  return year === undefined ? null : Number(year);
}
