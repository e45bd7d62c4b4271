// The steps of a room in a real browser: what typing and clicking do to the room, and whose a value is.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { type LonePage, lonePage, SAMPLE_EDITOR } from '../../../tools/testing/lonePage.ts';

let editor: LonePage;
let page: Page;

beforeAll(async () => {
  editor = await lonePage(SAMPLE_EDITOR);
  page = editor.page;
});
afterAll(() => editor?.close());
beforeEach(() => editor.open('?rooms=1')); // apples, 12 × 6 × 4 m, in the open

const stage = (name: string) => page.getByRole('tab', { name }).first().click();
const field = (name: string) => page.getByRole('textbox', { name, exact: true });
const properties = () => page.getByRole('complementary', { name: 'Свойства' });
const button = (name: string) => page.getByRole('button', { name, exact: true });

it('finds a product as it is typed, and says how it is stored', async () => {
  await stage('Режим и нагрузки');
  await page.getByRole('searchbox', { name: 'Поиск по всем продуктам' }).fill('свекла');
  await page.keyboard.press('Enter');
  await properties().getByText('✓ Режим для «Свёкла» по USDA AH-66').waitFor();
  expect(await field('Температура воздуха, °C').inputValue()).toBe('1,5');
});

it('lets the goods follow a typed temperature, not the half of it', async () => {
  await stage('Режим и нагрузки');
  await field('Температура воздуха, °C').selectText();
  for (const key of '-20') await page.keyboard.press(key);
  expect(await field('Конечная t продукта, °C').inputValue()).toBe('-20');
  expect(await field('t поступающей продукции, °C').inputValue()).toBe('-18');
  await page.keyboard.press('Control+KeyZ');
  expect(await field('Конечная t продукта, °C').inputValue()).toBe('1,5');
});

it('keeps packaging as warm as a newly chosen product', async () => {
  await stage('Режим и нагрузки');
  await page.getByLabel('Материал тары').selectOption('Дерево');
  await field('Масса тары, кг/сут').fill('1000');
  await button('Мороженое').click();
  const drawer = page.getByRole('button', { name: 'Тепловой баланс' });
  await drawer.click();
  await button('Термообработка продукта и тары').click();
  // Wood of 2.72 kJ/(kg·K) from −18 to −25 °C.
  await properties().getByText('Тара: Дерево — G·Δh/86400 = 1000 · 19,0 / 86400').waitFor();
  await drawer.click();
});

it('keeps a number as it is typed while a limit holds the stored one', async () => {
  await stage('Складирование');
  await page.getByLabel('Способ хранения').selectOption('pallets');
  await button('ещё параметры расстановки').click();
  const front = field('Место по фронту, мм');
  await front.selectText();
  const places: (string | null)[] = [];
  for (const key of '1200') {
    await page.keyboard.press(key);
    places.push(await front.inputValue());
  }
  expect(places).toEqual(['1', '12', '120', '1200']);
  await front.blur();
  expect(await front.inputValue()).toBe('1200');
});

it('takes a typed mass for the engineer’s own until he gives it back', async () => {
  await stage('Складирование');
  await page.getByLabel('Способ хранения').selectOption('pallets');
  await properties().getByText('по вместимости: 21,6 т.').waitFor();
  await stage('Режим и нагрузки');
  const mass = field('Масса на хранении, кг');
  expect(await mass.inputValue()).toBe('21600');
  await mass.fill('9000');
  await stage('Складирование');
  await properties().getByText('Масса на хранении задана вручную.').waitFor();
  await button('по вместимости').click();
  await properties().getByText('по вместимости: 21,6 т.').waitFor();
});

it('lets an optional number be emptied', async () => {
  await stage('Режим и нагрузки');
  await stage('Эксплуатация');
  const changes = field('Кратность, 1/сут');
  expect(await changes.inputValue()).toBe('');
  await changes.fill('3');
  await changes.blur();
  expect(await changes.inputValue()).toBe('3');
  await changes.fill('');
  await changes.blur();
  expect(await changes.inputValue()).toBe('');
});

it('marks what was typed over the plan, and gives the plan back', async () => {
  await stage('Ограждения и панели');
  const wallB = page.getByRole('row', { name: /Стена Б/ });
  const t = wallB.getByRole('textbox', { name: 't за ней, °C' });
  await t.fill('25');
  await wallB.getByText('вручную').waitFor();
  await t.press('Escape');
  await wallB.getByText('Москва').waitFor();
  await t.fill('30');
  await wallB.getByText('вручную').waitFor();
  expect(await button('✎ вручную: 1 ▴').count()).toBe(1);
  expect(await wallB.getAttribute('aria-selected')).toBe('true');
  await wallB.getByRole('button', { name: 'по плану' }).click();
  await wallB.getByText('Москва').waitFor();
  expect(await button('✎ вручную: 1 ▴').count()).toBe(0);
});

it.each(['Число вентиляторов', 'Мощность ТЭНов, кВт'])(
  'lets "%s" follow the coolers again after Escape',
  async (name) => {
    await stage('Оборудование');
    const byHand = button('✎ вручную: 1 ▴');
    await field(name).fill('9');
    await byHand.waitFor();
    await field(name).press('Escape');
    await byHand.waitFor({ state: 'detached' });
  },
);

it('gives back what an undo has brought, not what was there before', async () => {
  await stage('Режим и нагрузки');
  const air = field('Температура воздуха, °C');
  const before = await air.inputValue();
  await air.selectText();
  for (const key of ['7', 'Enter', 'Control+KeyZ', 'End', '5', 'Escape']) await page.keyboard.press(key);
  expect(await air.inputValue()).toBe(before);
});

it('stores an explicit no where apples would have a gas-tight door', async () => {
  await stage('Ограждения и панели');
  const tight = page.getByRole('checkbox', { name: 'Герметичная' });
  expect(await tight.isChecked()).toBe(true);
  await properties().getByText('— для яблок по умолчанию').waitFor();
  await tight.click();
  expect(await tight.isChecked()).toBe(false);
  expect(await properties().getByText('— для яблок по умолчанию').count()).toBe(0);
});

it('leaves the field in hand in its place when others come above it', async () => {
  await stage('Ограждения и панели');
  const wall = page.getByLabel('На стене');
  await wall.focus();
  const top = async () => (await wall.boundingBox())!.y;
  const before = await top();
  await wall.selectOption({ label: 'Стена Б (длина)' }); // chooses that wall, too
  await properties().getByText('Стена Б (длина) · обращена на').waitFor();
  expect(Math.abs((await top()) - before)).toBeLessThan(1.5);
});

it('keeps what has the focus above the warnings at the foot', async () => {
  await stage('Ограждения и панели');
  await field('Высота, м').fill('9');
  const warnings = properties().getByRole('list', { name: 'Замечания' });
  await warnings.getByText(/ 9 м /).waitFor();
  for (let i = 0; i < 12; i++) {
    await page.keyboard.press('Tab');
    const { y, height } = (await page.locator(':focus').boundingBox())!;
    expect(y + height).toBeLessThanOrEqual((await warnings.boundingBox())!.y);
  }
});

it('selects a surface by keyboard', async () => {
  await stage('Ограждения и панели');
  await properties().getByText('Двери можно двигать').scrollIntoViewIfNeeded();
  await button('Пол').focus();
  await page.keyboard.press('Enter');
  const about = properties().getByRole('heading', { name: 'Пол' });
  await expect.poll(() => about.evaluate(isInSight)).toBe(true);
  await properties().getByRole('checkbox', { name: 'Обогрев основания пола' }).check();
  const floor = page.getByRole('row', { name: /Пол/ });
  await expect.poll(() => floor.getByRole('textbox', { name: 't за ней, °C' }).inputValue()).toBe('5');
});

/** Runs in the page. */
function isInSight(element: Element): boolean {
  const { x, y } = element.getBoundingClientRect();
  return document.elementFromPoint(x + 2, y + 2) === element;
}

it('offers the rooms that have the step while none is chosen', async () => {
  await editor.open('?rooms=10');
  await stage('Режим и нагрузки');
  await page.keyboard.press('Escape');
  await properties().getByText('У каждого помещения своё.').waitFor();
  await button('Камера 2').first().click();
  await field('Температура воздуха, °C').waitFor();
});
