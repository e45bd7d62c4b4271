import type { KpKind } from '../../../core/proposal/kpPdfName.ts';
import type { Editor } from '../editor.ts';

/** The proposal as a PDF. Its sheets are loaded when somebody first wants them. */
export async function makeProposal({ project, prices, file }: Editor, kind: KpKind): Promise<void> {
  const { printProposal } = await import('../../proposal/printProposal.tsx');
  await printProposal(project, prices, kind, file);
}
