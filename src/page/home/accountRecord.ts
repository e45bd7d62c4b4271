// Who is signed in. The stored record alone decides: no server is asked when the page starts.
import { useSyncExternalStore } from 'react';
import { onlyText } from '../../core/plainRecords.ts';
import { readJson, writeJson } from './browserStorage.ts';

export interface AccountRecord {
  /** The key that the service asks for; null when nobody is signed in. */
  session: string | null;
  /** Stays after signing out, for the next time. */
  email: string;
}

const ACCOUNT_KEY = 'nivalo-calc:account';

let record = storedRecord();
const subscribers = new Set<() => void>();

export function accountSession(): string | null {
  return record.session;
}

export function accountEmail(): string {
  return record.email;
}

export function useAccount(): { signedIn: boolean; email: string } {
  const { session, email } = useSyncExternalStore(subscribe, () => record);
  return { signedIn: session !== null, email };
}

export function setAccount(next: AccountRecord): void {
  writeJson(ACCOUNT_KEY, next);
  publish(next);
}

/** The service no longer knows a session. A newer one, also of another window, stays. */
export function endSession(session: string): void {
  if (record.session !== session) return;
  const stored = storedRecord();
  if (stored.session === session) setAccount({ ...record, session: null });
  else publish(stored);
}

function publish(next: AccountRecord): void {
  record = next;
  for (const tell of [...subscribers]) tell();
}

function subscribe(tell: () => void): () => void {
  subscribers.add(tell);
  return () => subscribers.delete(tell);
}

function storedRecord(): AccountRecord {
  const { session, email } = (readJson(ACCOUNT_KEY) ?? {}) as Partial<Record<keyof AccountRecord, unknown>>;
  return {
    session: onlyText(session) || null,
    email: onlyText(email),
  };
}
