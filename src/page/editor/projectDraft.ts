// The open project outside the projects folder: a draft in the browser, and a file among the downloads.
import {
  type OpenedProject,
  parseProject,
  projectFileName,
  toProjectFile,
} from '../../core/project/projectFile.ts';
import type { ProjectState } from '../../core/records.ts';
import { readText, writeText } from '../home/browserStorage.ts';
import { loadPriceMemory } from '../home/companySettings.ts';

/** One draft a browser profile: each replaces the one before. */
const AUTOSAVE_KEY = 'nivalo-calc:autosave';

/** For as long the browser may still be reading the file, ms. */
const DOWNLOAD_MS = 1000;

/** A browser that has no room keeps the older draft. */
export function saveAutosave(project: ProjectState): void {
  writeText(AUTOSAVE_KEY, JSON.stringify(toProjectFile(project)));
}

/** The last draft; nothing when there is none that can be read. */
export function loadAutosave(): OpenedProject | undefined {
  const text = readText(AUTOSAVE_KEY);
  try {
    return text === '' ? undefined : parseProject(text, loadPriceMemory());
  } catch {
    return undefined;
  }
}

export function downloadProject(project: ProjectState): void {
  const text = JSON.stringify(toProjectFile(project), undefined, 2);
  const address = URL.createObjectURL(new Blob([text], { type: 'application/json' }));
  const link = document.createElement('a');
  link.href = address;
  link.download = projectFileName(project.meta);
  link.click();
  setTimeout(() => URL.revokeObjectURL(address), DOWNLOAD_MS);
}
