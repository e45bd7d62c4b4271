// The first second of every day: `npm start` with 1000 projects in the folder, then a letter in the search.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { type Browser, chromium, type Page } from 'playwright-core';
import { findBrowser } from '../../src/desktop/browser.ts';
import { fillFolder } from '../objects/sampleFolder.ts';
import { signInAnybody } from '../testing/pageTest.ts';
import type { BenchRow } from './timing.ts';

const PROJECTS = 1000;

/** Linux only: the program's browser is found by its name there, and this bench puts itself in between. */
export async function rows(): Promise<BenchRow[]> {
  const home = mkdtempSync(join(tmpdir(), 'kelvora-bench-home-'));
  try {
    const projects = join(home, 'projects');
    mkdirSync(projects);
    fillFolder(projects, PROJECTS);
    writeFileSync(
      join(home, 'google-chrome-stable'),
      `#!/bin/sh\nexec "${findBrowser()}" --headless=new --remote-debugging-port=0 "$@"\n`,
      { mode: 0o755 },
    );
    const env = {
      ...process.env,
      HOME: home,
      XDG_CONFIG_HOME: home,
      NIVALO_PROJECTS_DIR: projects,
      PATH: home + delimiter + process.env.PATH,
    };
    // A new user once signs in, and his projects go to the account; what is timed are the days after.
    let firstSync = 0;
    await started(env, home, async (page) => {
      await page.getByLabel('Почта').waitFor();
      await signInAnybody(page);
      const begin = performance.now();
      await page.getByText('✓ На сервере').waitFor({ timeout: 300_000 });
      firstSync = performance.now() - begin;
    });
    const starts: number[] = [];
    const searches: number[] = [];
    for (let i = 0; i < 3; i++) {
      const begin = performance.now();
      await started(env, home, async (page) => {
        await page.waitForFunction(`document.querySelector('[role=gridcell]')`); // asks every frame
        starts.push(performance.now() - begin);
        for (const text of ['м', 'мо', 'м', '']) searches.push(await timeOfSearch(page, text));
      });
    }
    return [
      { what: `${PROJECTS} projects sent to the account for the first time`, ms: firstSync },
      { what: `npm start to the drawn list of ${PROJECTS} projects`, ms: median(starts) },
      { what: `a letter in the search to the new list of ${PROJECTS}, at worst`, ms: Math.max(...searches) },
    ];
  } finally {
    rmSync(home, { recursive: true, force: true });
  }
}

/** Runs the program, hands over its window, and ends it by closing that. */
async function started(
  env: NodeJS.ProcessEnv,
  home: string,
  use: (page: Page) => Promise<unknown>,
): Promise<void> {
  const portFile = join(home, 'Kelvora/window/DevToolsActivePort');
  rmSync(portFile, { force: true });
  const program = spawn('npm', ['start'], { env, stdio: ['ignore', 'ignore', 'inherit'] });
  const ended = once(program, 'exit');
  let browser: Browser | undefined;
  try {
    while (!existsSync(portFile) || !readFileSync(portFile, 'utf8').includes('\n')) {
      if (program.exitCode !== null) throw new Error('the program did not start');
      await wait(5);
    }
    const [port] = readFileSync(portFile, 'utf8').split('\n');
    browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`);
    const [context] = browser.contexts();
    await use(context!.pages()[0] ?? (await context!.waitForEvent('page')));
  } finally {
    await browser?.contexts()[0]?.pages()[0]?.close();
    await ended;
  }
}

/** Time from the changed text to the picture with the new list. */
async function timeOfSearch(page: Page, text: string): Promise<number> {
  const drawn = page.evaluate<number>(UNTIL_DRAWN);
  await page.getByRole('searchbox').fill(text);
  return drawn;
}

const UNTIL_DRAWN = `new Promise((resolve) => {
  const changed = ({ timeStamp }) => {
    new MutationObserver((_, observer) => {
      observer.disconnect();
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp)));
    }).observe(document.querySelector('[role=grid]'), { childList: true, subtree: true });
  };
  document.querySelector('input[type=search]').addEventListener('input', changed, { once: true });
})`;

function median(values: number[]): number {
  return values.sort((a, b) => a - b)[values.length >> 1]!;
}
