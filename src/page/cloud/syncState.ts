// What the comparison with the service remembers, for each account, and what the projects list shows of it.
import { readJson, writeJson } from '../kit/browserStorage.ts';
import { pageState } from '../kit/pageState.ts';
import { accountEmail } from './accountRecord.ts';
import type { SyncEntry } from './decide.ts';
import type { SyncReport } from './syncProjects.ts';

export interface SyncState {
  running: boolean;
  /** End of the last whole comparison, ms; 0 for none. */
  at: number;
  /** What went wrong; "" for nothing. */
  error: string;
  report: SyncReport | undefined;
  /** Projects changed on two computers, until the user has taken note of them. */
  conflicts: SyncReport['conflicts'];
}

const shown = pageState<SyncState>({ running: false, at: 0, error: '', report: undefined, conflicts: [] });

export const useSyncState = shown.use;

export function setSyncState(change: Partial<SyncState>): void {
  shown.set({ ...shown.get(), ...change });
}

/** Adds conflicts to those that the user has not seen yet. */
export function tellOfConflicts(conflicts: SyncReport['conflicts']): void {
  if (conflicts.length > 0) setSyncState({ conflicts: [...shown.get().conflicts, ...conflicts] });
}

interface SyncStores {
  /** Agreements by project id. */
  state: Record<string, SyncEntry>;
  /** Service and folder between which they were made: they say nothing of others. */
  between: string;
  /** Ids of deleted projects whose copies are still to be deleted. */
  deleted: string[];
  /**
   * Hashes of the firm's settings after they were last exchanged: as this computer has them, and the account. Earlier
   * versions kept the one of what they had sent.
   */
  profile: { own?: string; theirs?: string } | string;
  /** Ids of photos that lie in their folders. */
  photos: string[];
}

export function syncStoreKey(kind: keyof SyncStores, account = accountEmail()): string {
  return `nivalo-calc:sync:${kind}:${account}`;
}

export function readSyncStore<Kind extends keyof SyncStores>(
  kind: Kind,
  fallback: SyncStores[Kind],
  account?: string,
): SyncStores[Kind] {
  return (readJson(syncStoreKey(kind, account)) as SyncStores[Kind] | null | undefined) ?? fallback;
}

export function writeSyncStore<Kind extends keyof SyncStores>(
  kind: Kind,
  value: SyncStores[Kind],
  account?: string,
): void {
  writeJson(syncStoreKey(kind, account), value);
}
