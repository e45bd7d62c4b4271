/*
 * Times the warehouse model in two places: in Node, building it and drawing the equipment plan,
 * and in a browser, how fast the picture answers the pointer. For each size the Node rows come
 * first; then the page opens with the same number of rooms, and medianStep goes into it twice,
 * once dragging and once hovering.
 */
import { workingChambers } from '../../src/core/placement/coolerLoads.ts';
import { planWarehouse } from '../../src/core/placement/units.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import type { WorkingChamber } from '../../src/core/records.ts';
import { warehouseModel } from '../../src/core/scene/warehouseModel.ts';
import { equipmentDrawing } from '../../src/page/drawings/equipment/equipmentDrawing.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { lonePage, SAMPLE_EDITOR } from '../testing/lonePage.ts';
import { type BenchRow, timeOf } from './timing.ts';

export async function rows(): Promise<BenchRow[]> {
  const editor = await lonePage(SAMPLE_EDITOR);
  const { page } = editor;
  const measured: BenchRow[] = [];
  for (const size of SAMPLE_SIZES) {
    const rooms = workingChambers(syncLinks(sampleRooms(size)), undefined);
    // This build is not timed; it supplies the number of elements for the label.
    const { els } = warehouseModel(rooms, '');
    // A new list is worked out anew.
    measured.push({
      what: `rooms: ${size}, the model (${els.length} elements)`,
      ms: timeOf(() => warehouseModel([...rooms], '')),
    });
    measured.push({ what: '  the equipment plan of the proposal', ms: planMs(rooms) });
    await editor.open(`?rooms=${size}`);
    await page.getByRole('tab', { name: '3D склада' }).click();
    const picture = page.getByRole('img', { name: 'Объёмная модель склада с агрегатами' });
    const shapes = await picture.locator('polygon').count();
    // The two runs follow one another, so the button is released before the hovering begins.
    measured.push(
      { what: `  one step of turning (${shapes} shapes)`, ms: await picture.evaluate(medianStep, true) },
      { what: '  the pointer over another element', ms: await picture.evaluate(medianStep, false) },
    );
  }
  await editor.close();
  return measured;
}

/** Time for the plan with texts, dimensions and all, when the places of the equipment are known. */
function planMs(rooms: readonly WorkingChamber[]): number {
  const times = Array.from({ length: 9 }, () => {
    // The same new array goes to planWarehouse before the clock starts and to the drawing after
    // it. Another array for the drawing could bring the placing into the time.
    const list = [...rooms];
    planWarehouse(list);
    const begin = performance.now();
    equipmentDrawing(list, 600, false);
    return performance.now() - begin;
  });
  return times.sort((a, b) => a - b)[4]!;
}

/** Runs in the page: from a move of the pointer, with or without a pressed button, to the picture laid out anew, ms. */
async function medianStep(picture: Element, pressed: boolean): Promise<number> {
  const shapes = picture.querySelectorAll('polygon');
  // The corners of the first polygon are the sign that the picture has turned.
  const firstShape = () => picture.querySelector('polygon')!.getAttribute('points');
  const send = (type: string, target: Element, x: number) =>
    target.dispatchEvent(
      new PointerEvent(type, {
        bubbles: true,
        clientX: 600 + x,
        clientY: 400,
        buttons: pressed ? 1 : 0,
        pointerId: 1,
      }),
    );
  // Only a real pointer can be captured.
  Element.prototype.setPointerCapture = () => {};
  // The press is sent once, before any clock starts; the moves then continue one drag.
  if (pressed) send('pointerdown', picture, 0);
  const times: number[] = [];
  for (let i = 1; i <= 25; i++) {
    const before = firstShape();
    // Steps of 97 jump about the list: with 100 shapes the first targets are 97, 94 and 91.
    // Neighbouring runs thus meet different shapes, unless there are just 1 or 97 of them.
    const target = pressed ? picture : shapes[(i * 97) % shapes.length]!;
    const begin = performance.now();
    send('pointermove', target, 5 * i);
    // A turn moves the polygons, so the wait lasts until the first one differs. Hovering need not
    // move any, so it gets a single turn of the timer.
    if (pressed) {
      while (firstShape() === before) {
        await new Promise((resolve) => setTimeout(resolve));
      }
    } else await new Promise((resolve) => setTimeout(resolve));
    // Forces the layout before the clock is read.
    document.body.getBoundingClientRect();
    times.push(performance.now() - begin);
  }
  if (pressed) send('pointerup', picture, 0);
  // The first five runs are warm-up and are dropped. Of the 20 left, index 10 is the upper of the
  // two middle values.
  return times.slice(5).sort((a, b) => a - b)[10]!;
}
