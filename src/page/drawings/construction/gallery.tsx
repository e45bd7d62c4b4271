// The construction drawings of made-up objects, for whoever changes one: `npm run dev`, then
// /drawings/construction/gallery.html?object=corridor, with `&set=kr` as the proposal numbers them.
import { createRoot } from 'react-dom/client';
import { drawnObject } from '../../../../tools/drawnObjects.ts';
import { sheetFile } from '../sheet/sheetFile.ts';
import { buildSheets } from './buildSheets.ts';
import { krSheets } from './krSheets.ts';

const query = new URLSearchParams(location.search);
const { chambers, build, meta } = drawnObject(query.get('object') ?? 'everything');
const sheetsOf = query.get('set') === 'kr' ? krSheets : buildSheets;
const sheets = sheetsOf(chambers, build, { ...meta, today: new Date(2026, 2, 9) });

createRoot(document.querySelector('#root')!).render(sheets.map(({ id, svg }) => <div key={id}>{svg}</div>));

// For the tools that look at the sheets as files.
Object.assign(window, {
  sheetFiles: () =>
    [...document.querySelectorAll<SVGSVGElement>('.dwg-sheet')].map((svg) => [svg.id, sheetFile(svg)]),
});
