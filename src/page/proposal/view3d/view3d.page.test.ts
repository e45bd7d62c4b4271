// The view of the first sheet, chosen on the live picture. Software draws it here: everything takes its time.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type LonePage, lonePage, SAMPLE_EDITOR } from '../../../../tools/testing/lonePage.ts';

let editor: LonePage;
let page: Page;

beforeAll(async () => {
  editor = await lonePage(SAMPLE_EDITOR, true);
  page = editor.page;
  page.setDefaultTimeout(60_000);
  await editor.open('?rooms=1');
  await page.getByRole('tab', { name: 'Смета' }).click();
});
// The editor is undefined if it failed to open, and closing must not hide that error.
afterAll(() => editor?.close());

const dialog = () => page.getByRole('dialog', { name: 'Ракурс 3D для КП' });
const slider = (name: string) => dialog().getByRole('slider', { name });
const isSet = () => page.getByRole('button', { name: 'Ракурс 3D · задан' }).isVisible();
const open = async () => {
  await page.getByRole('button', { name: /^Ракурс 3D/ }).click();
  // The stage reports busy until its renderer exists, so the steps after this one meet a live
  // picture.
  await dialog().locator('[aria-busy=false]').waitFor();
};

it('stores the view in one step, shows it again, and leaves it alone when closed', {
  timeout: 240_000,
}, async () => {
  await open();
  await slider('Поворот').fill('350');
  await dialog().getByRole('button', { name: '⟲ 45°' }).click();
  // 350 + 45 goes past the full turn and must come out as 35, within the slider's range.
  expect(await slider('Поворот').inputValue()).toBe('35');
  await dialog().getByRole('checkbox', { name: 'Камера 1' }).uncheck();
  await dialog().getByRole('button', { name: 'Сохранить для КП' }).click();
  await expect.poll(isSet).toBe(true);

  await open();
  expect(await slider('Поворот').inputValue()).toBe('35');
  expect(await dialog().getByRole('checkbox', { name: 'Камера 1' }).isChecked()).toBe(false);
  await dialog().getByRole('checkbox', { name: 'Камера 1' }).check();
  // A drag across the name moves it; the object stays as it is turned.
  await expect.poll(nameIsDrawn).toBe(true);
  // The checked box and the moved name are thrown away here, so the stored view is still the one
  // from the first save.
  await dialog().getByRole('button', { name: 'Отмена' }).click();

  // A single undo has to remove the camera and the hidden name together, which shows that they
  // were stored as one step.
  await page.getByRole('button', { name: /^Назад — отменить/ }).click();
  await expect.poll(isSet).toBe(false);
});

/** Looks for the name under the pointer, row by row, and drags it. */
async function nameIsDrawn(): Promise<boolean> {
  const picture = dialog().getByRole('img', { name: /^Общий вид/ });
  const { x, y, width, height } = (await picture.boundingBox())!;
  // Goes down the middle of the picture from 2 % of its height to just under 60 %, in steps of 3
  // %.
  for (let row = 0.02; row < 0.6; row += 0.03) {
    const [at, from] = [x + width / 2, y + row * height];
    await page.mouse.move(at, from);
    // The stage sets its class for a name under the pointer, and the cursor shows it; on other
    // rows a drag would turn the object instead.
    if ((await picture.evaluate((element) => getComputedStyle(element).cursor)) !== 'move') continue;
    await page.mouse.down();
    await page.mouse.move(at + 80, from + 40, { steps: 2 });
    await page.mouse.up();
    // The button that puts the name back serves as proof that the drag gave it an offset.
    return dialog().getByRole('button', { name: 'Камера 1: на место' }).isVisible();
  }
  return false;
}
