import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { sheetFaults } from '../../../../tools/look/sheetFaults.ts';
import { type LonePage, lonePage } from '../../../../tools/testing/lonePage.ts';

let gallery: LonePage;
beforeAll(async () => {
  gallery = await lonePage(join(import.meta.dirname, 'gallery.html'));
}, 60_000);
afterAll(() => gallery?.close());

const DRAWN_ALONE = [
  ...['small', 'longName', 'corridor', 'alongY', 'oldWall', 'everything', 'tiny', 'heavy'],
  ...['twoEqual', 'shallowPlinth', 'ridgeAtColumn', 'boxesInRow', 'dockAtHall'],
  'ordinary 203', // wide footings: little room beside the first node
  // Axes named above a tall plan, an old wall longer than the building, low footings, marks in a narrow building.
  ...['framed 10', 'framed 30', 'framed 36', 'framed 71'],
  // Narrow gable roofs: against an old wall, with a single bay, with footings that reach the ridge's name.
  ...['framed 3127', 'framed 5164', 'framed 5097'],
  'framed 19', // a long text beside the trusses of a second span
  'ordinary 302', // a long canopy, drawn small: columns, their marks and section 2-2 in a narrow corridor
];

it.each([
  ...DRAWN_ALONE.map((name) => [name, 'own']),
  ...['longName', 'oldWall', 'everything'].map((name) => [name, 'kr']),
])(
  'no text of %s is cut, covered or struck in the set "%s", no section runs in a wall',
  async (object, set) => {
    await gallery.open(`?object=${object}&set=${set}`);
    await gallery.page.locator('.dwg-sheet').first().waitFor();
    expect(await gallery.page.evaluate(sheetFaults)).toEqual([]);
  },
);

it('gives each sheet as a file of its own, as large as its paper', async () => {
  await gallery.open('?object=longName');
  const sheets = await gallery.page.evaluate(() => {
    const files = (window as unknown as { sheetFiles(): [string, string][] }).sheetFiles();
    return files.map(([id, text]) => {
      const { documentElement: svg } = new DOMParser().parseFromString(text, 'image/svg+xml');
      const clipped = [...svg.querySelectorAll('[clip-path]')].map((one) => one.getAttribute('clip-path')!);
      const missing = clipped.filter((clip) => !svg.querySelector(`clipPath[id="${clip.slice(5, -1)}"]`));
      return [id, svg.getAttribute('width'), svg.getAttribute('height'), clipped.length > 0, missing];
    });
  });
  expect(sheets).toHaveLength(6);
  expect(sheets[0]).toEqual(['dwg-plan', '420mm', '297mm', true, []]);
});
