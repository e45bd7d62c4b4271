/*
 * Times the equipment screen in a browser, by typing a number of coolers at each sample size and
 * opening the longest brand's table, and then the balance effect of one model in Node. The editor
 * is closed before the Node part begins, so the two do not overlap. The table is measured on the
 * page that the last size left open.
 */
import { COOLERS } from '../../src/core/coolers/coolerCatalog.ts';
import { modelBalanceEffect, workingChambers } from '../../src/core/placement/coolerLoads.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { lonePage, SAMPLE_EDITOR } from '../testing/lonePage.ts';
import { medianKeystroke } from './keystroke.ts';
import { type BenchRow, timeOf } from './timing.ts';

export async function rows(): Promise<BenchRow[]> {
  const editor = await lonePage(SAMPLE_EDITOR);
  const { page } = editor;
  const measured: BenchRow[] = [];
  for (const size of SAMPLE_SIZES) {
    await editor.open(`?rooms=${size}`);
    await page.getByRole('tab', { name: 'Оборудование' }).click();
    const count = page.getByRole('textbox', { name: 'ВО, шт' });
    measured.push({
      what: `a typed number of coolers on the screen, ${size} rooms`,
      ms: await count.evaluate(medianKeystroke),
    });
  }
  const longest = page.getByRole('tab', { name: 'Karyer' });
  measured.push({
    what: 'the 275 models of the longest brand, rated and in the table',
    ms: await longest.evaluate(medianTable),
  });
  await editor.close();
  return [...measured, balanceEffect()];
}

function balanceEffect(): BenchRow {
  const rooms = workingChambers(syncLinks(sampleRooms(60)), undefined);
  const models = COOLERS.filter(({ brand }) => brand === 'Karyer');
  // The counter walks through the brand's models and starts over at the end, so calls in a row get
  // different models.
  let i = 0;
  return {
    what: 'the balance effect of one model, 60 rooms',
    ms: timeOf(() => modelBalanceEffect(rooms, 'c1', models[i++ % models.length]!)),
  };
}

/** Runs in the page: from the press on a maker's tab to the last row of its table. */
async function medianTable(tab: Element): Promise<number> {
  // The first tab of the row is the way back, so it must belong to another maker, with fewer than
  // 270 rows.
  const other = tab.parentElement!.firstElementChild!;
  const show = async (one: Element, isShown: (rows: number) => boolean) => {
    const begin = performance.now();
    (one as HTMLElement).click();
    while (!isShown(document.querySelectorAll('tbody tr').length)) {
      await new Promise((resolve) => setTimeout(resolve));
    }
    // Asking for a rectangle forces the layout, which puts its cost inside the time.
    document.body.getBoundingClientRect();
    return performance.now() - begin;
  };
  const times: number[] = [];
  for (let i = 0; i < 9; i++) {
    times.push(await show(tab, (rows) => rows > 270));
    // Going back is not counted. It takes the long table away, so that the next run has to show it
    // again.
    await show(other, (rows) => rows < 270);
  }
  return times.sort((a, b) => a - b)[4]!;
}
