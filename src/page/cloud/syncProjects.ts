// One comparison of the projects folder with the account's copies: two stores in, a report out. The file is always
// written before the agreement about it is noted: whatever ends the comparison in between, the next one finds two
// equal texts or asks again, and takes nothing for deleted.
import { isEqualRecord, isRecord, onlyText, parseJson } from '../../core/plainRecords.ts';
import { projectFileName } from '../../core/project/projectFile.ts';
import { errorText } from '../kit/useRequest.ts';
import { folderNumber } from '../store/folderNumber.ts';
import { decide, GONE, type SyncEntry } from './decide.ts';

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

/**
 * Hashes of the texts that this computer has sent or taken, by project id. They are on its disk at once, a text to be
 * sent before it goes: neither a lost answer nor a crash makes a stranger's text of one's own.
 */
export interface CommonTexts {
  of: (id: string) => Promise<readonly string[]>;
  sending: (id: string, hash: string) => Promise<unknown>;
  /** Notes a text that was taken. Earlier ones count no more. */
  taken: (id: string, hash: string) => Promise<unknown>;
}

export interface SyncRequest {
  local: LocalStore;
  remote: CloudStore;
  common: CommonTexts;
  /** Hashes of the texts from which a window of this computer has made the one with this hash, edit by edit. */
  madeFrom: (id: string, hash: string) => Promise<readonly string[]>;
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
/** Disks and synchronised folders round the times of files by up to so much. */
const ROUNDED_MS = 2000;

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
  const isThere = (id: string) => here.has(id) || there.get(id)?.deleted === false;
  for (const id of new Set([...here.keys(), ...there.keys(), ...state.keys(), ...deleted])) {
    if (left.has(id)) continue;
    const [item, copy] = [here.get(id), there.get(id)];
    const name = item?.name || copy?.name || id;
    await tryFor(name, report, async () => {
      await syncProject({ id, name, item, copy, isThere }, request, report);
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
  /** Whether there is a project of this id on either side. */
  isThere: (id: string) => boolean;
}

async function syncProject(pair: Pair, request: SyncRequest, report: SyncReport): Promise<void> {
  const { id, name, item, copy } = pair;
  const { local, remote, common, madeFrom, state, deleted, isOpen, hash } = request;
  const agreed = state.get(id);
  const agree = (entry: SyncEntry | undefined) => {
    if (entry) state.set(id, entry);
    else state.delete(id);
    request.keepState();
  };
  /** The text of the file, read only when it has changed. */
  let text: string | undefined;
  let mtime = item?.modified ?? 0;
  const textHere = async () => {
    if (text === undefined) ({ text, modified: mtime } = await local.read(item!.file));
    return text;
  };
  const isAsAgreed = item && agreed?.hash !== GONE && agreed?.mtime === item.modified;
  const hashHere = item && (isAsAgreed ? agreed!.hash : await hash(await textHere()));

  const send = async () => {
    const sent = await textHere();
    const hashSent = await hash(sent);
    await common.sending(id, hashSent);
    const { rev } = await remote.save(id, sent, copy?.rev);
    agree({ rev, hash: hashSent, mtime, file: item!.file });
    report.pushed.push(item!.file);
  };
  const take = async () => {
    const found = await remote.read(id);
    const taken = withMetaId(found.text, id);
    const saved = item
      ? await overwrite({ ...item, modified: mtime }, taken, found.name || name, request)
      : await create(taken, name, local);
    const hashTaken = await hash(taken);
    agree({ rev: found.rev, hash: hashTaken, mtime: saved.modified, file: saved.file });
    await common.taken(id, hashTaken);
    (item ? report.pulled : report.created).push(saved.file);
  };

  const isSameFile = agreed?.file !== undefined && agreed.file === item?.file;
  const isSetBack = isSameFile && mtime < agreed.mtime - ROUNDED_MS;
  const sides = { here: hashHere, isDeletedHere: deleted.has(id), isSetBack, there: copy };
  let step = decide({ ...sides, agreed });
  if (item && agreed && (step === 'take' || step === 'trashHere') && !(await remote.knows(id, agreed.rev))) {
    // The account was made anew, or the service set back to a backup: what others did there is no answer to the text
    // here.
    step = decide(sides);
  }
  const isPutBack = step === 'send' && isSameFile && hashHere !== agreed.hash && copy?.deleted === false;
  if ((isPutBack || (step === 'keepBoth' && !isSetBack)) && (await remote.had(id, hashHere!))) {
    // Nothing in the file is new. If the account has moved on, a synchronised folder is late, or another one was chosen;
    // if not, somebody has put the older text back.
    if (!isPutBack && isSameFile && agreed.late !== hashHere) {
      // Two writers at once would make the synchronising program set a version aside. It gets time until the next look.
      return agree({ ...agreed, late: hashHere! });
    }
    step = isPutBack ? 'keepHere' : 'take';
  }
  const isRefused = step === 'keepBoth' || (step === 'take' && !item && sides.isDeletedHere);
  const known = isRefused ? [...(await common.of(id)), ...(item ? await madeFrom(id, hashHere!) : [])] : [];
  if (isRefused && known.includes(copy!.hash)) {
    // Nobody else has changed it there: an answer was lost, or the agreement with a killed browser. Or the text here was
    // made from that one: a colleague in the same folder had sent it, or the folder was moved.
    step = decide({ ...sides, agreed: copy });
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
      return !item && wasHere && request.isPartial ? undefined : take();
    }
    case 'keepHere':
    case 'keepBoth': {
      const isHereFirst = step === 'keepHere' || copy!.updated <= item!.modified;
      const other = isHereFirst ? (await remote.read(id)).text : await textHere();
      report.conflicts.push({ name, copy: await keepBeside(other, pair, request, report) });
      return isHereFirst ? send() : take();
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
 * Makes a project of its own of the text that does not count; gives its name. Its id follows from the text, so that a
 * comparison that was cut off, and another computer, make no second one.
 */
async function keepBeside(
  text: string,
  { id, name, isThere }: Pair,
  { local, hash, pathId }: SyncRequest,
  report: SyncReport,
): Promise<string> {
  const own = onlyText(metaOf(text).name) || name;
  const copy = own.endsWith(ELSEWHERE) ? own : own + ELSEWHERE;
  const copyId = await pathId(`${id} ${await hash(text)}`);
  if (!isThere(copyId)) {
    const { folder: _, ...meta } = metaOf(text);
    const beside = withMeta(text, { ...meta, id: copyId, name: copy });
    report.created.push((await create(beside, copy, local)).file);
    report.isBehind = true;
  }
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
      const saved = await local.save(file, withMetaId(text, own), {
        baseModified: modified,
        keepTime: true,
      });
      here.set(own, { ...item, ...saved, id: own });
    });
  }
  return { here, left };
}

/** The file that keeps an id: that of the last agreement, else one with a known text, else the first. */
async function keeperOf(
  id: string,
  sharing: readonly LocalItem[],
  copy: CloudProjectItem | undefined,
  { local, state, hash }: SyncRequest,
): Promise<LocalItem> {
  const agreed = state.get(id);
  const known = sharing.length === 1 ? sharing[0] : sharing.find(({ file }) => file === agreed?.file);
  if (known) return known;
  for (const item of sharing) {
    const text = await hash((await local.read(item.file)).text);
    if (text === agreed?.hash || text === copy?.hash) return item;
  }
  return sharing[0]!;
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
