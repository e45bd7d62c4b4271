// Where a person may have to wait for the editor: how long the page's main thread computes, whatever else the machine
// is busy with.
import type { ElementHandle } from 'playwright-core';
import { lonePage, SAMPLE_EDITOR } from '../testing/lonePage.ts';
import type { BenchRow } from './timing.ts';

/**
 * Odd, so that the sorted runs have one in the middle.
 */
const TIMES = 7;
/** Time for what the page still does after it has answered. */
const CALM_MS = 700;
/** Nobody opens the proposal sooner after the project; meanwhile the page fetches its screen and fonts. */
const LOOK_AROUND_MS = 4000;

/** What is done to the page, prepared so that only its answer is measured. */
type Act = () => Promise<unknown>;

export async function rows(): Promise<BenchRow[]> {
  const editor = await lonePage(SAMPLE_EDITOR);
  const { page } = editor;
  page.setDefaultTimeout(120_000);
  // Must be registered before the first project is opened, since it takes effect with the next
  // page load and those after it. The mark on the body stands in for the print dialog and tells
  // the PDF step below when to stop.
  await page.addInitScript(() => {
    window.print = () => document.body.setAttribute('data-printed', '');
  });
  const browser = await page.context().newCDPSession(page);
  // Thread ticks count the time the thread really ran, not the time that passed, so waiting costs
  // nothing in the figures.
  await browser.send('Performance.enable', { timeDomain: 'threadTicks' });
  // The counter is in seconds and only grows, so a single reading says nothing: 2.10 before and
  // 2.35 after make 250 ms.
  const busyMs = async () => {
    const { metrics } = await browser.send('Performance.getMetrics');
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value;
  };
  // The pause comes first: asked at once, a sheet that is not yet marked busy would pass for a
  // finished one.
  const pagesStand = async () => {
    await page.waitForTimeout(CALM_MS);
    await page.waitForFunction(() => !document.querySelector('.kpd-paper[aria-busy=true]'));
  };

  const openProject = async (size: number) => {
    await editor.open(`?rooms=${size}`);
    await page.waitForTimeout(LOOK_AROUND_MS);
    await page.waitForFunction(() => !document.querySelector('[aria-busy=true]'));
  };

  const measured: BenchRow[] = [];
  // Finding the element and reaching the right state happen in `prepare`, and the page settles
  // before the first reading. What is left between the two readings is the act itself.
  const once = async (what: string, prepare: () => Promise<Act>) => {
    const act = await prepare();
    await pagesStand();
    const begin = await busyMs();
    await act();
    measured.push({ what, ms: (await busyMs()) - begin });
  };
  // Lets `once` add its seven rows, takes them off the end again and puts back the middle one.
  // Nothing else may add rows meanwhile, or `splice` would remove the wrong ones.
  const often = async (what: string, prepare: (i: number) => Promise<Act>) => {
    for (let i = 0; i < TIMES; i++) await once(what, () => prepare(i));
    const times = measured.splice(-TIMES).sort((a, b) => a.ms - b.ms);
    measured.push(times[Math.floor(TIMES / 2)]!);
  };
  // The handle is looked up beforehand and belongs to that very element: if the page replaces it
  // before the act, the press goes to the old one.
  const press = async (role: 'tab' | 'button' | 'menuitem', name: string): Promise<Act> => {
    const element = await page.getByRole(role, { name }).first().elementHandle();
    return () => element!.evaluate(pressed);
  };
  // Types 2, 3, 4, 2 and so on, so that each run changes the value the run before it left.
  const typeInto = (name: string) => async (i: number) => {
    const field = await page.getByRole('textbox', { name }).elementHandle();
    return () => typed(field!, String(2 + (i % 3)));
  };

  for (const size of [10, 30, 60]) {
    await openProject(size);
    await once(`${size} rooms: the first sheet of the proposal, to be read`, () => press('tab', 'Смета'));
    // Loaded afresh, because the step before has already opened the proposal.
    await openProject(size);
    await once('  all its pages', async () => {
      const open = await press('tab', 'Смета');
      return async () => {
        await open();
        // A locator would search the whole page on the thread that is measured.
        await page.waitForFunction(() => document.querySelector('.kpd-paper[aria-busy=false]'));
      };
    });
    await often('  a letter on its first sheet', typeInto('Номер предложения'));
    await once('  its PDF, until it prints', async () => {
      await (await press('button', 'Скачать PDF'))();
      const print = await press('button', 'Сформировать КП');
      return async () => {
        await print();
        await page.waitForFunction(() => document.body.hasAttribute('data-printed'));
      };
    });
    // The replaced `print` does not fire this event as a real one does, so it is sent by hand.
    await page.evaluate(() => window.dispatchEvent(new Event('afterprint')));
    await once('  opened again', async () => {
      await (await press('tab', 'Планировка'))();
      const open = await press('tab', 'Смета');
      return () => open().then(pagesStand);
    });

    await (await press('tab', 'Оборудование'))();
    // Goes through rooms 2 to 7 and then 2 again, so two runs in a row never choose the same one.
    await often('  another room beside the coolers', async (i) => {
      await page.locator('[data-tip="Другое помещение"]').click();
      return press('menuitem', `Камера ${(i % 6) + 2}`);
    });
    await often('  a key among the coolers', typeInto('ВО, шт'));
    // Alternates between two tabs, so that each press leaves the stage shown before.
    await often('  another stage with the same plan', (i) =>
      press('tab', i % 2 ? 'Режим и нагрузки' : 'Складирование'),
    );
    await (await press('tab', 'Стройка'))();
    await often('  a key in the construction stage', typeInto('От верха камер до низа ферм, м'));
  }
  await editor.close();
  return measured;
}

/** Runs in the page: done when the answer has been drawn. */
async function pressed(element: SVGElement | HTMLElement): Promise<void> {
  (element as HTMLElement).click();
  // A frame callback runs just before the page is painted; the timer set in it fires afterwards,
  // so the drawing is counted.
  await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
}

function typed(field: ElementHandle, text: string): Promise<void> {
  return field.evaluate(async (element, value) => {
    // The setter comes from the prototype, which passes by any `value` property a UI library has
    // put on the element itself and so lets it notice the change.
    const { set } = Object.getOwnPropertyDescriptor(Object.getPrototypeOf(element), 'value')!;
    set!.call(element, value);
    element.dispatchEvent(new Event('input', { bubbles: true }));
    await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
  }, text);
}
