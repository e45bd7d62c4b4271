// For tests that need the program's server: with the built page, the projects folder and the account service, all
// on a free port and in temporary folders.
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ownAccounts } from '../src/desktop/accounts.ts';
import { startServer } from '../src/desktop/localServer.ts';
import { handleProjects } from '../src/store/api.ts';
import { shellHooks } from '../src/store/shellHooks.ts';

export interface TestServer {
  origin: string;
  /** The projects folder; empty at first. */
  projects: string;
  close(): Promise<void>;
}

/** One at a time in a test file: the projects folder belongs to the process. */
export async function openServer(assistantPort = 0): Promise<TestServer> {
  const folder = mkdtempSync(join(tmpdir(), 'kelvora-server-'));
  const projects = join(folder, 'projects');
  mkdirSync(projects);
  process.env.NIVALO_PROJECTS_DIR = projects;
  shellHooks.setProjectsDir = () => {}; // without it the store writes the folder into the local settings file
  const server = await startServer({
    port: 0,
    pageFolder: join(import.meta.dirname, '../dist/page'),
    assistantPort,
    services: [
      { prefix: '/api/projects', name: 'projects', handle: handleProjects },
      ownAccounts(folder, console.error),
    ],
    log: console.error,
  });
  return {
    origin: server.origin,
    projects,
    async close() {
      await server.close();
      rmSync(folder, { recursive: true, force: true });
    },
  };
}
