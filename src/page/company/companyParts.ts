// The firm's settings as the browser keeps them: one key a part, and all of them as one bundle.
import type { PriceBook, PriceMemory } from '../../core/estimate/priceBook.ts';
import { isRecord, onlyText } from '../../core/plainRecords.ts';
import { STORED_COMPANY } from '../../core/project/file/storedCompany.ts';
import type { CompanyBrand } from '../../core/proposal/company.ts';
import type { CostSettings, KpState } from '../../core/records.ts';
import { readJson, writeJson } from '../kit/browserStorage.ts';
import { changedEntries } from './companyMerge.ts';

export interface CompanyParts {
  priceBook: PriceBook;
  /** Choices of articles, offered again in every project. */
  memory: PriceMemory;
  /** Terms of new proposals. */
  kp: KpState;
  costSettings: CostSettings;
  brand: CompanyBrand;
}

/** What the company file, the account and the backup hold, its keys in the order in which they are written. */
export interface CompanyBundle extends Partial<CompanyParts> {
  version: 1;
  /** ISO time of the last change, "" when unknown. */
  updatedAt: string;
  /** In the company file: `updatedAt` of the versions that this one was built on, and its own. */
  versions?: readonly string[];
  /** When its entries were last changed, for the account. */
  times?: EntryTimes;
}

/** ISO times by entry name. Of entries from before such times were kept, nobody knows one. */
export type EntryTimes = Readonly<Record<string, string>>;

const KEYS: Record<keyof CompanyParts, string> = {
  priceBook: 'nivalo-calc:pricebook',
  memory: 'nivalo-calc:price-memory',
  kp: 'nivalo-calc:company-kp',
  costSettings: 'nivalo-calc:company-cost',
  brand: 'kelvora:company-brand',
};
export const PARTS = Object.keys(KEYS) as (keyof CompanyParts)[];
const CHANGED_KEY = 'nivalo-calc:company-at';
const OWN_KEY = 'nivalo-calc:company-own';
const TIMES_KEY = 'nivalo-calc:company-times';

/** Whether the browser keeps a part under this key. */
export function isCompanyKey(key: string | null): boolean {
  return Object.values(KEYS).some((known) => known === key);
}

/** A stored part without what is damaged in it; nothing when it is missing or unreadable. */
export function readPart<Part extends keyof CompanyParts>(part: Part): CompanyParts[Part] | undefined {
  return soundPart(part, readJson(KEYS[part]));
}

/** A part from elsewhere without what is damaged in it. */
export function soundPart<Part extends keyof CompanyParts>(part: Part, value: unknown) {
  return STORED_COMPANY[part](value, { values: 0 }) as CompanyParts[Part] | undefined;
}

/**
 * Stores what the user has changed, nothing to remove it; false when the browser has no room for it. `before` is what
 * held until then: where nothing was stored yet, the usual values.
 */
export function writePart<Part extends keyof CompanyParts>(
  part: Part,
  value: CompanyParts[Part] | undefined,
  before: CompanyParts[Part] | undefined = readPart(part),
): boolean {
  if (!storePart(part, value)) return false;
  const own = ownChanges();
  // Before the firm's file was ever read, a new computer has its defaults only.
  if (own.seen !== undefined) {
    const names = changedNames(part, before, value);
    keepOwnChanges({ ...own, changed: [...new Set([...own.changed, ...names])] });
    if (names.length > 0) keepTimes(changedNow(names, entryTimes()));
  }
  return true;
}

/** Stores what others have changed. */
export function storePart<Part extends keyof CompanyParts>(
  part: Part,
  value: CompanyParts[Part] | undefined,
): boolean {
  return writeJson(KEYS[part], value);
}

/** Stands before the first version that a firm has ever had, and is earlier than any. */
const BEGINNING = '0';

/** What this computer has to tell the others. */
export interface OwnChanges {
  /** Time of the company file when it was last read or written here, ms; 0 for none. Absent: never yet. */
  seen?: number | undefined;
  /** Entries changed since then, as `entryName` names them. */
  changed: readonly string[];
  /** Versions of the company file that the settings here are built on. */
  versions?: readonly string[];
  /** The version in which each entry changed here was last sent. */
  sent?: Readonly<Record<string, string>>;
}

export function ownChanges(): Required<OwnChanges> {
  const { seen, changed, versions, sent } = (readJson(OWN_KEY) ?? {}) as Record<string, unknown>;
  return {
    seen: typeof seen === 'number' ? seen : undefined,
    changed: Array.isArray(changed) ? changed : [],
    versions: Array.isArray(versions) ? versions : [BEGINNING],
    sent: isRecord(sent) ? (sent as Record<string, string>) : {},
  };
}

export function keepOwnChanges(own: OwnChanges): void {
  writeJson(OWN_KEY, own.seen === undefined ? undefined : own);
}

/** Full names of the entries in which two states of a part differ. */
export function changedNames(part: keyof CompanyParts, before: unknown, after: unknown): string[] {
  return changedEntries(part, before, after).map((name) => entryName(part, name));
}

export function entryTimes(): EntryTimes {
  const times = readJson(TIMES_KEY);
  return isRecord(times) ? (times as EntryTimes) : {};
}

/** The times after a change of these entries: later than those before, even where the clock of a computer is slow. */
export function changedNow(names: readonly string[], times: EntryTimes): EntryTimes {
  const timeOf = (name: string) => Math.max(Date.now(), Date.parse(times[name] ?? '') + 1 || 0);
  const changed = names.map((name) => [name, new Date(timeOf(name)).toISOString()]);
  return { ...times, ...Object.fromEntries(changed) };
}

/** Of each entry the later time. Whoever has the same value has it since then. */
export function laterTimes(a: EntryTimes, b: EntryTimes): Record<string, string> {
  const times = { ...a };
  for (const [name, time] of Object.entries(b)) if (time > (times[name] ?? '')) times[name] = time;
  return times;
}

export function keepTimes(times: EntryTimes): void {
  writeJson(TIMES_KEY, times);
}

export function entryName(part: keyof CompanyParts, name: string): string {
  return `${part}/${name}`;
}

/** ISO time of the last change of any part, "" when none was stamped. */
export function companyChangedAt(): string {
  return onlyText(readJson(CHANGED_KEY));
}

export function stampCompany(time: string): void {
  writeJson(CHANGED_KEY, time || undefined);
}

export function companyBundle(): CompanyBundle {
  const parts = PARTS.map((part) => [part, readPart(part)]).filter(([, value]) => value !== undefined);
  return { version: 1, updatedAt: companyChangedAt(), ...Object.fromEntries(parts) };
}

/** Stores the parts that a bundle holds; the others stay. False when there was no room for all of them. */
export function applyCompanyBundle(bundle: CompanyBundle): boolean {
  const held = PARTS.filter((part) => isRecord(bundle[part]));
  const stored = held.filter((part) => writePart(part, bundle[part]!));
  stampCompany(bundle.updatedAt);
  return stored.length === held.length;
}

/** Whether a value from outside is a bundle with at least one of these parts. */
export function isCompanyBundle(
  value: unknown,
  parts: (keyof CompanyParts)[] = PARTS,
): value is CompanyBundle {
  return isRecord(value) && value.version === 1 && parts.some((part) => isRecord(value[part]));
}

export function loadBrand(): CompanyBrand {
  return readPart('brand') ?? {};
}

/** A record from elsewhere. It must not lead the projects of this computer into another folder. */
export function withFolderOfHere({ kpFolder: _, ...brand }: CompanyBrand): CompanyBrand {
  const { kpFolder } = loadBrand();
  return { ...brand, ...(kpFolder && { kpFolder }) };
}

/** Stores the record; false when there is no room for it. `touchCompany` then tells the other windows of the firm. */
export function saveBrand(brand: CompanyBrand): boolean {
  return writePart('brand', brand);
}

/** The folder that the company record names for projects and proposals. */
export function kpRoot(): string {
  return loadBrand().kpFolder?.trim() ?? '';
}
