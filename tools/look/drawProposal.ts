// Prints proposals of made-up objects as their PDFs, to be turned page by page as a customer would:
// `node tools/look/drawProposal.ts FOLDER "object=10&kind=full&look=std" …` names each file after its query.
// With "object=entered&kind=full" one file for each of the entered objects.
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { enteredObjects } from '../objects/enteredObjects.ts';
import { lonePage } from '../testing/lonePage.ts';

const [folder = '.', ...queries] = process.argv.slice(2);
mkdirSync(folder, { recursive: true });
const gallery = await lonePage(join(import.meta.dirname, '../../src/page/proposal/gallery.html'), true);
const { page } = gallery;
page.setDefaultTimeout(60_000);
page.on('pageerror', (error) => console.error(error));
page.on('console', (message) => message.type() === 'error' && console.error(message.text()));
await page.addInitScript(() => {
  window.print = () => document.body.setAttribute('data-dialog', document.title);
});
const asked = queries.length > 0 ? queries : ['object=written'];
const each = (query: string) =>
  query.includes('object=entered')
    ? Object.keys(enteredObjects()).map((name) => query.replace('object=entered', `object=${name}`))
    : [query];
for (const query of asked.flatMap(each)) {
  await gallery.open(`?${query}`);
  const start = performance.now();
  await page.locator('body[data-dialog]').waitFor({ state: 'attached' });
  const file = join(folder, `${query.replaceAll(/\w+=/g, '').replaceAll('&', '-')}.pdf`);
  writeFileSync(file, await page.pdf({ preferCSSPageSize: true, printBackground: true }));
  console.log(file, `${Math.round(performance.now() - start)} ms`);
}
await gallery.close();
