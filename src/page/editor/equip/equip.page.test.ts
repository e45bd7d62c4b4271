// Coolers and refrigeration system of a room in a real browser, as an engineer goes through them.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { type LonePage, lonePage, SAMPLE_EDITOR } from '../../../../tools/testing/lonePage.ts';
import { WIDEST } from '../../../core/refrigeration/pipes.ts';

/**
 * Both are set once in `beforeAll` and shared by the tests. The helpers below read `page` when
 * they are called, so they may be defined before it exists.
 */
let editor: LonePage;
let page: Page;

beforeAll(async () => {
  editor = await lonePage(SAMPLE_EDITOR);
  page = editor.page;
});
// `editor` is still undefined when the launch fails; without the `?.` a second error would be
// added to the real one.
afterAll(() => editor?.close());
beforeEach(() => editor.open('?rooms=1')); // apples at 1.5 °C, 12 × 6 × 4 m, in the open

/**
 * A tab name given as a string also matches as a part of longer names, and a click on several
 * matches throws, so the first one is taken.
 */
const open = (name: string) => page.getByRole('tab', { name }).first().click();
const properties = () => page.getByRole('complementary', { name: 'Свойства' });
const picker = () => page.getByRole('region', { name: /^Подбор воздухоохладителей/ });
/**
 * `exact` keeps a short label from matching longer ones that contain it. For the regular
 * expressions passed to `button` it has no effect.
 */
const field = (name: string) => page.getByRole('textbox', { name, exact: true });
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });

/**
 * The temperature is typed after the purpose is selected, so the typed value has the last word.
 * The helper ends on the equipment tab, where most tests go on.
 */
async function useRoom(purpose: string, tRoom: number) {
  await open('Режим и нагрузки');
  await page.getByLabel('Назначение', { exact: true }).selectOption(purpose);
  await field('Температура воздуха, °C').fill(String(tRoom));
  await open('Оборудование');
}

// The evaporation is turned into a difference: −20 − (−28.5) = 8.5 K, typed here with a comma and
// a true minus sign. An evaporation equal to the room temperature would mean 0 K, so the
// difference falls back to 7 K, and after the blur the field shows −20 − 7 = −27.
it('stores the difference that belongs to a typed evaporation', async () => {
  await useRoom('frozen', -20);
  await field('t кип., °C').fill('−28,5');
  expect(await field('ΔT, К').inputValue()).toBe('8,5');
  await field('t кип., °C').fill('-20');
  expect(await field('ΔT, К').inputValue()).toBe('7');
  await field('t кип., °C').blur();
  expect(await field('t кип., °C').inputValue()).toBe('-27');
});

it('leads from nothing to a system without warnings, and out of a wrong choice', async () => {
  await useRoom('frozen', -20);
  const fitting = picker().getByRole('row', { name: /^★/ }).first();
  await fitting.getByRole('button', { name: /^Выбрать/ }).click();
  // `waitFor` serves as the assertion: it throws when the text does not appear in time.
  await picker().getByText('✓ Выбрано: DEKNA').waitFor();
  await open('Агрегат и трасса');
  await button(/^Выбрать 4/)
    .first()
    .click();
  await properties().getByText('Выбран: Bitzer').waitFor();

  // The compressor gives a little more than the room needs, and now than its cooler takes up.
  await open('Воздухоохладители');
  // With a compressor chosen there is a unit capacity to compare with, so the cooler that was fine
  // a moment ago is now judged against it.
  await picker().getByText('⚠ ВО слабее агрегата: DEKNA').waitFor();
  await picker()
    .getByRole('button', { name: /^Взять / })
    .click();
  await picker().getByText('не слабее агрегата ✓.').waitFor();
  // `count` does not wait for the page, so it comes after the `waitFor` that shows the new state
  // has been drawn.
  expect(await properties().getByText('Внимание.').count()).toBe(0);

  // Now the wrong choice: one small cooler falls short of the need of the room itself, and the
  // offered replacement has to cure that as well.
  await button('Выбрать BS-130/10A5').click();
  await picker().getByText('⚠ Модель мала: DEKNA BS-130/10A5 × 1').waitFor();
  await picker()
    .getByRole('button', { name: /^Взять / })
    .click();
  await picker().getByText('не слабее агрегата ✓.').waitFor();
  await open('Агрегат и трасса');
  expect(await properties().getByText('слабее агрегата').count()).toBe(0);
});

// Pressing the name previews the model, while the status must go on saying that none is chosen.
// The arrow keys then move the preview from row to row.
it('shows the card of a pressed row without choosing it', async () => {
  await useRoom('chilled', 2);
  await picker().getByText('BS-130/10A5', { exact: true }).click();
  // A locator is looked up anew at each use, so `card` works again after the preview has moved
  // away and come back.
  const card = page.getByRole('region', { name: 'Модель BS-130/10A5' });
  await card.getByRole('img', { name: 'Чертёж DEKNA BS-130/10A5' }).waitFor();
  await picker().getByText('Модель не выбрана:').waitFor();
  await page.keyboard.press('ArrowDown');
  await page.getByRole('region', { name: 'Модель BS-135/13A7' }).waitFor();
  await page.keyboard.press('ArrowUp');
  await card.getByRole('button', { name: 'Выбрать эту модель' }).click();
  await card.getByText('✓ выбрана для камеры').waitFor();
});

// Without a catalogue kind there is nothing to rate, so neither a model card nor a table may be
// drawn, and all five maker tabs say so.
it('has no catalogue of blast freezers', async () => {
  await useRoom('blastFreeze', -30);
  expect(await picker().getByRole('tab', { name: 'нет такого типа' }).count()).toBe(5);
  await picker().getByText('Шок-фростеров в подключённых каталогах нет').waitFor();
  expect(await page.getByRole('region', { name: /^Модель/ }).count()).toBe(0);
  expect(await page.getByText('в таблице').count()).toBe(0);
});

// The table of compressor models appears after their number is raised to 3. The field for that
// number must not be in the properties panel, which the last count checks.
it('says once what speaks against the condensing unit, and chooses its compressors above their models', async () => {
  await useRoom('blastFreeze', -30);
  await open('Агрегат и трасса');
  // The widest tube is too thin for this load.
  expect(await page.getByText(`${WIDEST.label},`).count()).toBe(1);
  const models = page.getByRole('table').filter({ hasText: 'Q в режиме, кВт' });
  expect(await models.count()).toBe(0);
  await field('Компрессоров в агрегате, шт').fill('3');
  await models.waitFor();
  expect(
    await properties()
      .getByRole('textbox', { name: /^Компрессоров/ })
      .count(),
  ).toBe(0);
});

it('keeps the fans of the coolers as typed ones when they stop following', async () => {
  await useRoom('frozen', -20);
  // Read before the box is unchecked, because the typed value must start as exactly the same text.
  // The bound above 0.3 shows that it is a real figure and not an empty field.
  const each = await field('Мощность одного, кВт').inputValue();
  expect(Number(each.replace(',', '.'))).toBeGreaterThan(0.3);
  await page.getByRole('checkbox', { name: 'Вентиляторы — по подобранным ВО' }).uncheck();
  expect([
    await field('Число вентиляторов').inputValue(),
    await field('Мощность одного, кВт').inputValue(),
  ]).toEqual(['1', each]);
  await button('✎ вручную: 1 ▴').waitFor();
});

// The room is at 2 °C and the purpose brings 4 K, so evaporation is 2 − 4 = −2.0 °C.
it('designs a vegetable store with the difference of its purpose', async () => {
  await useRoom('produce', 2);
  await open('Агрегат и трасса');
  expect(await field('ΔT воздухоохладителя, К').inputValue()).toBe('4');
  await properties()
    .getByText('ΔT по умолчанию — по назначению «Овощи и фрукты (аграрная серия)»: 4 К.')
    .waitFor();
  expect(await page.getByRole('definition').first().textContent()).toBe('-2,0 °C');
});

it('keeps a typed route and a ticked option until they are given back', async () => {
  await useRoom('chilled', 2);
  await open('Агрегат и трасса');
  // The first word before the note is the planned length; the manual field has to start from it.
  const planned = (await properties().getByText('— по плану').textContent())!.split(' ')[0]!;
  await button('задать длину трассы вручную').click();
  const route = field('Длина трассы, м');
  expect(await route.inputValue()).toBe(planned);
  // A length of 0 is not kept: after the blur the field holds 15, which differs from giving the
  // route back to the plan.
  await route.fill('0');
  await route.blur();
  expect(await route.inputValue()).toBe('15');
  await button('считать трассу по плану').click();
  await properties().getByText(`${planned} — по плану`).waitFor();

  // An option that is set as recommended is a choice too.
  const separator = page.getByRole('checkbox', { name: /^Маслоотделитель/ });
  // Two clicks bring the box back to its first state, yet the option now counts as chosen, so the
  // button that gives it back must be there and vanish once pressed.
  await separator.click();
  await separator.click();
  await button('вернуть рекомендованный набор опций').click();
  await button('вернуть рекомендованный набор опций').waitFor({ state: 'detached' });
});

it('finds a node of the scheme in the specification, from the keyboard too', async () => {
  await open('Оборудование');
  await open('Агрегат и трасса');
  await open('Гидравлическая схема');
  const row = page.getByRole('row', { name: /Ресивер линейный/ });
  // Enter on the node toggles: the first press selects the row of the specification, the second
  // releases it.
  await button('Узел 5: Ресивер линейный').press('Enter');
  expect(await row.getAttribute('aria-selected')).toBe('true');
  await button('Узел 5: Ресивер линейный').press('Enter');
  expect(await row.getAttribute('aria-selected')).toBe('false');
});
