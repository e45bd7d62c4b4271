/*
 * Times the sheets of the proposal in a browser at four sizes, first as the tab opens and then in
 * the long form. The busy mark on the paper is the common signal: pagesStand waits from outside
 * until it is cleared, and nextPages watches it from inside the page. The waits between
 * measurements keep one renewal of the pages out of the next figure.
 */
import type { Page } from 'playwright-core';
import { lonePage, SAMPLE_EDITOR } from '../testing/lonePage.ts';
import { medianKeystroke } from './keystroke.ts';
import type { BenchRow } from './timing.ts';

export async function rows(): Promise<BenchRow[]> {
  const editor = await lonePage(SAMPLE_EDITOR);
  const { page } = editor;
  page.setDefaultTimeout(120_000);
  const measured: BenchRow[] = [];
  for (const size of [1, 10, 30, 60]) {
    await editor.open(`?rooms=${size}`);
    await page.getByRole('tab', { name: 'Смета' }).click();
    const first = await pagesStand(page);
    // From a text such as "1 / 12" this takes the part after the slash, the total.
    const pages = (await page.locator('.editing .kpd-pg').first().textContent())!.split('/')[1]!.trim();
    const number = page.getByLabel('Номер предложения');
    const letter = await number.evaluate(medianKeystroke);
    // Typing can set the pages going again. They have to settle first, or nextPages could catch
    // the end of that run.
    await pagesStand(page);
    // Not awaited yet: the watcher must be asked for before the field is filled, or it could miss
    // the start.
    const anew = page.evaluate(nextPages);
    await number.fill('2026-1');
    measured.push(
      { what: `${size} rooms, ${pages} pages: from the first sheet to all page numbers`, ms: first },
      { what: '  a letter typed on the first sheet', ms: letter },
      { what: '  all pages anew, since each names the number', ms: await anew },
    );

    await page.getByRole('button', { name: /^Стиль/ }).click();
    await page.getByRole('menuitemradio', { name: /^Классический/ }).click();
    await page.keyboard.press('Escape');
    await page.locator('.kpd:not(.editing, .kpd-mix)').waitFor({ state: 'attached' });
    await pagesStand(page);
    // Begun before the click for the same reason, and awaited after it.
    const long = page.evaluate(nextPages);
    await page.getByRole('tab', { name: 'Развёрнутое КП' }).click();
    const drawn = await long;
    await pagesStand(page);
    const terms = page.getByLabel('Сервис', { exact: true });
    const all = (await page.locator('.editing .kpd-pg').first().textContent())!.split('/')[1]!.trim();
    measured.push(
      { what: `  the long proposal with its drawings, ${all} pages`, ms: drawn },
      { what: '  a letter typed into its terms', ms: await terms.evaluate(medianKeystroke) },
    );
  }
  await editor.close();
  return measured;
}

async function pagesStand(page: Page): Promise<number> {
  const begin = performance.now();
  // Returns at once if the paper is not busy. It has to be in the document but need not be
  // visible.
  await page.locator('.kpd-paper[aria-busy=false]').waitFor({ state: 'attached' });
  return performance.now() - begin;
}

/** Runs in the page: how long the pages are made anew, ms, once that begins. */
function nextPages(): Promise<number> {
  const paper = document.querySelector('.kpd-paper')!;
  let begin: number | undefined;
  return new Promise((done) => {
    // The observer goes on after the first result; a further call of done changes nothing, since a
    // promise settles once.
    new MutationObserver(() => {
      // The first busy moment is kept as the start. A cleared mark before it is passed over,
      // because begin is still undefined.
      if (paper.ariaBusy === 'true') begin ??= performance.now();
      else if (begin) done(performance.now() - begin);
    }).observe(paper, { attributeFilter: ['aria-busy'] });
  });
}
