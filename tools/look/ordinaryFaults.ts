// Looks through the drawings of many ordinary objects as a drawing office would, and prints what it would send back:
// `node tools/look/ordinaryFaults.ts 1 200`. `tools/look/drawSheets.ts` then draws one of them: "ordinary 17".
import { join } from 'node:path';
import { lonePage } from '../testing/lonePage.ts';
import { sheetFaults } from './sheetFaults.ts';

const [first = 1, last = 200] = process.argv.slice(2).map(Number);
const gallery = await lonePage(
  join(import.meta.dirname, '../../src/page/drawings/construction/gallery.html'),
);
const { page } = gallery;
page.on('pageerror', (error) => console.error(error));
const faulty = new Set<number>();
for (let seed = first; seed <= last; seed++) {
  for (const set of ['own', 'kr', 'plan']) {
    await gallery.open(`?object=ordinary ${seed}&set=${set}`);
    await page.locator('.dwg-sheet, .kpd-plan').first().waitFor();
    for (const fault of await page.evaluate(sheetFaults)) {
      faulty.add(seed);
      console.log(`ordinary ${seed}, ${set}: ${fault}`);
    }
  }
}
console.log(`${faulty.size} of ${last - first + 1} objects have faults`);
await gallery.close();
