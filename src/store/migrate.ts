// Earlier versions kept all projects side by side in one folder. Each of them moves into a proposal folder.
import { mkdirSync, readFileSync, rmSync, type Stats, statSync } from 'node:fs';
import { join } from 'node:path';
import { onlyText } from '../core/plainRecords.ts';
import { freePath, modifiedOf, moveEntry, writeWhole } from '../server/wholeFile.ts';
import { COMPANY_FILE } from './company.ts';
import { EXT, safeFile, withoutEnding } from './fileNames.ts';
import { fillKpFolder, isFolder } from './kpFolders.ts';
import { keepingOlderCopy } from './olderCopies.ts';
import { folderOf, projectFiles, projectsIn, safeRel } from './projectPaths.ts';
import { readStored, type StoredProject } from './storedProject.ts';

/** Folder beside the moved projects that receives their former files. */
const MOVED = '.moved';

/** A file this much newer than the one to be moved is the project's later state, ms. */
const NEWER_BY = 1000;

export interface MovedProject {
  /** File name in the old folder. */
  from: string;
  /** Path relative to the new projects folder. */
  to: string;
}

/** Moves the projects lying directly in `from` into proposal folders under `to`. */
export function migrateProjects(from: string, to: string): { moved: MovedProject[] } {
  const moved: MovedProject[] = [];
  if (!isFolder(from)) return { moved };
  mkdirSync(to, { recursive: true });
  const files = projectsIn(from);
  const inPlace = files.length > 0 ? projectsInPlace(to) : new Map();
  for (const file of files) {
    try {
      if (!statSync(join(from, file)).isFile()) continue;
      const place = moveProject(file, from, to, inPlace);
      inPlace.delete(place);
      moved.push({ from: file, to: place });
    } catch (error) {
      console.error(`Проект ${file} не перенесён: ${(error as Error).message}`);
    }
  }
  if (from !== to) copyCompanyFile(from, to);
  return { moved };
}

type InPlace = ReadonlyMap<string, number>;

/** The projects that lie in proposal folders already, with the times of their files. */
function projectsInPlace(dir: string): Map<string, number> {
  const files = projectFiles(dir).filter((file) => folderOf(file) !== '');
  return new Map(
    files.map((file) => {
      const stats = statSync(join(dir, file), { throwIfNoEntry: false });
      return [file, stats ? modifiedOf(stats) : 0];
    }),
  );
}

/** Moves one project; gives its new place. `inPlace`: those that were there before the move, and are no other's yet. */
function moveProject(file: string, from: string, to: string, inPlace: InPlace): string {
  const path = join(from, file);
  const stats = statSync(path);
  const text = readFileSync(path, 'utf8');
  const { meta } = readStored(text);
  const name = onlyText(meta?.name) || withoutEnding(file, EXT);
  const putAside = () => {
    const archive = join(from, MOVED);
    mkdirSync(archive, { recursive: true });
    const base = withoutEnding(file, EXT);
    moveEntry(
      path,
      freePath(archive, (k) => (k ? `${base} -${k}${EXT}` : file)),
    );
  };
  const former = formerPlace(meta, safeFile(name), to) ?? copyInPlace(text, stats, to, inPlace);
  if (former) {
    writeUnlessNewer(join(to, former), text, stats);
    putAside();
    return former;
  }
  return fillKpFolder(to, name, stats.mtime, ({ folder }) => {
    const target = `${folder}/${safeFile(name)}`;
    writeWhole(join(to, target), text, stats);
    try {
      putAside();
    } catch (error) {
      rmSync(join(to, target)); // the project stays where it was, and is there once
      throw error;
    }
    return target;
  });
}

/**
 * The place where an earlier move has laid the project down, when the program ended before it could move the flat file
 * away.
 */
function copyInPlace(text: string, stats: Stats, to: string, inPlace: InPlace): string | undefined {
  const time = modifiedOf(stats);
  for (const [file, modified] of inPlace) {
    if (modified === time && readFileSync(join(to, file), 'utf8') === text) return file;
  }
  return undefined;
}

/**
 * The project's place in the proposal folder that it names: its earlier copy there, or `name` in an empty folder.
 * A folder with other projects only is not its own.
 */
function formerPlace(meta: StoredProject['meta'], name: string, to: string): string | undefined {
  const folder = checkedFolder(onlyText(meta?.folder));
  if (folder === undefined || !isFolder(join(to, folder))) return undefined;
  const there = projectsIn(join(to, folder));
  if (there.length === 0) return `${folder}/${name}`;
  const own = there.find((file) =>
    isSameProject(meta, readStored(readFileSync(join(to, folder, file), 'utf8')).meta),
  );
  return own && `${folder}/${own}`;
}

/** A folder in its relative form, or nothing when no project in it would be found again. */
function checkedFolder(folder: string): string | undefined {
  if (folder === '') return undefined;
  try {
    const checked = folderOf(safeRel(`${folder}/x${EXT}`));
    return checked.split('/').length === 2 ? checked : undefined;
  } catch {
    return undefined;
  }
}

function isSameProject(a: StoredProject['meta'], b: StoredProject['meta']): boolean {
  if (onlyText(a?.id) || onlyText(b?.id)) return onlyText(a?.id) === onlyText(b?.id);
  return onlyText(a?.name) !== '' && onlyText(a?.name) === onlyText(b?.name);
}

function writeUnlessNewer(path: string, text: string, stats: Stats): void {
  const there = statSync(path, { throwIfNoEntry: false });
  if (there && there.mtimeMs > stats.mtimeMs + NEWER_BY) return;
  if (there && readFileSync(path, 'utf8') === text) return;
  keepingOlderCopy(path, () => writeWhole(path, text, stats));
}

function copyCompanyFile(from: string, to: string): void {
  try {
    const stats = statSync(join(from, COMPANY_FILE));
    const there = statSync(join(to, COMPANY_FILE), { throwIfNoEntry: false });
    if (there && there.mtimeMs >= stats.mtimeMs) return;
    writeWhole(join(to, COMPANY_FILE), readFileSync(join(from, COMPANY_FILE)), stats);
  } catch {
    // Without the file the settings are entered anew; the projects have moved all the same.
  }
}
