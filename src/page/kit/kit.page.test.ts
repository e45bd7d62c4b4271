// The pieces of the kit in a real browser, in the gallery that shows them.
import { join } from 'node:path';
import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { type LonePage, lonePage } from '../../../tools/testing/lonePage.ts';

let gallery: LonePage;
let page: Page;

beforeAll(async () => {
  gallery = await lonePage(join(import.meta.dirname, 'gallery.html'));
  page = gallery.page;
});
afterAll(() => gallery?.close());
beforeEach(async () => {
  await gallery.open();
  await length().waitFor();
});

const length = () => page.getByRole('textbox', { name: 'Длина, м' });
const told = () => page.getByTestId('length').textContent();
const keepsKeys = () => length().evaluate((input) => input.matches('[data-pending]'));
const said = () => page.getByTestId('said').textContent();

it('reports every number inside the range and keeps the text as typed', async () => {
  await length().fill('');
  expect(await told()).toBe('12.5'); // a cleared field keeps its value
  await length().pressSequentially('7,');
  expect([await told(), await length().inputValue()]).toEqual(['7', '7,']);
  expect(await keepsKeys()).toBe(false);
  await length().pressSequentially('25');
  expect(await told()).toBe('7.25');
  await length().fill('−5');
  expect([await told(), await length().getAttribute('aria-invalid')]).toEqual(['7.25', 'true']);
  expect(await keepsKeys()).toBe(true); // Ctrl+Z belongs to the unfinished text
  await length().blur();
  expect([await length().inputValue(), await length().getAttribute('aria-invalid')]).toEqual(['7,25', null]);
});

it('has a typed number take the place of the old one, and says which one it refuses', async () => {
  await length().click();
  await page.keyboard.type('40');
  expect(await told()).toBe('40');
  await length().click(); // the second click places the cursor
  await page.keyboard.press('End');
  await page.keyboard.type('0');
  await page.getByRole('alert').getByText('Допустимо от 0,5 до 300 м').waitFor();
  await page.keyboard.press('Tab');
  const refusal = page.getByRole('alert').getByText('400 не принято: допустимо от 0,5 до 300 м');
  await refusal.waitFor();
  const [bubble, field] = await Promise.all([refusal.boundingBox(), length().boundingBox()]);
  expect(bubble!.y + bubble!.height).toBeLessThan(field!.y); // the next field is being typed in
  expect([await told(), await length().inputValue()]).toEqual(['40', '40']);
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.type('7');
  expect([await told(), await page.getByText(/не принято/).count()]).toEqual(['7', 0]);
  await page.keyboard.press('Tab');
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.type('900'); // 90 m have counted for a moment
  await page.keyboard.press('Tab');
  await page.getByRole('alert').getByText('900 не принято').waitFor();
  expect([await told(), await length().inputValue()]).toEqual(['7', '7']);
});

it('shows a number changed from outside at once, also in the field being typed in', async () => {
  await length().fill('12');
  await page.evaluate(() => dispatchEvent(new CustomEvent('gallery:length', { detail: 8 })));
  await expect.poll(() => length().inputValue()).toBe('8');
  await length().fill('500 м');
  await page.evaluate(() => dispatchEvent(new CustomEvent('gallery:length', { detail: 9 })));
  await expect.poll(() => length().inputValue()).toBe('9');
});

it('commits a complete number only, on Enter or on leaving', async () => {
  const width = page.getByRole('textbox', { name: 'Ширина, м' });
  await width.fill('0,3');
  await width.press('Enter');
  expect([await told(), await page.getByText('от 0,5 до 300 м').count()]).toEqual(['12.5', 1]);
  await width.blur();
  expect([await width.inputValue(), await page.getByText('от 0,5 до 300 м').count()]).toEqual(['12,5', 0]);
  await width.fill('9');
  expect(await told()).toBe('12.5');
  await width.press('Escape');
  expect([await told(), await width.inputValue()]).toEqual(['12.5', '12,5']);
  await width.fill('9');
  await width.blur();
  expect([await told(), await width.inputValue()]).toEqual(['9', '9']);
});

/** The point over the number where a click places the cursor behind so many of its characters. */
const placeIn = (field: Locator, behind: number) =>
  field.evaluate((input, wanted) => {
    const { left, right, top, height } = input.getBoundingClientRect();
    const y = top + height / 2;
    const places = Array.from({ length: Math.floor(right - left) }, (_, i) => left + i + 0.5);
    const x = places.filter((at) => document.caretPositionFromPoint(at, y)?.offset === wanted);
    return [x[Math.floor(x.length / 2)]!, y] as const;
  }, behind);

/** Sets both fields from outside, as an undo does. */
async function setLength(value: number): Promise<void> {
  await page.evaluate((detail) => dispatchEvent(new CustomEvent('gallery:length', { detail })), value);
  await expect.poll(told).toBe(String(value));
}

// What is typed into a field with 12,5, and the number that it gives. "|" is a click, "1|" one behind the first
// character; "⇥" brings the focus by key.
const ENTRIES = {
  '| 6 Enter 8 Enter': 8,
  '| 45 Enter | 4 Enter': 4,
  '⇥ | 18,0 Enter': 18,
  '⇥ 1| 0 Enter': 102.5,
  '⇥ 4| 18 Enter': 18,
  '| 4| 4 Tab': 12.54,
  '| 7 Escape': 12.5,
  '| 7 Enter 9 Escape': 7,
  '| 7 Enter 900 Tab': 7,
  '| 7 Enter 9x Enter': 7,
  '| 7 Enter 9x Enter 8 Enter': 8,
  '| 4 Backspace Tab': 12.5,
  '| 7_м Tab': 7,
  '| 7 undo 9 Enter': 9,
};

async function enter(field: Locator, steps: string): Promise<void> {
  for (const step of steps.split(' ')) {
    const click = /^(\d*)\|$/.exec(step);
    if (click) await page.mouse.click(...(await placeIn(field, Number(click[1]))));
    else if (step === '⇥') await field.focus();
    else if (step === 'undo') await setLength(33);
    else if (/^[A-Z]/.test(step)) await page.keyboard.press(step);
    else await page.keyboard.type(step.replace('_', ' '));
  }
}

describe.each(['Длина, м', 'Ширина, м'])('whoever types into "%s"', (name) => {
  it('never has the digits of two numbers run together', async () => {
    const given: Record<string, number> = {};
    for (const steps of Object.keys(ENTRIES)) {
      await page.mouse.click(2, 2);
      await setLength(12.5);
      await enter(page.getByRole('textbox', { name }), steps);
      given[steps] = Number(await told());
    }
    expect(given).toEqual(ENTRIES);
  });

  it('is told what is no number, and that a long dash is a minus', async () => {
    const field = page.getByRole('textbox', { name });
    await field.fill('9x');
    await field.press('Enter');
    await page.getByText('«9x» — не число').waitFor();
    await field.fill('–18');
    await field.press('Enter');
    await page.getByText('от 0,5 до 300 м').waitFor();
  });
});

it('marks whose choice a value is, and gives it back', async () => {
  const field = page.getByRole('textbox', { name: 'Холодопроизводительность, кВт' });
  const back = field.locator('..').getByRole('button', { name: 'Вернуть авто' });
  expect(await back.count()).toBe(0);
  await field.fill('50');
  await back.click();
  await expect.poll(() => field.inputValue()).toBe('41,2');
  expect(await back.count()).toBe(0);
});

it.each([
  ['its left edge', 0, 0.5],
  ['its upper edge', 0.5, 0],
  ['its unit', 0.93, 0.5],
  ['its lower edge', 0.93, 1],
])('keeps the focus in a field that is pressed at %s', async (_, right, down) => {
  const lost: string[] = [];
  for (const field of await page.locator('input[inputmode=decimal]:enabled').all()) {
    const frame = field.locator('..');
    const { x, y, width, height } = (await frame.boundingBox())!;
    await page.mouse.click(2, 2);
    await page.mouse.click(x + 0.5 + right * (width - 1), y + 0.5 + down * (height - 1));
    const isHeld = await frame.evaluate((box) => box.contains(document.activeElement));
    if (!isHeld) lost.push(`${await field.inputValue()} ${await frame.textContent()}`);
  }
  expect(lost).toEqual([]);
});

it('has the next number take the place of one whose unit was pressed', async () => {
  const field = page.getByRole('textbox', { name: 'Холодопроизводительность, кВт' });
  const frame = field.locator('..');
  for (const [beside, value] of [
    ['авто', '50'],
    ['кВт', '7'], // not the way back to "авто", which stands first in the frame
  ] as const) {
    await frame.getByText(beside).click();
    await page.keyboard.type(value);
    await page.keyboard.press('Tab');
    expect(await field.inputValue()).toBe(value);
  }
});

it('opens a list by its "авто", too', async () => {
  const series = page.getByRole('combobox', { name: 'Серия ворот' });
  await series.locator('..').getByText('авто').click();
  expect(await series.evaluate((select) => select.matches(':open'))).toBe(true);
});

it('asks with the focus on the refusal, one question after the other', async () => {
  await page.getByRole('button', { name: 'Вопрос' }).click();
  const refuse = page.getByRole('alertdialog').getByRole('button', { name: 'Отмена' });
  await expect.poll(() => refuse.evaluate((button) => button === document.activeElement)).toBe(true);
  await page.keyboard.press('Enter');
  await expect.poll(() => page.getByTestId('answer').textContent()).toBe('false');
  await page.getByRole('button', { name: 'Вопрос' }).click();
  await page.getByRole('button', { name: 'Удалить', exact: true }).last().click();
  await expect.poll(() => page.getByTestId('answer').textContent()).toBe('true');
});

it('closes a dialog by a press on the backdrop, not by a selection that ends there', async () => {
  const dialog = page.getByRole('dialog', { name: 'Новый проект' });
  await page.getByRole('button', { name: 'Диалог' }).click();
  const name = dialog.getByRole('textbox', { name: 'Название проекта' });
  await expect.poll(() => name.evaluate((input) => input === document.activeElement)).toBe(true);
  await name.hover();
  await page.mouse.down();
  await page.mouse.move(20, 400, { steps: 3 });
  await page.mouse.up();
  expect(await dialog.isVisible()).toBe(true);
  await page.mouse.move(20, 400);
  await page.mouse.down();
  await dialog.waitFor({ state: 'hidden' });
  await page.mouse.up();
});

it.each([1, 1.25])('moves a drawing with the pointer at an interface scale of %s', async (scale) => {
  await page.evaluate((z) => {
    document.documentElement.style.zoom = String(z);
  }, scale);
  const room = page.getByTestId('Коридор');
  const before = (await room.boundingBox())!;
  const [x, y] = [before.x + before.width / 2, before.y + before.height - 8];
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x + 2, y + 2);
  await page.mouse.up();
  expect([await said(), (await room.boundingBox())!.x]).toEqual(['Коридор', before.x]); // a click
  await page.mouse.down();
  await page.mouse.move(x - 48, y + 22, { steps: 4 });
  await page.mouse.up();
  const after = (await room.boundingBox())!;
  expect(after.x - before.x).toBeCloseTo(-50, 0);
  expect(after.y - before.y).toBeCloseTo(20, 0);
  await page.mouse.click(after.x + 5, after.y + after.height + 15);
  expect(await said()).toBe('мимо');
});

it('shows a sheet in the middle of its frame, wherever the plan before it stood', async () => {
  const sheet = page.locator('svg', { has: page.getByTestId('Коридор') });
  await page.getByRole('switch', { name: 'Лист А3' }).check();
  const lowerThanMiddle = async () => {
    const [paper, frame] = await Promise.all([sheet.boundingBox(), sheet.locator('../..').boundingBox()]);
    return paper!.y + paper!.height / 2 - (frame!.y + frame!.height / 2);
  };
  await expect.poll(lowerThanMiddle).toBeCloseTo(0, 0);
});

it('keeps lines and texts of a drawing at their size on the screen', async () => {
  const text = page.locator('svg text', { hasText: 'Камера хранения 2' });
  const before = (await text.boundingBox())!;
  const room = (await page.getByTestId('Камера хранения 2').boundingBox())!;
  await page.getByRole('button', { name: 'Крупнее (колесо мыши)' }).click();
  await expect
    .poll(async () => (await page.getByTestId('Камера хранения 2').boundingBox())!.width / room.width)
    .toBeCloseTo(1.25, 1);
  // The drawing grows for a moment after the texts have got their size.
  await expect.poll(async () => (await text.boundingBox())!.width).toBeCloseTo(before.width, 0);
});

it('renames and deletes from the context menu', async () => {
  const menu = page.getByRole('menu');
  const open = () => page.getByTestId('Коридор').click({ button: 'right', position: { x: 10, y: 150 } });
  await open();
  await page.keyboard.press('Enter');
  await page.getByRole('textbox', { name: 'Новое название: Коридор' }).fill('Тамбур');
  await page.mouse.click(700, 60); // a press outside saves what was typed
  expect([await said(), await menu.count()]).toEqual(['Тамбур', 0]);
  await open();
  await page.keyboard.press('Enter');
  await page.keyboard.type('x');
  await page.keyboard.press('Escape');
  expect([await said(), await menu.count()]).toEqual(['Тамбур', 0]);
  await open();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  expect([await said(), await menu.count()]).toEqual(['удалено', 0]);
});

it('keeps an error inside its tab until another room is chosen', async () => {
  const next = page.getByRole('button', { name: 'Другая камера' });
  await next.click();
  await page.getByRole('alert').getByText('Вкладка «Панели» не открылась').waitFor();
  await page.getByText('нет панелей камеры 2').waitFor();
  await next.click();
  await page.getByText('Раскрой камеры 3').waitFor();
});
