import { afterAll, beforeAll, expect, it } from 'vitest';
import { openProgram, type PageProgram } from '../../tools/pageTest.ts';

let program: PageProgram;
beforeAll(async () => {
  program = await openProgram();
});
afterAll(() => program.close());

it('shows the name of the program and the projects folder', async () => {
  const { page, projects } = program;
  await page.getByRole('heading', { name: 'Kelvora' }).waitFor();
  await page.getByText(`Папка проектов: ${projects}`).waitFor();
  expect(await page.title()).toBe('Kelvora');
});
