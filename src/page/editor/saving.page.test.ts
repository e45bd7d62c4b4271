// Keys that the open project has for itself, with the real server and a real folder.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openNewProject, openProgram, type PageProgram } from '../../../tools/pageTest.ts';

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
