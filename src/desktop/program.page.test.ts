/*
 * Runs the program end to end with a real headless browser, in a temporary folder with a tiny page
 * and a tiny assistant script. One instance, started before the tests, is shared by them and they
 * build on each other in file order: the folder change needs the first assistant, the single-copy
 * check needs the program still running, and the stop test ends it. Only then can the last test
 * start further copies on the same user data, which would otherwise be answered with "already
 * running".
 */
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { freePort } from '../../tools/testing/freePort.ts';
import { findBrowser } from './browser.ts';
import { type Program, type ProgramSettings, startProgram } from './program.ts';

const folder = mkdtempSync(join(tmpdir(), 'kelvora-program-'));
const projects = join(folder, 'projects');
const settings: ProgramSettings = {
  version: '1.2.3',
  userData: join(folder, 'data'),
  pageFolder: join(folder, 'page'),
  port: 0,
  assistantScript: join(folder, 'assistant.mjs'),
  assistantPort: 0,
  browser: findBrowser(),
  browserArgs: ['--headless=new'],
};
let program: Program;

// Prints itself into a proposal folder, as the page does with a proposal.
const PAGE = `<!doctype html><meta name="theme-color" content=""><script>
  const body = JSON.stringify({ folder: '2026/1', file: 'КП' });
  fetch('/api/projects/kp-folder/pdf', { method: 'POST', body });
</script>`;

// Answers with what it knows of the program.
const ASSISTANT = `import { createServer } from 'node:http';
const { pid, env } = process;
createServer((request, answer) => answer.end(JSON.stringify({ pid, projects: env.NIVALO_PROJECTS_DIR })))
  .listen(env.NIVALO_AI_PORT, '127.0.0.1', () => process.send({ port: Number(env.NIVALO_AI_PORT) }));`;

beforeAll(async () => {
  mkdirSync(settings.pageFolder);
  writeFileSync(join(settings.pageFolder, 'index.html'), PAGE);
  writeFileSync(settings.assistantScript, ASSISTANT);
  // The assistant script reports the port it was given, not the one it was bound to, so 0 would
  // not do here.
  settings.assistantPort = await freePort();
  vi.stubEnv('HOME', folder);
  // Has to be set before the start: the first assistant is expected to report this folder.
  vi.stubEnv('NIVALO_PROJECTS_DIR', projects);
  const started = await startProgram(settings);
  if (typeof started === 'string') throw new Error(started);
  program = started;
});

afterAll(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
});

/**
 * Reaches the assistant through the program's own server. Throws on any answer that is not ok, so
 * `vi.waitFor` can repeat it while the assistant is starting.
 */
async function assistant(): Promise<{ pid: number; projects: string }> {
  const answer = await fetch(`${program.origin}/api/status`);
  if (!answer.ok) throw new Error(await answer.text());
  return answer.json();
}

it('prints its own window, and no other page, into a proposal folder', async () => {
  // The page posts its request as soon as it loads, so the file appearing shows the whole way from
  // page to printed PDF.
  await vi.waitFor(() => expect(existsSync(join(projects, '2026/1/КП.pdf'))).toBe(true), { timeout: 10_000 });
  // A request made by the test carries no window key, so the same server offers it no printing and
  // refuses it with 501.
  const caps = await fetch(`${program.origin}/api/projects/kp-folder/caps`);
  expect(await caps.json()).toMatchObject({ pdf: false });
  const print = await fetch(`${program.origin}/api/projects/kp-folder/pdf`, { method: 'POST', body: '{}' });
  expect(print.status).toBe(501);
});

it('has no updates of its own', async () => {
  const answer = await fetch(`${program.origin}/api/projects/app/update`, { method: 'POST' });
  expect(await answer.json()).toEqual({ state: 'off' });
});

it('starts the assistant anew for another projects folder, and remembers the folder', async () => {
  const before = await vi.waitFor(assistant, { timeout: 10_000 });
  expect(before.projects).toBe(projects);
  const dir = join(folder, 'other');
  await fetch(`${program.origin}/api/projects/dir`, { method: 'POST', body: JSON.stringify({ dir }) });
  // Until the restart is through, this may fail or still report the old folder; both are retried.
  await vi.waitFor(async () => expect(await assistant()).toMatchObject({ projects: dir }), {
    timeout: 10_000,
  });
  // A new pid shows a new process, not the old one told of another folder.
  expect((await assistant()).pid).not.toBe(before.pid);
  expect(JSON.parse(readFileSync(join(settings.userData, 'settings.json'), 'utf8'))).toEqual({
    projectsDir: dir,
  });
});

it('runs once for a user', async () => {
  // The same user data gives the same socket address, so the running copy answers and the second
  // start returns before it opens a server.
  expect(await startProgram(settings)).toBe('already running');
});

it('leaves nothing running', async () => {
  // The pid has to be read while the assistant still answers. Signal 0 sends nothing and only
  // checks that the process exists; ESRCH means it is gone.
  const { pid } = await assistant();
  await program.stop();
  expect(() => process.kill(pid, 0)).toThrow('ESRCH');
  await expect(fetch(program.origin)).rejects.toThrow();
});

it.runIf(process.platform === 'linux')('opens the usual browser when no window can be shown', async () => {
  const opened = join(folder, 'opened');
  // Stands first on PATH in place of the system's opener and writes its argument without a
  // newline, so the file can be compared exactly. The expected slash at the end comes from
  // `URL.href`.
  writeFileSync(join(folder, 'xdg-open'), `#!/bin/sh\nprintf %s "$1" > ${opened}`, { mode: 0o755 });
  vi.stubEnv('PATH', `${folder}:${process.env.PATH}`);
  // Two ways to have no window: no browser at all, and one that exits at once, which rejects
  // `opened`.
  for (const browser of [undefined, '/bin/false']) {
    const plain = await startProgram({ ...settings, browser });
    if (typeof plain === 'string') throw new Error(plain);
    await vi.waitFor(() => expect(readFileSync(opened, 'utf8')).toBe(`${plain.origin}/`), {
      timeout: 10_000,
    });
    const app = await fetch(`${plain.origin}/api/projects/app`);
    expect(await app.json()).toEqual({ desktop: false });
    // Frees the socket and the ports for the next round.
    await plain.stop();
  }
});
