// Where things lie on this computer: the program's own data, and the projects.
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { loadLocalEnv } from '../server/localEnv.ts';
import type { Log } from './log.ts';
import { readSettings, saveSettings } from './settings.ts';

/** Projects folders of earlier years, in the home folder. */
const FORMER_FOLDERS = ['Проекты Nivalo calc', 'Проекты Кельвора'];

/** The projects folder among the user's documents. */
const OWN_FOLDER = 'Kelvora';

/** The program's folder for its settings, logs and the window's profile. */
export function userDataFolder(): string {
  const { APPDATA, XDG_CONFIG_HOME } = process.env;
  if (process.platform === 'win32') return join(APPDATA ?? join(homedir(), 'AppData', 'Roaming'), 'Kelvora');
  if (process.platform === 'darwin') return join(homedir(), 'Library', 'Application Support', 'Kelvora');
  return join(XDG_CONFIG_HOME || join(homedir(), '.config'), 'Kelvora');
}

/** Chooses the projects folder and tells it to the store and the assistant through the environment. */
export function applyPaths(userData: string, log: Log): void {
  const { projectsDir } = readSettings(userData);
  if (projectsDir) process.env.NIVALO_PROJECTS_DIR = projectsDir;
  loadLocalEnv(join(homedir(), 'brumora', '.env.local'));
  process.env.NIVALO_PROJECTS_DIR ||= formerFolder(userData) ?? newFolder(userData);
  const dir = resolve(process.env.NIVALO_PROJECTS_DIR);
  if (existsSync(dir) && !knownFolders(userData).includes(dir)) saveSettings(userData, { knownDir: dir });
  process.env.NIVALO_TBAL_DIR ??= dirname(process.env.NIVALO_PROJECTS_DIR);
  log(`проекты: ${process.env.NIVALO_PROJECTS_DIR}`);
}

function formerFolder(userData: string): string | undefined {
  const folder = FORMER_FOLDERS.map((name) => join(homedir(), name)).find((path) => existsSync(path));
  if (folder) saveSettings(userData, { projectsDir: folder });
  return folder;
}

/** Projects folders that were there at earlier starts. */
export function knownFolders(userData: string): string[] {
  const { projectsDir, knownDir } = readSettings(userData);
  return [projectsDir, knownDir].filter((dir) => dir !== undefined);
}

function newFolder(userData: string): string {
  const folder = join(documentsFolder(userData), OWN_FOLDER);
  // One that is gone was moved: an empty one in its place would look as if all projects were lost.
  if (knownFolders(userData).includes(folder)) return folder;
  try {
    mkdirSync(folder, { recursive: true });
  } catch {
    // The store tries again with the first project and says what is wrong.
  }
  return folder;
}

/** The user's documents, which Windows and Linux let him keep anywhere. */
function documentsFolder(userData: string): string {
  const standard = join(homedir(), 'Documents');
  if (process.platform === 'win32') return windowsDocuments(userData) || standard;
  const list = join(process.env.XDG_CONFIG_HOME || join(homedir(), '.config'), 'user-dirs.dirs');
  const named = existsSync(list) && /^XDG_DOCUMENTS_DIR="(.+)"$/m.exec(readFileSync(list, 'utf8'))?.[1];
  return named ? named.replace('$HOME', homedir()) : standard;
}

const DOCUMENTS_SCRIPT =
  '[Console]::OutputEncoding = New-Object Text.UTF8Encoding $false; [Environment]::GetFolderPath("MyDocuments")';

/**
 * The documents folder as Windows says it. It needs a second or more for that, so its last answer counts as long as the
 * projects lie there. OneDrive takes them along when it takes the documents over, or leaves them where they are.
 */
export function windowsDocuments(userData: string): string {
  const known = readSettings(userData).documentsDir;
  if (known && existsSync(join(known, OWN_FOLDER))) return known;
  const options = { encoding: 'utf8', windowsHide: true } as const;
  const { stdout } = spawnSync('powershell.exe', ['-NoProfile', '-Command', DOCUMENTS_SCRIPT], options);
  const documentsDir = (stdout ?? '').trim();
  if (documentsDir) saveSettings(userData, { documentsDir });
  return documentsDir;
}
