// For tests that need the program's server: with the built page, the projects folder and the account service, all
// on a free port and in temporary folders.
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ownAccounts } from '../../src/desktop/accounts.ts';
import { startServer } from '../../src/desktop/localServer.ts';
import { projectsApi } from '../../src/store/api.ts';
import type { ProjectsFolder } from '../../src/store/projectsFolder.ts';
import type { ShellHooks } from '../../src/store/shellHooks.ts';

export interface TestServer {
  origin: string;
  /** The projects folder; empty at first. */
  projects: string;
  /** What the program's window does for the store; nothing at first. */
  shellHooks: ShellHooks;
  close(): Promise<void>;
}

export async function openServer(assistantPort?: number): Promise<TestServer> {
  const folder = mkdtempSync(join(tmpdir(), 'kelvora-server-'));
  const projects = join(folder, 'projects');
  mkdirSync(projects);
  const shellHooks: ShellHooks = {};
  const server = await startServer({
    port: 0,
    pageFolder: join(import.meta.dirname, '../../dist/page'),
    assistantPort: () => assistantPort,
    services: [
      { prefix: '/api/projects', name: 'projects', handle: projectsApi(folderForNow(projects), shellHooks) },
      ownAccounts(folder, console.error),
    ],
    log: console.error,
  });
  return {
    origin: server.origin,
    projects,
    shellHooks,
    async close() {
      await server.close();
      rmSync(folder, { recursive: true, force: true });
    },
  };
}

/** A projects folder that no later start knows of. */
function folderForNow(dir: string): ProjectsFolder {
  let now = dir;
  return {
    path: () => now,
    become(next) {
      now = next;
    },
  };
}
