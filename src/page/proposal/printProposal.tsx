import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import { estimateOf } from '../../core/project/derived.ts';
import { type KpKind, kpPdfName } from '../../core/proposal/kpPdfName.ts';
import type { ProjectState } from '../../core/records.ts';
import { trackEvent } from '../cloud/statistics.ts';
import { ask } from '../kit/ask.tsx';
import { printWhenReady } from '../kit/print/printWhenReady.ts';
import { savePdfToKpFolder } from '../project/savePdfToKpFolder.ts';
import { KpDocument } from './KpDocument.tsx';

/**
 * Prints the proposal into the folder of the project's `file`, or through the print dialog. A price that is too low is
 * asked about.
 */
export async function printProposal(
  project: ProjectState,
  prices: Prices,
  kind: KpKind,
  file: string | undefined,
): Promise<void> {
  const missing = estimateOf(project, prices).res.missing.length;
  if (missing > 0 && !(await ask(priceQuestion(missing), { ok: 'Сформировать КП' }))) return;
  trackEvent('kp_print', kind);
  await printWhenReady({
    title: kpPdfName(project.cost?.kp.number ?? '', project.meta.name, kind),
    content: <KpDocument project={project} prices={prices} kind={kind} />,
    save: () => savePdfToKpFolder(project, file, kind),
  });
}

function priceQuestion(missing: number): string {
  return `Нет цены у ${missing} поз. (экран «Стоимость и КП», вкладка «Смета и цены») — сумма в КП будет занижена. Всё равно сформировать КП?`;
}
