// When the projects folder is compared with the account: after signing in, after saves and deletions, when the user
// comes back to the window or has chosen another folder, and when he asks for it.
import { onComeBack } from '../kit/comeBack.ts';
import { sha256Hex } from '../kit/sha256.ts';
import { errorText } from '../kit/useRequest.ts';
import { takenPlaces } from '../kit/windowPlaces.ts';
import { PROJECTS_DIR_EVENT } from '../store/events.ts';
import { folderChoices } from '../store/folders.ts';
import { listCloud, loadLink, newProjectId, onCloudChange, pathId } from '../store/projectStore.ts';
import { accountEmail, accountSession } from './accountRecord.ts';
import { CloudError, cloudBaseUrl } from './cloudRequest.ts';
import { GONE, type SyncEntry } from './decide.ts';
import { pullPhotos } from './photos.ts';
import { cloudProjectStore, LOCAL_PROJECT_STORE } from './projectStores.ts';
import { changedFiles, syncProjects } from './syncProjects.ts';
import { readSyncStore, setSyncState, tellOfConflicts, writeSyncStore } from './syncState.ts';

export interface SyncHooks {
  /** The file that the window has open. */
  openFile: () => string | undefined;
  /** Hears which files the comparison has changed. */
  onPulled: (files: readonly string[]) => void;
  /** Exchanges the firm's settings with the account, for its other computers. */
  profile: (session: string, account: string) => Promise<void>;
}

const DELAY_MS = 2500;
const COME_BACK_MS = 60_000;

let hooks: SyncHooks | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;
let isRunning = false;
let isWantedAgain = false;
let startedAt = Number.NEGATIVE_INFINITY;

/**
 * Begins to compare the projects. To be called when somebody has signed in; gives the way to end it. The first
 * comparison is the caller's.
 */
export function connectCloudSync(given: SyncHooks): () => void {
  hooks = given;
  startedAt = Date.now();
  onCloudChange(
    () => scheduleSync(),
    (id) => {
      writeSyncStore('deleted', [...readSyncStore('deleted', []), id]);
      scheduleSync();
    },
  );
  const stopLooking = onComeBack(() => {
    if (Math.abs(Date.now() - startedAt) > COME_BACK_MS) runSync();
  });
  const compareFolder = () => void runSync(); // before anybody works in it: its projects may be older
  window.addEventListener(PROJECTS_DIR_EVENT, compareFolder);
  return () => {
    hooks = undefined;
    clearTimeout(timer);
    window.removeEventListener(PROJECTS_DIR_EVENT, compareFolder);
    onCloudChange(
      () => {},
      () => {},
    );
    stopLooking();
    setSyncState({ at: 0, error: '', report: undefined, conflicts: [] });
  };
}

/** Starts a comparison after a delay. Several calls within it make one comparison. */
export function scheduleSync(delayMs = DELAY_MS): void {
  clearTimeout(timer);
  timer = setTimeout(() => runSync(), delayMs);
}

/**
 * Compares now, or once more after the comparison that is under way. `mayRefill`: an empty folder is filled anew, as
 * the user wants it.
 */
export async function runSync({ mayRefill = false } = {}): Promise<void> {
  const session = accountSession();
  const connected = hooks;
  if (!connected || !session) return;
  if (isRunning) {
    isWantedAgain = true;
    return;
  }
  clearTimeout(timer);
  isRunning = true;
  isWantedAgain = false;
  startedAt = Date.now();
  setSyncState({ running: true });
  try {
    // Another window of this computer may be at it.
    await navigator.locks.request('kelvora:sync', () =>
      compare(session, accountEmail(), connected, mayRefill),
    );
  } catch (error) {
    const isCutOff = error instanceof CloudError && error.status === 0;
    if (accountSession() === session) {
      setSyncState({ error: isCutOff ? 'нет связи с сервером' : errorText(error) });
    }
  } finally {
    isRunning = false;
    setSyncState({ running: false });
    if (isWantedAgain) runSync();
  }
}

async function compare(
  session: string,
  account: string,
  { openFile, onPulled, profile }: SyncHooks,
  mayRefill: boolean,
) {
  const goOn = inTouch(session);
  const remote = each(cloudProjectStore(session), goOn);
  await goOn(() => profile(session, account));
  const folder = await goOn(listCloud);
  const { dir, items } = folder;
  const between = `${cloudBaseUrl()} ${dir}`;
  const state = agreements(between, account);
  const wasDeleted = readSyncStore('deleted', [], account);
  const deleted = new Set(wasDeleted);
  // The folder's drive is gone, or the folder was moved: the projects must not be laid down anew in its former place.
  if (folder.isMissing && state.size > 0) throw new Error(`нет папки проектов ${dir}`);
  const hadProjects = [...state].some(([id, { hash }]) => hash !== GONE && !deleted.has(id));
  if (items.length === 0 && hadProjects && !mayRefill) {
    throw new Error('в папке проектов пусто. Нажмите, чтобы вернуть проекты с сервера');
  }
  const openElsewhere = new Set(Array.from(await takenPlaces(), (place) => loadLink(place)?.file));
  const report = await syncProjects({
    local: { ...each(LOCAL_PROJECT_STORE, goOn), list: async () => items },
    remote,
    isPartial: folder.isPartial === true,
    mayRefill,
    now: Date.now(),
    state,
    keepState: () => writeSyncStore('state', Object.fromEntries(state), account),
    deleted,
    isOpen: (file) => file === openFile() || openElsewhere.has(file),
    hash: sha256Hex,
    pathId,
    newId: newProjectId,
  });
  const isOpen = (id: string) => deleted.has(id) || !wasDeleted.includes(id);
  writeSyncStore('deleted', readSyncStore('deleted', [], account).filter(isOpen), account);
  if (accountSession() === session) {
    setSyncState({ report });
    tellOfConflicts(report.conflicts);
    const changed = changedFiles(report);
    if (changed.length > 0) onPulled(changed);
  }
  await goOn(async () => {}); // throws what has ended the comparison early
  setSyncState({ at: Date.now(), error: report.errors[0] ?? '' });
  if (report.isBehind) scheduleSync();
  await pullPhotos(session, account).catch(() => {}); // the next comparison brings the rest
}

/** What the two agreed on the last time. Agreements of another folder, or another service, would mislead. */
function agreements(between: string, account: string): Map<string, SyncEntry> {
  if (readSyncStore('between', '', account) !== between) {
    writeSyncStore('state', {}, account);
    writeSyncStore('between', between, account);
  }
  return new Map(Object.entries(readSyncStore('state', {}, account)));
}

type GoOn = <Result>(step: () => Promise<Result>) => Promise<Result>;

/** Runs steps until the connection is cut, somebody else signs in or another folder is chosen; then none any more. */
function inTouch(session: string): GoOn {
  let end: unknown;
  const chosen = folderChoices();
  return async (step) => {
    if (accountSession() !== session) end ??= new Error('Аккаунт сменился.');
    if (folderChoices() !== chosen) end ??= new Error('Папка проектов сменилась.');
    if (end) throw end;
    try {
      return await step();
    } catch (error) {
      if (error instanceof CloudError && [0, 401].includes(error.status)) end = error;
      throw error;
    }
  };
}

/** The store, each of whose calls is such a step. */
function each<Store extends object>(store: Store, goOn: GoOn): Store {
  const steps = Object.entries(store).map(([name, run]) => [
    name,
    (...given: unknown[]) => goOn(() => run(...given)),
  ]);
  return Object.fromEntries(steps) as Store;
}
