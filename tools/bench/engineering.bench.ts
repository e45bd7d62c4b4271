/*
 * Measures in a browser how long the proposal takes to follow a changed outdoor temperature, once
 * per sample size. The outer function opens the editor, switches to the long proposal in its
 * engineering style and waits for a first sheet; medianPages then goes into the page and does the
 * timing there. It is sent as text, so it can use nothing else from this module.
 */
import { SAMPLE_SIZES } from '../objects/sampleProjects.ts';
import { lonePage, SAMPLE_EDITOR } from '../testing/lonePage.ts';
import type { BenchRow } from './timing.ts';

export async function rows(): Promise<BenchRow[]> {
  const editor = await lonePage(SAMPLE_EDITOR);
  const { page } = editor;
  page.setDefaultTimeout(60_000);
  const measured: BenchRow[] = [];
  for (const size of SAMPLE_SIZES) {
    await editor.open(`?rooms=${size}`);
    await page.getByRole('tab', { name: 'Смета' }).click();
    await page.getByRole('tab', { name: 'Развёрнутое КП' }).click();
    await page.getByRole('button', { name: /^Стиль/ }).click();
    await page.getByRole('menuitemradio', { name: /^Инженерный/ }).click();
    await page.keyboard.press('Escape');
    const sheets = page.locator('section[aria-label^="Лист"]');
    await sheets.first().waitFor();
    const count = await sheets.count();
    const field = page.getByLabel('Расчётная t снаружи');
    measured.push({ what: `rooms: ${size}, ${count} pages`, ms: await field.evaluate(medianPages) });
  }
  await editor.close();
  return measured;
}

/** Runs in the page. */
async function medianPages(field: Element): Promise<number> {
  const input = field as HTMLInputElement;
  // The setter comes from the prototype, so the write goes past any value property defined on the
  // element itself.
  const write = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!;
  const figures = () => document.querySelector('section[aria-label^="Лист"]')!.textContent;
  const times: number[] = [];
  for (let i = 0; i < 5; i++) {
    const before = figures();
    const begin = performance.now();
    // The runs write 30, 32, 34, 36 and 38. A run ends when the first sheet reads differently, so
    // each number has to change its text.
    write.call(input, String(30 + 2 * i));
    input.dispatchEvent(new Event('input', { bubbles: true }));
    input.dispatchEvent(new Event('change', { bubbles: true }));
    while (figures() === before || document.querySelector('[aria-busy=true]')) {
      await new Promise((resolve) => setTimeout(resolve));
    }
    times.push(performance.now() - begin);
  }
  return times.sort((a, b) => a - b)[2]!;
}
