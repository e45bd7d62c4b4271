// Two engineers of one firm, each at a computer of his own, with one projects folder.
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import {
  openNewProject,
  openProgram,
  type PageProgram,
  signInAnybody,
} from '../../../tools/testing/pageTest.ts';
import { newProject, toProjectFile } from '../../core/project/file/projectFile.ts';

let program: PageProgram;
let anna: Page;
let boris: Page;
beforeAll(async () => {
  program = await openProgram();
  anna = program.page;
  await openNewProject(anna);
  const computer = await anna.context().browser()!.newContext({ locale: 'ru-RU' });
  computer.setDefaultTimeout(25_000);
  boris = await computer.newPage();
  await boris.goto(program.origin);
  await signInAnybody(boris);
});
afterAll(() => program.close());

async function totalIn(page: Page): Promise<string | null> {
  await page.getByRole('tab', { name: 'Смета и КП' }).click();
  await page.getByRole('tab', { name: 'Смета и цены' }).click();
  return page.getByRole('row', { name: /^Итого с НДС/ }).textContent();
}

async function save(page: Page): Promise<void> {
  await page.keyboard.press('Control+s');
  await page.getByText(/^Сохранено в папку проектов/).waitFor();
}

it('shows both the same total, also with an article of a price list that one has loaded a moment ago', async () => {
  await boris.getByText('Юг', { exact: true }).waitFor(); // his window has read the settings of the firm
  const before = await totalIn(anna);
  const chooser = anna.waitForEvent('filechooser');
  await anna.getByRole('button', { name: 'Файл прайса' }).click();
  const buffer = Buffer.from('Артикул;Наименование;Цена\nN-1;Воздухоохладитель;2000000\n');
  await (await chooser).setFiles({ name: 'Север.csv', mimeType: 'text/csv', buffer });
  await anna.getByText('«Север»: загружена 1 позиция').waitFor();
  await anna
    .getByRole('row', { name: /^Воздухоохладитель ·/ })
    .getByRole('cell')
    .nth(2)
    .getByRole('button')
    .press('Enter');
  await anna.getByRole('option', { name: /N-1/ }).click();
  const total = await totalIn(anna);
  expect(total).not.toBe(before);
  await save(anna);
  await boris.getByText('Юг', { exact: true }).dblclick();
  expect(await totalIn(boris)).toBe(total);
});

it('begins a project with the markup that a colleague has just changed', async () => {
  const markup = (page: Page) => page.getByRole('textbox', { name: 'Наценка: холодильное оборудование, %' });
  await markup(anna).fill('75');
  await markup(anna).press('Tab');
  await save(anna);
  await boris.getByRole('button', { name: 'Проекты' }).click();
  await boris.getByRole('button', { name: '+ Новый проект' }).click();
  await boris.getByLabel('Название проекта *').fill('Север');
  await boris.getByLabel('Город * (климат по СП 131)').fill('Сочи');
  await boris.keyboard.press('Tab');
  await boris.getByRole('button', { name: 'Создать и открыть' }).click();
  await boris.getByText('Проект «Север» создан').waitFor();
  await totalIn(boris);
  expect(await markup(boris).inputValue()).toBe('75');
});

it('lists the project that a colleague has made since, to who comes back to the window', async () => {
  await boris.getByRole('button', { name: 'Проекты' }).click();
  const tile = (name: string) => boris.getByRole('gridcell', { name, exact: true });
  await tile('Север').waitFor();
  const { meta, ...rest } = newProject();
  const text = JSON.stringify(toProjectFile({ ...rest, meta: { ...meta, name: 'Восток' } }));
  writeFileSync(join(program.projects, 'Восток.nivalocalc.json'), text);
  await boris.evaluate(() => window.dispatchEvent(new Event('focus')));
  await tile('Восток').waitFor();
});
