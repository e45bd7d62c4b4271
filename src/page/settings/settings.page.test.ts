// A new firm fills in its settings, in the built page.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { openProgram, type PageProgram, signInAnybody } from '../../../tools/testing/pageTest.ts';
import type { CompanyBrand } from '../../core/proposal/company.ts';

let program: PageProgram;
let page: Page;
beforeAll(async () => {
  program = await openProgram();
  page = program.page;
  await signInAnybody(page);
});
afterAll(() => program.close());
beforeEach(() => page.reload());

const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByRole('textbox', { name, exact: true });
const brand = (of = page): Promise<CompanyBrand> =>
  of.evaluate(() => JSON.parse(localStorage.getItem('kelvora:company-brand') ?? '{}'));

async function open(section: string) {
  await button('Настройки').click();
  await button(section).click();
}

async function choose(name: string, file: { name: string; mimeType: string; buffer: Buffer }) {
  const chooser = page.waitForEvent('filechooser');
  await button(name).click();
  await (await chooser).setFiles(file);
}

/** Width and height of a picture kept as a data URL. */
function sizeOf(src: string) {
  return page.evaluate(async (address) => {
    const image = new Image();
    image.src = address;
    await image.decode();
    return [image.naturalWidth, image.naturalHeight];
  }, src);
}

const SVG =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 10"><rect width="40" height="10" fill="red"/></svg>';

it('keeps what the firm says of itself, here and on the next computer', async () => {
  await open('Профиль');
  await field('ФИО').fill('Иванов Иван Петрович');
  await button('Компания').click();
  await field('ИНН').fill('ИНН 7707 083893');
  expect([await field('ИНН').inputValue(), await button('Заполнить по ИНН').isEnabled()]).toEqual([
    '7707083893',
    true,
  ]);
  await field('ИНН').press('End');
  await page.keyboard.type('1');
  expect(await button('Заполнить по ИНН').isEnabled()).toBe(false);
  await field('Название для КП').fill('Север');
  await choose('Загрузить…', { name: 'logo.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(SVG) });
  await page.getByRole('img', { name: 'Логотип' }).waitFor();
  await choose('Загрузить…', { name: 'logo.txt', mimeType: 'text/plain', buffer: Buffer.from('—') });
  await page.getByText('Это не картинка.').waitFor();

  await button('КП').click();
  await field('Срок действия КП, дней').fill('0');
  await field('Срок действия КП, дней').blur();
  expect(await field('Срок действия КП, дней').inputValue()).toBe('1');
  await field('Срок действия КП, дней').fill('');
  await field('Срок действия КП, дней').blur();
  expect(await field('Срок действия КП, дней').inputValue()).toBe('14');
  await field('Срок действия КП, дней').fill('');
  await page.keyboard.type('400');
  await field('Срок действия КП, дней').blur();
  await page.getByText('Допустимо от 1 до 365').waitFor();
  expect(await field('Срок действия КП, дней').inputValue()).toBe('14');
  await button('+ факт о компании').click();
  await field('Число, 1').fill('20 лет');
  await choose('+ фото', { name: 'a.png', mimeType: 'image/png', buffer: await page.screenshot() });
  await field('подпись, 1').fill('Цех');

  const stored = await brand();
  expect(stored).toMatchObject({
    person: { name: 'Иванов Иван Петрович' },
    inn: '77070838931',
    name: 'Север',
    facts: [{ big: '20 лет', title: '', text: '' }],
    photos: [{ caption: 'Цех' }],
  });
  expect(stored.logo).toMatch(/^data:image\/png/);
  expect(await sizeOf(stored.logo!)).toEqual([800, 200]);
  expect(stored.photos![0]!.src).toMatch(/^data:image\/jpeg/);
  expect(await sizeOf(stored.photos![0]!.src)).toEqual([1200, 675]);

  const company = () => JSON.parse(readFileSync(join(program.projects, '.kelvora-company.json'), 'utf8'));
  await expect.poll(() => company().brand?.photos?.[0]?.caption, { timeout: 8000 }).toBe('Цех');
  const colleague = await page.context().browser()!.newPage();
  await colleague.goto(program.origin);
  await signInAnybody(colleague);
  await expect.poll(async () => (await brand(colleague)).name).toBe('Север');
  const { person: _, ...shared } = stored;
  expect(await brand(colleague)).toEqual(shared);
  await colleague.close();
});

it('fills in the requisites, and keeps what is typed meanwhile', async () => {
  await open('Компания');
  await field('ИНН').fill('7707083893');
  let answer = () => {};
  const typed = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route('**/v1/company/inn', async (route) => {
    await typed;
    await route.fulfill({ json: { name: 'АО «Юг»', director: 'Петров Пётр', status: 'LIQUIDATING' } });
  });
  await field('ИНН').press('Enter');
  await field('Адрес').fill('Сочи');
  answer();
  await page.getByText('Внимание: организация в статусе LIQUIDATING.').waitFor();
  expect(await brand()).toMatchObject({ name: 'Север', address: 'Сочи', director: 'Петров Пётр' });
});

it('says when there is no room, and keeps what was there', async () => {
  await open('Компания');
  await page.evaluate(() =>
    // The exchange with the company file gives some room free.
    navigator.locks.request('kelvora:company', () => {
      for (let size = 2 ** 22; size >= 1; size /= 2) {
        try {
          while (true) localStorage.setItem(`full ${size} ${localStorage.length}`, 'x'.repeat(size));
        } catch {
          // smaller pieces fill the rest
        }
      }
    }),
  );
  await field('Адрес').fill('Сочи, улица, которой нет места');
  await page.getByText(/^Не помещается в хранилище программы/).waitFor();
  expect(await field('Адрес').inputValue()).toBe('Сочи');
  expect((await brand()).address).toBe('Сочи');
});
