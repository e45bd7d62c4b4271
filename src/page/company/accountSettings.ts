// The firm's settings between this computer and the account, whose other computers have projects folders of their own.
// Of each entry the state counts that was changed last, wherever that was.
import { DEFAULT_COST_SETTINGS } from '../../core/estimate/cost.ts';
import { isEqualRecord, onlyText } from '../../core/plainRecords.ts';
import { DEFAULT_KP } from '../../core/proposal/kpDefaults.ts';
import { CloudError, cloudRequest } from '../cloud/cloudRequest.ts';
import { readSyncStore, writeSyncStore } from '../cloud/syncState.ts';
import { readJson, writeJson } from '../kit/browserStorage.ts';
import { sha256Hex } from '../kit/sha256.ts';
import { filledEntries, mergePart } from './companyMerge.ts';
import {
  type CompanyBundle,
  type CompanyParts,
  companyBundle,
  type EntryTimes,
  entryName,
  entryTimes,
  isCompanyBundle,
  keepTimes,
  noteTimes,
  PARTS,
  soundPart,
} from './companyParts.ts';
import { OF_HERE, pullCompany, takeParts } from './companySync.ts';

/** The account whose settings were exchanged here last. */
const LAST_KEY = 'nivalo-calc:company-account';

/** What a part holds before anybody has changed it. */
const USUAL: Partial<CompanyParts> = { kp: DEFAULT_KP, costSettings: DEFAULT_COST_SETTINGS };

/** These belong together: the bank account of one firm must not come under the name of another. */
const REQUISITES = [
  ...['name', 'legal', 'inn', 'kpp', 'ogrn', 'address', 'director', 'directorPost'],
  ...['bik', 'account', 'bank'],
].map((field) => entryName('brand', field));
const INN = entryName('brand', 'inn');

/** One exchange with the account. An older service cannot tell what it has: it only keeps the settings. */
export async function exchangeSettings(session: string, account: string): Promise<void> {
  await pullCompany(); // what colleagues have changed goes along
  const known = readSyncStore('profile', {}, account);
  const last = onlyText(readJson(LAST_KEY)) || account;
  const isAsBefore = last === account && (await sha256Hex(textOfHere())) === known.own;
  const answer = await askAccount(isAsBefore ? known.theirs : undefined, session);
  if (answer === 'same' || (answer === 'unknown' && isAsBefore)) return;

  const theirs = answer === 'unknown' ? {} : answer;
  if (last !== account) {
    // Somebody else works here now, maybe for another firm.
    if (isOtherFirm(companyBundle(), theirs)) return;
    if (known.own === undefined) keepThoseOfHere();
  }
  const merged = merge(companyBundle(), theirs);
  const isStored = takeParts(merged);
  keepTimes(merged.times);
  const here = isStored ? textOfHere() : ''; // without room for all of them, the next exchange tries again
  const sent = toSend(merged);
  const isWanted = PARTS.some((part) => !isEqualRecord(sent[part], toSend(theirs)[part]));
  if (isWanted) await cloudRequest('/v1/profile', { data: sent }, session);
  const there = JSON.stringify(isWanted ? sent : theirs);
  writeJson(LAST_KEY, account);
  writeSyncStore('profile', { own: await sha256Hex(here), theirs: await sha256Hex(there) }, account);
}

/** The settings at the account, unless they are still those with this hash. */
async function askAccount(
  unless = '',
  session: string,
): Promise<Partial<CompanyBundle> | 'same' | 'unknown'> {
  try {
    const path = `/v1/profile?unless=${unless}`;
    const { data } = await cloudRequest<{ data?: unknown }>(path, undefined, session);
    if (data === undefined) return 'same';
    return isCompanyBundle(data) ? data : {};
  } catch (error) {
    if (error instanceof CloudError && [404, 405, 501].includes(error.status)) return 'unknown';
    throw error;
  }
}

/** The settings of both sides as one. */
function merge(own: CompanyBundle, theirs: Partial<CompanyBundle>): CompanyBundle & { times: EntryTimes } {
  const [here, there] = [entryTimes(), theirs.times ?? {}];
  const isOther = isOtherFirm(own, theirs);
  const merged: CompanyBundle = { version: 1, updatedAt: own.updatedAt };
  for (const part of PARTS) {
    const sound = soundPart(part, theirs[part]);
    const filled = filledEntries(part, sound, USUAL[part]).map((name) => entryName(part, name));
    const isOwn = (name: string) => {
      const entry = entryName(part, name);
      if (OF_HERE.includes(entry)) return true;
      const deciding = isOther && REQUISITES.includes(entry) ? INN : entry;
      const [ownTime = '', theirTime = ''] = [here[deciding], there[deciding]];
      return ownTime === theirTime ? !filled.includes(deciding) : ownTime > theirTime;
    };
    const value = mergePart(part, sound, own[part], isOwn);
    if ((own[part] || sound) && Object.keys(value as object).length > 0)
      Object.assign(merged, { [part]: value });
  }
  const times = { ...here };
  for (const [name, time] of Object.entries(there)) if (time > (times[name] ?? '')) times[name] = time;
  return { ...merged, times };
}

/** Settings without what belongs to one computer only. */
function toSend({ versions: _, brand, ...bundle }: Partial<CompanyBundle>): Partial<CompanyBundle> {
  const { person: _p, kpFolder: _f, ...firm } = brand ?? {};
  return { ...bundle, ...(Object.keys(firm).length > 0 && { brand: firm }) };
}

/** All that an exchange depends on. */
function textOfHere(): string {
  return JSON.stringify({ ...toSend(companyBundle()), updatedAt: '', times: entryTimes() });
}

function isOtherFirm(
  { brand: own }: Partial<CompanyBundle>,
  { brand: theirs }: Partial<CompanyBundle>,
): boolean {
  return Boolean(own?.inn && theirs?.inn && own.inn !== theirs.inn);
}

/** Somebody signs in for the first time where others have worked: what he has tried out at home must not change theirs. */
function keepThoseOfHere(): void {
  const own = companyBundle();
  const names = PARTS.flatMap((part) =>
    filledEntries(part, own[part], USUAL[part]).map((name) => entryName(part, name)),
  );
  const now = new Date().toISOString();
  noteTimes(names, () => now);
}
