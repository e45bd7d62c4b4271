// Draws the construction sheets and the equipment plans of made-up objects, to be looked at as a drawing office would:
// `node tools/look/drawSheets.ts FOLDER [OBJECT…]` writes a PNG of each, of a sheet also the SVG that one downloads, and
// prints the faults it sees.
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { DRAWN_OBJECTS } from '../objects/drawnObjects.ts';
import { lonePage } from '../testing/lonePage.ts';
import { sheetFaults } from './sheetFaults.ts';

const [folder = '.', ...wanted] = process.argv.slice(2);
mkdirSync(folder, { recursive: true });
const gallery = await lonePage(
  join(import.meta.dirname, '../../src/page/drawings/construction/gallery.html'),
);
const { page } = gallery;
page.on('pageerror', (error) => console.error(error));
for (const object of wanted.length > 0 ? wanted : DRAWN_OBJECTS) {
  for (const set of ['own', 'kr', 'plan']) {
    await gallery.open(`?object=${object}&set=${set}`);
    const drawings = page.locator('.dwg-sheet, .kpd-plan');
    await drawings.first().waitFor();
    for (const fault of await page.evaluate(sheetFaults)) console.log(`${object}: ${fault}`);
    const files = await page.evaluate(() =>
      (window as unknown as { sheetFiles(): [string, string][] }).sheetFiles(),
    );
    for (const [i, drawing] of (await drawings.all()).entries()) {
      const [id, text] = files[i] ?? ['equipment'];
      const name = join(folder, `${object}-${set}-${i + 1}-${id}`);
      if (text) writeFileSync(`${name}.svg`, text);
      await drawing.screenshot({ path: `${name}.png` });
      console.log(`${name}.png`);
    }
  }
}
await gallery.close();
