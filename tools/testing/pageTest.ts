// For page tests (`*.page.test.ts`): the built page on a local server of its own, with temporary folders, in a
// headless browser. A run of tests has prepared both (`prepareTests.ts`).
//
//   let program: PageProgram;
//   beforeAll(async () => { program = await openProgram(); });
//   afterAll(() => program.close());
//   it('…', async () => { await program.page.getByRole('button', { name: 'Создать' }).click(); });
//
// `page` is Playwright's. To look at it: `await program.page.screenshot({ path: '/tmp/look.png' })`. A script
// for looking around works the same way: `node my-look.ts` imports this file and calls `openProgram`.
import { type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { findBrowser } from '../../src/desktop/browser.ts';
import { WITHOUT_WEBGL } from './lonePage.ts';
import { openServer } from './testServer.ts';

export interface PageProgram {
  page: Page;
  /** Address of the local server, for requests of the test itself and for further pages. */
  origin: string;
  /** The projects folder; empty at first. */
  projects: string;
  /** Ends everything and fails when the page had an error that nobody caught. */
  close(): Promise<void>;
}

/** Opens the program in a browser. One program at a time in a test file. */
export async function openProgram(
  options: BrowserContextOptions = {},
  assistantPort?: number,
): Promise<PageProgram> {
  const server = await openServer(assistantPort);
  const browser = await chromium.launch({ executablePath: findBrowser()!, args: WITHOUT_WEBGL });
  const context = await browser.newContext({
    viewport: { width: 1366, height: 768 },
    locale: 'ru-RU',
    timezoneId: 'Europe/Moscow',
    ...options,
  });
  context.setDefaultTimeout(25_000); // so that a test says what it waited for before its own time ends
  const page = await context.newPage();
  const errors: Error[] = [];
  page.on('pageerror', (error) => errors.push(error));
  await page.goto(server.origin);
  return {
    page,
    origin: server.origin,
    projects: server.projects,
    async close() {
      await browser.close();
      await server.close();
      if (errors.length > 0) throw errors[0];
    },
  };
}

/** A new user registers and opens his first project, "Юг" with one room. */
export async function openNewProject(page: Page): Promise<void> {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await page.getByRole('tab', { name: 'Регистрация' }).click();
  await page.getByLabel('Почта').fill('ivan@firma.ru');
  await page.locator('input[type=password]').fill('long enough');
  await page.getByRole('checkbox').check();
  await button('Зарегистрироваться').click();
  await button('+ Новый проект').click();
  await page.getByLabel('Название проекта *').fill('Юг');
  await page.getByLabel(/^Город/).fill('Сочи');
  await page.keyboard.press('Tab');
  await button('Создать и открыть').click();
  await page.getByText('Проект «Юг» создан и сохранён').waitFor();
}

/** Registers a new user at the program's own service; the page then opens with his projects. */
export async function signInAnybody(page: Page): Promise<void> {
  await page.evaluate(async () => {
    const email = `${crypto.randomUUID()}@example.com`;
    const body = JSON.stringify({ email, password: 'correct horse' });
    const answer = await fetch('/v1/auth/register', { method: 'POST', body });
    const { session } = await answer.json();
    localStorage.setItem('nivalo-calc:account', JSON.stringify({ session, email }));
  });
  await page.reload();
}
