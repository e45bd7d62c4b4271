// The proposals of made-up objects on paper, for whoever changes a sheet: `npm run dev`, then
// /proposal/gallery.html?object=written&kind=full&look=std, with &all also what is left out at first, with &off=key,price
// without these sections, with &gone=panel,11$ without the lines of the estimate whose keys match one of these.
// `tools/look/drawProposal.ts` makes PDFs of them.
import { createRoot } from 'react-dom/client';
import { PRICES } from '../../../tools/objects/proposalObjects.ts';
import { COMPANY, writtenProposal } from '../../../tools/objects/writtenProposal.ts';
import { estimateOf } from '../../core/project/derived.ts';
import { newProjectCost } from '../../core/project/file/projectFile.ts';
import { setRegion } from '../../core/text/region.ts';
import { BrandContext } from '../company/brandContext.ts';
import '../kit/base.css';
import { Overlays } from '../kit/Overlays.tsx';
import { printWhenReady } from '../kit/print/printWhenReady.ts';
import { applyUiScale } from '../kit/uiScale.ts';
import { KpDocument } from './KpDocument.tsx';

const query = new URLSearchParams(location.search);
const stored = writtenProposal(query.get('object') ?? 'written');
const cost = stored.cost ?? newProjectCost();
const look = query.get('look');
const off = query.get('off')?.split(',') ?? (query.has('all') ? [] : undefined);
const gone = query.get('gone')?.split(',') ?? [];
const hidden = estimateOf(stored, PRICES)
  .bom.map(({ key }) => key)
  .filter((key) => gone.some((pattern) => key.match(pattern)));
const kp = { ...cost.kp, ...(look && { look }), ...(off && { off }), ...(gone.length > 0 && { hidden }) };
const project = { ...stored, cost: { ...cost, kp } };
const kind = query.get('kind') === 'full' ? 'full' : 'short';

applyUiScale(Number(query.get('scale')) || 1);
setRegion(project.meta);
createRoot(document.querySelector('#root')!).render(
  <BrandContext value={{ brand: query.has('nobody') ? {} : COMPANY }}>
    <Overlays />
  </BrandContext>,
);
printWhenReady({ title: 'КП', content: <KpDocument project={project} prices={PRICES} kind={kind} /> });
