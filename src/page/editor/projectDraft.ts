// The open project outside the projects folder: a draft in the browser, and a file among the downloads.
import { isRecord } from '../../core/plainRecords.ts';
import { parseProject, projectFileName, toProjectFile } from '../../core/project/projectFile.ts';
import type { ProjectState } from '../../core/records.ts';
import { readJson, readText, writeJson, writeText } from '../home/browserStorage.ts';
import { loadPriceMemory } from '../home/prices.ts';
import { type CloudLink, loadLink, storeLink } from '../home/projectStore.ts';
import { downloadFile } from '../kit/downloadFile.ts';

/** One draft a browser profile: each replaces the one before. */
const AUTOSAVE_KEY = 'nivalo-calc:autosave';

/** What a later start of the page needs beside the project: without it the draft stands for itself alone. */
const STATE_KEY = 'nivalocalc.draftState';

/** The open project as the browser keeps it. The four belong together: each says something about the others. */
export interface Draft {
  project: ProjectState;
  link: CloudLink | null;
  /** It holds edits that its file does not. */
  unsaved: boolean;
  /** `savedAt` of the files that the project is built on. */
  builtOn: readonly string[];
  /** The window that kept it. */
  windowId: string;
}

/** False when the browser has no room: the whole draft of before then stays. */
export function keepDraft({ project, link, unsaved, builtOn, windowId }: Draft): boolean {
  if (!writeText(AUTOSAVE_KEY, JSON.stringify(toProjectFile(project)))) return false;
  storeLink(link);
  writeJson(STATE_KEY, { unsaved, builtOn, windowId });
  return true;
}

/** The last draft; nothing when there is none that can be read. */
export function lastDraft(): Draft | undefined {
  const text = readText(AUTOSAVE_KEY);
  if (text === '') return undefined;
  try {
    const { fixes: _, ...project } = parseProject(text, loadPriceMemory());
    const state = readJson(STATE_KEY);
    const { unsaved, builtOn, windowId } = isRecord(state) ? state : {};
    const stored = loadLink();
    // A draft of another project than the link names must never reach that file.
    const link = stored?.id === project.meta.id ? stored : null;
    return {
      project,
      link,
      unsaved: unsaved !== false,
      builtOn: Array.isArray(builtOn) ? builtOn : [],
      windowId: typeof windowId === 'string' ? windowId : '',
    };
  } catch {
    return undefined;
  }
}

export function downloadProject(project: ProjectState): void {
  const text = JSON.stringify(toProjectFile(project), undefined, 2);
  downloadFile(projectFileName(project.meta), text, 'application/json');
}
