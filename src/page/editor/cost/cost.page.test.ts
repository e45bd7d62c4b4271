// The estimate in a real browser, as an engineer prices an object.
import type { Page } from 'playwright-core';
import { extractText, getDocumentProxy } from 'unpdf';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { type LonePage, lonePage, SAMPLE_EDITOR } from '../../../../tools/testing/lonePage.ts';

let editor: LonePage;
let page: Page;

beforeAll(async () => {
  editor = await lonePage(SAMPLE_EDITOR);
  page = editor.page;
  await page.addInitScript(() => {
    window.print = () => document.body.setAttribute('data-dialog', document.title);
  });
});
afterAll(() => editor?.close());
beforeEach(async () => {
  await editor.open('?rooms=10');
  await page.evaluate(() => localStorage.clear());
  await editor.open('?rooms=10');
  await page.getByRole('tab', { name: 'Смета' }).click();
  await page.getByRole('tab', { name: 'Смета и цены' }).click();
});

const PRICE_LIST = 'Артикул;Наименование;Цена\nOS-7;Маслоотделитель OS 7/8;10000\nF-1;Фильтр;500\n';

const rows = (title: string) => page.getByRole('row', { name: new RegExp(`^${title} ·`) });
const price = (title: string, i = 0) => rows(title).nth(i).getByRole('cell').nth(2);
const total = () => page.getByRole('row', { name: /^Итого с НДС/ }).textContent();

it('prices the same position in every room from a list, and undo takes that back', async () => {
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Файл прайса' }).click();
  await (await chooser).setFiles({
    name: 'Север.csv',
    mimeType: 'text/csv',
    buffer: Buffer.from(PRICE_LIST),
  });
  await page.getByText('«Север»: загружено 2 позиции').waitFor();

  const before = await price('Маслоотделитель', 1).textContent();
  const sum = await total();
  await price('Маслоотделитель').getByRole('button').press('Enter');
  await page.keyboard.type('7/8 масло');
  await expect.poll(() => page.getByRole('listbox').getByRole('option').count()).toBe(1);
  await page.keyboard.press('Enter');
  await expect.poll(() => price('Маслоотделитель').textContent()).toMatch(/OS-7 · 12\s200 ₽\/шт \(Север\)$/);
  await expect.poll(() => price('Маслоотделитель', 1).textContent()).toMatch(/OS-7/);
  expect(await total()).not.toBe(sum);

  await page.keyboard.press('Control+z');
  await expect.poll(() => price('Маслоотделитель', 1).textContent()).toBe(before);
  expect([await price('Маслоотделитель').textContent(), await total()]).toEqual([before, sum]);
  await page.keyboard.press('Control+y');
  await expect.poll(() => price('Маслоотделитель', 1).textContent()).toMatch(/OS-7/);
});

it('asks for the price of a line without one, and stores nothing before it is typed', async () => {
  const toProposal = page.getByRole('button', { name: 'КП для заказчика / PDF' });
  await toProposal.click();
  await page.getByText(/^Нет цены у 1 поз. — сумма в КП будет занижена/).waitFor();
  await page.getByRole('button', { name: 'Отмена' }).click();

  const warning = page.getByText(/ 1 .*: Узел оттайки горячим газом/);
  await page.getByRole('button', { name: 'Показать' }).click();
  await page.keyboard.press('Enter');
  await page.getByRole('option', { name: 'Цена вручную' }).click();
  const field = page.getByRole('textbox', { name: 'Цена вручную: Узел оттайки горячим газом' });
  await expect.poll(() => field.evaluate((input) => input === document.activeElement)).toBe(true);
  expect([await field.inputValue(), await warning.count()]).toEqual(['', 1]);
  await page.keyboard.type('1000');
  await warning.waitFor({ state: 'hidden' });
  expect(await rows('Узел оттайки горячим газом').textContent()).toMatch(/1\s000 ₽1\s600 ₽$/);

  await toProposal.click();
  const proposal = page.getByRole('tab', { name: 'Краткое КП' });
  await expect.poll(() => proposal.getAttribute('aria-selected')).toBe('true');
});

it('takes a line out and back, and prints what is shown', async () => {
  const sum = await total();
  await rows('Воздухоохладитель').first().hover();
  await rows('Воздухоохладитель').first().click({ button: 'right' });
  await page.getByRole('menuitem', { name: /^Удалить «Воздухоохладитель»/ }).click();
  const taken = page.getByRole('region', { name: 'Убраны из сметы и КП (1):' });
  await taken.waitFor();
  const less = await total();
  expect(less).not.toBe(sum);

  await page.getByRole('button', { name: 'Смета в PDF' }).click();
  await expect.poll(() => page.locator('body').getAttribute('data-dialog')).toBe('Смета и цены — Склад');
  const pdf = await getDocumentProxy(new Uint8Array(await page.pdf({ preferCSSPageSize: true })));
  const { text } = await extractText(pdf, { mergePages: true });
  const printed = text.replace(/\s/g, '');
  expect(printed).toContain(less!.replace(/\s/g, ''));
  expect(printed).toContain('УбраныизсметыиКП(1):Воздухоохладитель·Камера1');

  await taken.getByRole('button', { name: /^вернуть/ }).click();
  await taken.waitFor({ state: 'hidden' });
  expect(await total()).toBe(sum);
});

it('names a price that was typed for a smaller room, until somebody says that it still fits', async () => {
  await price('Воздухоохладитель').getByRole('button').press('Enter');
  await page.getByRole('option', { name: 'Цена вручную' }).click();
  await page.getByRole('textbox', { name: 'Цена вручную: Воздухоохладитель' }).fill('99000');
  await page.getByRole('tab', { name: 'Планировка' }).click();
  await page.getByRole('textbox', { name: /^Длина/ }).fill('40');
  const checks = page.getByRole('button', { name: /^Проверки/ });
  await checks.click();
  const check = page.getByRole('button', { name: /Стоимость и КП .* Воздухоохладитель · Камера 1/ });
  await check.click(); // leads to the estimate
  const remark = price('Воздухоохладитель').getByText(/: .*\d/);
  await remark.waitFor();
  await page.getByRole('button', { name: 'цена верна: Воздухоохладитель' }).click();
  await remark.waitFor({ state: 'hidden' });
  expect(await price('Воздухоохладитель').getByRole('textbox').inputValue()).toBe('99000');
  await checks.click();
  await expect.poll(() => check.count()).toBe(0);
});
