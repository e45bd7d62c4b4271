// Who is signed in. The stored record alone decides: no server is asked when the page starts.
import { onlyText } from '../../core/plainRecords.ts';
import { readJson, writeJson } from '../kit/browserStorage.ts';
import { pageState } from '../kit/pageState.ts';

export interface AccountRecord {
  /** The key that the service asks for; null when nobody is signed in. */
  session: string | null;
  /** The address stays after signing out, for the next time. */
  email: string;
}

const ACCOUNT_KEY = 'nivalo-calc:account';

const account = pageState(storedRecord());

export function accountSession(): string | null {
  return account.get().session;
}

export function accountEmail(): string {
  return account.get().email;
}

export function useAccount(): { signedIn: boolean; email: string } {
  const { session, email } = account.use();
  return { signedIn: session !== null, email };
}

export function setAccount(next: AccountRecord): void {
  writeJson(ACCOUNT_KEY, next);
  account.set(next);
}

/** Ends a session that the service no longer knows. A newer one, also of another window, stays. */
export function endSession(session: string): void {
  if (accountSession() !== session) return;
  const stored = storedRecord();
  if (stored.session === session) setAccount({ session: null, email: accountEmail() });
  else account.set(stored);
}

function storedRecord(): AccountRecord {
  const { session, email } = (readJson(ACCOUNT_KEY) ?? {}) as Partial<Record<keyof AccountRecord, unknown>>;
  return {
    session: onlyText(session) || null,
    email: onlyText(email),
  };
}
