// The construction part in a real browser, as a designer of cold stores sets it up, and the panels cut for it.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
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

const tab = (name: string) => page.getByRole('tab', { name });
const button = (name: string | RegExp) => page.getByRole('button', { name });
const field = (name: string) => page.getByRole('textbox', { name });
const figures = () => button(/^Результаты расчёта/).textContent();

describe('the build screen', () => {
  beforeEach(async () => {
    await editor.open('?object=canopy');
    await tab('Стройка').click();
  });

  it('answers a choice with its figures, and undo takes each back', async () => {
    const before = await figures();
    await button('под рампу фуры 1,2 м').click();
    await page.getByText('Пол на 1,20 м над землёй').first().waitFor();
    expect(await field('Пол над землёй, м').inputValue()).toBe('1,2');
    await page.getByRole('checkbox', { name: 'Каркас на неё: Б' }).click();
    await expect.poll(figures).toMatch(/Склад тары: каркас .* 10 кол/);
    for (let step = 0; step < 2; step++) await page.keyboard.press('Control+z');
    await expect.poll(figures).toBe(before);
    expect(await field('Пол над землёй, м').inputValue()).toBe('0,5');
  });

  it('gives a value back to the district, the city and the calculation', async () => {
    await field('Вес снега Sg, кПа').fill('3');
    await page.getByRole('combobox', { name: 'Снеговой район' }).selectOption('V');
    expect(await field('Вес снега Sg, кПа').inputValue()).toBe('2,5');

    const frost = field('Сумма морозов Mt, °C·мес');
    const ofCity = await frost.inputValue();
    await frost.fill('0');
    await page.getByText('Глубина заложения 0,50 м — конструктивная').waitFor();
    await frost.fill('');
    await frost.blur();
    expect(await frost.inputValue()).toBe(ofCity);

    const depth = field('Глубина заложения, м');
    await depth.fill('1,7');
    await page.getByText('Глубина заложения 1,70 м задана вручную.').waitFor();
    await depth.fill('0'); // on the way to 0,8: the calculated depth counts, the text stays
    await page.getByText(/Глубина заложения 1,40 м — по промерзанию/).waitFor();
    expect(await depth.inputValue()).toBe('0');
  });

  it('leaves alone what is half typed, and ends in the last good value', async () => {
    const step = field('Шаг колонн, не более, м');
    await step.fill('0,5');
    expect(await step.getAttribute('aria-invalid')).toBe('true');
    await step.blur();
    expect(await step.inputValue()).toBe('6');
  });

  it('leaves the fields most of the panel, however long the warnings are', async () => {
    await editor.open('?rooms=10&trouble');
    await tab('Стройка').click();
    const panel = page.getByRole('complementary', { name: 'Свойства' });
    const share = async () => {
      const [warnings, whole] = [panel.getByRole('list', { name: 'Замечания' }).locator('..'), panel];
      return (await warnings.boundingBox())!.height / (await whole.boundingBox())!.height;
    };
    await panel.getByRole('button', { name: 'Показать целиком' }).waitFor();
    expect(await share()).toBeLessThanOrEqual(0.25);
    await panel.getByRole('button', { name: 'Показать целиком' }).click();
    await expect.poll(share).toBeGreaterThan(0.25);
    expect(await share()).toBeLessThanOrEqual(0.5);
  });

  it('has axis names that can be read, however little room the results leave', async () => {
    const axis = page.getByRole('img', { name: 'Объёмная модель навеса' }).getByText('7', { exact: true });
    await page.setViewportSize({ width: 1366, height: 600 });
    await expect.poll(async () => (await axis.boundingBox())!.height).toBeGreaterThan(10);
    await page.setViewportSize({ width: 1366, height: 768 });
  });

  it('shows the drawings of each object, and prints them all', async () => {
    await tab('Чертежи (6 л.)').click();
    await button('3. Разрез 1-1 (поперечный)').click();
    const saved = page.waitForEvent('download');
    await button('Скачать лист (SVG)').click();
    expect((await saved).suggestedFilename()).toBe('dwg-sec1.svg');
    await tab('Каркас: Склад тары').click();
    await page.getByRole('img', { name: 'Объёмная модель: Склад тары' }).waitFor();
    await tab('Чертежи (3 л.)').click();
    await button('Все листы в PDF').click();
    await page.locator('body[data-dialog="Чертежи стройки — Склад"]').waitFor();
    expect(await page.locator('#print-area .dwg-sheet').count()).toBe(9);
  });
});

describe('the panel cut', () => {
  beforeEach(async () => {
    await editor.open('?object=canopy');
    await tab('Ограждения').click();
    await tab('Раскрой панелей').click();
  });

  it('leaves a partition out and puts it back', async () => {
    const row = page.getByRole('row', { name: '«Морозильная» — «Коридор»' });
    await row.getByRole('button', { name: 'Убрать из раскроя' }).click();
    await row.getByText('перегородки нет — не в раскрое и смете').waitFor();
    await page.keyboard.press('Control+z');
    await row.getByText('один раз — у «Морозильная», стена Г').waitFor();
  });

  it('takes a wall of another room in hand with one click', async () => {
    await page.getByRole('heading', { name: /^Охлаждения ·/ }).scrollIntoViewIfNeeded();
    const wall = button('Стена Б').nth(1);
    await wall.click();
    await expect.poll(() => wall.getAttribute('aria-pressed')).toBe('true');
    await page.getByRole('complementary', { name: 'Свойства' }).getByText('Охлаждения').first().waitFor();
    await page.getByRole('heading', { name: /^Стена Б/ }).waitFor();
  });
});
