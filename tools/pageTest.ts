// For page tests (`*.page.test.ts`): the built page on a local server of its own, with temporary folders, in a
// headless browser. They need the build and the browser that `node tools/setup.mjs tests` prepares.
//
//   let program: PageProgram;
//   beforeAll(async () => { program = await openProgram(); });
//   afterAll(() => program.close());
//   it('…', async () => { await program.page.getByRole('button', { name: 'Создать' }).click(); });
//
// `page` is Playwright's. To look at it: `await program.page.screenshot({ path: '/tmp/look.png' })`. A script
// for looking around works the same way: `node my-look.ts` imports this file and calls `openProgram`.
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { ownAccounts } from '../src/desktop/accounts.ts';
import { findBrowser } from '../src/desktop/browser.ts';
import { startServer } from '../src/desktop/localServer.ts';
import { handleProjects } from '../src/store/api.ts';
import { shellHooks } from '../src/store/shellHooks.ts';

export interface PageProgram {
  page: Page;
  /** Address of the local server, for requests of the test itself and for further pages. */
  origin: string;
  /** The projects folder; empty at first. */
  projects: string;
  /** Ends everything and fails when the page had an error that nobody caught. */
  close(): Promise<void>;
}

/** One program at a time in a test file: the projects folder belongs to the process. */
export async function openProgram(options: BrowserContextOptions = {}): Promise<PageProgram> {
  const folder = mkdtempSync(join(tmpdir(), 'kelvora-page-'));
  const projects = join(folder, 'projects');
  mkdirSync(projects);
  process.env.NIVALO_PROJECTS_DIR = projects;
  shellHooks.setProjectsDir = () => {}; // without it the store writes the folder into the local settings file
  const server = await startServer({
    port: 0,
    pageFolder: join(import.meta.dirname, '../dist/page'),
    assistantPort: 0,
    services: [{ prefix: '/api/projects', handle: handleProjects }, ownAccounts(folder, console.error)],
    log: console.error,
  });
  const browser = await chromium.launch({ executablePath: findBrowser()! });
  const context = await browser.newContext({
    viewport: { width: 1366, height: 768 },
    locale: 'ru-RU',
    timezoneId: 'Europe/Moscow',
    ...options,
  });
  context.setDefaultTimeout(10_000); // so that a test says what it waited for before its own time ends
  const page = await context.newPage();
  const errors: Error[] = [];
  page.on('pageerror', (error) => errors.push(error));
  await page.goto(server.origin);
  return {
    page,
    origin: server.origin,
    projects,
    async close() {
      await browser.close();
      await server.close();
      rmSync(folder, { recursive: true, force: true });
      if (errors.length > 0) throw errors[0];
    },
  };
}
