// Two tabs of one browser, each with a project of its own.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { openNewProject, openProgram, type PageProgram } from '../../../tools/testing/pageTest.ts';
import { newProject, toProjectFile } from '../../core/project/file/projectFile.ts';

let program: PageProgram;
let first: Page;
beforeAll(async () => {
  program = await openProgram();
  // This tab stays open throughout, and its project "Юг" is the one the other tabs must not
  // disturb.
  first = program.page;
  await openNewProject(first);
});
afterAll(() => program.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const lengthIn = (page: Page) => page.getByLabel('Длина (стены Б, Г), м');
async function typeLength(page: Page, metres: string): Promise<void> {
  await lengthIn(page).fill(metres);
  // Leaving the field completes the entry, as it would for a user.
  await lengthIn(page).press('Tab');
}

/** A further tab with a project that came by mail: it lies in no folder. */
async function openLetter(name: string): Promise<Page> {
  // The same context means shared browser storage, as between two tabs of one window.
  const page = await first.context().newPage();
  await page.goto(program.origin);
  const { meta, ...rest } = newProject();
  const text = JSON.stringify(toProjectFile({ ...rest, meta: { ...meta, name } }));
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    button(page, 'Открыть файл…').click(),
  ]);
  // The file is handed over from memory, so no copy of it exists on disk.
  await chooser.setFiles({ name: 'a.json', mimeType: 'application/json', buffer: Buffer.from(text) });
  await lengthIn(page).waitFor();
  return page;
}

it('keeps the work of a closed tab, whatever is typed in the other, until the user goes on with it', async () => {
  const second = await openLetter('Из письма');
  await typeLength(second, '77');
  // The offer to return after this reload proves that the draft was stored before the tab is
  // closed.
  await second.reload();
  await button(second, /Вернуться к «Из письма»/).waitFor();
  // With `runBeforeUnload` the page runs its leaving handlers, and the call does not wait until
  // the tab is gone.
  await second.close({ runBeforeUnload: true });

  await typeLength(first, '9');
  await first.waitForTimeout(500); // its draft is kept
  await first.reload();
  await button(first, /Вернуться к «Юг»/).waitFor();
  const draft = first.getByRole('region', { name: 'Черновик' });
  await draft.getByText('Из письма').waitFor();
  await draft.getByRole('button', { name: 'Продолжить' }).click();
  // 77 was typed in the closed tab and 9 in this one, so the value shows whose draft was opened.
  await expect.poll(() => lengthIn(first).inputValue()).toBe('77');
  await button(first, 'Проекты').click();
  expect(await draft.count()).toBe(1); // the open project, and no other

  const third = await openLetter('Лишний');
  await third.close({ runBeforeUnload: true });
  // The draft of the open project is listed as well, so this one is picked by its name.
  const other = draft.filter({ hasText: 'Лишний' });
  // The browser ends a closed tab a moment later.
  const reopen = async () => {
    await first.reload();
    await other.waitFor({ timeout: 2000 });
  };
  // One reload may come too early, while the closed tab still counts as open. Each try therefore
  // reloads and waits up to 2 seconds, for about 10 seconds in all.
  await vi.waitFor(reopen, { timeout: 10_000 });
  await other.getByRole('button', { name: 'Удалить' }).click();
  await first.getByRole('alertdialog').getByRole('button', { name: 'Удалить' }).click();
  await other.waitFor({ state: 'detached' });
});
