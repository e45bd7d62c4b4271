// Newer reference tables from the service: fetched when somebody trusted has signed them, in force from the next
// start on. Whoever reads the tables has the stored packs applied first.
import type { DataManifest, PackEntry, SignedManifest } from '../../cloud/records.ts';
import { DATA_PACKS, isPackName, type PackName, packFault, replaceTable } from '../../core/data/dataPacks.ts';
import { isRecord, parseJson } from '../../core/plainRecords.ts';
import { readText, writeText } from '../kit/browserStorage.ts';
import { sha256Hex } from '../kit/sha256.ts';
import { translate } from '../kit/texts/translate.ts';
import { PACK_PREFIX, TRUSTED_KEYS } from './build.ts';
import { CloudError, cloudAnswer, ifAnswered, textWithin } from './cloudRequest.ts';
import { appliedPackVersions, type DataPackRecord, packStore } from './packStore.ts';

export interface DataCheckResult {
  /** Titles of the tables that were downloaded. */
  downloaded: string[];
  failed: string[];
  /** Time of the check, ms. */
  checkedAt: number;
}

const CHECKED_KEY = 'nivalo-calc:data-checked';
const ISSUED_KEY = 'nivalo-calc:data-issued';
/** Which public key vouched for the last list of packs. */
const SIGNER_KEY = 'nivalo-calc:data-signer';
const DAY_MS = 86_400_000;
/** Bytes of the largest pack; the program's own tables have a hundredth of it. */
const PACK_LIMIT = 20_000_000;
const MANIFEST_LIMIT = 1_000_000;

/** Replaces a built-in table. False when the new one cannot be used: then the built-in one stays. */
export function applyPack(name: string, version: string, data: unknown): boolean {
  if (!isPackName(name) || packFault(name, data) !== undefined) return false;
  replaceTable(name, data as object);
  appliedPackVersions.set(name, version);
  return true;
}

/** Applies what is stored, before anybody has read a table; names what was applied, each with its version. */
export async function applyStoredPacks(): Promise<string[]> {
  const store = packStore();
  const applied: string[] = [];
  for (const pack of await store.all()) {
    const { name, version } = pack;
    // A newer program brings newer tables, and no longer trusts a key that was stolen.
    if (!isNewerTable(pack) || !TRUSTED_KEYS.includes(pack.key)) await store.remove(name);
    else if (applyPack(name, version, dataOf(pack.text))) applied.push(`${name}@${version}`);
  }
  return applied;
}

/** Fetches what is newer than here. What it cannot trust as a whole it refuses with a `CloudError`. */
export async function checkDataUpdates(session: string | null): Promise<DataCheckResult> {
  const answer = await cloudAnswer('/v1/data/manifest', { method: 'GET' });
  const signed = parsed((await textWithin(answer, MANIFEST_LIMIT)) ?? '') as Partial<SignedManifest>;
  const key = await signerOf(signed);
  if (key === undefined) {
    throw new CloudError(0, 'Подпись справочников не сходится — обновление отклонено.');
  }
  const { issued, packs }: DataManifest = JSON.parse(signed.manifest!);
  const last = TRUSTED_KEYS.includes(readText(SIGNER_KEY)) ? Number(readText(ISSUED_KEY)) : 0;
  if (issued < last) {
    throw new CloudError(0, 'Сервер отдал устаревший список справочников — обновление отклонено.');
  }
  const stored = new Map((await packStore().all()).map(({ name, version }) => [name, version]));
  const result: DataCheckResult = { downloaded: [], failed: [], checkedAt: 0 };
  for (const entry of packs) {
    const { name, version, made = issued } = entry;
    if (!isPackName(name) || !isNewerTable({ name, made })) continue;
    if (!packVersionNewer(version, stored.get(name) ?? appliedPackVersions.get(name))) continue;
    const text = await download(entry, session);
    if (text !== undefined) await packStore().put({ name, version, made, key, text });
    (text === undefined ? result.failed : result.downloaded).push(packTitle(entry));
  }
  result.checkedAt = Date.now();
  writeText(CHECKED_KEY, String(result.checkedAt));
  if (typeof issued === 'number') {
    writeText(ISSUED_KEY, String(issued));
    writeText(SIGNER_KEY, key);
  }
  return result;
}

export function dataCheckDue(): boolean {
  return TRUSTED_KEYS.length > 0 && Math.abs(Date.now() - Number(readText(CHECKED_KEY))) > DAY_MS;
}

/** Whether a version, "major.minor", is newer than another, or the first. */
export function packVersionNewer(version: string, other: string | undefined): boolean {
  if (other === undefined) return true;
  const [major = 0, minor = 0] = version.split('.').map(Number);
  const [otherMajor = 0, otherMinor = 0] = other.split('.').map(Number);
  return major === otherMajor ? minor > otherMinor : major > otherMajor;
}

export function packTitle({ name, title }: Pick<PackEntry, 'name' | 'title'>): string {
  if (title && title !== name) return title;
  return isPackName(name) ? translate(`pack.${name}`) : name;
}

/** A pack from the service; nothing when it did not come, or came as something that cannot be used. */
async function download({ name, version, sha256, pro }: PackEntry, session: string | null) {
  const query = new URLSearchParams({ name, version });
  const answer = await ifAnswered(
    cloudAnswer(`/v1/data/pack?${query}`, { method: 'GET', session: pro ? session : null }),
  );
  if (!answer) return undefined;
  const text = await textWithin(answer, PACK_LIMIT);
  if (text === undefined || (await sha256Hex(text)) !== sha256) return undefined;
  return packFault(name as PackName, dataOf(text)) === undefined ? text : undefined;
}

function isNewerTable({ name, made }: Pick<DataPackRecord, 'name' | 'made'>): boolean {
  return isPackName(name) && !(made < Date.parse(DATA_PACKS[name].made));
}

function dataOf(text: string): unknown {
  return parsed(text).data;
}

/** The record in a text; an empty one when there is none. */
function parsed(text: string): Record<string, unknown> {
  const found = parseJson(text);
  return isRecord(found) ? found : {};
}

/** The trusted key whose signature it is; nothing for any other. */
async function signerOf({ manifest, sig }: Partial<SignedManifest>): Promise<string | undefined> {
  if (typeof manifest !== 'string' || typeof sig !== 'string') return undefined;
  for (const key of TRUSTED_KEYS) {
    try {
      const imported = await crypto.subtle.importKey('raw', bytesOf(key), 'Ed25519', false, ['verify']);
      const message = new TextEncoder().encode(PACK_PREFIX + manifest);
      if (await crypto.subtle.verify('Ed25519', imported, bytesOf(sig), message)) return key;
    } catch {
      // This key or signature cannot be read: the next key may fit.
    }
  }
  return undefined;
}

/** Bytes of a base64url text. */
function bytesOf(text: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(atob(text.replaceAll('-', '+').replaceAll('_', '/')), (letter) =>
    letter.charCodeAt(0),
  );
}
