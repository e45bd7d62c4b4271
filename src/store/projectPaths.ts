// Where projects lie: the projects folder, and the files in it by their relative paths.
import { existsSync, mkdirSync, readdirSync } from 'node:fs';
import { basename, dirname, join, resolve } from 'node:path';
import { failure } from '../server/answer.ts';
import { LOCAL_ENV_FILE, setLocalEnv } from '../server/localEnv.ts';
import { cleanBase, EXT, isFolderPart, safeFile } from './fileNames.ts';
import { expandRoot, isFolder } from './kpFolders.ts';
import { shellHooks } from './shellHooks.ts';

/** Folders below the projects folder that may hold projects: year, and proposal folder in it. */
const DEPTH = 2;

/** The projects folder, asked for anew at every request: the user may change it at any time. */
export function projectsDir(): string {
  return resolve(process.env.NIVALO_PROJECTS_DIR || defaultProjectsDir());
}

/** Makes another folder the projects folder, now and at later starts, and answers its path. */
export async function setProjectsDir(raw: string, envFile = LOCAL_ENV_FILE): Promise<string> {
  const dir = resolve(expandRoot(raw));
  if (existsSync(dir) && !isFolder(dir)) throw failure(400, `это не папка: ${dir}`);
  mkdirSync(dir, { recursive: true });
  const former = process.env.NIVALO_PROJECTS_DIR;
  // Set first: the window restarts the assistant, which takes over this process's settings.
  process.env.NIVALO_PROJECTS_DIR = dir;
  try {
    if (shellHooks.setProjectsDir) await shellHooks.setProjectsDir(dir);
    else setLocalEnv('NIVALO_PROJECTS_DIR', dir, envFile);
  } catch (error) {
    if (former === undefined) delete process.env.NIVALO_PROJECTS_DIR;
    else process.env.NIVALO_PROJECTS_DIR = former;
    throw error;
  }
  return dir;
}

/** Beside the program's own folder, for a server started without the program. */
function defaultProjectsDir(): string {
  const beside = resolve(import.meta.dirname, '../../..');
  const former = join(beside, 'Проекты Nivalo calc');
  return existsSync(former) ? former : join(beside, 'Проекты Кельвора');
}

/** A project's path relative to the projects folder, checked and in its one form: "2025/7_03.02.2025/Склад…". */
export function safeRel(file: string): string {
  const parts = file.split(/[\\/]+/).filter((part) => part !== '');
  const name = parts.pop();
  if (name === undefined || parts.length > 3 || !parts.every(isFolderPart)) {
    throw failure(400, 'неверный путь проекта');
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
  if (rel === undefined) throw failure(404, 'файл не найден');
  return rel;
}

/** Folder part of a relative path, "" for a file at the root. */
export function folderOf(rel: string): string {
  return rel.includes('/') ? dirname(rel) : '';
}

/** Relative paths of all projects in the folder. */
export function projectFiles(dir: string): string[] {
  const files: string[] = [];
  const walk = (folder: string, depth: number) => {
    for (const name of entriesOf(join(dir, folder))) {
      const rel = folder ? `${folder}/${name}` : name;
      if (isProject(name)) files.push(rel);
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

/** Visible entries of a folder; none when it is a file or cannot be read. Older copies, trash and leftovers begin with a dot. */
function entriesOf(folder: string): string[] {
  try {
    return readdirSync(folder).filter((name) => !name.startsWith('.'));
  } catch {
    return [];
  }
}
