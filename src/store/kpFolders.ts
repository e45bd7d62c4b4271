// Proposal folders: "<root>/<year>/<number>_<dd.mm.yyyy> <object>", numbered within the year.
import { existsSync, mkdirSync, readdirSync, rmdirSync, statSync } from 'node:fs';
import { homedir } from 'node:os';
import { basename, dirname, isAbsolute, join, relative, resolve, sep } from 'node:path';
import { Refusal } from '../server/answer.ts';
import { moveEntry, writeWhole } from '../server/wholeFile.ts';
import { safeFolderPart, safeName } from './fileNames.ts';
import type { KpFolder } from './records.ts';
import type { ShellHooks } from './shellHooks.ts';

/** Beside the year folders; holds what was deleted. */
export const TRASH = '.trash';

/** A folder as typed or chosen by the user, on this computer or on another one, as a path of this one. */
export function expandRoot(root: string): string {
  const text = root
    .trim()
    .replace(/^"(.*)"$/, '$1')
    .trim();
  if (text === '') throw new Refusal(400, 'папка ТКП не задана («Настройки → Папки»)');
  const path = /^~(?=$|[\\/])/.test(text) ? inHome(text.slice(1)) : text;
  if (existsSync(path)) return path;
  // The settings travel with the company file, and the user's name differs between computers.
  const rest = /^(?:[a-z]:[\\/]+users|[\\/](?:home|users))[\\/]+[^\\/]+[\\/]+(.+)$/i.exec(path)?.[1];
  const own = rest && inHome(rest);
  return own && existsSync(own) ? own : path;
}

/** A path inside the home folder as "~/…", which holds on other computers, too. */
export function shortRoot(path: string): string {
  const home = homedir();
  return isInside(home, path) ? `~${sep}${relative(home, path)}` : path;
}

function folderName(number: number, date: Date, name: string): string {
  const day = String(date.getDate()).padStart(2, '0');
  const month = String(date.getMonth() + 1).padStart(2, '0');
  return `${number}_${day}.${month}.${yearOf(date)} ${safeFolderPart(name)}`.trimEnd();
}

/** Whether a folder's own name is one that `folderName` makes; the match holds the part before the object. */
export function kpFolderPrefix(name: string): string | undefined {
  return /^\d+_\d{2}\.\d{2}\.\d{4}(?= |$)/.exec(name)?.[0];
}

/** The number after the largest one of a year; gaps stay. */
export function nextNumber(yearFolder: string): number {
  return 1 + numbersIn(yearFolder).reduce((largest, number) => Math.max(largest, number), 0);
}

/** The numbers of a year's proposals. Those in the trash may have been sent: they are not given again. */
export function numbersIn(yearFolder: string): number[] {
  const entries = (folder: string) => (existsSync(folder) ? readdirSync(folder) : []);
  const deleted = entries(join(dirname(yearFolder), TRASH)).filter((entry) =>
    kpFolderPrefix(entry)?.endsWith(`.${basename(yearFolder)}`),
  );
  return [...entries(yearFolder), ...deleted].map((entry) => Number(/^(\d+)_/.exec(entry)?.[1] ?? 0));
}

export function createKpFolder(root: string, name: string, date = new Date()): KpFolder {
  const base = resolve(expandRoot(root));
  if (!isFolder(base)) throw new Refusal(400, `папка ТКП не найдена: ${base}`);
  const year = yearOf(date);
  mkdirSync(join(base, year), { recursive: true });
  for (let number = nextNumber(join(base, year)); ; number++) {
    const folder = folderName(number, date, name);
    const path = join(base, year, folder);
    try {
      mkdirSync(path);
      return { folder: `${year}/${folder}`, number, path };
    } catch (error) {
      // Another computer has just taken the number.
      if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
    }
  }
}

/**
 * Makes a proposal folder and writes its project. When that fails, the folder goes again: a full disk must not leave
 * an empty one at every attempt.
 */
export function fillKpFolder<Result>(
  root: string,
  name: string,
  date: Date,
  fill: (folder: KpFolder) => Result,
): Result {
  const folder = createKpFolder(root, name, date);
  try {
    return fill(folder);
  } catch (error) {
    if (readdirSync(folder.path).length === 0) rmdirSync(folder.path);
    throw error;
  }
}

/** Proposal folders renamed since the start, by their former paths. */
const renamed = new Map<string, string>();

/**
 * Gives a proposal folder another name. Whoever still asks for it by the former one is led there: a PDF takes its time,
 * and the number or name typed just before has meanwhile been saved.
 */
export function renameKpFolder(from: string, to: string): void {
  moveEntry(from, to);
  renamed.delete(to);
  renamed.set(from, to);
}

/** Absolute path of a folder below the root, or of the root itself for "". */
export function folderPath(root: string, folder: string): string {
  const base = resolve(expandRoot(root));
  let path = resolve(base, ...folder.split(/[\\/]+/).filter((part) => part !== ''));
  if (path !== base && !isInside(base, path)) throw new Refusal(400, 'папка вне папки ТКП');
  while (renamed.has(path) && !existsSync(path)) path = renamed.get(path)!;
  return path;
}

/** Writes a file into a proposal folder, over an earlier one of its name, and answers its path. */
export function writeToFolder(
  root: string,
  folder: string,
  file: string,
  ending: string,
  bytes: Uint8Array,
): string {
  const name = safeName(file, ending);
  const path = folderPath(root, folder);
  mkdirSync(path, { recursive: true });
  writeWhole(join(path, name), bytes);
  return join(path, name);
}

/** The folder chosen by the user in short form; `null` when the choice was cancelled. */
export async function pickFolder(current: string, hooks: ShellHooks): Promise<string | null> {
  if (!hooks.pickFolder) throw new Refusal(501, 'выбор папки окном здесь недоступен — вставьте путь');
  const chosen = await hooks.pickFolder(startFolder(current));
  return chosen ? shortRoot(chosen) : null;
}

function startFolder(current: string): string | undefined {
  try {
    return expandRoot(current);
  } catch {
    return undefined; // nothing chosen yet
  }
}

/** Shows a folder in the system's file manager. Files are refused: opening one could start a program. */
export async function openFolder(path: string, hooks: ShellHooks): Promise<void> {
  if (!isFolder(path)) throw new Refusal(404, `папки нет: ${path}`);
  if (!hooks.openPath) throw new Refusal(501, `откройте папку в системе: ${path}`);
  await hooks.openPath(path);
}

export function isFolder(path: string): boolean {
  return statSync(path, { throwIfNoEntry: false })?.isDirectory() ?? false;
}

function isInside(folder: string, path: string): boolean {
  const way = relative(folder, path);
  return way !== '' && way !== '..' && !way.startsWith(`..${sep}`) && !isAbsolute(way);
}

/** A path below the home folder, written with the separators of any system. */
function inHome(rest: string): string {
  return join(homedir(), ...rest.split(/[\\/]+/));
}

function yearOf(date: Date): string {
  return String(date.getFullYear()).padStart(4, '0');
}
