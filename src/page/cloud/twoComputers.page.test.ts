// Two copies of the program, each with its own folder, and one account: what is made on one comes to the other.
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openProgram, type PageProgram } from '../../../tools/pageTest.ts';
import { type AccountService, accountService } from '../../cloud/service.ts';
import { newProject, toProjectFile } from '../../core/project/projectFile.ts';

let office: PageProgram;
let home: PageProgram;
let folder: string;
let service: AccountService;
let server: Server;
beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'kelvora-firm-'));
  service = accountService(folder, console.error);
  server = createServer((request, answer) => service.handle(request, answer));
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  [office, home] = [await openProgram(), await openProgram()];
  for (const { page } of [office, home]) {
    await page.evaluate((url) => localStorage.setItem('nivalo-calc:cloud-url', url), address);
    await page.reload();
  }
  await signIn(office, 'register');
});
afterAll(async () => {
  await home.close();
  await office.close();
  server.close();
  service.close();
  rmSync(folder, { recursive: true });
});

async function signIn({ page }: PageProgram, mode: 'register' | 'login'): Promise<void> {
  if (mode === 'register') {
    await page.getByText('Регистрация', { exact: true }).click();
    await page.getByRole('checkbox').check();
  }
  await page.getByLabel('Почта').fill('anna@firma.example');
  await page
    .getByLabel(/^Пароль/)
    .and(page.locator('input'))
    .fill('correct horse');
  await page.getByRole('button', { name: mode === 'register' ? 'Зарегистрироваться' : 'Войти' }).click();
  await syncButton({ page })
    .getByText(/^✓ На сервере/)
    .waitFor();
}

const syncButton = ({ page }: Pick<PageProgram, 'page'>) => page.getByRole('button', { name: /сервер/i });
async function compare(program: PageProgram): Promise<void> {
  await syncButton(program).click();
  await syncButton(program)
    .getByText(/^✓ На сервере/)
    .waitFor();
}
const tile = ({ page }: PageProgram, name: string) => page.getByRole('gridcell', { name, exact: true });

/** Paths of the projects, without deleted ones. */
function filesOf({ projects }: PageProgram): string[] {
  const all = readdirSync(projects, { recursive: true, encoding: 'utf8' });
  return all.filter(
    (path) => path.endsWith('.nivalocalc.json') && !path.includes('.trash') && !path.includes('.versions'),
  );
}
function customer(program: PageProgram, name: string): string {
  const file = filesOf(program).find((path) => path.endsWith(`${name}.nivalocalc.json`));
  return file === undefined
    ? 'no file'
    : JSON.parse(readFileSync(join(program.projects, file), 'utf8')).meta.customer;
}
function write(
  program: PageProgram,
  file: string,
  meta: { name: string; customer: string; id?: string },
): void {
  const project = newProject();
  const text = JSON.stringify(toProjectFile({ ...project, meta: { ...project.meta, ...meta } }));
  writeFileSync(join(program.projects, file), text);
}

it('brings a project to the other computer, back again, and into the trash', async () => {
  write(office, 'Юг.nivalocalc.json', { name: 'Юг', customer: 'Заря' });
  await compare(office);
  await signIn(home, 'login');
  await tile(home, 'Юг').waitFor();
  expect(customer(home, 'Юг')).toBe('Заря');
  const [atHome] = filesOf(home);
  expect(atHome).toMatch(/^\d{4}[\\/]1_\S+ Юг[\\/]Юг\.nivalocalc\.json$/);

  const { id } = JSON.parse(readFileSync(join(home.projects, atHome!), 'utf8')).meta;
  write(home, atHome!, { name: 'Юг', customer: 'Заря и К°', id });
  await compare(home);
  await compare(office);
  expect(customer(office, 'Юг')).toBe('Заря и К°');

  await tile(office, 'Юг').hover();
  await tile(office, 'Юг').getByRole('button', { name: 'Удалить' }).click();
  await office.page.getByRole('alertdialog').getByRole('button', { name: 'Удалить' }).click();
  await tile(office, 'Юг').waitFor({ state: 'detached' });
  await compare(office);
  await compare(home);
  await tile(home, 'Юг').waitFor({ state: 'detached' });
  expect(filesOf(home)).toEqual([]);
});

it('says that the service cannot be reached, and keeps both texts of a project changed meanwhile', async () => {
  write(office, 'Север.nivalocalc.json', { name: 'Север', customer: 'А', id: 'p-north' });
  await compare(office);
  await compare(home);
  await home.page.route('**/v1/**', (route) => route.abort());
  await syncButton(home).click();
  await syncButton(home).getByText('⚠ Сервер: нет связи с сервером').waitFor();
  const file = filesOf(home).find((path) => path.endsWith('Север.nivalocalc.json'))!;
  write(home, file, { name: 'Север', customer: 'дома', id: 'p-north' });
  write(office, 'Север.nivalocalc.json', { name: 'Север', customer: 'в бюро', id: 'p-north' });
  await compare(office);
  await home.page.unroute('**/v1/**');
  await compare(home);
  const other = 'Север (с другого устройства)';
  await home.page.getByText(`другая лежит рядом: «${other}».`).waitFor();
  await tile(home, other).waitFor();
  expect([customer(home, 'Север'), customer(home, other)].sort()).toEqual(['в бюро', 'дома']);
});
