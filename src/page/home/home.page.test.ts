// The first minutes with the program, in the built page.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openProgram, type PageProgram } from '../../../tools/testing/pageTest.ts';
import { newProject, toProjectFile } from '../../core/project/file/projectFile.ts';

/**
 * One program with one projects folder serves all the tests, so they depend on their order: "Юг"
 * from the first is copied in the fourth, and the password set at registration is changed in the
 * last.
 */
let program: PageProgram;
beforeAll(async () => {
  program = await openProgram();
});
afterAll(() => program.close());

/**
 * Without `exact` a name matches as a part, too: "Change" would also find "Change password…".
 */
const button = (name: string) => program.page.getByRole('button', { name, exact: true });
/**
 * A label can belong to elements other than inputs, so the match is narrowed to what can be
 * filled.
 */
const field = (name: string | RegExp) => program.page.getByLabel(name).and(program.page.locator('input'));
const tile = (name: string) => program.page.getByRole('gridcell', { name, exact: true });
const isProject = (path: string) => path.endsWith('.nivalocalc.json');
/**
 * Names come in page order, so comparing them checks the sorting as well.
 */
const tileNames = () =>
  program.page.getByRole('gridcell').evaluateAll((tiles) => tiles.map((one) => one.ariaLabel));

/** Types and presses keys in turn: "<Tab>" is a key, anything else a text. */
async function type(...keys: string[]): Promise<void> {
  for (const key of keys) {
    // "<Shift+Tab>" gives "Shift+Tab", which is pressed; "short" does not match, gives undefined
    // and is typed as text.
    const named = /^<(.+)>$/.exec(key)?.[1];
    if (named) await program.page.keyboard.press(named);
    else await program.page.keyboard.type(key);
  }
}

it('leads from an empty folder to the first project by keyboard alone', async () => {
  const { page, projects } = program;
  // Keys go to whatever has the focus, so the form must be there before the first one is pressed.
  await field('Почта').waitFor();
  await type('<Shift+Tab>', '<ArrowRight>', '<Enter>'); // to "Регистрация"
  await type('<Tab>', ' Ivan@Firma.ru', '<Tab>', 'short', '<Tab>', '<Tab>', '<Space>', '<Tab>', '<Enter>');
  await page.getByText('В пароле не меньше 8 знаков.').waitFor();
  // Three steps back undo the three Tabs made since the password. Tabbing into an input selects
  // its text, so the new password replaces "short" and is not appended to it.
  await type('<Shift+Tab>', '<Shift+Tab>', '<Shift+Tab>', 'long enough', '<Enter>');

  await page.getByText('Проектов пока нет. Начните с кнопки «+ Новый проект».').waitFor();
  await button('+ Новый проект').focus();
  await type('<Enter>');
  await page.getByRole('dialog', { name: 'Новый проект' }).waitFor();
  // Enter with an empty name must leave the dialog open with a message; the typing below continues
  // in it.
  await type('<Enter>');
  await page.getByText('Введите название проекта.').waitFor();
  await type('Юг', '<Tab>', 'ростов-на');
  // The Tab that follows takes the suggestion, so the suggestion has to be on screen first.
  await page.getByRole('option', { name: /^Ростов-на-Дону/ }).waitFor();
  await type('<Tab>');
  await page.getByText(/^Ростовская область · лето/).waitFor();
  // Holds back the request that creates the folder until `hurry` is resolved. The second Enter
  // thus surely falls into the time when the project is being made, however fast the server is.
  const hurry = Promise.withResolvers<void>();
  await page.route('**/kp-folder/create', (route) => hurry.promise.then(() => route.continue()));
  await type('<Enter>');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await type('<Enter>'); // once more while the project is being made
  hurry.resolve();

  await page.getByText('Проект «Юг» создан и сохранён в папку проектов.').waitFor();
  // The extra Enter must not have opened the dialog again.
  expect(await page.getByRole('dialog').count()).toBe(0);
  const year = readdirSync(projects).find((name) => /^\d{4}$/.test(name))!;
  // The folder name starts with the proposal number, so the "1_" here and `kp.number` "1" below
  // belong together.
  const [folder] = readdirSync(join(projects, year));
  expect(folder).toMatch(/^1_\d\d\.\d\d\.\d{4} Юг$/);
  const file = JSON.parse(readFileSync(join(projects, year, folder!, 'Юг.nivalocalc.json'), 'utf8'));
  expect(file.meta).toMatchObject({ name: 'Юг', status: 'Расчёт', folder: `${year}/${folder}` });
  expect([file.cost.kp.number, file.build.city]).toEqual(['1', 'Ростов-на-Дону']);
});

it('starts again where the user left, with plan and power on the tile', async () => {
  const { page } = program;
  // Nothing is clicked after the reload: the session and the open project have to come back from
  // what was stored.
  await page.reload();
  await tile('Юг').getByText('открыт', { exact: true }).waitFor();
  await tile('Юг').getByRole('img', { name: 'План склада' }).waitFor();
  // `textContent` joins neighbouring elements without a space, which is why the power follows
  // "Расчёт" directly.
  expect(await tile('Юг').textContent()).toMatch(/Ростов-на-Дону.*Расчёт[\d,]+ кВт.*1 пом\./);
});

it('keeps what was typed for a new project until it is made or given up', async () => {
  const { page } = program;
  const name = field('Название проекта *');
  await button('+ Новый проект').click();
  await name.fill('Склад фруктов');
  // A click outside closes the dialog but keeps its text, while "Отмена" below discards it.
  await page.mouse.click(10, 700); // beside the dialog
  await name.waitFor({ state: 'detached' });
  await button('+ Новый проект').click();
  expect(await name.inputValue()).toBe('Склад фруктов');
  await button('Отмена').click();
  await button('+ Новый проект').click();
  expect(await name.inputValue()).toBe('');
  await button('Отмена').click();
});

it('copies, finds, opens and deletes projects', async () => {
  const { page, projects } = program;
  await tile('Юг').hover();
  // A double click must make a single copy. A second one would already be called "Юг (копия) (2)",
  // and the click after it would add a fourth tile to the list compared below.
  await tile('Юг').getByRole('button', { name: 'Копия проекта' }).dblclick();
  await tile('Юг (копия)').waitFor();
  await tile('Юг').getByRole('button', { name: 'Копия проекта' }).click();
  await tile('Юг (копия) (2)').waitFor();
  expect(await tileNames()).toEqual(['Юг (копия) (2)', 'Юг (копия)', 'Юг']);
  const files = readdirSync(projects, { recursive: true, encoding: 'utf8' }).filter(isProject);
  // Each copy gets a proposal number of its own. The numbers are sorted because the order in which
  // folders are read says nothing about them.
  const numbers = files.map((file) => JSON.parse(readFileSync(join(projects, file), 'utf8')).cost.kp.number);
  expect(numbers.sort()).toEqual(['1', '2', '3']);

  // The words may match different fields: "ростов" is found in the city and "копия" in the name,
  // which leaves out the original.
  await field('Поиск проектов').fill('ростов копия');
  await expect.poll(tileNames).toEqual(['Юг (копия) (2)', 'Юг (копия)']);
  await tile('Юг (копия) (2)').focus();
  // The arrow moves from the first tile found to the second, so it is "Юг (копия)" that opens.
  await type('<ArrowRight>', '<Enter>');
  await page.getByRole('banner').getByText('Юг (копия)', { exact: true }).waitFor();
  await button('Проекты').click();

  // The tile and the question both have a button "Удалить", so each is looked up inside its own
  // parent.
  await tile('Юг (копия)').getByRole('button', { name: 'Удалить' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Удалить' }).click();
  await tile('Юг (копия)').waitFor({ state: 'detached' });
  expect(existsSync(join(projects, '.trash'))).toBe(true);
});

it('keeps a project in the browser while the folder refuses it', async () => {
  const { page } = program;
  // Every save fails with this answer until `unroute` below, and its text has to reach the user in
  // the message.
  await page.route('**/api/projects/save', (route) =>
    route.fulfill({ status: 500, json: { error: 'диск полон' } }),
  );
  await button('+ Новый проект').click();
  await field('Название проекта *').fill('Север');
  await field(/^Город/).fill('сочи');
  await type('<Tab>');
  await button('Создать и открыть').click();
  await page.getByText(/«Север» создан\. В папку проектов не сохранён: диск полон/).waitFor();
  // The disk is sound, but the browser has ended the database by which the page asks for room there.
  const browser = await page.context().newCDPSession(page);
  // Only IndexedDB is cleared; the draft read below lies in `localStorage` and is not touched.
  await browser.send('Storage.clearDataForOrigin', { origin: program.origin, storageTypes: 'indexeddb' });
  await page.getByLabel('Длина (стены Б, Г), м').fill('9');
  await type('<Enter>');
  const keptLength = () =>
    page.evaluate(() => JSON.parse(localStorage['nivalo-calc:autosave']).chambers[0].input.room.length);
  await expect.poll(keptLength).toBe(9);
  // `count()` looks once and does not wait, so a late warning gets a moment to appear first.
  await page.waitForTimeout(100);
  expect(await page.getByText('Черновик не сохраняется').count()).toBe(0);
  await page.reload();
  const draft = page.getByRole('region', { name: 'Черновик' });
  await draft.getByText('Север').waitFor();
  // The folder must accept saves again before the draft is sent to it.
  await page.unroute('**/api/projects/save');
  await draft.getByRole('button', { name: 'Сохранить в проекты' }).click();
  await tile('Север').waitFor();
  expect(await draft.count()).toBe(0);
});

it('opens a file, and refuses what is none', async () => {
  const { page, projects } = program;
  const choose = async (file: string) => {
    // Waiting starts before the click; the other way round the event could pass unnoticed.
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button('Открыть файл…').click()]);
    await chooser.setFiles(file);
  };
  const isNorth = (path: string) => path.endsWith('Север.nivalocalc.json');
  const text = join(projects, '..', 'text.json');
  // Lies beside the projects folder, not in it, so it never becomes a tile.
  writeFileSync(text, 'text');
  await choose(text);
  await page.getByText('Не удалось открыть файл: Файл не является JSON.').waitFor();
  await button('ОК').click();
  await choose(join(projects, readdirSync(projects, { recursive: true, encoding: 'utf8' }).find(isNorth)!));
  await page.getByText(/^Открыт «/).waitFor();
  await button('Проекты').click();

  // What a file holds is put in order as it is read, so that only a fault of the program itself is left.
  const restore = await page.evaluateHandle(() => {
    // Runs inside the page. The function returned cannot be copied to the test, so a handle keeps
    // it there until it is called to put `Math.exp` back.
    const { exp } = Math; // the heat balance needs it, the list does not
    Math.exp = () => {
      throw new Error('сбой');
    };
    return () => {
      Math.exp = exp;
    };
  });
  // This file is valid, so the message below can only come from showing the project.
  writeFileSync(text, JSON.stringify(toProjectFile(newProject())));
  await choose(text);
  await page.getByText(/^Проект не удалось показать/).waitFor();
  await restore.evaluate((run) => run());
  await button('К проектам').click();
  // `first()` allows for several tiles of this name, where a plain wait would fail on more than
  // one.
  await tile('Север').first().waitFor();
});

it('changes language and account settings at once', async () => {
  const { page } = program;
  await button('Настройки').click();
  await button('Регион и язык').click();
  // From here on the controls are looked up by their English names, while the answer to a wrong
  // password is still expected in Russian.
  await page.getByRole('combobox', { name: 'Язык интерфейса' }).selectOption('en');
  await button('Account').click();
  await button('Change password…').click();
  await field('Current password').fill('wrong password');
  await field(/^New password/).fill('another one');
  await button('Change').click();
  await page.getByRole('alert').getByText('Неверный пароль').waitFor();
  await field('Current password').fill('long enough');
  await button('Change').click();
  await page.getByText('The password is changed.').waitFor();
  await button('Sign out').click();
  await page.getByRole('heading', { name: 'Sign in to Kelvora' }).waitFor();
  // The address outlasts signing out, and without the space and capitals typed at registration.
  expect(await field('Email').inputValue()).toBe('ivan@firma.ru');
  // Only the new password is tried, which proves that the change reached the account.
  await field('Password').fill('another one');
  await type('<Enter>');
  await tile('Юг').waitFor();
});
