// The plan under a real mouse and keyboard: what only a browser shows.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { type LonePage, lonePage, SAMPLE_EDITOR } from '../../../../tools/testing/lonePage.ts';

/**
 * One browser page serves all tests. `begin` gives each of them a new warehouse, but what a test
 * puts into localStorage it must take out itself.
 */
let editor: LonePage;
let page: Page;

beforeAll(async () => {
  editor = await lonePage(SAMPLE_EDITOR);
  page = editor.page;
});
// When `lonePage` fails, `editor` is still undefined; `?.` then keeps this hook from adding an
// error of its own.
afterAll(() => editor?.close());
beforeEach(begin);

/** A new warehouse with "Камера 1", 12 × 6 m, in the plan's corner. */
async function begin(): Promise<void> {
  await editor.open('?rooms=1');
  await page.getByRole('button', { name: /^Новый склад Камеры/ }).click();
}

/**
 * These helpers return locators, which look for their element anew at each use, so they stay valid
 * after the plan is drawn again.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByLabel(name, { exact: true });
const plan = () => page.getByRole('application', { name: 'План помещений' });
const rooms = () => plan().locator('[data-room]');

/** Place and size of the open room, as its card has them. */
async function inHand(): Promise<string> {
  // The order matters: `Promise.all` keeps it, and the line below takes the values apart by place.
  // They are the texts of the fields, so decimals come with a comma, as in "4,2".
  const names = ['Название помещения', 'X, м', 'Y, м', 'Длина (стены Б, Г), м', 'Ширина (стены А, В), м'];
  const [name, x, y, length, width] = await Promise.all(names.map((one) => field(one).inputValue()));
  return `${name} (${x}; ${y}) ${length}×${width}`;
}

/** The point of the window over a point of the plan, measured at "Камера 1". */
async function over(x: number, y: number): Promise<[number, number]> {
  // Scales by the room's box on the screen as if it were 12 × 6 m with its lower left corner at
  // (0; 0): `over(6, 3)` is its middle, `over(15, 3)` lies 3 m to the right of it. Once the room
  // has moved or changed its size, the same numbers mean another point of the plan.
  const { x: left, y: top, width, height } = (await plan().locator('[data-room=c1]').boundingBox())!;
  return [left + (x / 12) * width, top + height - (y / 6) * height];
}

/**
 * Leaves the button down, so that a test can press a key in the middle of the drag. The caller has
 * to release it with `page.mouse.up()`.
 */
async function drag(from: [number, number], to: [number, number]): Promise<void> {
  await page.mouse.move(...from);
  await page.mouse.down();
  await page.mouse.move(...to, { steps: 4 });
}

it('puts rooms up against each other, turned by a key that is not the button any more', async () => {
  await button('+ Камера').focus();
  await page.keyboard.press('Enter');
  await page.mouse.move(...(await over(15, 3)));
  // `planCursor` gives the crosshair while a room is being added, so this waits until the page has
  // taken the Enter.
  await expect.poll(() => plan().getAttribute('style')).toContain('crosshair');
  // The button was focused for the Enter. If it still took the keys, Space would press it again
  // instead of turning the room.
  await page.keyboard.press('Space');
  await page.getByText(/^Щёлкните.* «Камера» 6 × 12 м/).waitFor();
  // The turned room is centred on the click: 15 − 6 / 2 = 12 and 3 − 12 / 2 = −3.
  await page.mouse.click(...(await over(15, 3)));
  expect(await inHand()).toBe('Камера 2 (12; -3) 6×12');
});

it('puts an office into the workshop in hand', async () => {
  await field('Высота, м').fill('6');
  await field('Ширина (стены А, В), м').fill('12');
  await field('Длина (стены Б, Г), м').fill('24');
  await button('+ Камера').click();
  // `over` measures by 12 × 6 m: this is the plan's point (3; 3).
  await page.mouse.click(...(await over(1.5, 1.5)));
  // Centred on (3; 3), a room 12 m long would begin at x = −3; the expected place is within the
  // workshop.
  expect(await inHand()).toBe('Камера 2 (0; 0) 12×6');
  expect(await field('Высота, м').inputValue()).toBe('3');
  // With the workshop open a click chooses the office, a drag moves the workshop and the office with it.
  await page.mouse.click(...(await over(10, 5)));
  // The click was at the plan's point (20; 10), in the workshop but outside the 12 × 6 m office.
  expect(await inHand()).toBe('Камера 1 (0; 0) 24×12');
  await page.mouse.click(...(await over(1.5, 1.5)));
  expect(await inHand()).toBe('Камера 2 (0; 0) 12×6');
  await page.mouse.click(...(await over(10, 5)));
  // Both points are measured before the button goes down. In the workshop of 24 × 12 m this is a
  // way from (3; 3) to (6; 3), and it begins over the office.
  await drag(await over(1.5, 1.5), await over(3, 1.5));
  await page.mouse.up();
  expect(await inHand()).toBe('Камера 1 (3; 0) 24×12');
});

it('places a room by keyboard alone: beside the one in hand, then beside itself', async () => {
  await button('+ Камера').focus();
  await page.keyboard.press('Enter');
  await page.getByText('Стрелки — место, Enter — поставить «Камера» 12 × 6 м.').waitFor();
  for (const key of ['ArrowRight', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  // x = 12 is the right wall of the first room, and y = −6 is one room's width below its lower
  // wall: one arrow moves by more than a small step.
  expect(await inHand()).toBe('Камера 2 (12; -6) 12×6');
});

it('takes what is typed before the press chooses another room', async () => {
  await button('Копия рядом: такое же помещение вплотную').click();
  expect(await inHand()).toBe('Камера 2 (12; 0) 12×6');
  await field('Длина (стены Б, Г), м').fill('9');
  // The 9 has been neither confirmed by Enter nor left by Tab. This press has to store it in
  // "Камера 2" before "Камера 1" takes over the same fields.
  await page.mouse.click(...(await over(3, 4)));
  expect(await inHand()).toBe('Камера 1 (0; 0) 12×6');
  await page.mouse.click(...(await over(15, 4)));
  expect(await inHand()).toBe('Камера 2 (12; 0) 9×6');
});

it('moves by mouse and arrows, and takes it back', async () => {
  // Measured once, while the room stands at (0; 0); Escape brings it back there, so the second
  // drag can use the same points.
  const [from, to] = [await over(6, 3.5), await over(9, 5.5)];
  await drag(from, to);
  await page.keyboard.press('Escape');
  // The release after Escape must not put the room down at the pointer.
  await page.mouse.up();
  expect(await inHand()).toBe('Камера 1 (0; 0) 12×6');
  await drag(from, to);
  await page.mouse.up();
  expect(await inHand()).toBe('Камера 1 (3; 2) 12×6');
  await page.waitForTimeout(750); // a later edit is a step of its own
  for (let i = 0; i < 12; i++) await page.keyboard.press('ArrowRight');
  expect(await inHand()).toBe('Камера 1 (4,2; 2) 12×6');
  // Twelve arrows of 0.1 m have led from 3 to 4.2 m; a single undo takes all of them back, but not
  // the drag before them.
  await page.keyboard.press('Control+z');
  expect(await inHand()).toBe('Камера 1 (3; 2) 12×6');
  await field('Название помещения').click();
  // In a text field the arrow belongs to the text, so the room stays.
  await page.keyboard.press('ArrowRight');
  expect(await inHand()).toBe('Камера 1 (3; 2) 12×6');
  // An undo in the middle of a drag ends it.
  await drag(await over(6, 3.5), await over(9, 5.5));
  await page.keyboard.press('Control+z');
  await page.mouse.up();
  // The room stood at (3; 2) when this drag began: the undo has dropped the drag and taken back
  // the finished move as well.
  expect(await inHand()).toBe('Камера 1 (0; 0) 12×6');
});

it('moves a room also after a press beside the plan has marked its texts', async () => {
  const label = (await page.getByRole('heading', { name: 'Габариты' }).boundingBox())!;
  const [x, y] = await over(6, 3);
  // Starts just beside the heading and ends over the room, which marks the texts between them.
  await drag([label.x + label.width + 4, label.y + label.height / 2], [x, y]);
  await page.mouse.up();
  // Without a marked text the drag below would prove nothing: it is on a selection that a browser
  // may start its own dragging.
  expect(await page.evaluate(() => getSelection()!.isCollapsed)).toBe(false);
  await drag([x, y], await over(9, 3));
  await page.mouse.up();
  expect(await inHand()).toBe('Камера 1 (3; 0) 12×6');
});

it('lets a dimension be typed where it is read; an emptied one changes nothing', async () => {
  const length = plan().getByText('12', { exact: true }).first();
  const openLength = async () => {
    const { x, y, width, height } = (await length.boundingBox())!;
    // A press at bare coordinates goes to whatever lies on top there, as a user's does; a
    // locator's click would wait for the text itself to receive it.
    await page.mouse.click(x + width / 2, y + height / 2);
  };
  await openLength();
  await field('Длина «Камера 1», м').fill('');
  await page.keyboard.press('Enter');
  expect(await inHand()).toBe('Камера 1 (0; 0) 12×6');
  await openLength();
  // Typed without choosing or clearing the field: it has to open with the focus, and its old value
  // has to give way to the first key.
  await page.keyboard.type('9,5');
  await page.keyboard.press('Enter');
  expect(await inHand()).toBe('Камера 1 (0; 0) 9,5×6');
});

it('lets a numbered name follow its number again after Escape', async () => {
  await button('Копия рядом: такое же помещение вплотную').click();
  await page.mouse.dblclick(...(await over(18, 4)));
  await page.keyboard.type('Склад');
  await rooms().nth(1).waitFor();
  await plan().getByText('Склад').waitFor();
  await page.keyboard.press('Escape');
  expect(await inHand()).toBe('Камера 2 (12; 0) 12×6');
  await page.mouse.click(...(await over(3, 4)));
  await page.keyboard.press('Delete');
  // The remaining room was "Камера 2" and now moves up to number 1. A name kept as typed by hand
  // would not follow.
  await plan().getByText('Камера 1').waitFor();
  expect(await rooms().count()).toBe(1);
});

it('follows the pointer also while the whole interface is larger', async () => {
  await page.evaluate(() => localStorage.setItem('nivalo-calc:ui-scale', '1.25'));
  // The page was already open when the scale was stored, so it is opened again with it.
  await begin();
  await drag(await over(6, 3.5), await over(9, 5.5));
  await page.mouse.up();
  // `over` measures in pixels of the window, so the move is 3 and 2 m only if the plan allows for
  // the scale.
  expect(await inHand()).toBe('Камера 1 (3; 2) 12×6');
  await page.evaluate(() => localStorage.removeItem('nivalo-calc:ui-scale'));
});
