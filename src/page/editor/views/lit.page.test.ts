// The lit pictures, drawn by a browser without a graphics card: few and small ones.
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type LonePage, lonePage, SAMPLE_EDITOR } from '../../../../tools/testing/lonePage.ts';

let editor: LonePage;
// One browser page serves all the tests of this file, so each test begins by opening its own
// address instead of relying on what the test before it has left.
beforeAll(async () => {
  editor = await lonePage(SAMPLE_EDITOR, true);
  await editor.page.setViewportSize({ width: 1366, height: 600 });
  editor.page.setDefaultTimeout(30_000); // a large picture holds the page up for seconds
});
// The optional call keeps the teardown from failing as well when the page did not come up and
// `editor` was never assigned.
afterAll(() => editor?.close());

/**
 * The name has to match exactly: Playwright otherwise takes any part of a name, ignoring case, and
 * a word as short as «Авто» could fit several buttons.
 */
const button = (name: string) => editor.page.getByRole('button', { name, exact: true });
/**
 * The text of the first menu button in the side panel stands for the chosen room. The tests
 * compare it before and after a gesture to see whether the choice has changed.
 */
const roomInHand = () => editor.page.locator('aside [aria-haspopup=menu]').first().textContent();

async function openObject() {
  const { page } = editor;
  await editor.open('?rooms=10');
  await page.getByRole('tab', { name: '3D склада' }).click();
  const picture = page.getByRole('img', { name: 'Объёмный вид склада' });
  // The pointer is of use only when the picture is ready, so the box is measured after `aria-busy`
  // has turned to 'false'.
  await expect.poll(() => picture.getAttribute('aria-busy'), { timeout: 20_000 }).toBe('false');
  return { picture, ...(await picture.boundingBox())! };
}

it('turns the object, takes a room in hand and gives its view to the proposal', async () => {
  const { page } = editor;
  const { picture, x, y, width, height } = await openObject();
  const middle = { x: x + width / 2, y: y + height / 2 };
  // On an untouched picture the button is disabled; the drag below has to enable it, because the
  // later click waits for that.
  await expect.poll(() => button('Этот ракурс — в КП').isDisabled()).toBe(true);

  const before = await roomInHand();
  await page.mouse.move(middle.x, middle.y);
  await page.mouse.down();
  // A horizontal drag of 100 pixels has to turn the object and must not count as a click, so the
  // room in hand stays the same.
  await page.mouse.move(middle.x + 100, middle.y, { steps: 2 });
  await page.mouse.up();
  expect(await roomInHand()).toBe(before);
  await button('Этот ракурс — в КП').click();
  // The turn may be any number with at most one decimal after a comma. The drag did not move up or
  // down, so the tilt has to read exactly 42°.
  await page.getByText(/^В КП: поворот \d+(,\d)?°, наклон 42°$/).waitFor();
  // «Авто» leaves the view that was given to the proposal and «Как в КП» returns to it. The second
  // button is disabled while that view is shown, and one press of an arrow key is enough to enable
  // it again.
  await button('Авто').click();
  await button('Как в КП').click();
  await expect.poll(() => button('Как в КП').isDisabled()).toBe(true);

  await picture.press('ArrowLeft');
  await expect.poll(() => button('Как в КП').isEnabled()).toBe(true);

  // A drag with the right button must not end in a menu, while a right click in one place has to
  // open it.
  await page.mouse.move(middle.x, middle.y);
  await page.mouse.down({ button: 'right' });
  await page.mouse.move(middle.x + 20, middle.y, { steps: 2 });
  await page.mouse.up({ button: 'right' });
  expect(await page.getByRole('menu').count()).toBe(0);
  await page.mouse.click(middle.x, middle.y, { button: 'right' });
  await page.getByRole('menu').waitFor();
  // The menu is closed first, so that the next click reaches the picture and not the menu.
  await page.keyboard.press('Escape');
  await page.mouse.click(middle.x, middle.y);
  await expect.poll(roomInHand).not.toBe(before);
}, 60_000);

it('names what is pointed at, and takes the room of a unit in hand, not the one in which it stands', async () => {
  const { page } = editor;
  const { picture, x, y, width, height } = await openObject();
  // Keeps one point for each text that the picture shows; a later point with the same text
  // replaces the earlier one.
  const found = new Map<string, { x: number; y: number }>();
  // Feels over the middle of the picture in about 16 rows of 24 points, from 40 to 80 % of its
  // height and from 30 to 60 % of its width. The steps have to stay small enough to hit thin
  // pipes.
  for (let down = 0.4; down < 0.8; down += 0.025) {
    for (let right = 0.3; right < 0.6; right += 0.0125) {
      const at = { x: x + right * width, y: y + down * height };
      await page.mouse.move(at.x, at.y);
      found.set(await picture.innerText(), at);
    }
  }
  // Gives the first collected text that fits, or undefined if the pointer met nothing of the kind.
  const tipOf = (text: RegExp) => [...found.keys()].find((tip) => text.test(tip));
  expect(tipOf(/^Трасса, камера «Камера 7»\n.*всего \d+,\d м$/)).toBeDefined();
  expect(tipOf(/^Камера «Камера 8»\n.*Q0 = /)).toBeDefined();
  const unit = found.get(
    tipOf(/^Компрессорный агрегат, камера «Камера 7»\nв агрегатной · трасса \d+,\d м/)!,
  )!;
  // The tip says that the unit stands in the machine room and belongs to «Камера 7»; the click has
  // to choose the latter.
  await page.mouse.click(unit.x, unit.y);
  await expect.poll(roomInHand).toContain('Камера 7');
}, 60_000);

it('comes back once after the graphics card was taken away, then leaves it to the vector view', async () => {
  const { page } = editor;
  await editor.open('?rooms=1');
  await page.getByRole('tab', { name: '3D склада' }).click();
  const canvas = page.getByRole('img', { name: 'Объёмный вид склада' }).locator('canvas');
  const loseContext = async () => {
    // The handle stays with this very canvas. The locator would look again and could find the one
    // that has replaced it.
    const lost = await canvas.elementHandle();
    await lost!.evaluate((element) => {
      // For a canvas that already has a WebGL 2 context this returns the same one, so the
      // extension takes away the context that the picture draws with.
      const context = (element as HTMLCanvasElement).getContext('webgl2');
      context!.getExtension('WEBGL_lose_context')!.loseContext();
    });
    // The loss has been dealt with once the old canvas is out of the document; waiting for this
    // keeps the next step from finding it again.
    await expect
      .poll(() => lost!.evaluate((element) => element.isConnected), { timeout: 20_000 })
      .toBe(false);
  };
  await loseContext();
  await canvas.waitFor();
  // The first loss brought a new canvas. After the second one a picture with another name has to
  // appear, the vector view.
  await loseContext();
  await page.getByRole('img', { name: 'Объёмная модель склада с агрегатами' }).waitFor();
}, 60_000);

it('drags a door of the room in hand along its wall in one step of undo', async () => {
  const { page } = editor;
  await editor.open('?rooms=1');
  await page.getByRole('tab', { name: /Ограждения/ }).click();
  const picture = page.getByRole('img', { name: /^Объёмная модель камеры/ });
  await expect.poll(() => picture.getAttribute('aria-busy'), { timeout: 20_000 }).toBe('false');
  const place = page.getByRole('slider', { name: 'Положение вдоль стены' });
  const { x, y, width, height } = (await picture.boundingBox())!;
  const middle = { x: x + width / 2, y: y + height / 2 };
  // The door in wall A is on the far side at first.
  await page.mouse.move(middle.x, middle.y);
  await page.mouse.down();
  // Turns the room far enough to bring the wall with the door to the near side, where the pointer
  // can reach it.
  await page.mouse.move(middle.x + 300, middle.y, { steps: 2 });
  await page.mouse.up();
  await page.waitForTimeout(300);
  const cursorAt = async (at: { x: number; y: number }) => {
    await page.mouse.move(at.x, at.y);
    // The cursor in the inline style of the frame tells what lies under the pointer; 'ew-resize'
    // means that it can be dragged along.
    return picture.evaluate((frame) => (frame as HTMLElement).style.cursor);
  };
  // A grid of 20 columns and 10 rows. Columns lie 15 pixels apart, from 150 left of the middle to
  // 135 right of it; rows lie at 5, 15 and so on up to 95 % of the height.
  const points = Array.from({ length: 200 }, (_, i) => ({
    x: middle.x + 15 * ((i % 20) - 10),
    y: y + (height * (Math.floor(i / 20) + 0.5)) / 10,
  }));
  let door: { x: number; y: number } | undefined;
  for (const point of points) {
    if ((await cursorAt(point)) !== 'ew-resize') continue;
    door = point;
    break;
  }
  expect(door).toBeDefined();
  await page.mouse.move(door!.x, door!.y);
  await page.mouse.down();
  // The drag arrives as several moves, yet a single Ctrl+Z below has to bring the slider back to
  // 50: the moves must be joined into one step.
  await page.mouse.move(door!.x + 20, door!.y, { steps: 2 });
  await page.mouse.up();
  await expect.poll(() => place.inputValue()).not.toBe('50');
  await page.keyboard.press('Control+KeyZ');
  await expect.poll(() => place.inputValue()).toBe('50');
}, 60_000);

it('draws the picture of the proposal once, after its place', async () => {
  await editor.open('?rooms=1');
  await editor.page.getByRole('tab', { name: /Смета/ }).click();
  const picture = editor.page.getByRole('img', { name: 'Общий вид склада, как в КП' });
  // Measured while the picture may still be in the making, to compare with its height once it is
  // drawn.
  const place = await picture.boundingBox();
  await expect.poll(() => picture.getAttribute('aria-busy'), { timeout: 20_000 }).toBe('false');
  expect(await picture.getAttribute('src')).toMatch(/^data:image\/png/);
  // With 0 digits the heights may differ by less than half a pixel: the place has to be kept from
  // the start, so that the page does not jump.
  expect((await picture.boundingBox())!.height).toBeCloseTo(place!.height, 0);
}, 60_000);
