// A keystroke in the construction panel, beside the model and the figures, and one in a door beside the panels cut
// for all rooms; in a browser, without the painting of the frame. The model itself is drawn a moment later.
import { join } from 'node:path';
import { lonePage } from '../lonePage.ts';
import { SAMPLE_SIZES } from '../sampleProjects.ts';
import { medianKeystroke } from './keystroke.ts';
import type { BenchRow } from './timing.ts';

export async function rows(): Promise<BenchRow[]> {
  const editor = await lonePage(join(import.meta.dirname, '../../src/page/editor/sample.html'));
  const { page } = editor;
  const measured: BenchRow[] = [];
  for (const size of SAMPLE_SIZES) {
    await editor.open(`?rooms=${size}`);
    await page.getByRole('tab', { name: 'Стройка' }).click();
    const clearance = page.getByRole('textbox', { name: 'От верха камер до низа ферм, м' });
    measured.push({
      what: `rooms: ${size}, a typed height of the canopy`,
      ms: await clearance.evaluate(medianKeystroke),
    });
    await page.getByRole('tab', { name: 'Ограждения и панели' }).click();
    await page.getByRole('tab', { name: 'Раскрой панелей' }).click();
    const door = page.getByRole('textbox', { name: 'Ширина, м' }).first();
    measured.push({ what: '  a typed door beside the panel cut', ms: await door.evaluate(medianKeystroke) });
  }
  await editor.close();
  return measured;
}
