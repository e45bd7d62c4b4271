// One comparison of the projects folder with the account's copies: two stores in, a report out. The file is always
// written before the agreement about it is noted: whatever ends the comparison in between, the next one finds two
// equal texts or asks again, and takes nothing for deleted.
import { isEqualRecord, isRecord, onlyText, parseJson } from '../../core/plainRecords.ts';
import { projectFileName } from '../../core/project/projectFile.ts';
import {
  allVersions,
  holds,
  isLater,
  isMadeFrom,
  saysVersions,
  versionsOf,
  withSave,
} from '../../core/project/versions.ts';
import { errorText } from '../kit/useRequest.ts';
import { folderNumber } from '../store/folderNumber.ts';
import { folderOf } from '../store/projectStore.ts';
import { decide, GONE, type SyncEntry, type SyncStep } from './decide.ts';

/** A copy that the service has. */
export interface CloudProjectItem {
  id: string;
  name: string;
  rev: number;
  /** SHA-256 of its text, also of one that was deleted. */
  hash: string;
  /** ms. */
  updated: number;
  deleted: boolean;
}

export interface LocalItem {
  file: string;
  id?: string;
  name: string;
  modified: number;
}

export interface SavedFile {
  file: string;
  modified: number;
}

/** The projects folder. What has changed since `baseModified` is refused with a `SyncConflictError`. */
export interface LocalStore {
  list: () => Promise<LocalItem[]>;
  read: (file: string) => Promise<{ text: string; modified: number }>;
  save: (
    file: string,
    text: string,
    options: { baseModified?: number; keepTime?: boolean; fresh?: boolean },
  ) => Promise<SavedFile>;
  /** `number`: one that the proposal was given, for its folder. */
  rename: (file: string, name: string, number?: number) => Promise<SavedFile>;
  trash: (file: string, baseModified: number) => Promise<unknown>;
}

/** The account. What has moved on since `baseRev` is refused with a `SyncConflictError`. */
export interface CloudStore {
  list: () => Promise<CloudProjectItem[]>;
  /** Whether it has ever had this revision of a project. */
  knows: (id: string, rev: number) => Promise<boolean>;
  read: (id: string) => Promise<{ text: string; rev: number; name?: string }>;
  save: (id: string, text: string, baseRev: number | undefined) => Promise<{ rev: number }>;
  trash: (id: string, baseRev: number) => Promise<unknown>;
}

/** The other side has changed since it was listed; the next comparison sees to it. */
export class SyncConflictError extends Error {
  /** What the service has now. */
  readonly current: unknown;

  constructor(current?: unknown) {
    super('изменён на другом устройстве');
    this.current = current;
  }
}

export interface SyncRequest {
  local: LocalStore;
  remote: CloudStore;
  /** Some of the folder could not be read: what is missing may lie there. */
  isPartial: boolean;
  /** What both sides agreed on the last time, by project id; changed as the comparison goes on. */
  state: Map<string, SyncEntry>;
  /** Hears that something in `state` has changed. */
  keepState: () => void;
  /** Ids of projects that the user has deleted; what was seen to is taken out. */
  deleted: Set<string>;
  /** Whether a window of this computer has the file open now. It is never pulled away. */
  isOpen: (file: string) => boolean;
  hash: (text: string) => Promise<string>;
  /** The id of a text without one: the same on every computer. */
  pathId: (text: string) => Promise<string>;
  newId: () => string;
}

export interface SyncReport {
  /** Files of the projects folder. */
  pushed: string[];
  pulled: string[];
  created: string[];
  trashed: string[];
  /** Projects that were changed on both sides, and the names of the copies with the other text. */
  conflicts: { name: string; copy: string }[];
  /** Failures as "name: message". */
  errors: string[];
  /** Something has moved meanwhile: another comparison is due. */
  isBehind: boolean;
}

/** Files of the projects folder that are not as they were before. */
export function changedFiles({ pulled, created, trashed }: SyncReport): string[] {
  return [...pulled, ...created, ...trashed];
}

const ELSEWHERE = ' (с другого устройства)';

export async function syncProjects(request: SyncRequest): Promise<SyncReport> {
  const { local, remote, state, deleted } = request;
  const report: SyncReport = {
    pushed: [],
    pulled: [],
    created: [],
    trashed: [],
    conflicts: [],
    errors: [],
    isBehind: false,
  };
  const [files, copies] = await Promise.all([local.list(), remote.list()]);
  const there = new Map(copies.map((copy) => [copy.id, copy]));
  const { here, left } = await withOwnIds(files, there, request, report);
  // A colleague's computer may have given a file another id: then its project is not missing.
  const newHere = [...here].flatMap(([id, { file }]) => (state.has(id) ? [] : [file]));
  let newTexts: Promise<{ text: string }[]> | undefined;
  const goesOn = async (text: string) => {
    newTexts ??= Promise.all(newHere.map((file) => local.read(file)));
    return (await newTexts).some((one) => holds(one.text, text));
  };
  const missing = [...there.keys()].filter((id) => !here.has(id));
  for (const id of new Set([...missing, ...here.keys(), ...there.keys(), ...state.keys(), ...deleted])) {
    if (left.has(id)) continue;
    const [item, copy] = [here.get(id), there.get(id)];
    const name = item?.name || copy?.name || id;
    await tryFor(name, report, async () => {
      await syncProject({ id, name, item, copy, here, there, goesOn }, request, report);
      deleted.delete(id);
    });
  }
  return report;
}

interface Pair {
  id: string;
  name: string;
  item: LocalItem | undefined;
  copy: CloudProjectItem | undefined;
  /** All projects of the folder and of the account, by id. */
  here: ReadonlyMap<string, LocalItem>;
  there: ReadonlyMap<string, CloudProjectItem>;
  /** Whether a file that is new here was made from this text. */
  goesOn: (text: string) => Promise<boolean>;
}

async function syncProject(pair: Pair, request: SyncRequest, report: SyncReport): Promise<void> {
  const { id, name, item, copy } = pair;
  const { local, remote, state, deleted, isOpen, hash } = request;
  const agreed = state.get(id);
  const agree = (entry: SyncEntry | undefined) => {
    if (entry) state.set(id, entry);
    else state.delete(id);
    request.keepState();
  };
  /** The text of the file, read only when it has changed. */
  let text: string | undefined;
  const mtime = item?.modified ?? 0;
  const textHere = async () => {
    if (text === undefined) {
      const read = await local.read(item!.file);
      if (read.modified !== item!.modified) throw new SyncConflictError(); // an edit came meanwhile
      ({ text } = read);
    }
    return text;
  };
  const isAsAgreed = item && agreed?.hash !== GONE && agreed?.mtime === item.modified;
  const hashHere = item && (isAsAgreed ? agreed!.hash : await hash(await textHere()));

  let found: ReturnType<CloudStore['read']> | undefined;
  const copyThere = () => {
    found ??= remote.read(id);
    return found;
  };

  let saved: SavedFile = { file: item?.file ?? '', modified: mtime };
  const send = async () => {
    const sent = await textHere();
    const { rev } = await remote.save(id, sent, copy?.rev);
    const { file, modified } = saved;
    agree({ rev, hash: await hash(sent), mtime: modified, file });
    report.pushed.push(file);
  };
  const take = async () => {
    const found = await copyThere();
    const taken = withMetaId(found.text, id);
    const saved = item
      ? await overwrite({ ...item, modified: mtime }, taken, found.name || name, request)
      : await create(taken, name, local);
    const hashTaken = await hash(taken);
    agree({ rev: found.rev, hash: hashTaken, mtime: saved.modified, file: saved.file });
    (item ? report.pulled : report.created).push(saved.file);
  };

  const sides = { here: hashHere, isDeletedHere: deleted.has(id), there: copy };
  let step = decide({ ...sides, agreed });
  if (item && agreed && (step === 'take' || step === 'trashHere') && !(await remote.knows(id, agreed.rev))) {
    // The account was made anew, or the service set back to a backup: what others did there is no answer to the text
    // here.
    step = decide(sides);
  }
  const isChangedHere = step === 'send';
  let isPutBack = false;
  if (item && copy?.deleted === false && (isChangedHere || step === 'keepBoth')) {
    // Agreements tell of one folder and one account; a synchronised folder, or a moved one, has others: the texts count.
    const [own, theirs] = [await textHere(), (await copyThere()).text];
    step = stepOf(own, theirs, isChangedHere);
    // Somebody has put an older text back. That counts once: a synchronised folder may bring it again and again.
    const isOlder = step === 'take' && isChangedHere && agreed?.file === item.file;
    isPutBack = isOlder && !Object.hasOwn(versionsOf(theirs), settledName(own));
    if (isPutBack) step = 'keepBoth';
  }
  switch (step) {
    case 'forget':
      return agree(undefined);
    case 'note': {
      const entry = { rev: copy!.rev, hash: hashHere ?? GONE, mtime, ...(item && { file: item.file }) };
      return isEqualRecord(entry, agreed) ? undefined : agree(entry);
    }
    case 'send':
      return send();
    case 'take': {
      const wasHere = agreed !== undefined && agreed.hash !== GONE;
      if (!item && wasHere) {
        if (request.isPartial) return;
        if (await pair.goesOn((await copyThere()).text)) {
          await remote.trash(id, copy!.rev);
          return agree({ rev: copy!.rev, hash: GONE, mtime: 0 });
        }
      }
      return take();
    }
    case 'keepBoth': {
      const [own, theirs] = [await textHere(), (await copyThere()).text];
      const isHereFirst = isPutBack || isLater(own, theirs);
      const [first, other] = isHereFirst ? [own, theirs] : [theirs, own];
      report.conflicts.push({ name, copy: await keepBeside(other, pair, request, report) });
      if (isHereFirst && isOpen(item!.file)) return send();
      // The next computer that compares the two texts finds them settled.
      text = settled(withMetaId(first, id), other);
      saved = await overwrite({ ...item!, modified: mtime }, text, nameIn(first) || name, request);
      if (!isHereFirst) report.pulled.push(saved.file);
      return send();
    }
    case 'trashHere':
      if (isOpen(item!.file)) return;
      await local.trash(item!.file, mtime);
      report.trashed.push(item!.file);
      return agree({ rev: copy!.rev, hash: GONE, mtime: 0 });
    case 'deleteThere':
      await remote.trash(id, copy!.rev);
      return agree({ rev: copy!.rev, hash: GONE, mtime: 0 });
  }
}

/** What the two texts of a project say. `isChangedHere`: since the last agreement only the file has changed. */
function stepOf(own: string, theirs: string, isChangedHere: boolean): SyncStep {
  if (isMadeFrom(own, theirs)) return 'send';
  if (isMadeFrom(theirs, own)) return 'take';
  // One version in two forms: prices were noted in it.
  if (holds(own, theirs)) return isChangedHere || isLater(own, theirs) ? 'send' : 'take';
  // An earlier program does not say what it has edited.
  return isChangedHere && !saysVersions(own) && isLater(own, theirs) ? 'send' : 'keepBoth';
}

/** Puts a taken text in the place of the file's own; the file follows the project's name. */
async function overwrite(
  { file, modified }: LocalItem,
  text: string,
  name: string,
  { local, isOpen }: SyncRequest,
): Promise<SavedFile> {
  const saved = await local.save(file, text, { baseModified: modified });
  const wanted = projectFileName({ name });
  const number = folderNumber(saved.file, numberOf(text));
  const isInPlace = saved.file.split('/').at(-1) === wanted && number === undefined;
  if (isOpen(saved.file) || isInPlace) return saved;
  const renamed = await local.rename(saved.file, wanted, number).catch(() => saved);
  return { ...renamed, modified: saved.modified }; // it may have been edited meanwhile
}

/** Makes a file for a project that is new to this computer: in the folder that it had elsewhere, if that is free. */
async function create(text: string, name: string, local: LocalStore): Promise<SavedFile> {
  const meta = metaOf(text);
  const folder = onlyText(meta.folder);
  const file = projectFileName({ name: onlyText(meta.name) || name });
  const places = [
    ...(/^(?![./\\])[^\\:*?"<>|]+$/.test(folder) ? [`${folder}/${file}`] : []),
    file,
    file.replace(/(?=\.nivalocalc\.json$)/, ELSEWHERE),
  ];
  for (const place of places) {
    const saved = await local.save(place, text, { fresh: true }).catch(() => undefined);
    if (saved) return saved;
  }
  throw new Error('не удалось записать в папку проектов');
}

/**
 * Makes a project of its own of the text that does not count, here and at the account, before anything says that it was
 * settled. Gives its name. Its id follows from the text, so that a comparison that was cut off, and another computer,
 * make no second one.
 */
async function keepBeside(
  text: string,
  { id, name, here, there }: Pair,
  { local, remote, hash, pathId }: SyncRequest,
  report: SyncReport,
): Promise<string> {
  const own = onlyText(metaOf(text).name) || name;
  const copy = own.endsWith(ELSEWHERE) ? own : own + ELSEWHERE;
  const copyId = await pathId(`${id} ${await hash(text)}`);
  const { folder: _, ...meta } = metaOf(text);
  const beside = withMeta(text, { ...meta, id: copyId, name: copy });
  const known = there.get(copyId);
  if (!here.has(copyId)) {
    report.created.push((await create(beside, copy, local)).file);
    report.isBehind = true;
  }
  if (known?.deleted !== false) await remote.save(copyId, beside, known?.rev);
  return copy;
}

/**
 * Every file under an id of its own: of several with one id one keeps it, the others, copied in a file manager, become
 * projects of their own. `left`: ids that are not touched in this comparison, because the open file may get them.
 */
async function withOwnIds(
  files: readonly LocalItem[],
  there: ReadonlyMap<string, CloudProjectItem>,
  request: SyncRequest,
  report: SyncReport,
) {
  const { local, deleted, isOpen, pathId, newId } = request;
  const here = new Map<string, LocalItem>();
  const left = new Set<string>();
  // A copy has the time of its original, but a longer name.
  const oldestFirst = files.toSorted(
    (a, b) => a.modified - b.modified || a.file.length - b.file.length || (a.file < b.file ? -1 : 1),
  );
  for (const [id, sharing] of Map.groupBy(oldestFirst, (item) => item.id)) {
    if (!id) continue;
    left.add(id);
    await tryFor(sharing[0]!.name, report, async () => {
      here.set(id, await keeperOf(id, sharing, there.get(id), request));
      left.delete(id);
    });
  }
  for (const item of oldestFirst) {
    const { id, file } = item;
    if (id && (left.has(id) || here.get(id) === item)) continue;
    if (isOpen(file)) {
      if (!id) left.add(await pathId(file));
      continue;
    }
    await tryFor(item.name, report, async () => {
      // Colleagues who have the same folder on other disks give it the same one.
      const wanted = await pathId(id ? `${id} ${file}` : file);
      const isDeleted = there.get(wanted)?.deleted || deleted.has(wanted); // an earlier copy in this place
      const own = here.has(wanted) || (id && isDeleted) ? newId() : wanted;
      const { text, modified } = await local.read(file);
      // The file could not be read when the list was made.
      if (!id && onlyText(metaOf(text).id) !== '') throw new SyncConflictError();
      const folder = folderOf(file);
      const saved = await local.save(
        file,
        withMeta(text, { ...metaOf(text), id: own, ...(folder && { folder }) }),
        {
          baseModified: modified,
          keepTime: true,
        },
      );
      here.set(own, { ...item, ...saved, id: own });
    });
  }
  return { here, left };
}

/**
 * The file that keeps an id. Of equal ones it is the one that lies where its text says: colleagues who have the same
 * folder on other disks must choose the same. Else that of the last agreement, one that goes on from the account's
 * text, or the first.
 */
async function keeperOf(
  id: string,
  sharing: readonly LocalItem[],
  copy: CloudProjectItem | undefined,
  { local, remote, state }: SyncRequest,
): Promise<LocalItem> {
  if (sharing.length === 1) return sharing[0]!;
  const files = await Promise.all(
    sharing.map(async (item) => ({ item, text: (await local.read(item.file)).text })),
  );
  const areEqual = files.every(({ text }) => holds(text, files[0]!.text) && holds(files[0]!.text, text));
  const inPlace = areEqual && files.find(({ item, text }) => item.file === placeIn(text));
  const known = inPlace || files.find(({ item }) => item.file === state.get(id)?.file);
  if (known || !copy || copy.deleted) return (known || files[0]!).item;
  const theirs = (await remote.read(id)).text;
  return (files.find(({ text }) => holds(text, theirs)) ?? files[0]!).item;
}

/** Where the program has put the file of a text. */
function placeIn(text: string): string {
  const { folder, name } = metaOf(text);
  return `${onlyText(folder)}/${projectFileName({ name: onlyText(name) })}`;
}

/** The text of a project file with this id; the very same text when it has it already. */
export function withMetaId(text: string, id: string): string {
  const meta = metaOf(text);
  return meta.id === id ? text : withMeta(text, { ...meta, id });
}

function withMeta(text: string, meta: Record<string, unknown>): string {
  return JSON.stringify({ ...projectOf(text), meta }, null, 2);
}

function metaOf(text: string): Record<string, unknown> {
  const { meta } = projectOf(text);
  return isRecord(meta) ? meta : {};
}

const settledName = (text: string) => `s${onlyText(projectOf(text).savedAt)}`;

/** The text that counts, as a later version than both: the same one on every computer. */
function settled(text: string, other: string): string {
  const versions = withSave(allVersions(versionsOf(text), versionsOf(other)), settledName(text));
  return JSON.stringify({ ...projectOf(text), versions }, null, 2);
}

const nameIn = (text: string) => onlyText(metaOf(text).name);

/** Number of the proposal. */
function numberOf(text: string): string {
  const project = parseJson(text) as { cost?: { kp?: { number?: unknown } } } | null | undefined;
  return onlyText(project?.cost?.kp?.number);
}

function projectOf(text: string): Record<string, unknown> {
  const project = parseJson(text);
  if (!isRecord(project)) throw new Error('файл повреждён');
  return project;
}

/** What goes wrong with one project does not keep the others waiting. */
async function tryFor(name: string, report: SyncReport, run: () => Promise<void>): Promise<void> {
  try {
    await run();
  } catch (error) {
    if (error instanceof SyncConflictError) report.isBehind = true;
    else report.errors.push(`${name}: ${errorText(error)}`);
  }
}
