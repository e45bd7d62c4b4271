// The projects folder as the page sees it: the list, the files, the open window's own file. For its folders see
// `folders.ts`.
import { parseJson } from '../../core/plainRecords.ts';
import { projectFileName, toProjectFile } from '../../core/project/file/projectFile.ts';
import type { ProjectDigest, ProjectState, Versions } from '../../core/records.ts';
import type { ProjectListItem, SaveResult } from '../../store/records.ts';
import { readJson, writeJson } from '../kit/browserStorage.ts';
import { randomId, textId } from '../kit/ids.ts';
import { PLACES, placeKey } from '../kit/windowPlaces.ts';
import { folderNumber } from './folderNumber.ts';
import { CloudConflict, localPost, localRequest, StoreError } from './storeRequest.ts';

/** The file that the open window belongs to. */
export interface CloudLink {
  /** Path relative to the projects folder. */
  file: string;
  /** The file's time when the window last read or wrote it, ms; 0 for one that may be missing. */
  modified: number;
  number?: number;
  id?: string;
}

const LINK_KEY = 'nivalocalc.cloudLink';
const EXT = '.nivalocalc.json';
/** Names tried for a new project before the user is asked. */
const NAMES_TRIED = 50;

let savedHook = (_file: string) => {};
let deletedHook = (_id: string) => {};

/** Who is told of saved files and of the ids of deleted projects. */
export function onCloudChange(onSave: typeof savedHook, onDelete: typeof deletedHook): void {
  savedHook = onSave;
  deletedHook = onDelete;
}

// ---------------------------------------------------------------- projects

interface ProjectsList {
  /** Path of the folder. */
  dir: string;
  /** There is no such folder yet, or no longer. */
  isMissing?: true;
  /** Some folder or file in it could not be read now. */
  isPartial?: true;
  items: ProjectListItem[];
}

let ahead: Promise<ProjectsList> | undefined;

export function listCloud(): Promise<ProjectsList> {
  const list = ahead ?? localRequest<ProjectsList>('/api/projects');
  ahead = undefined;
  return list;
}

/** Asks for the list while the screen that shows it is still to come: the next `listCloud` has the answer. */
export function listAhead(): void {
  ahead = listCloud();
  ahead.catch(() => {}); // that screen tells of it
}

export function readCloud(file: string): Promise<{ text: string; modified: number }> {
  return localRequest(`/api/projects/file?file=${encodeURIComponent(file)}`);
}

/** Where a project without a file gets one. */
export interface FirstFile {
  /** Proposal folder of the file; the store makes one for "". */
  folder?: string;
  /** Id of the project, a new one by default. */
  id?: string;
}

/**
 * Writes a project into its linked file, or into a new one without a link. The file follows the project's name: a
 * failed save that had renamed it already says so in `StoreError.file`, and the next save needs that path.
 */
export async function saveCloud(
  project: ProjectState,
  link: CloudLink | null,
  force = false,
  digest?: ProjectDigest,
  { folder = '', id: newId = newProjectId() }: FirstFile = {},
  now = new Date(),
  versions: Versions = { [newOpening()]: 1 },
): Promise<SaveResult & { id: string }> {
  const id = link ? await idOf(project, link.file) : newId;
  const textIn = (place: string) => {
    const { meta } = project;
    const moved = meta.folder && place ? { folder: place } : {};
    return JSON.stringify(
      toProjectFile({ ...project, meta: { ...meta, ...moved, id } }, digest, now, versions),
      null,
      2,
    );
  };
  const name = projectFileName(project.meta);
  const result = link
    ? await saveLinked(link, name, project.cost?.kp.number, textIn, force)
    : await saveNew(folder ? `${folder}/${name}` : name, textIn(folder), force);
  savedHook(result.file);
  return { ...result, id };
}

/** Moves a project into the trash of the projects folder. */
export async function deleteCloud(file: string, id?: string): Promise<void> {
  await localPost('/api/projects/delete', { file });
  if (id) deletedHook(id);
}

/**
 * Sorts projects of the older flat layout into proposal folders below `root`; the windows' links move with their files.
 */
export async function migrateCloud(root = ''): Promise<void> {
  const { moved } = await localPost<{ moved: MovedFile[] }>('/api/projects/migrate', { root });
  followFile(moved);
}

export function newProjectId(): string {
  return randomId('p-');
}

/** Name of one opening of a project, in its `versions`. */
export function newOpening(): string {
  return randomId('o').slice(0, 13);
}

/** The id of a file that never had one: the same on every computer that sees it under this path. */
export function pathId(file: string): Promise<string> {
  return textId('f-', `kelvora:${file}`);
}

async function idOf({ meta }: ProjectState, file: string): Promise<string> {
  const stored =
    meta.id ??
    (await readCloud(file).then(
      ({ text }) => storedId(text),
      () => undefined,
    ));
  return typeof stored === 'string' && stored !== '' ? stored : pathId(file);
}

/** The id in a stored text. A damaged file has none: the intact project may replace it. */
function storedId(text: string): unknown {
  return (parseJson(text) as { meta?: { id?: unknown } } | undefined)?.meta?.id;
}

async function saveLinked(
  link: CloudLink,
  name: string,
  kpNumber: string | undefined,
  textIn: (folder: string) => string,
  force: boolean,
): Promise<SaveResult> {
  const number = folderNumber(link.file, kpNumber);
  const isInPlace = fileName(link.file) === name && number === undefined;
  const file = isInPlace ? link.file : await rename(link.file, name, number);
  const text = textIn(folderOf(file));
  try {
    const mustExist = link.modified > 0 && !force;
    return await save({ file, text, baseModified: link.modified, mustExist, force });
  } catch (error) {
    if (error instanceof StoreError && file !== link.file) error.file = file;
    throw error;
  }
}

/**
 * Renames a file, and gives its path afterwards. A refused rename leaves it where it is, and the project is saved all
 * the same.
 */
async function rename(file: string, name: string, number?: number): Promise<string> {
  const wanted = { file, name, number };
  const renamed = await localPost<SaveResult>('/api/projects/rename', wanted).catch(() => undefined);
  if (!renamed) return file;
  followFile([{ from: file, to: renamed.file }]);
  return renamed.file;
}

async function saveNew(file: string, text: string, force: boolean): Promise<SaveResult> {
  for (let attempt = 1; ; attempt++) {
    const free = attempt === 1 ? file : `${file.slice(0, -EXT.length)} (${attempt})${EXT}`;
    try {
      return await save({ file: free, text, force });
    } catch (error) {
      // A forced save meets no conflict.
      if (!(error instanceof CloudConflict) || attempt === NAMES_TRIED) throw error;
    }
  }
}

async function save(body: {
  file: string;
  text: string;
  baseModified?: number;
  mustExist?: boolean;
  force: boolean;
}): Promise<SaveResult> {
  return localPost<SaveResult>('/api/projects/save', body);
}

// ---------------------------------------------------------------- the window's link

/** The link of a window to its file. `place`: that of the window in its browser. */
export function loadLink(place = 1): CloudLink | null {
  const link = readJson(placeKey(LINK_KEY, place)) as Partial<CloudLink> | null | undefined;
  return typeof link?.file === 'string' && typeof link.modified === 'number' ? (link as CloudLink) : null;
}

export function storeLink(link: CloudLink | null, place = 1): void {
  writeJson(placeKey(LINK_KEY, place), link ?? undefined);
}

interface MovedFile {
  from: string;
  to: string;
}

function followFile(moved: MovedFile[]): void {
  for (const place of PLACES) {
    const link = loadLink(place);
    const now = moved.find(({ from }) => from === link?.file)?.to;
    if (link && now !== undefined) storeLink({ ...link, file: now }, place);
  }
}

// ---------------------------------------------------------------- relative paths

export function folderOf(file: string): string {
  return file.slice(0, Math.max(0, file.lastIndexOf('/')));
}

/** The file's name without its ending. */
export function baseOf(file: string): string {
  const name = fileName(file);
  return name.toLowerCase().endsWith(EXT) ? name.slice(0, -EXT.length) : name;
}

function fileName(file: string): string {
  return file.slice(file.lastIndexOf('/') + 1);
}
