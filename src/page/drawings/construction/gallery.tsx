// The construction drawings of made-up objects, for whoever changes one: `npm run dev`, then
// /drawings/construction/gallery.html?object=corridor, with `&set=kr` as the proposal numbers them.
import { createRoot } from 'react-dom/client';
import { drawnObject } from '../../../../tools/drawnObjects.ts';
import { designCanopy } from '../../../core/construction/canopy.ts';
import { sheetFile } from '../sheet/sheetFile.ts';
import { canopySheets } from './canopySheets.tsx';

const query = new URLSearchParams(location.search);
const { chambers, build, meta } = drawnObject(query.get('object') ?? 'everything');
const sheets = canopySheets(designCanopy(chambers, build), build, { ...meta, today: new Date(2026, 2, 9) });

createRoot(document.querySelector('#root')!).render(sheets.map(({ id, svg }) => <div key={id}>{svg}</div>));

// For the tools that look at the sheets as files.
Object.assign(window, {
  sheetFiles: () =>
    [...document.querySelectorAll<SVGSVGElement>('.dwg-sheet')].map((svg) => [svg.id, sheetFile(svg)]),
});
