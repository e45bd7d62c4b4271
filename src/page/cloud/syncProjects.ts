// One comparison of the projects folder with the account's copies: two stores in, a report out. The file is always
// written before the agreement about it is noted: whatever ends the comparison in between, the next one finds two
// equal texts or asks again, and takes nothing for deleted.
import { isEqualRecord, isRecord, onlyText, parseJson } from '../../core/plainRecords.ts';
import { projectFileName } from '../../core/project/file/projectFile.ts';
import {
  holds,
  isLater,
  joinedVersions,
  type Kinship,
  kinship,
  names,
  namesOrigin,
  saveName,
  saysVersions,
  versionsOf,
  withSave,
} from '../../core/project/file/versions.ts';
import { errorText } from '../kit/useRequest.ts';
import { folderNumber } from '../store/folderNumber.ts';
import { folderOf } from '../store/projectStore.ts';
import { decide, GONE, hasMoved, type SyncEntry } from './decide.ts';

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
  /** Name of the save that made the file. */
  save?: string;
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
  /** Whether its trash has this save of a project, or a text that goes on from it. */
  hasInTrash: (id: string, save: string) => Promise<boolean>;
}

/** The account. What has moved on since `baseRev` is refused with a `SyncConflictError`. */
export interface CloudStore {
  list: () => Promise<CloudProjectItem[]>;
  /** Whether it has ever had this revision of a project. */
  knows: (id: string, rev: number) => Promise<boolean>;
  /** Whether a project has had this text there before. A service that cannot tell says no. */
  had: (id: string, hash: string) => Promise<boolean>;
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
  /** Missing files are brought back at once: the user wants it. */
  mayRefill: boolean;
  /** ms. */
  now: number;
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
/** A synchronised folder may bring a file under its new name, or into the trash, some time after it has gone. */
const ON_ITS_WAY_MS = 10 * 60_000;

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
  for (const id of new Set([...here.keys(), ...there.keys(), ...state.keys(), ...deleted])) {
    if (left.has(id)) continue;
    const [item, copy] = [here.get(id), there.get(id)];
    const name = item?.name || copy?.name || id;
    await tryFor(name, report, async () => {
      await syncProject({ id, name, item, copy, here, there }, request, report);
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
}

async function syncProject(pair: Pair, request: SyncRequest, report: SyncReport): Promise<void> {
  const { id, name, item, copy, here } = pair;
  const { local, remote, state, deleted, isOpen, hash } = request;
  const agreed = state.get(id);
  const agree = (entry: SyncEntry | undefined) => {
    if (entry) state.set(id, entry);
    else state.delete(id);
    request.keepState();
  };
  const agreeOn = async (text: string, rev: number, { file, modified }: SavedFile) =>
    agree({ rev, hash: await hash(text), mtime: modified, save: saveName(text), file });
  const save = item?.save ?? '';
  const isAsAgreed =
    item && agreed?.hash !== GONE && agreed?.mtime === item.modified && (agreed.save ?? save) === save;
  const textHere = once(async () => {
    const { text, modified } = await local.read(item!.file);
    if (modified !== item!.modified) throw new SyncConflictError(); // an edit came meanwhile
    return text;
  });
  const copyThere = once(() => remote.read(id));
  const hashHere = item && (isAsAgreed ? agreed!.hash : await hash(await textHere()));

  const send = async (text: string, saved: SavedFile) => {
    const { rev } = await remote.save(id, text, copy?.rev);
    await agreeOn(text, rev, saved);
    report.pushed.push(saved.file);
  };
  const take = async () => {
    const found = await copyThere();
    const taken = withMetaId(found.text, id);
    const saved = item
      ? await overwrite(item, taken, found.name || name, request)
      : await create(taken, name, local);
    await agreeOn(taken, found.rev, saved);
    (item ? report.pulled : report.created).push(saved.file);
  };
  /** Whether the folder has been so for long; else notes since when. */
  const isLasting = () => {
    const { since = request.now, ...known } = agreed ?? { rev: copy!.rev, hash: GONE, mtime: 0 };
    if (request.mayRefill || Math.abs(request.now - since) >= ON_ITS_WAY_MS) return true;
    agree({ ...known, ...(item && { file: item.file }), since });
    return false;
  };
  /** Both count: the one goes on as the project, the other as one of its own. */
  const keepBoth = async (own: string, theirs: string, isHereFirst: boolean) => {
    const isBeside = await isSetAside(theirs, pair, request);
    const [first, other] = isHereFirst || isBeside ? [own, theirs] : [theirs, own];
    if (!isBeside) report.conflicts.push({ name, copy: await keepBeside(other, pair, request, report) });
    // Who compares the two next finds them settled.
    const text = settled(withMetaId(first, id), other);
    const saved = await overwrite(item!, text, nameIn(first) || name, request);
    if (first === theirs) report.pulled.push(saved.file);
    return send(text, saved);
  };
  const deleteThere = async () => {
    await remote.trash(id, copy!.rev);
    agree({ rev: copy!.rev, hash: GONE, mtime: 0 });
  };

  const isDeletedHere = deleted.has(id);
  let step = decide({ here: hashHere, isDeletedHere, there: copy, agreed });
  if (item && agreed && (step === 'take' || step === 'trashHere') && !(await remote.knows(id, agreed.rev))) {
    // The account was made anew, or the service set back to a backup: what others did there is no answer to the text
    // here.
    step = decide({ here: hashHere, there: copy });
  }
  switch (step) {
    case 'forget':
      return agree(undefined);
    case 'note': {
      const entry = {
        rev: copy!.rev,
        hash: hashHere ?? GONE,
        mtime: item?.modified ?? 0,
        ...(item && { save, file: item.file }),
      };
      return isEqualRecord(entry, agreed) ? undefined : agree(entry);
    }
    case 'send':
      return send(await textHere(), item!);
    case 'take': {
      // Its file may be on its way into a folder that is here already.
      const isExpected = !item && isPlaceHere((await copyThere()).text, pair);
      return isExpected && !isLasting() ? undefined : take();
    }
    case 'trashHere':
      if (isOpen(item!.file)) return;
      await local.trash(item!.file, item!.modified);
      report.trashed.push(item!.file);
      return agree({ rev: copy!.rev, hash: GONE, mtime: 0 });

    case 'seekFile': {
      if (isDeletedHere && !hasMoved(copy!, agreed)) return deleteThere();
      if (request.isPartial || !(isDeletedHere || isLasting())) return;
      const save = saveName((await copyThere()).text);
      // Of two files with one id, a colleague's computer may have given this one another.
      const isHere = save !== '' && [...here.values()].some((other) => other.save === save);
      if (!isHere && !(await local.hasInTrash(id, save))) return take();
      if (agreed?.file) report.trashed.push(agreed.file);
      return deleteThere();
    }
    case 'awaitEnd':
      return isLasting() ? send(await textHere(), item!) : undefined;

    case 'readBoth': {
      const [own, theirs] = [await textHere(), (await copyThere()).text];
      const kin = await kinshipHere(own, theirs, pair, request);
      if (kin === 'newer') return send(own, item!);
      if (kin === 'same') return isLater(own, theirs) ? send(own, item!) : take();
      if (kin === 'apart') return keepBoth(own, theirs, isLater(own, theirs));
      if (!(await isPutBack(own, theirs, pair, request))) return take();
      return isLasting() ? keepBoth(own, theirs, true) : undefined;
    }
  }
}

/** How the file's text stands to that of the account. An earlier program does not say what it has saved. */
async function kinshipHere(
  own: string,
  theirs: string,
  { id, copy }: Pair,
  { remote, state, hash }: SyncRequest,
): Promise<Kinship> {
  const kin = kinship(own, theirs);
  if (kin !== 'apart' || saysVersions(own)) return kin;
  if (await remote.had(id, await hash(own))) return 'older';
  return !hasMoved(copy!, state.get(id)) && isLater(own, theirs) ? 'newer' : 'apart';
}

/**
 * Whether somebody has put an older text back into the file. That counts once: a synchronised folder may bring it again
 * and again. A text that lies beside its project is no loss either.
 */
async function isPutBack(own: string, theirs: string, pair: Pair, request: SyncRequest): Promise<boolean> {
  const { id, item, copy, here, there } = pair;
  const agreed = request.state.get(id);
  if (hasMoved(copy!, agreed) || agreed?.file !== item!.file) return false;
  if (!namesOrigin(theirs, own)) return false; // a colleague's program has settled another text in it
  const beside = await besideId(id, own, request);
  return !here.has(beside) && !there.has(beside) && !names(theirs, `${putBackName(own)} 1`);
}

function isPlaceHere(text: string, { here }: Pair): boolean {
  const { folder } = metaOf(text);
  return [...here.values()].some(({ file }) => folderOf(file) === folder);
}

/**
 * Whether the account's text, or one that goes on from it, lies beside the project's file: a synchronising program has
 * set it aside there. A copy that the user has made, and changed since, does not count.
 */
async function isSetAside(theirs: string, { id, item, here }: Pair, request: SyncRequest): Promise<boolean> {
  for (const other of here.values()) {
    if (folderOf(other.file) !== folderOf(item!.file)) continue;
    const text = await request.local.read(other.file).then(
      (found) => found.text,
      () => '',
    );
    if (holds(text, theirs) && other.id === (await besideId(id, text, request))) return true;
  }
  return false;
}

function once<Result>(run: () => Promise<Result>): () => Promise<Result> {
  let result: Promise<Result> | undefined;
  return () => {
    result ??= run();
    return result;
  };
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
  request: SyncRequest,
  report: SyncReport,
): Promise<string> {
  const { local, remote } = request;
  const own = onlyText(metaOf(text).name) || name;
  const copy = own.endsWith(ELSEWHERE) ? own : own + ELSEWHERE;
  const copyId = await besideId(id, text, request);
  const { folder: _, ...meta } = metaOf(text);
  const beside = withMeta(text, { ...meta, id: copyId, name: copy });
  if (there.has(copyId)) return copy;
  if (!here.has(copyId)) {
    report.created.push((await create(beside, copy, local)).file);
    report.isBehind = true;
  }
  await remote.save(copyId, beside, undefined);
  return copy;
}

/** The id of a text that does not go on as its project: the same wherever that is found. */
async function besideId(id: string, text: string, { hash, pathId }: SyncRequest): Promise<string> {
  return pathId(`${id} ${saveName(text) || (await hash(text))}`);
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
      const { text, modified } = await local.read(file);
      const isApart =
        id !== undefined && kinship(text, (await local.read(here.get(id)!.file)).text) === 'apart';
      // Colleagues who have the same folder on other disks give it the same one.
      const wanted = isApart ? await besideId(id, text, request) : await pathId(id ? `${id} ${file}` : file);
      const isDeleted = there.get(wanted)?.deleted || deleted.has(wanted); // an earlier copy in this place
      const own = here.has(wanted) || (id && isDeleted) ? newId() : wanted;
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
  const inPlace = files.find(({ item, text }) => item.file === placeIn(text));
  const agreed = files.find(({ item }) => item.file === state.get(id)?.file);
  const known = areEqual ? (inPlace ?? agreed) : (agreed ?? inPlace);
  if (known || !copy || copy.deleted) return (known ?? files[0]!).item;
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

/** The text that counts, once the other one lies beside it: the same on every computer. */
function settled(text: string, other: string): string {
  const joined = joinedVersions(versionsOf(text), versionsOf(other));
  // One that was put back is older than the other. As a save of its own it is the newer one.
  const versions = holds(other, text) ? withSave(joined, putBackName(text)) : joined;
  return JSON.stringify({ ...projectOf(text), versions }, null, 2);
}

const putBackName = (text: string) => `b${onlyText(projectOf(text).savedAt)}`;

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
