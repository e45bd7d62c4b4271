// Which folder holds the projects, and how the user makes it another one.
import { existsSync, mkdirSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { Refusal } from '../server/answer.ts';
import { LOCAL_ENV_FILE, setLocalEnv } from '../server/localEnv.ts';
import { expandRoot, isFolder } from './kpFolders.ts';
import type { ShellHooks } from './shellHooks.ts';

export interface ProjectsFolder {
  /** Absolute path. Asked for anew at every request: the user may change it at any time. */
  path: () => string;
  /** Makes another folder, which is there, the projects folder, now and at later starts. */
  become: (dir: string) => void | Promise<void>;
}

/**
 * Gives the path of the folder as long as it can be worked in. Once there, it is not made anew when it is gone: it was
 * moved, or its drive is away, and the work would go on in an empty one. `known`: folders that were there earlier.
 */
export function presentPath(folder: ProjectsFolder, known: readonly string[]): () => string {
  const seen = new Set(known);
  return () => {
    const dir = folder.path();
    if (existsSync(dir)) seen.add(dir);
    else if (seen.has(dir)) throw missingFolder(dir);
    return dir;
  };
}

export function missingFolder(dir: string): Refusal {
  return new Refusal(404, `нет папки ${dir}.`);
}

/** The folder that `NIVALO_PROJECTS_DIR` names: the assistant's process takes it over from this one. */
export function folderOfProcess(hooks: ShellHooks, envFile = LOCAL_ENV_FILE): ProjectsFolder {
  return {
    path: () => resolve(process.env.NIVALO_PROJECTS_DIR || defaultFolder()),
    async become(dir) {
      const former = process.env.NIVALO_PROJECTS_DIR;
      // Set first: the window restarts the assistant, which takes over this process's settings.
      process.env.NIVALO_PROJECTS_DIR = dir;
      try {
        if (hooks.setProjectsDir) await hooks.setProjectsDir(dir);
        else setLocalEnv('NIVALO_PROJECTS_DIR', dir, envFile);
      } catch (error) {
        if (former === undefined) delete process.env.NIVALO_PROJECTS_DIR;
        else process.env.NIVALO_PROJECTS_DIR = former;
        throw error;
      }
    },
  };
}

/** The projects folder beside the program's own one, for a server started without the program. */
function defaultFolder(): string {
  const beside = resolve(import.meta.dirname, '../../..');
  const former = join(beside, 'Проекты Nivalo calc');
  return existsSync(former) ? former : join(beside, 'Проекты Кельвора');
}

/** The folder that the user has typed or chosen becomes the projects folder; answers its path. */
export async function setProjectsDir(folder: ProjectsFolder, raw: string): Promise<string> {
  const dir = resolve(expandRoot(raw));
  if (existsSync(dir) && !isFolder(dir)) throw new Refusal(400, `это не папка: ${dir}`);
  mkdirSync(dir, { recursive: true });
  await folder.become(dir);
  return dir;
}
