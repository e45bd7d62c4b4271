// Draws the construction sheets of made-up objects as one downloads them, to be looked at as a drawing office would:
// `node tools/look/drawSheets.ts FOLDER [OBJECT…]` writes an SVG and a PNG of each sheet, and prints the faults it sees.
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
  for (const set of ['own', 'kr']) {
    await gallery.open(`?object=${object}&set=${set}`);
    await page.locator('.dwg-sheet').first().waitFor();
    const files = await page.evaluate(() =>
      (window as unknown as { sheetFiles(): [string, string][] }).sheetFiles(),
    );
    for (const fault of await page.evaluate(sheetFaults)) console.log(`${object}: ${fault}`);
    for (const [i, [id, text]] of files.entries()) {
      const name = join(folder, `${object}-${set}-${i + 1}-${id}`);
      writeFileSync(`${name}.svg`, text);
      await page
        .locator('.dwg-sheet')
        .nth(i)
        .screenshot({ path: `${name}.png` });
      console.log(`${name}.svg`);
    }
  }
}
await gallery.close();
