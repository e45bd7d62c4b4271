// Two copies of the program, each with its own folder, and one account: what is made on one comes to the other.
import { cpSync, existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openProgram, type PageProgram } from '../../../tools/testing/pageTest.ts';
import { type AccountService, accountService } from '../../cloud/service.ts';
import { newProject, toProjectFile } from '../../core/project/file/projectFile.ts';
import { versionsOf, withSave } from '../../core/project/file/versions.ts';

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

async function remove(program: PageProgram, name: string): Promise<void> {
  await program.page.getByRole('button', { name: 'Обновить список' }).click();
  await tile(program, name).hover();
  await tile(program, name).getByRole('button', { name: 'Удалить' }).click();
  await program.page.getByRole('alertdialog').getByRole('button', { name: 'Удалить' }).click();
  await tile(program, name).waitFor({ state: 'detached' });
}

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
  const path = join(program.projects, file);
  const before = existsSync(path) ? versionsOf(readFileSync(path, 'utf8')) : {};
  const state = { ...project, meta: { ...project.meta, ...meta } };
  writeFileSync(
    path,
    JSON.stringify(toProjectFile(state, undefined, new Date(), withSave(before, meta.customer))),
  );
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

  await remove(office, 'Юг');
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

it('gives a project an ordinary place, whatever its name', async () => {
  const names = ['CON', 'а/б', '../x'];
  for (const [i, name] of names.entries()) write(office, `${i}.nivalocalc.json`, { name, customer: '' });
  await compare(office);
  await compare(home);
  for (const name of names) await tile(home, name).waitFor();
  const files = filesOf(home).filter((path) => /(_CON|а б|x)\.nivalocalc/.test(path));
  expect(files).toHaveLength(3);
  for (const path of files) expect(path).toMatch(/^\d{4}[\\/]\d+_[\d.]+ [^\\/]+[\\/][^\\/]+$/);
});

it('hands a changed project to the window that has it open, and pulls none away from it', async () => {
  write(home, 'Запад.nivalocalc.json', { name: 'Запад', customer: 'А', id: 'p-west' });
  await compare(home);
  await compare(office);
  await tile(office, 'Запад').dblclick();
  await office.page.getByRole('button', { name: 'Проекты' }).click();
  write(home, 'Запад.nivalocalc.json', { name: 'Запад', customer: 'Б', id: 'p-west' });
  await compare(home);
  await compare(office);
  await office.page
    .getByText(/^Загружена свежая версия «Запад»/)
    .first()
    .waitFor();
  await remove(home, 'Запад');
  await compare(home);
  await compare(office);
  expect(customer(office, 'Запад')).toBe('Б');
});

it('makes no copy when somebody goes on with what a colleague in the same folder has just sent', async () => {
  const computer = await office.page.context().browser()!.newContext({ locale: 'ru-RU' });
  const page = await computer.newPage();
  await page.goto(office.origin);
  const url = await office.page.evaluate(() => localStorage.getItem('nivalo-calc:cloud-url')!);
  await page.evaluate((address) => localStorage.setItem('nivalo-calc:cloud-url', address), url);
  await page.reload();
  const colleague = { ...office, page };
  await signIn(colleague, 'login');
  write(office, 'Порт.nivalocalc.json', { name: 'Порт', customer: '', id: 'p-port' });
  await compare(office);
  await page.getByRole('button', { name: 'Обновить список' }).click();
  await tile(colleague, 'Порт').dblclick();
  await page.getByLabel('Длина (стены Б, Г), м').fill('20');
  await page.keyboard.press('Control+s');
  await page.getByText(/^Сохранено в папку проектов/).waitFor();
  await page.getByRole('button', { name: 'Проекты', exact: true }).click();
  await compare(colleague);
  expect(filesOf(office).filter((path) => path.includes('Порт'))).toHaveLength(1);
  await computer.close();
});

/** Chooses another projects folder in the settings, and waits for its comparison. */
async function chooseFolder({ page }: PageProgram, dir: string): Promise<void> {
  await page.getByRole('button', { name: 'Настройки' }).click();
  await page.getByRole('button', { name: 'Папки' }).click();
  await page.getByRole('textbox', { name: 'Папка проектов' }).fill(dir);
  await page.getByRole('button', { name: 'Применить' }).click();
  await page.getByText(`Папка проектов: ${dir}.`).waitFor();
  await page.keyboard.press('Escape');
}

it("has the firm's name on the other computer, but nobody's own", async () => {
  const settings = async ({ page }: PageProgram, section: string, label: string, text?: string) => {
    await page.getByRole('button', { name: 'Настройки' }).click();
    await page.getByRole('dialog').getByRole('button', { name: section, exact: true }).click();
    const field = page.getByRole('textbox', { name: label, exact: true });
    if (text) await field.fill(text);
    const value = await field.inputValue();
    await page.keyboard.press('Escape');
    return value;
  };
  await settings(office, 'Профиль', 'ФИО', 'Смирнова Анна');
  await settings(office, 'Компания', 'Название для КП', 'Холод');
  for (const program of [office, home]) await compare(program);
  expect(await settings(home, 'Компания', 'Название для КП')).toBe('Холод');
  expect(await settings(home, 'Профиль', 'ФИО')).toBe('');
});

it('brings the older copies in a backup of the folder up to date, and nobody back to them', async () => {
  const file = 'Восток.nivalocalc.json';
  const day = (customer: string) => write(office, file, { name: 'Восток', customer, id: 'p-east' });
  day('понедельник');
  for (const program of [office, home]) await compare(program);
  const backup = `${office.projects} копия`;
  cpSync(office.projects, backup, { recursive: true, preserveTimestamps: true });
  day('вторник');
  for (const program of [office, home]) await compare(program);
  const before = filesOf(home);
  await chooseFolder(office, backup);
  for (const program of [office, home]) await compare(program);
  expect(JSON.parse(readFileSync(join(backup, file), 'utf8')).meta.customer).toBe('вторник');
  expect(customer(home, 'Восток')).toBe('вторник');
  expect(filesOf(home)).toEqual(before);
});
