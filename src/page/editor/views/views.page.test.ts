// The pictures beside the plan, in a real browser: what the pointer can do there.
import type { Locator } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type LonePage, lonePage, SAMPLE_EDITOR } from '../../../../tools/testing/lonePage.ts';

let editor: LonePage;
beforeAll(async () => {
  editor = await lonePage(SAMPLE_EDITOR);
});
afterAll(() => editor?.close());

const tab = (name: string) => editor.page.getByRole('tab', { name, exact: true });
const roomInHand = () => editor.page.locator('aside [aria-haspopup=menu]').first().textContent();

/** A point of the screen where one of these shapes is on top. */
async function pointOn(shapes: Locator): Promise<{ x: number; y: number }> {
  // `evaluateAll` does not wait for anything and would run on an empty list, so the first shape is
  // awaited here.
  await shapes.first().waitFor();
  const point = await shapes.evaluateAll((all) => {
    for (const shape of all) {
      const { x, y, width, height } = shape.getBoundingClientRect();
      const at = { x: x + width / 2, y: y + height / 2 };
      // The middle of the box around a slanted polygon can lie outside it or beneath another
      // shape. Only a shape that the browser itself finds at that point will get the click.
      if (document.elementFromPoint(at.x, at.y) === shape) return at;
    }
    return undefined;
  });
  // Fails here, with a clear reason, if every shape is covered at its middle.
  expect(point).toBeDefined();
  return point!;
}

it('tells how long a pipe is, and takes a room in hand with a click', async () => {
  await editor.open('?rooms=10');
  await tab('3D склада').click();
  const { mouse } = editor.page;
  // Pointing is enough for the tip with the length of the pipe; nothing is clicked yet.
  const unit = await pointOn(editor.page.locator('polygon[data-layer=units]'));
  await mouse.move(unit.x, unit.y);
  await editor.page.getByText(/ · трасса .*\d+,\d м/).waitFor();

  // The id and the name of a room have different numbers: c9 is shown as «Камера 8».
  const room = await pointOn(editor.page.locator('polygon[data-room=c9]'));
  await mouse.click(room.x, room.y);
  await expect.poll(roomInHand).toContain('Камера 8');
  // Its outlines are all that is left of the others: the goods were in other rooms.
  expect(await editor.page.locator('polygon[data-layer=storage]').count()).toBe(0);
  // A click at this point lets go of the room, and the goods of the others are drawn again.
  await mouse.click(360, 640);
  await editor.page.locator('polygon[data-layer=storage]').first().waitFor();
});

it('turns, moves and zooms the model without choosing anything', async () => {
  await editor.open('?rooms=10');
  await tab('3D склада').click();
  const { mouse, keyboard } = editor.page;
  const shape = editor.page.locator('polygon').first();
  const before = await roomInHand();
  // The corners of one polygon stand for the whole drawing: any turn, move or zoom changes them.
  let drawn = await shape.getAttribute('points');
  // Waits until the corners differ from the last known ones and then remembers the new ones, so
  // that each gesture is measured against the one before it and not against the start.
  const isRedrawn = async () => {
    await expect.poll(() => shape.getAttribute('points')).not.toBe(drawn);
    drawn = await shape.getAttribute('points');
  };
  // Both buttons drag the model, and each drag has to redraw it.
  for (const button of ['left', 'right'] as const) {
    await mouse.move(800, 400);
    await mouse.down({ button });
    await mouse.move(860, 420, { steps: 3 });
    await mouse.up({ button });
    await isRedrawn();
  }
  // Checked after the drag with the right button, which must not be taken for a right click.
  expect(await editor.page.getByRole('menu').count()).toBe(0);
  await mouse.wheel(0, 100); // left to the page
  await keyboard.down('Control');
  // With Control held the wheel zooms, so the corners have to change once more.
  await mouse.wheel(0, 100);
  await keyboard.up('Control');
  await isRedrawn();
  expect(await roomInHand()).toBe(before);
  const room = await pointOn(editor.page.locator('polygon[data-room=c9]'));
  // The same button without a drag does open the menu.
  await mouse.click(room.x, room.y, { button: 'right' });
  await editor.page.getByRole('menu').waitFor();
});

it('drags a door along its wall in one step of undo', async () => {
  await editor.open('?rooms=10');
  await editor.page.getByRole('tab', { name: 'Ограждения и панели' }).click();
  const place = editor.page.getByRole('slider', { name: 'Положение вдоль стены' });
  const door = editor.page.locator('[data-door="0"]');
  await door.waitFor();
  // The door onto the corridor is on the far side at first.
  const picture = editor.page.getByRole('img', { name: /^Объёмная модель камеры/ });
  const { x, y, width, height } = (await picture.boundingBox())!;
  const { mouse } = editor.page;
  await mouse.move(x + width / 2, y + height / 2);
  await mouse.down();
  // Drags the model 320 pixels to the left, which brings the door to the near side.
  await mouse.move(x + width / 2 - 320, y + height / 2, { steps: 4 });
  await mouse.up();
  // The door carries `data-moves` once it can be dragged; without this wait the drag below could
  // begin too early.
  await editor.page.locator('[data-door="0"][data-moves]').waitFor();
  // Turning the model must not have shifted the door, which still lies at 50, the value that undo
  // has to bring back.
  expect(await place.inputValue()).toBe('50');

  const at = await pointOn(door);
  await mouse.move(at.x, at.y);
  await mouse.down();
  // Five moves of the pointer make one drag. If each of them were a step of its own, a single
  // Ctrl+Z would not lead back to 50.
  await mouse.move(at.x + 30, at.y, { steps: 5 });
  await mouse.up();
  await expect.poll(() => place.inputValue()).not.toBe('50');
  await editor.page.keyboard.press('Control+KeyZ');
  await expect.poll(() => place.inputValue()).toBe('50');
});

it('shows the height of the building, and takes a room in hand on its facade', async () => {
  await editor.open('?rooms=10');
  await tab('Фасады и разрезы').click();
  await editor.page.getByText('+6,000').waitFor();
  // A facade is a way to choose as well: the click on the shape of c4 has to change the room in
  // the side panel.
  await editor.page.getByRole('img', { name: 'Фасад Б' }).locator('[data-room=c4]').click();
  await expect.poll(roomInHand).toContain('Камера 4');
  await editor.page.getByText('Разрез 1–1').click();
  // Through the middle of the open room, until the line is moved.
  await editor.page.getByText('Y = 5,0 м').waitFor();
  // The label follows the line at once, with one decimal after a comma: 12 becomes «Y = 12,0 м».
  await editor.page.getByLabel('Линия разреза').fill('12');
  await editor.page.getByText('Y = 12,0 м').waitFor();
});
