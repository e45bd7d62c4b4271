// The document of the gallery: three sizes of paper, the last sheet made late, a font and a picture of its own.
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { type LonePage, lonePage } from '../../../../tools/testing/lonePage.ts';

let gallery: LonePage;
let page: Page;

beforeAll(async () => {
  gallery = await lonePage(join(import.meta.dirname, '../gallery.html'));
  page = gallery.page;
  // The dialog of a headless browser has no end of its own: here the PDF ends it.
  await page.addInitScript(() => {
    window.print = () => document.body.setAttribute('data-dialog', document.title);
  });
});
afterAll(() => gallery?.close());
beforeEach(() => gallery.open());

const dialog = () => page.locator('body').getAttribute('data-dialog');
const pictureWidth = () =>
  page.locator('#print-area img').evaluate((image: HTMLImageElement) => image.complete && image.naturalWidth);

/** Points across and down of every page. */
async function papers(): Promise<string[]> {
  const pdf = (await page.pdf({ preferCSSPageSize: true, printBackground: true })).toString('latin1');
  return [...pdf.matchAll(/MediaBox \[0 0 (\d+)[.\d]* (\d+)/g)].map(([, wide, high]) => `${wide} ${high}`);
}

it('opens the dialog with the whole document on its own papers, and then shows the page as it was', async () => {
  const title = await page.title();
  await page.evaluate(() => document.documentElement.style.setProperty('zoom', '1.25'));
  await page.evaluate(() => document.documentElement.style.setProperty('--z', '1.25'));
  await page.getByRole('button', { name: 'Печать' }).click();
  await expect.poll(dialog).toBe('Образец');
  expect(await pictureWidth()).toBe(900);
  const sheet = await page.locator('#print-area section').first().boundingBox();
  expect(sheet!.width).toBeCloseTo((210 / 25.4) * 96, 0);
  expect(sheet!.x).toBeLessThan(-sheet!.width);

  expect(await papers()).toEqual(['594 841', '841 594', '1191 841']);
  await expect.poll(() => page.locator('#print-area > *').count()).toBe(0);
  expect(await page.title()).toBe(title);
  expect(await papers()).not.toContain('1191 841');
  expect(await page.getByRole('button', { name: 'Печать' }).isVisible()).toBe(true);
});

it('does not print a document that never becomes whole, and says so', async () => {
  await page.clock.install();
  await gallery.open();
  await page.clock.pauseAt(Date.now() + 60_000); // or a slow machine finds the document whole before it is not
  await page.getByRole('button', { name: 'Печать' }).click();
  const sheet = page.locator('#print-area section').first();
  await sheet.evaluate((element) => element.setAttribute('aria-busy', 'true'));
  await page.clock.runFor(61_000);
  await page.getByText('Документ не удалось подготовить к печати.').waitFor();
  expect([await dialog(), await page.locator('#print-area > *').count()]).toEqual([null, 0]);
});
