// Where projects lie in their folder: files by their relative paths.
import { existsSync, readdirSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { Refusal } from '../server/answer.ts';
import { cleanBase, EXT, isFolderPart, safeFile } from './fileNames.ts';

/** Folders below the projects folder that may hold projects: year, and proposal folder in it. */
const DEPTH = 2;

/** A project's path relative to the projects folder, checked and in its one form: "2025/7_03.02.2025/Склад…". */
export function safeRel(file: string): string {
  const parts = file.split(/[\\/]+/).filter((part) => part !== '');
  const name = parts.pop();
  if (name === undefined || parts.length > 3 || !parts.every(isFolderPart)) {
    throw new Refusal(400, 'неверный путь проекта');
  }
  return [...parts, safeFile(name)].join('/');
}

/**
 * The file on the disk that a checked path names, relative to the projects folder. People name files by hand,
 * and a listed "Склад  2.NIVALOCALC.JSON" must open although its clean name differs.
 */
export function findProject(rel: string, dir: string): string | undefined {
  if (existsSync(join(dir, rel))) return rel;
  const folder = folderOf(rel);
  const name = projectsIn(join(dir, folder)).find((entry) => cleanBase(entry) + EXT === basename(rel));
  return name && (folder ? `${folder}/${name}` : name);
}

/** `findProject` for a file that must be there. */
export function existingProject(file: string, dir: string): string {
  const rel = findProject(safeRel(file), dir);
  if (rel === undefined) throw new Refusal(404, 'файл не найден');
  return rel;
}

/** Folder part of a relative path, "" for a file at the root. */
export function folderOf(rel: string): string {
  return rel.includes('/') ? dirname(rel) : '';
}

/** Relative paths of all projects in the folder. `unread` gets the folders that could not be read. */
export function projectFiles(dir: string, unread?: Set<string>): string[] {
  return filesNamed(isProject, dir, unread);
}

/** Relative paths of all visible files with such names, as deep as projects lie. */
export function filesNamed(isWanted: (name: string) => boolean, dir: string, unread?: Set<string>): string[] {
  const files: string[] = [];
  const walk = (folder: string, depth: number) => {
    for (const name of entriesOf(join(dir, folder), unread)) {
      const rel = folder ? `${folder}/${name}` : name;
      if (isWanted(name)) files.push(rel);
      else if (depth < DEPTH) walk(rel, depth + 1);
    }
  };
  walk('', 0);
  return files;
}

/** Names of the projects that lie directly in a folder. */
export function projectsIn(folder: string): string[] {
  return entriesOf(folder).filter(isProject);
}

function isProject(name: string): boolean {
  return name.toLowerCase().endsWith(EXT);
}

/** Whether an entry is not there, or no folder, as opposed to one that cannot be read now. */
export function isGone(error: unknown): boolean {
  return ['ENOENT', 'ENOTDIR'].includes((error as NodeJS.ErrnoException).code ?? '');
}

/**
 * Visible entries of a folder; none when it is a file or cannot be read. Older copies, trash and leftovers begin with a
 * dot.
 */
function entriesOf(folder: string, unread?: Set<string>): string[] {
  try {
    return readdirSync(folder).filter((name) => !name.startsWith('.'));
  } catch (error) {
    if (!isGone(error)) unread?.add(folder);
    return [];
  }
}
