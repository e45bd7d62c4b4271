// From a keystroke in the product's step to the new picture of panel and plan, in a browser: everything but the
// painting of the frame.
import { join } from 'node:path';
import { lonePage } from '../lonePage.ts';
import { SAMPLE_SIZES } from '../sampleProjects.ts';
import type { BenchRow } from './timing.ts';

export async function rows(): Promise<BenchRow[]> {
  const editor = await lonePage(join(import.meta.dirname, '../../src/page/editor/sample.html'));
  const measured: BenchRow[] = [];
  for (const size of SAMPLE_SIZES) {
    await editor.open(`?rooms=${size}`);
    await editor.page.getByRole('tab', { name: 'Режим и нагрузки' }).click();
    const field = editor.page.getByRole('textbox', { name: 'Температура воздуха, °C' });
    const ms = await field.evaluate(medianKeystroke);
    measured.push({ what: `a typed temperature on the screen, ${size} rooms`, ms });
  }
  await editor.close();
  return measured;
}

/** Runs in the page. */
async function medianKeystroke(field: Element): Promise<number> {
  const { set } = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!;
  const times: number[] = [];
  for (let i = 0; i < 25; i++) {
    const begin = performance.now();
    set!.call(field, String(1 + (i % 5)));
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await Promise.resolve();
    document.body.getBoundingClientRect(); // makes the browser lay out the new picture
    times.push(performance.now() - begin);
    await new Promise((resolve) => setTimeout(resolve, 40));
  }
  return times.slice(5).sort((a, b) => a - b)[10]!;
}
