// The open project outside the projects folder: a draft in the browser, and a file among the downloads.
import { isRecord, onlyText } from '../../core/plainRecords.ts';
import { parseProject, projectFileName, toProjectFile } from '../../core/project/projectFile.ts';
import type { ProjectState } from '../../core/records.ts';
import { loadPriceMemory } from '../company/prices.ts';
import { readText, writeText } from '../kit/browserStorage.ts';
import { downloadFile } from '../kit/downloadFile.ts';
import { type CloudLink, type FirstFile, loadLink, storeLink } from '../store/projectStore.ts';

/** One draft a browser profile: each replaces the one before. */
const AUTOSAVE_KEY = 'nivalo-calc:autosave';

/** The open project as the browser keeps it. All of it belongs together: each part says something of the others. */
export interface Draft {
  project: ProjectState;
  link: CloudLink | null;
  /** It holds edits that its file does not. */
  unsaved: boolean;
  /** Where its first file goes, as long as it has none. */
  first: FirstFile | undefined;
  /** `savedAt` of the files that the project is built on. */
  builtOn: readonly string[];
  /** The window that kept it, and when, as `savedAt`. */
  windowId: string;
  keptAt: string;
}

/** False when the browser has no room: the whole draft of before then stays. */
export function keepDraft({ project, link, ...draft }: Draft): boolean {
  if (!writeText(AUTOSAVE_KEY, JSON.stringify({ ...toProjectFile(project), draft }))) return false;
  storeLink(link);
  return true;
}

/** The last draft; nothing when there is none that can be read. */
export function lastDraft(): Draft | undefined {
  const text = readText(AUTOSAVE_KEY);
  if (text === '') return undefined;
  try {
    const { fixes: _, ...project } = parseProject(text, loadPriceMemory());
    const { draft } = JSON.parse(text);
    const { first, unsaved, builtOn, windowId, keptAt } = isRecord(draft) ? draft : {};
    const stored = loadLink();
    // A draft of another project than the link names must never reach that file.
    const link = stored?.id === project.meta.id ? stored : null;
    return {
      project,
      link,
      first: isRecord(first) && !link ? first : undefined,
      unsaved: unsaved !== false,
      builtOn: Array.isArray(builtOn) ? builtOn : [],
      windowId: onlyText(windowId),
      keptAt: onlyText(keptAt),
    };
  } catch {
    return undefined;
  }
}

export function downloadProject(project: ProjectState): void {
  const text = JSON.stringify(toProjectFile(project), undefined, 2);
  downloadFile(projectFileName(project.meta), text, 'application/json');
}
