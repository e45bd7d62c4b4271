// The firm's settings between this computer and the account, whose other computers have projects folders of their own.
// Of each entry the state counts that was changed last, wherever that was.
import { DEFAULT_COST_SETTINGS } from '../../core/estimate/cost.ts';
import { isEqualRecord, isRecord, onlyText } from '../../core/plainRecords.ts';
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
  laterTimes,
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
  const stored = readSyncStore('profile', {}, account);
  const isUpdated = typeof stored === 'string';
  const known = isUpdated ? {} : stored;
  const last = onlyText(readJson(LAST_KEY)) || account;
  const isAsBefore = last === account && (await sha256Hex(textOfHere())) === known.own;
  const answer = await askAccount(isAsBefore ? known.theirs : undefined, session);
  if (answer === 'same' || (answer === 'unknown' && isAsBefore)) return;

  const theirs = answer === 'unknown' ? {} : soundBundle(answer);
  const own = companyBundle();
  // Somebody else works here now, maybe for another firm.
  if (last !== account && isOtherFirm(own, theirs)) return;
  const isNew = last !== account && known.own === undefined && !isSameFirm(own, theirs);
  const merged = merge(own, theirs, timesOfHere(own, isUpdated), isNew);
  const isStored = takeParts(merged);
  keepTimes(merged.times);
  const here = isStored ? textOfHere() : ''; // without room for all of them, the next exchange tries again
  const data = toSend(merged);
  const isWanted = PARTS.some((part) => !isEqualRecord(data[part], theirs[part]));
  if (isWanted) await cloudRequest('/v1/profile', { data }, session);
  const there = JSON.stringify(isWanted ? data : answer);
  writeJson(LAST_KEY, account);
  writeSyncStore('profile', { own: await sha256Hex(here), theirs: await sha256Hex(there) }, account);
}

/** The settings at the account, as they are stored there, unless they are still those with this hash. */
async function askAccount(unless = '', session: string): Promise<object | 'same' | 'unknown'> {
  try {
    const path = `/v1/profile?unless=${unless}`;
    const { data } = await cloudRequest<{ data?: unknown }>(path, undefined, session);
    if (data === undefined) return 'same';
    return isRecord(data) ? data : {};
  } catch (error) {
    if (error instanceof CloudError && [404, 405, 501].includes(error.status)) return 'unknown';
    throw error;
  }
}

/** What is sound of settings from the account, without what belongs to another computer. */
function soundBundle(data: object): Partial<CompanyBundle> {
  if (!isCompanyBundle(data)) return {};
  const parts = PARTS.map((part) => [part, soundPart(part, data[part])]);
  const sound: Partial<CompanyBundle> = Object.fromEntries(parts.filter(([, value]) => value !== undefined));
  return toSend({ ...sound, ...(isRecord(data.times) && { times: data.times }) });
}

/**
 * The settings of both sides as one. `here`: when those of this computer were changed. `isNew`: the account is new to a
 * firm that works here. What its owner has tried out at home only fills in what the firm has not.
 */
function merge(
  own: CompanyBundle,
  theirs: Partial<CompanyBundle>,
  here: EntryTimes,
  isNew: boolean,
): CompanyBundle & { times: EntryTimes } {
  const there = theirs.times ?? {};
  const isOther = isOtherFirm(own, theirs);
  const merged: CompanyBundle = { version: 1, updatedAt: own.updatedAt };
  for (const part of PARTS) {
    if (!own[part] && !theirs[part]) continue;
    const filled = filledEntries(part, theirs[part], USUAL[part]).map((name) => entryName(part, name));
    const kept = isNew ? filledEntries(part, own[part], USUAL[part]) : [];
    const isOwn = (name: string) => {
      const entry = entryName(part, name);
      if (OF_HERE.includes(entry) || kept.includes(name)) return true;
      const deciding = isOther && REQUISITES.includes(entry) ? INN : entry;
      const [ownTime = '', theirTime = ''] = [here[deciding], there[deciding]];
      return ownTime === theirTime ? !filled.includes(deciding) : ownTime > theirTime;
    };
    const value = mergePart(part, theirs[part], own[part], isOwn);
    if (Object.keys(value as object).length > 0) Object.assign(merged, { [part]: value });
  }
  return { ...merged, times: laterTimes(here, there) };
}

/**
 * When the entries here were changed. Earlier versions noted no times: at the first exchange after an update (`isUpdated`),
 * each entry has that of the whole. Without a time, older settings of another computer would take the place of the firm's.
 */
function timesOfHere(own: CompanyBundle, isUpdated: boolean): EntryTimes {
  if (!isUpdated) return entryTimes();
  const filled = PARTS.flatMap((part) =>
    filledEntries(part, own[part], USUAL[part]).map((name) => [entryName(part, name), own.updatedAt]),
  );
  return { ...Object.fromEntries(filled), ...entryTimes() };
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

function isSameFirm(
  { brand: own }: Partial<CompanyBundle>,
  { brand: theirs }: Partial<CompanyBundle>,
): boolean {
  return (['inn', 'name'] as const).some((field) => own?.[field] && own[field] === theirs?.[field]);
}
