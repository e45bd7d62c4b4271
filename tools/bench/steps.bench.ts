/*
 * Times one keystroke in a temperature field of the running editor. A single page serves the whole
 * list of sizes: it is opened anew with each number of rooms, switched to the right tab and
 * measured.
 */
import { SAMPLE_SIZES } from '../objects/sampleProjects.ts';
import { lonePage, SAMPLE_EDITOR } from '../testing/lonePage.ts';
import { medianKeystroke } from './keystroke.ts';
import type { BenchRow } from './timing.ts';

export async function rows(): Promise<BenchRow[]> {
  const editor = await lonePage(SAMPLE_EDITOR);
  const measured: BenchRow[] = [];
  for (const size of SAMPLE_SIZES) {
    await editor.open(`?rooms=${size}`);
    await editor.page.getByRole('tab', { name: 'Режим и нагрузки' }).click();
    const field = editor.page.getByRole('textbox', { name: 'Температура воздуха, °C' });
    // Playwright sends this function to the page as source text, so it can use nothing from its
    // own module.
    const ms = await field.evaluate(medianKeystroke);
    measured.push({ what: `a typed temperature on the screen, ${size} rooms`, ms });
  }
  await editor.close();
  return measured;
}
