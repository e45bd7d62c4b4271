// The firm's settings between the browser and the company file in the projects folder, which everybody in the firm
// shares. What was changed here goes there; all else is taken over as the others have it.
import { isEqualRecord } from '../../core/plainRecords.ts';
import { scheduleSync } from '../cloud/projectSync.ts';
import { setProjectsDir } from '../store/folders.ts';
import { CloudConflict, localPost, localRequest } from '../store/storeRequest.ts';
import { mergePart } from './companyMerge.ts';
import {
  type CompanyBundle,
  type CompanyParts,
  changedNames,
  changedNow,
  companyBundle,
  entryName,
  entryTimes,
  isCompanyBundle,
  keepOwnChanges,
  keepTimes,
  laterTimes,
  loadBrand,
  type OwnChanges,
  ownChanges,
  PARTS,
  readPart,
  saveBrand,
  soundPart,
  stampCompany,
  storePart,
  writePart,
} from './companyParts.ts';

const PUSH_AFTER_MS = 3000;
const MOST_VERSIONS = 1000;

/** Entries that are nobody else's: the person at this computer and the path of its folder. */
export const OF_HERE = [entryName('brand', 'person'), entryName('brand', 'kpFolder')];

let timer: ReturnType<typeof setTimeout> | undefined;
let hearTaken = () => {};

/** `hear` is called whenever settings of others have taken the place of those here. */
export function onCompanyTaken(hear: () => void): void {
  hearTaken = hear;
}

/** Called after every change of a part: several quick changes are written and sent once, 3 s after the last. */
export function touchCompany(): void {
  // Unstamped, so that a new computer's first defaults do not pass for newer than the firm's settings.
  if (ownChanges().seen === undefined) return;
  stampCompany(new Date().toISOString());
  clearTimeout(timer);
  timer = setTimeout(pushCompany, PUSH_AFTER_MS);
  scheduleSync();
}

export async function pushCompany(): Promise<void> {
  if (ownChanges().seen !== undefined) await pullCompany();
}

/** Writes a change at once that still waits for others to come. */
export async function pushWaiting(): Promise<void> {
  if (timer !== undefined) await pushCompany();
}

/**
 * Takes over what others have changed in the company file, and writes there what was changed here. Answers the settings
 * when some of them are new here.
 */
export async function pullCompany(): Promise<CompanyBundle | null> {
  return pull({ isMoving: false });
}

/** `isMoving`: the file is that of a folder which has just been chosen. */
async function pull(look: { isMoving: boolean }): Promise<CompanyBundle | null> {
  clearTimeout(timer);
  timer = undefined;
  try {
    // Another window of this browser works on the same settings.
    const isTaken = await navigator.locks.request('kelvora:company', () => exchange(look));
    return isTaken ? companyBundle() : null;
  } catch {
    return null; // the next change or the next look tries again
  }
}

/** Stores parts that have come from the account, and passes them on to the company file. False without room for all. */
export function takeParts(parts: Partial<CompanyParts>): boolean {
  // The order of price lists is nobody's change.
  const news = PARTS.filter((part) => changedNames(part, readPart(part), parts[part]).length > 0);
  if (news.length === 0) return true;
  const isStored = news.map((part) => writePart(part, parts[part])).every(Boolean);
  hearTaken();
  touchCompany();
  return isStored;
}

/**
 * Makes another folder the projects folder; answers the folder in force. Its company settings count from now on,
 * however old they are: those of a new computer must not replace them. Brand and price book have to be read anew.
 */
export async function moveToProjectsDir(dir: string): Promise<string> {
  await pushWaiting(); // it belongs to the former folder
  const applied = await setProjectsDir(dir);
  if (!(await isKnownFile().catch(() => false))) {
    keepOwnChanges({ changed: [] });
    stampCompany('');
  }
  await pull({ isMoving: true });
  saveBrand({ ...loadBrand(), kpFolder: applied });
  touchCompany();
  return applied;
}

/** Whether the settings here are built on the company file. Then its folder was only moved, and gets what waits for it. */
async function isKnownFile(): Promise<boolean> {
  const { data } = await localRequest<CompanyFile>('/api/projects/company');
  return isCompanyBundle(data) && ownChanges().versions.includes(data.updatedAt);
}

/** The answer of the store; without `data` when the file is as it was. */
interface CompanyFile {
  data?: unknown;
  modified?: number;
}

/** One exchange with the company file; whether something was taken from there. */
async function exchange(look: { isMoving: boolean }): Promise<boolean> {
  const { seen } = ownChanges();
  const file = await localRequest<CompanyFile>(`/api/projects/company?unless=${seen ?? ''}`);
  const { data, modified } = file;
  const isSame = data === undefined && ownChanges().changed.length === 0;
  if (modified === undefined || isSame) return false;
  const own = companyBundle();
  const changes = changesSince(data);
  const { merged, isWanted } = merge(own, data, changes);
  const news = PARTS.filter((part) => !isEqualRecord(merged[part], own[part]));
  // Without room for all of them, the next exchange has to read the file again.
  const isStored = news.map((part) => storePart(part, merged[part]!)).every(Boolean);
  const taken = news.flatMap((part) => changedNames(part, own[part], merged[part]));
  learnTimes(data, taken, look);
  const agree = (time: number, now: Omit<OwnChanges, 'seen'>) =>
    keepOwnChanges({ ...changes, ...now, seen: isStored ? time : 0 });
  if (news.length > 0) hearTaken();
  if (!isWanted) {
    stampCompany(merged.updatedAt);
    agree(modified, { changed: [] });
    return news.length > 0;
  }
  const updatedAt = new Date().toISOString();
  const versions = [...changes.versions, updatedAt].slice(-MOST_VERSIONS);
  const sent = { ...merged, updatedAt, versions, times: entryTimes() };
  try {
    const saved = await localPost<{ modified: number }>('/api/projects/company', {
      data: sent,
      baseModified: modified,
    });
    stampCompany(updatedAt);
    const sentNow = Object.fromEntries(changes.changed.map((name) => [name, updatedAt]));
    agree(saved.modified, { changed: changedSince(sent), versions, sent: { ...changes.sent, ...sentNow } });
  } catch (error) {
    if (!(error instanceof CloudConflict)) throw error;
    return (await exchange(look)) || news.length > 0; // somebody was quicker
  }
  return news.length > 0;
}

/**
 * What this computer has to tell after a look at the company file. A synchronised folder keeps one of two versions that
 * were written on computers out of touch: what was sent in the other one has to be sent again, unless somebody has put
 * an older copy back on purpose.
 */
function changesSince(data: unknown): Required<OwnChanges> {
  const own = ownChanges();
  if (!isCompanyBundle(data) || own.versions.includes(data.updatedAt)) return own;
  const versions = Array.isArray(data.versions) ? data.versions : [data.updatedAt];
  // Nobody knows any more what went into versions before the first of these. A list that was never cut begins with
  // `BEGINNING`.
  const sent = Object.entries(own.sent).filter(([, version]) => version > versions[0]);
  const dropped = sent.filter(([, version]) => !versions.includes(version)).map(([name]) => name);
  return {
    ...own,
    versions,
    changed: [...new Set([...own.changed, ...dropped])],
    sent: Object.fromEntries(sent),
  };
}

/** Notes when the entries of a company file were changed, for the account. `taken`: those that are new here. */
function learnTimes(data: unknown, taken: readonly string[], { isMoving }: { isMoving: boolean }): void {
  if (!isCompanyBundle(data)) return;
  // Somebody wants the older ones: he has joined another firm's folder, or put a copy of the file back.
  const isWanted = ownChanges().versions.includes(data.updatedAt) !== isMoving;
  const times = laterTimes(entryTimes(), data.times ?? {});
  const theirs = taken.map((name) => [name, data.times?.[name] ?? data.updatedAt]);
  keepTimes(isWanted ? changedNow(taken, times) : { ...times, ...Object.fromEntries(theirs) });
}

/** The settings as they should be everywhere, and whether the company file has to hear of it. */
function merge(
  own: CompanyBundle,
  data: unknown,
  { seen, changed }: OwnChanges,
): { merged: CompanyBundle; isWanted: boolean } {
  if (data === undefined) return { merged: own, isWanted: changed.length > 0 };
  if (!isCompanyBundle(data)) {
    return { merged: own, isWanted: Boolean(own.updatedAt || own.priceBook || own.memory || own.brand) };
  }
  const times = entryTimes();
  // Somebody may have changed the same entry after that.
  const last = changed.filter((name) => (data.times?.[name] ?? '') <= (times[name] ?? own.updatedAt));
  const ofHere = new Set([...OF_HERE, ...last]);
  // At the first exchange nobody has noted what was changed where: the newer settings count.
  const isNewer = seen === undefined && own.updatedAt > data.updatedAt;
  const merged: CompanyBundle = { ...own, updatedAt: data.updatedAt };
  for (const part of PARTS) {
    const theirs = soundPart(part, data[part]);
    if (theirs === undefined || (isNewer && own[part])) continue;
    const isOwn = (name: string) => ofHere.has(entryName(part, name));
    Object.assign(merged, { [part]: mergePart(part, theirs, own[part], isOwn) });
  }
  return { merged, isWanted: isNewer || changed.length > 0 };
}

/** Own changes that came while the settings were on their way. */
function changedSince(sent: Partial<CompanyParts>): string[] {
  const later = PARTS.flatMap((part) => changedNames(part, sent[part], readPart(part)));
  return ownChanges().changed.filter((name) => later.includes(name));
}
