// The life of a project on the disk: read, saved, renamed, moved to the trash. Nothing is ever deleted.
import { existsSync, mkdirSync, readFileSync, statSync } from 'node:fs';
import { basename, dirname, join, posix } from 'node:path';
import { onlyText } from '../core/plainRecords.ts';
import { ConflictError, Refusal } from '../server/answer.ts';
import { freePath, modifiedOf, moveEntry, writeWhole } from '../server/wholeFile.ts';
import { cut, EXT, safeFile, safeFolderPart, safePhotoName, stampOf, withoutEnding } from './fileNames.ts';
import { fillKpFolder, kpFolderPrefix, numbersIn, renameKpFolder, TRASH } from './kpFolders.ts';
import { keepingOlderCopy } from './olderCopies.ts';
import { existingProject, findProject, folderOf, projectFiles, projectsIn, safeRel } from './projectPaths.ts';
import { missingFolder } from './projectsFolder.ts';
import type { SaveResult } from './records.ts';
import { nameSetAside } from './setAside.ts';
import { hasSave, parseStored, readStored } from './storedProject.ts';

const PHOTOS_DIR = 'Фото с объекта';

export interface SaveOptions {
  /** Modification time of the file that the client has read; without it an existing file is a conflict. */
  baseModified?: number;
  /** Overwrites whatever is there. */
  force?: boolean;
  /** A file that is gone is a conflict, too: the project may go on under another name. */
  mustExist?: boolean;
  /** A project new to this computer: it never lands beside another one. */
  fresh?: boolean;
  /** The file looks unchanged to other clients, and no older copy is made. */
  keepTime?: boolean;
}

export function readProject(file: string, dir: string): { text: string; modified: number } {
  const path = join(dir, existingProject(file, dir));
  // The time first: if the file changes in between, the next save meets a conflict instead of losing the change.
  const modified = modifiedOf(statSync(path));
  return { text: readFileSync(path, 'utf8'), modified };
}

export function saveProject(file: string, text: string, options: SaveOptions = {}, dir: string): SaveResult {
  const name = onlyText(parseStored(text).meta?.name);
  let wanted = safeRel(file);
  // A folder that held the file and is gone was moved, or its drive is: a new one would stand in its place.
  if (options.baseModified !== undefined && !existsSync(dir)) throw missingFolder(dir);
  mkdirSync(dir, { recursive: true });
  let found = findProject(wanted, dir);
  if (options.mustExist && !found) throw new ConflictError(0);
  if (options.fresh && !found && folderOf(wanted) && projectsIn(join(dir, folderOf(wanted))).length > 0) {
    wanted = basename(wanted);
    found = findProject(wanted, dir);
  }
  if (found || folderOf(wanted)) return writeProject(found ?? wanted, text, options, dir);
  return fillKpFolder(dir, name || withoutEnding(wanted, EXT), new Date(), ({ folder, number }) => ({
    ...writeProject(`${folder}/${wanted}`, text, options, dir),
    number,
  }));
}

function writeProject(file: string, text: string, options: SaveOptions, dir: string): SaveResult {
  const { baseModified = Number.NaN, force = false, keepTime = false } = options;
  const path = join(dir, file);
  mkdirSync(dirname(path), { recursive: true });
  const old = statSync(path, { throwIfNoEntry: false });
  if (old && !force) {
    // Disks and synchronised folders round times differently.
    const isAsRead = Math.abs(modifiedOf(old) - baseModified) <= 1;
    if (!isAsRead || !(keepTime || isProjectOf(path, text))) throw new ConflictError(modifiedOf(old));
  }
  if (keepTime) writeWhole(path, text, old);
  else keepingOlderCopy(path, () => writeWhole(path, text));
  return { file, modified: modifiedOf(statSync(path)) };
}

/**
 * Whether a text may go on in a file, as far as the ids tell. A comparison with an account gives a copied project an id
 * of its own and leaves the time: whoever has it open must not bring the old id back.
 */
function isProjectOf(path: string, text: string): boolean {
  const [id, next] = [readFileSync(path, 'utf8'), text].map((one) => onlyText(readStored(one).meta?.id));
  return !id || !next || id === next;
}

/**
 * Renames a project's file, and its proposal folder when the project has it for itself. The folder also gets a `number`
 * that the proposal was given, unless another of the year has it.
 */
export function renameProject(
  file: string,
  name: string,
  dir: string,
  number?: number,
): { file: string; modified: number } {
  const old = existingProject(file, dir);
  const folder = folderOf(old);
  const base = withoutEnding(safeFile(name), EXT);
  // A number must not push the name over its length: its end would be cut off in later requests.
  const nameOf = (k: number | '') => safeFile(k ? `${cut(base, 96)} -${k}` : base);
  const renamed = basename(freePath(join(dir, folder), nameOf, join(dir, old)));
  const newName = base === withoutEnding(basename(old), EXT) ? undefined : base;
  const newFolder =
    folder && projectFiles(join(dir, folder)).length === 1
      ? freeFolder(folder, newName, dir, number)
      : folder;
  moveEntry(join(dir, old), join(dir, folder, renamed));
  try {
    if (newFolder !== folder) renameKpFolder(join(dir, folder), join(dir, newFolder));
  } catch (error) {
    moveEntry(join(dir, folder, renamed), join(dir, old));
    throw error;
  }
  const now = posix.join(newFolder, renamed);
  return { file: now, modified: modifiedOf(statSync(join(dir, now))) };
}

/**
 * Own name of a proposal folder after its project got another name or number; folders with other names keep them, and so
 * does what somebody has written behind the number of a project whose name stays.
 */
function renamedFolder(folder: string, name?: string, number?: number): string {
  const prefix = kpFolderPrefix(folder);
  if (prefix === undefined) return folder;
  const numbered = number === undefined ? prefix : prefix.replace(/^\d+/, String(number));
  const object = name === undefined ? folder.slice(prefix.length) : ` ${safeFolderPart(name)}`;
  return `${numbered}${object}`.trimEnd();
}

/** Relative path of a proposal folder after a rename, with a number when the name is taken. */
function freeFolder(folder: string, name: string | undefined, dir: string, number?: number): string {
  const year = join(dir, folderOf(folder));
  const isTaken = number !== undefined && numbersIn(year).includes(number);
  const renamed = renamedFolder(basename(folder), name, isTaken ? undefined : number);
  const path = freePath(year, (k) => `${renamed}${k && ` -${k}`}`, join(dir, folder));
  return posix.join(folderOf(folder), basename(path));
}

/**
 * Moves a project into the trash, with its whole folder when that is the project's own. One that has changed since
 * `baseModified` stays.
 */
export function trashProject(file: string, dir: string, baseModified?: number): void {
  const rel = existingProject(file, dir);
  const modified = modifiedOf(statSync(join(dir, rel)));
  if (baseModified !== undefined && Math.abs(modified - baseModified) > 1) throw new ConflictError(modified);
  const folder = folderOf(rel);
  if (folder) nameSetAside(join(dir, folder), { isDeleted: true }); // a colleague's work must not go with it
  const trash = join(dir, TRASH);
  mkdirSync(trash, { recursive: true });
  const stamp = stampOf(Date.now());
  const whole = folder !== '' && isOwnFolder(join(dir, folder));
  const path = join(dir, whole ? folder : rel);
  const ending = whole ? '' : EXT;
  const base = withoutEnding(basename(path), ending);
  moveEntry(
    path,
    freePath(trash, (k) => `${base} ${stamp}${k && ` -${k}`}${ending}`),
  );
}

/** Whether the trash has this save of a project, or a text that goes on from it: then the project was deleted. */
export function isInTrash(id: string, save: string, dir: string): boolean {
  return hasSave(id, save, join(dir, TRASH));
}

/** Whether a folder with a project in it belongs to that project alone. */
function isOwnFolder(folder: string): boolean {
  const name = basename(folder);
  // A year folder may hold proposals without a project yet.
  if (/^\d{4}$/.test(name) || projectsIn(folder).length > 1) return false;
  return kpFolderPrefix(name) !== undefined || projectFiles(folder).length === 1;
}

/** Puts a site photo into the project's folder; one that is there already stays as it is. */
export function savePhoto(
  file: string,
  name: string,
  bytes: Uint8Array,
  dir: string,
): { path: string; existed: boolean } {
  if (folderOf(safeRel(file)) === '') {
    throw new Refusal(400, 'у проекта нет своей папки — откройте программу, проекты перенесутся в папки');
  }
  const photo = safePhotoName(name);
  const folder = join(dir, folderOf(existingProject(file, dir)), PHOTOS_DIR);
  const path = join(folder, photo);
  if (existsSync(path)) return { path, existed: true };
  mkdirSync(folder, { recursive: true });
  writeWhole(path, bytes);
  return { path, existed: false };
}
