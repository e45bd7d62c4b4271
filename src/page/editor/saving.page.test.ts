// Keys that the open project has for itself, with the real server and a real folder.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openNewProject, openProgram, type PageProgram } from '../../../tools/testing/pageTest.ts';

let program: PageProgram;
beforeAll(async () => {
  program = await openProgram();
});
afterAll(() => program?.close());

it('saves the number of the open field, and lets the user go on typing there', async () => {
  const { page, projects } = program;
  await openNewProject(page);

  const file = readdirSync(projects, { recursive: true, encoding: 'utf8' }).find((one) =>
    one.endsWith('Юг.nivalocalc.json'),
  )!;
  const project = () => JSON.parse(readFileSync(join(projects, file), 'utf8'));
  const stored = () => project().chambers[0].input.room.length;
  expect(stored()).toBe(12);
  expect(project().digest.saleGross).toBeGreaterThan(1e6); // for the projects list
  await page.getByLabel('Длина (стены Б, Г), м').click();
  await page.keyboard.type('9');
  await page.keyboard.press('Control+KeyS');
  await expect.poll(stored).toBe(9);
  await page.keyboard.type('5');
  await page.keyboard.press('Control+KeyS');
  await expect.poll(stored).toBe(95);
});

it('takes back what was typed into the settings, and nothing of the project behind them', async () => {
  const { page } = program;
  await page.getByRole('button', { name: 'Настройки', exact: true }).click();
  await page.getByRole('button', { name: 'Компания', exact: true }).click();
  const address = page.getByRole('textbox', { name: 'Адрес', exact: true });
  await address.pressSequentially('Сочи');
  for (let i = 0; i < 9; i++) await page.keyboard.press('Control+KeyZ');
  expect(await address.inputValue()).toBe('');
  expect(await page.getByLabel('Длина (стены Б, Г), м').inputValue()).toBe('95');
});

it('lists a project as it was left, and goes on with the neighbour of a deleted one', async () => {
  const { page } = program;
  const tile = (name: string) => page.getByRole('gridcell', { name, exact: true });
  const goHome = () => page.getByRole('button', { name: 'Проекты', exact: true }).click();
  await page.keyboard.press('Escape');
  await page.getByRole('banner').getByRole('button', { name: 'Юг' }).click();
  await page.getByLabel('Название расчёта').fill('Восток');
  const saving = Promise.withResolvers<void>();
  await page.route('**/api/projects/save', (route) => saving.promise.then(() => route.continue()));
  await goHome();
  await tile('Юг').dblclick(); // the save under way gives its file another name
  saving.resolve();
  await page.getByRole('banner').getByRole('button', { name: 'Восток' }).waitFor();
  await goHome();

  await tile('Восток').hover();
  await tile('Восток').getByRole('button', { name: 'Копия проекта' }).click();
  await tile('Восток (копия)').hover();
  await tile('Восток (копия)').getByRole('button', { name: 'Удалить' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Удалить' }).click();
  await tile('Восток (копия)').waitFor({ state: 'detached' });
  const isFocused = () => tile('Восток').evaluate((one) => one === document.activeElement);
  await expect.poll(isFocused).toBe(true);
});
