// The construction drawings of made-up objects, for whoever changes one: `npm run dev`, then
// /drawings/construction/gallery.html?object=corridor, with `&set=kr` as the proposal numbers them; `&set=plan` is the
// proposal's plan of their equipment.
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { drawnObject } from '../../../../tools/objects/drawnObjects.ts';
import '../../kit/base.css';
import { EquipmentPlan } from '../equipment/EquipmentPlan.tsx';
import { sheetFile } from '../sheet/sheetFile.ts';
import { buildSheets } from './buildSheets.ts';
import { krSheets } from './krSheets.ts';

/** Height of the plan, the same as in the proposal. */
const PLAN_HIGH = 740;

const query = new URLSearchParams(location.search);
const { chambers, build, meta } = drawnObject(query.get('object') ?? 'everything');
const set = query.get('set');
const sheetsOf = set === 'kr' ? krSheets : buildSheets;
const root = createRoot(document.querySelector('#root')!);

function draw() {
  // New rooms each time: nothing is answered from memory.
  const rooms = chambers.map((room) => ({ ...room }));
  if (set === 'plan')
    return flushSync(() => root.render(<EquipmentPlan chambers={rooms} maxH={PLAN_HIGH} />));
  const sheets = sheetsOf(rooms, build, { ...meta, today: new Date(2026, 2, 9) });
  flushSync(() => root.render(sheets.map(({ id, svg }) => <div key={id}>{svg}</div>)));
}

draw();

// For the tools that look at the sheets as files, and those that time them.
Object.assign(window, {
  sheetFiles: () =>
    [...document.querySelectorAll<SVGSVGElement>('.dwg-sheet')].map((svg) => [svg.id, sheetFile(svg)]),
  drawingMs() {
    flushSync(() => root.render(null));
    const begin = performance.now();
    draw();
    document.body.getBoundingClientRect(); // makes the browser lay them out
    return performance.now() - begin;
  },
});
