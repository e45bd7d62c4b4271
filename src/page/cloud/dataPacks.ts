// Newer reference tables from the service: fetched when somebody trusted has signed them, in force from the next
// start on. Whoever reads the tables has the stored packs applied first.
import type { DataManifest, PackEntry, SignedManifest } from '../../cloud/records.ts';
import { DATA_PACKS, isPackName, type PackName, packFault, replaceTable } from '../../core/data/dataPacks.ts';
import { isRecord } from '../../core/plainRecords.ts';
import { readText, writeText } from '../kit/browserStorage.ts';
import { sha256Hex } from '../kit/sha256.ts';
import { translate } from '../kit/texts/translate.ts';
import { PACK_KEYS, PACK_PREFIX } from './build.ts';
import { CloudError, cloudAnswer, cloudRequest, ifAnswered } from './cloudRequest.ts';
import { type DataPackRecord, packStore } from './packStore.ts';

export interface DataCheckResult {
  /** Titles. */
  downloaded: string[];
  failed: string[];
  /** ms. */
  checkedAt: number;
}

/** In force as long as the page is open; the other tables are the built-in ones. */
export const appliedPackVersions = new Map<PackName, string>();

const CHECKED_KEY = 'nivalo-calc:data-checked';
const ISSUED_KEY = 'nivalo-calc:data-issued';
const DAY_MS = 86_400_000;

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
    // A newer program brings newer tables.
    if (!isNewerTable(pack)) await store.remove(name);
    else if (applyPack(name, version, dataOf(pack.text))) applied.push(`${name}@${version}`);
  }
  return applied;
}

/** Fetches what is newer than here. What it cannot trust as a whole it refuses with a `CloudError`. */
export async function checkDataUpdates(session: string | null): Promise<DataCheckResult> {
  const signed = await cloudRequest<SignedManifest>('/v1/data/manifest');
  if (!(await isTrusted(signed))) {
    throw new CloudError(0, 'Подпись справочников не сходится — обновление отклонено.');
  }
  const { issued, packs }: DataManifest = JSON.parse(signed.manifest);
  if (issued < Number(readText(ISSUED_KEY))) {
    throw new CloudError(0, 'Сервер отдал устаревший список справочников — обновление отклонено.');
  }
  const stored = new Map((await packStore().all()).map(({ name, version }) => [name, version]));
  const result: DataCheckResult = { downloaded: [], failed: [], checkedAt: 0 };
  for (const entry of packs) {
    const { name, version, made = issued } = entry;
    if (!isPackName(name) || !isNewerTable({ name, made })) continue;
    if (!packVersionNewer(version, stored.get(name) ?? appliedPackVersions.get(name))) continue;
    const text = await download(entry, session);
    if (text !== undefined) await packStore().put({ name, version, made, text });
    (text === undefined ? result.failed : result.downloaded).push(packTitle(entry));
  }
  result.checkedAt = Date.now();
  writeText(CHECKED_KEY, String(result.checkedAt));
  if (typeof issued === 'number') writeText(ISSUED_KEY, String(issued));
  return result;
}

export function dataCheckDue(): boolean {
  return PACK_KEYS.length > 0 && Date.now() - Number(readText(CHECKED_KEY)) > DAY_MS;
}

/** The built-in tables come back at the next start. */
export async function resetDataPacks(): Promise<void> {
  await packStore().clear();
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

/** Nothing when it did not come, or came as something that cannot be used. */
async function download({ name, version, sha256, pro }: PackEntry, session: string | null) {
  const query = new URLSearchParams({ name, version });
  const answer = await ifAnswered(
    cloudAnswer(`/v1/data/pack?${query}`, { method: 'GET', session: pro ? session : null }),
  );
  if (!answer) return undefined;
  const text = await answer.text();
  const isUsable =
    (await sha256Hex(text)) === sha256 && packFault(name as PackName, dataOf(text)) === undefined;
  return isUsable ? text : undefined;
}

function isNewerTable({ name, made }: Pick<DataPackRecord, 'name' | 'made'>): boolean {
  return isPackName(name) && !(made < Date.parse(DATA_PACKS[name].made));
}

function dataOf(text: string): unknown {
  try {
    const pack: unknown = JSON.parse(text);
    return isRecord(pack) ? pack.data : undefined;
  } catch {
    return undefined;
  }
}

async function isTrusted({ manifest, sig }: SignedManifest): Promise<boolean> {
  for (const key of PACK_KEYS) {
    try {
      const imported = await crypto.subtle.importKey('raw', bytesOf(key), 'Ed25519', false, ['verify']);
      const message = new TextEncoder().encode(PACK_PREFIX + manifest);
      if (await crypto.subtle.verify('Ed25519', imported, bytesOf(sig), message)) return true;
    } catch {
      // Neither key nor signature: the next one may fit.
    }
  }
  return false;
}

/** Of base64url. */
function bytesOf(text: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(atob(text.replaceAll('-', '+').replaceAll('_', '/')), (letter) =>
    letter.charCodeAt(0),
  );
}
