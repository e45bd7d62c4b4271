// What the page shows of the open project's file.
import { fmtWhen } from '../../core/text/dates.ts';
import { translate } from '../kit/texts/translate.ts';
import { baseOf, type CloudLink } from '../store/projectStore.ts';

/** What the page shows beside the project. */
export interface FileStatus {
  link: CloudLink | null;
  /** Time when the file was last written or read here, ms. */
  savedAt?: number | undefined;
  /** Time when the browser took the draft, or that it did not. */
  draft?: number | 'refused';
  /** Why the file does not follow the edits. */
  trouble?: string | undefined;
  /** What the user waits for, "" when for nothing. */
  waitingFor: string;
  /** A number that goes up with every other project. */
  opened: number;
}

/** The line in the header: where and when the project was saved, or why it was not. */
export function savedText(status: FileStatus): { text: string; isError: boolean } {
  const { trouble, link, savedAt, draft } = status;
  const bad = (text: string) => ({ text: `⚠ ${text}`, isError: true });
  const good = (text: string) => ({ text, isError: false });
  const timeOf = (ms: number) => fmtWhen(ms).slice(-5);
  if (trouble) return bad(trouble);
  if (link) {
    const file = baseOf(link.file);
    return good(
      savedAt === undefined
        ? translate('hdr.inFolder', { file })
        : translate('hdr.savedAt', { time: timeOf(savedAt), file }),
    );
  }
  if (draft === 'refused') {
    return bad('Черновик не сохраняется: нажмите Ctrl+S, чтобы записать проект в папку');
  }
  return good(draft === undefined ? '' : translate('hdr.savedBrowser', { time: timeOf(draft) }));
}
