// The frame around every screen of the editor, in a real browser.
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type LonePage, lonePage, SAMPLE_EDITOR } from '../../../tools/testing/lonePage.ts';

/**
 * One page serves all the tests; each begins by opening its own address.
 */
let editor: LonePage;
beforeAll(async () => {
  editor = await lonePage(SAMPLE_EDITOR);
});
// The optional call covers a setup that failed before the page was assigned.
afterAll(() => editor?.close());

/**
 * The helpers are functions because editor has no value until beforeAll has run.
 */
const button = (name: string | RegExp) => editor.page.getByRole('button', { name });
const field = (name: string) => editor.page.getByRole('textbox', { name });
/**
 * Chains the presses, so that each key is sent only after the one before it has been handled.
 */
const press = (...keys: string[]) =>
  keys.reduce((before, key) => before.then(() => editor.page.keyboard.press(key)), Promise.resolve());

it('shows in a focused field what undo and redo bring back', async () => {
  await editor.open('?rooms=1');
  await editor.page.getByRole('tab', { name: 'Режим и нагрузки' }).click();
  const t = field('Температура воздуха, °C');
  // Read from the page, so the test does not depend on the sample's temperature.
  const before = await t.inputValue();
  await t.fill('12');
  // The field still has the focus here, which is the case under test: its text must follow the
  // undo.
  await press('Control+KeyZ');
  expect(await t.inputValue()).toBe(before);
  await press('Control+KeyY');
  expect(await t.inputValue()).toBe('12');
});

// Both texts are beginnings of a number: "5," has to become "5,5" and "1" has to become "15".
// Reformatting or correcting them on the way would break the expected result.
it('leaves an unfinished number alone while the user looks into another window', async () => {
  await editor.open('?rooms=1');
  const [height, length] = [field('Высота, м'), field('Длина (стены Б, Г), м')];
  for (const [input, text] of [
    [height, '5,'],
    [length, '1'],
  ] as const) {
    await input.fill(text);
    // Synthetic events run the handlers for losing and regaining focus without moving the real
    // focus, so the next key still lands in the field.
    await input.evaluate((one) => {
      one.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
      one.dispatchEvent(new FocusEvent('focusin', { bubbles: true }));
    });
    await press('Digit5');
    expect(await input.inputValue()).toBe(`${text}5`);
  }
});

it('renames and deletes by the menu of an element, from the keyboard', async () => {
  await editor.open('?rooms=10');
  // Reads the room names from the menu in the side panel. It waits for the first item because
  // allTextContents does not wait, and for the menu to be gone so that it cannot catch later keys.
  const rooms = async () => {
    await editor.page.locator('aside [aria-haspopup=menu]').first().click();
    await editor.page.getByRole('menuitem').first().waitFor();
    const names = await editor.page.getByRole('menuitem').locator('span:first-child').allTextContents();
    await press('Escape');
    await editor.page.getByRole('menu').waitFor({ state: 'detached' });
    return names;
  };
  const plan = editor.page.locator('[data-room=c4]').first();
  await plan.click({ button: 'right' });
  // Enter takes the first item, renaming; the typed name then goes to whatever has the focus, and
  // a second Enter confirms it.
  await press('Enter');
  await editor.page.keyboard.type('Цех');
  await press('Enter');
  expect(await rooms()).toContain('Цех');
  await plan.click({ button: 'right' });
  // One step down reaches the second item, deletion.
  await press('ArrowDown', 'Enter');
  await editor.page.getByText('Удалено «Цех». Вернуть — Ctrl+Z или ↶ в шапке.').waitFor();
  expect(await rooms()).not.toContain('Цех');
  await press('Control+KeyZ');
  // Undo takes back the deletion alone, so the room returns under its new name.
  expect(await rooms()).toContain('Цех');
});

it('leads from a warning to its place, and gives values set by hand back one by one', async () => {
  await editor.open('?rooms=10&trouble');
  await button(/^Проверки ! \d+ предупреждени/).click();
  await button(/хранения 3 · Ограждения и двери/).click();
  expect(await editor.page.getByRole('tab', { selected: true }).first().textContent()).toMatch(/Ограждения/);
  // The label holds both the count and the state of the list: the arrow turns from ▴ to ▾ on
  // opening, and the count goes from 8 to 7 and, after undo, back to 8.
  await button('вручную: 8 ▴').click();
  await button('вернуть авто').first().click();
  await button('вручную: 7 ▾').waitFor();
  await press('Control+KeyZ');
  await button('вручную: 8 ▾').waitFor();
});

it('says what the object costs, which lines have no price, and gives the estimate as a table', async () => {
  await editor.open('?rooms=1');
  const price = button(/млн ₽/);
  const shown = await price.textContent();
  await field('Длина (стены Б, Г), м').fill('24');
  await press('Enter');
  // Polled, since the price may be updated some time after the key press.
  await expect.poll(() => price.textContent()).not.toBe(shown);

  // A blast freezer among them has a hot gas valve, which nobody has a price for, and more load than one compressor
  // and one suction pipe carry. Nobody sells the corridor and the machine room, and the proposal names no firm.
  await editor.open('?rooms=10');
  await button('Проверки ! 6 предупреждений ▴').click();
  await button(/Стоимость и КП .* 1 /).waitFor();
  // The wait for the download starts before the click, otherwise the event could be missed.
  const [download] = await Promise.all([
    editor.page.waitForEvent('download'),
    button('Документы')
      .click()
      .then(() => editor.page.getByRole('menuitem', { name: 'Смета Excel' }).click()),
  ]);
  expect(download.suggestedFilename()).toBe('Склад — себестоимость.csv');
  const rows = readFileSync(await download.path(), 'utf8').split('\r\n');
  // The byte order mark lets Excel recognise the file as UTF-8.
  expect(rows[0]).toMatch(/^\uFEFFГруппа;Позиция;/);
  expect(rows.filter((row) => row.includes('нет цены'))).toHaveLength(1);
  const total = rows.find((row) => row.startsWith('"Итого с НДС 22 %"'))!.split(';')[8]!;
  // Brings the total to the form on the button: 12345678,90 becomes 12.35 and then "12,35".
  const millions = (Number(total.replace(',', '.')) / 1e6).toFixed(2).replace('.', ',');
  // textContent joins nested elements without spaces, hence the words run together.
  expect(await price.textContent()).toBe(`цена с НДС${millions} млн ₽нет цены у 1`);
});

it('remembers how the workspace was arranged', async () => {
  await editor.open('?rooms=1');
  const sizes = editor.page.getByRole('switch', { name: 'Размеры' });
  await button('Слои').click();
  await sizes.uncheck();
  await button('Свернуть свойства').click();
  // A reload keeps the address, so the arrangement has to come from what the page stored.
  await editor.page.reload();
  expect(await sizes.isChecked()).toBe(false);
  await button('Свойства').click();
  await button('Как по умолчанию для этапа').click();
  expect(await sizes.isChecked()).toBe(true);
});
