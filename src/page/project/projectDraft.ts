// The open project outside the projects folder: a draft in the browser, and a file among the downloads. Each window has
// a draft of its own, and none takes the place of another's.
import { isRecord, onlyText, type PlainRecord, parseJson } from '../../core/plainRecords.ts';
import { parseProject, projectFileName, toProjectFile } from '../../core/project/file/projectFile.ts';
import { isBlankProject } from '../../core/project/newProjectForm.ts';
import type { ProjectState, Versions } from '../../core/records.ts';
import { loadPriceMemory } from '../company/prices.ts';
import { readText, writeText } from '../kit/browserStorage.ts';
import { downloadFile } from '../kit/downloadFile.ts';
import { keepDurable } from '../kit/durableStore.ts';
import { PLACES, placeKey } from '../kit/windowPlaces.ts';
import { type CloudLink, type FirstFile, loadLink, storeLink } from '../store/projectStore.ts';

const AUTOSAVE_KEY = 'nivalo-calc:autosave';

/** The open project as the browser keeps it. All of it belongs together: each part says something of the others. */
export interface Draft {
  project: ProjectState;
  link: CloudLink | null;
  /** The draft holds edits that its file does not. */
  unsaved: boolean;
  /** Where the project's first file goes, as long as it has none. */
  first: FirstFile | undefined;
  /** `savedAt` of the files that the project is built on. */
  builtOn: readonly string[];
  versions: Versions;
  /** The window that kept it, and when, as `savedAt`. */
  windowId: string;
  keptAt: string;
}

/** Keeps the draft of the window in this place. False when the browser has no room: the draft of before then stays. */
export function keepDraft(place: number, { project, link, ...draft }: Draft): boolean {
  const text = JSON.stringify({ ...toProjectFile(project), draft });
  if (!writeText(placeKey(AUTOSAVE_KEY, place), text)) return false;
  storeLink(link, place);
  return true;
}

/**
 * Whether the disk has room for the draft in this place: on a full one the browser takes what it can never write there.
 */
export async function hasRoomForDraft(place: number): Promise<boolean> {
  const key = placeKey('room', place);
  try {
    await keepDurable(key, readText(placeKey(AUTOSAVE_KEY, place)));
    await keepDurable(key, '');
    return true;
  } catch {
    return false;
  }
}

export function dropDraft(place: number): void {
  writeText(placeKey(AUTOSAVE_KEY, place), '');
  storeLink(null, place);
}

/** All places, that with the newest draft first, and those without any last. */
export function placesByDraft(): number[] {
  const times = new Map(PLACES.map((place) => [place, onlyText(storedIn(place).savedAt)]));
  return PLACES.toSorted((a, b) => times.get(b)!.localeCompare(times.get(a)!));
}

/** Makes room: of the drafts that ended windows have left, those stay whose work no file holds. */
export function dropSavedDrafts(taken: ReadonlySet<number>): void {
  for (const place of PLACES) {
    const { draft } = storedIn(place);
    if (!taken.has(place) && isRecord(draft) && draft.unsaved === false) dropDraft(place);
  }
}

function storedIn(place: number): PlainRecord {
  const stored = parseJson(readText(placeKey(AUTOSAVE_KEY, place)));
  return isRecord(stored) ? stored : {};
}

export interface LeftDraft extends Draft {
  place: number;
}

/** What ended windows have left and no file holds, the newest first. `taken`: the places of the open windows. */
export function leftDrafts(taken: ReadonlySet<number>): LeftDraft[] {
  return placesByDraft().flatMap((place) => {
    const draft = taken.has(place) ? undefined : draftIn(place);
    return draft?.unsaved && !isBlankProject(draft.project) ? { ...draft, place } : [];
  });
}

/** The draft in a place; nothing when there is none that can be read. */
export function draftIn(place: number): Draft | undefined {
  const text = readText(placeKey(AUTOSAVE_KEY, place));
  if (text === '') return undefined;
  try {
    const { fixes: _, ...project } = parseProject(text, loadPriceMemory());
    const { draft } = JSON.parse(text);
    const { first, unsaved, builtOn, versions, windowId, keptAt } = isRecord(draft) ? draft : {};
    const stored = loadLink(place);
    // A draft of another project than the link names must never reach that file.
    const link = stored?.id === project.meta.id ? stored : null;
    return {
      project,
      link,
      first: isRecord(first) && !link ? first : undefined,
      unsaved: unsaved !== false,
      builtOn: Array.isArray(builtOn) ? builtOn : [],
      versions: isRecord(versions) ? (versions as Versions) : {},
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
