import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import { type KpKind, kpPdfName } from '../../core/proposal/kpPdfName.ts';
import type { ProjectState } from '../../core/records.ts';
import { trackEvent } from '../cloud/statistics.ts';
import { ask } from '../kit/ask.tsx';
import { printWhenReady } from '../kit/print/printWhenReady.ts';
import { savePdfToKpFolder } from '../project/savePdfToKpFolder.ts';
import { KpDocument } from './KpDocument.tsx';
import { printQuestion } from './printQuestion.ts';

/**
 * Prints the proposal into the folder of the project's `file`, or through the print dialog. What the customer should not
 * read is asked about.
 */
export async function printProposal(
  project: ProjectState,
  prices: Prices,
  kind: KpKind,
  file: string | undefined,
): Promise<void> {
  const question = printQuestion(project, prices);
  if (question && !(await ask(question, { ok: 'Сформировать КП' }))) return;
  trackEvent('kp_print', kind);
  await printWhenReady({
    title: kpPdfName(project.cost?.kp.number ?? '', project.meta.name, kind),
    content: <KpDocument project={project} prices={prices} kind={kind} />,
    save: () => savePdfToKpFolder(project, file, kind),
  });
}
