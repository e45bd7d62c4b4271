import { SAMPLE_SIZES } from '../objects/sampleProjects.ts';
import { lonePage, SAMPLE_EDITOR } from '../testing/lonePage.ts';
import { medianKeystroke } from './keystroke.ts';
import type { BenchRow } from './timing.ts';

export async function rows(): Promise<BenchRow[]> {
  const editor = await lonePage(SAMPLE_EDITOR);
  const { page } = editor;
  const measured: BenchRow[] = [];
  for (const size of SAMPLE_SIZES) {
    await editor.open(`?rooms=${size}`);
    await page.getByRole('tab', { name: 'Смета' }).click();
    const opened = await page.getByRole('tab', { name: 'Смета и цены' }).evaluate(openingMs);
    const lines = await page.getByRole('row').count();
    await page
      .getByRole('button', { name: /^Оценка:/ })
      .first()
      .click();
    await page.getByRole('option', { name: 'Цена вручную' }).click();
    const field = page.getByRole('textbox', { name: /^Цена вручную/ });
    measured.push(
      { what: `the estimate of ${size} rooms opened, ${lines} rows`, ms: opened },
      { what: '  a typed price', ms: await field.evaluate(medianKeystroke) },
    );
  }
  await editor.close();
  return measured;
}

/** How long the estimate takes to open, ms. Runs in the page. */
async function openingMs(tab: Element): Promise<number> {
  const begin = performance.now();
  (tab as HTMLElement).click();
  while (!document.querySelector('tbody[aria-label^="Итого"]')) {
    await new Promise((resolve) => setTimeout(resolve));
  }
  document.body.getBoundingClientRect();
  return performance.now() - begin;
}
