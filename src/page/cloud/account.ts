// Signing in and out, and what a user may do with his account.
import { keptId } from '../kit/ids.ts';
import { accountEmail, accountSession, setAccount } from './accountRecord.ts';
import { cloudRequest } from './cloudRequest.ts';

/** Signs in, or makes a new account. Failures of all calls here carry the sentence that the user reads. */
export async function signIn(mode: 'login' | 'register', email: string, password: string): Promise<void> {
  await openSession(`/v1/auth/${mode}`, { email, password });
}

/** Has a one-time code sent by mail. */
export async function requestPasswordReset(email: string): Promise<void> {
  await cloudRequest('/v1/auth/reset', { email });
}

export async function confirmPasswordReset(email: string, code: string, password: string): Promise<void> {
  await openSession('/v1/auth/reset/confirm', { email, code, password });
}

/** Signs out. Always succeeds at once; the service hears of it when it can be reached. */
export async function signOut(): Promise<void> {
  const session = accountSession();
  setAccount({ session: null, email: accountEmail() });
  if (session) await cloudRequest('/v1/auth/logout', {}, session).catch(() => {});
}

/** Changes the password. Other computers have to sign in again. */
export async function changePassword(old: string, next: string): Promise<void> {
  const session = accountSession();
  if (session) await cloudRequest('/v1/auth/password', { old, password: next }, session);
}

/** Removes the account from the service for good. Projects in the folder stay. */
export async function deleteAccount(password: string): Promise<void> {
  const session = accountSession();
  if (!session) return;
  await cloudRequest('/v1/auth/delete', { password }, session);
  setAccount({ session: null, email: '' });
}

async function openSession(path: string, fields: { email: string; password: string; code?: string }) {
  const device = { device: keptId('nivalo-calc:device', 'pc-'), deviceName: deviceName() };
  const { session } = await cloudRequest<{ session: string }>(path, { ...fields, ...device });
  setAccount({ session, email: fields.email.trim().toLowerCase() });
}

/** Name of this device, such as "Win32 Edge". */
function deviceName(): string {
  const { platform, userAgent } = navigator;
  const families = { 'Edg/': 'Edge', 'Chrome/': 'Chrome', 'Firefox/': 'Firefox' };
  const family = Object.entries(families).find(([mark]) => userAgent.includes(mark))?.[1];
  return `${platform} ${family ?? ''}`.trim();
}
