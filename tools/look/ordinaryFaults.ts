// Looks through the drawings of many ordinary objects as a drawing office would, and prints what it would send back:
// `node tools/look/ordinaryFaults.ts 1 200`. `tools/look/drawSheets.ts` then draws one of them: "ordinary 17", or
// "framed 17", a building with a roof of its own.
import { join } from 'node:path';
import { lonePage } from '../testing/lonePage.ts';
import { sheetFaults } from './sheetFaults.ts';

const [first = 1, last = 200] = process.argv.slice(2).map(Number);
const gallery = await lonePage(
  join(import.meta.dirname, '../../src/page/drawings/construction/gallery.html'),
);
const { page } = gallery;
page.on('pageerror', (error) => console.error(error));
const VIEWS = [...['own', 'kr', 'plan'].map((set) => ['ordinary', set] as const), ['framed', 'own']] as const;
const faulty = new Set<string>();
for (let seed = first; seed <= last; seed++) {
  for (const [kind, set] of VIEWS) {
    await gallery.open(`?object=${kind} ${seed}&set=${set}`);
    await page.locator('.dwg-sheet, .kpd-plan').first().waitFor();
    for (const fault of await page.evaluate(sheetFaults)) {
      faulty.add(`${kind} ${seed}`);
      console.log(`${kind} ${seed}, ${set}: ${fault}`);
    }
  }
}
console.log(`${faulty.size} of ${2 * (last - first + 1)} objects have faults`);
await gallery.close();
