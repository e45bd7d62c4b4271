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
