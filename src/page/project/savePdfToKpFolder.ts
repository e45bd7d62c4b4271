import { type KpKind, kpPdfName } from '../../core/proposal/kpPdfName.ts';
import type { ProjectState } from '../../core/records.ts';
import { tell } from '../kit/ask.tsx';
import { say } from '../kit/notice.ts';
import { translate } from '../kit/texts/translate.ts';
import { errorText } from '../kit/useRequest.ts';
import { kpFolderCaps, kpPdfToFolder } from '../store/folders.ts';
import { folderOf } from '../store/projectStore.ts';

/**
 * Puts the proposal that is being printed as a PDF beside the project's own `file`. False where that cannot be done:
 * then the print dialog has to open.
 */
export async function savePdfToKpFolder(
  { meta, cost }: Pick<ProjectState, 'meta' | 'cost'>,
  file: string | undefined,
  kind: KpKind,
): Promise<boolean> {
  const folder = folderOf(file ?? '');
  if (folder === '' || !(await kpFolderCaps()).pdf) return false;
  try {
    const path = await kpPdfToFolder(folder, kpPdfName(cost?.kp.number ?? '', meta.name, kind));
    say(translate('kpFolder.pdfSaved', { path }));
    return true;
  } catch (error) {
    await tell(translate('kpFolder.pdfFailed', { error: errorText(error) }));
    return false;
  }
}
