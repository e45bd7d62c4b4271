// All construction drawings of an object, from its rooms to sheets laid out in a browser.
import { join } from 'node:path';
import { lonePage } from '../testing/lonePage.ts';
import type { BenchRow } from './timing.ts';

const OBJECTS = { ten: '10 rooms', sixty: '60 rooms', dozen: '12 buildings and a canopy' };

export async function rows(): Promise<BenchRow[]> {
  const gallery = await lonePage(
    join(import.meta.dirname, '../../src/page/drawings/construction/gallery.html'),
  );
  const measured: BenchRow[] = [];
  for (const [object, name] of Object.entries(OBJECTS)) {
    await gallery.open(`?object=${object}`);
    const ms = await gallery.page.evaluate(medianDrawing);
    const sheets = await gallery.page.locator('.dwg-sheet').count();
    measured.push({ what: `all ${sheets} construction sheets, ${name}`, ms });
  }
  await gallery.close();
  return measured;
}

function medianDrawing(): number {
  const { drawingMs } = window as unknown as { drawingMs(): number };
  return Array.from({ length: 9 }, drawingMs).sort((a, b) => a - b)[4]!;
}
