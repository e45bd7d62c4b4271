// The projects folder and the proposal folders as places on the disk: chosen, made, opened and printed into.
import type { KpFolder } from '../../store/records.ts';
import { localPost, localRequest } from './storeRequest.ts';

/** The projects folder, and what can be done with folders. `pick`: whether one can be chosen in a window. */
export function projectsDirInfo(): Promise<{ dir: string; pick: boolean; open: boolean }> {
  return localRequest('/api/projects/dir');
}

let choices = 0;

/** How often the user has chosen a projects folder: what was begun in the former one must not go on in the next. */
export function folderChoices(): number {
  return choices;
}

/**
 * Makes another folder the projects folder; answers the one in force. `moveToProjectsDir` also takes the company
 * settings along.
 */
export async function setProjectsDir(dir: string): Promise<string> {
  choices += 1;
  return (await localPost<{ dir: string }>('/api/projects/dir', { dir })).dir;
}

/** The folder that the user chose, null when he did not. */
export async function pickProjectsDir(current: string): Promise<string | null> {
  return (await localPost<{ dir: string | null }>('/api/projects/dir/pick', { current })).dir;
}

export async function openProjectsDir(): Promise<void> {
  await localPost('/api/projects/dir/open', {});
}

interface KpFolderCaps {
  /** Folders can be chosen in a window. */
  pick: boolean;
  /** The page can be printed into a folder. */
  pdf: boolean;
}

let caps: Promise<KpFolderCaps> | undefined;

/** What the program can do with proposal folders; asked once. */
export function kpFolderCaps(): Promise<KpFolderCaps> {
  caps ??= localRequest<KpFolderCaps>('/api/projects/kp-folder/caps').catch(() => ({
    pick: false,
    pdf: false,
  }));
  return caps;
}

// Without a root the proposal folders lie in the projects folder.

export function createKpFolder(name: string, root = ''): Promise<KpFolder> {
  return localPost('/api/projects/kp-folder/create', { root, name });
}

export async function openKpFolder(folder = '', root = ''): Promise<void> {
  await localPost('/api/projects/kp-folder/open', { root, folder });
}

/** Prints the window into a proposal folder; answers the path of the PDF. */
export async function kpPdfToFolder(folder: string, file: string, root = ''): Promise<string> {
  return (await localPost<{ path: string }>('/api/projects/kp-folder/pdf', { root, folder, file })).path;
}
