// Accounts and who is signed in to them.
import { createHash, randomBytes, randomInt } from 'node:crypto';
import type { DatabaseSync } from 'node:sqlite';
import { onlyText, parseJson } from '../core/plainRecords.ts';
import { type Body, Refusal } from '../server/answer.ts';
import { together } from '../server/together.ts';
import type { AssistantPort } from './assistant.ts';
import { hashPassword, isPassword, limitGuesses, type WrongPasswords } from './passwords.ts';

export interface Account {
  id: number;
  email: string;
  /** The password as `hashPassword` made it. */
  password: string;
}

/** An account that a request has shown the session of. */
export interface SignedIn extends Account {
  /** The session as it is stored. */
  session: string;
}

/** Ids are never given again: a new account must not come upon the conversations of a deleted one. */
const MAX_ID = 2 ** 48 - 1;

/** What the calls about accounts work on. */
export interface AccountStore {
  database: DatabaseSync;
  wrong: WrongPasswords;
  assistant: AssistantPort;
  /** Folder of the data packs. */
  packs: string;
}

export async function register({ database }: AccountStore, body: Body): Promise<{ session: string }> {
  const { email, password } = credentials(body);
  const { changes } = database
    .prepare('INSERT INTO accounts (id, email, password) VALUES (?, ?, ?) ON CONFLICT DO NOTHING')
    .run(randomInt(MAX_ID), email, await hashPassword(password));
  if (changes === 0) throw new Refusal(409, 'Эта почта уже зарегистрирована. Войдите с её паролем.');
  return openSession(database, accountOf(database, email)!, body);
}

export async function login(store: AccountStore, body: Body): Promise<{ session: string }> {
  const { email, password } = credentials(body);
  const account = await provenAccount(store, email, password);
  if (!account) throw new Refusal(401, 'Неверная почта или пароль.');
  return openSession(store.database, account, body);
}

export function logout({ database }: AccountStore, { session }: SignedIn): void {
  database.prepare('DELETE FROM sessions WHERE hash = ?').run(session);
}

/** Ends all other sessions of the account. */
export async function changePassword(store: AccountStore, { email, session }: SignedIn, body: Body) {
  const next = await hashPassword(newPassword(body.password));
  const { id } = await ownAccount(store, email, body.old);
  const { database } = store;
  together(database, () => {
    database.prepare('UPDATE accounts SET password = ? WHERE id = ?').run(next, id);
    database.prepare('DELETE FROM sessions WHERE account = ? AND hash <> ?').run(id, session);
  });
}

/** Deletes an account with everything that is stored for it. */
export async function deleteAccount(store: AccountStore, { email }: SignedIn, body: Body): Promise<void> {
  const { id } = await ownAccount(store, email, body.password);
  store.database.prepare('DELETE FROM accounts WHERE id = ?').run(id);
}

/**
 * The firm's settings as a computer of the account last sent them; none when the asker has them, as `unless` tells: the
 * SHA-256 of their text.
 */
export function readProfile(
  { database }: AccountStore,
  { id }: SignedIn,
  unless: string,
): { data?: unknown } {
  const row = database.prepare('SELECT profile FROM accounts WHERE id = ?').get(id);
  const text = onlyText(row?.profile);
  return hashOf(text) === unless ? {} : { data: parseJson(text) ?? {} };
}

/** The firm's settings, for the account's other computers. */
export function saveProfile({ database }: AccountStore, { id }: SignedIn, { data }: Body): void {
  database.prepare('UPDATE accounts SET profile = ? WHERE id = ?').run(JSON.stringify(data ?? {}), id);
}

/** The account whose session a request shows. */
export function signedIn(database: DatabaseSync, authorization = ''): SignedIn | undefined {
  const token = /^Bearer (\S+)$/.exec(authorization)?.[1];
  if (token === undefined) return undefined;
  return database
    .prepare(
      `SELECT accounts.id, email, password, hash AS session
       FROM sessions JOIN accounts ON accounts.id = account WHERE hash = ?`,
    )
    .get(hashOf(token)) as SignedIn | undefined;
}

/** Opens a session. An account has one on each device: signing in anew replaces the former. */
function openSession(database: DatabaseSync, { id }: Account, { device, deviceName }: Body) {
  const session = randomBytes(32).toString('hex');
  database
    .prepare('INSERT OR REPLACE INTO sessions (hash, account, device, deviceName) VALUES (?, ?, ?, ?)')
    .run(hashOf(session), id, onlyText(device), onlyText(deviceName));
  return { session };
}

function credentials({ email, password }: Body): { email: string; password: string } {
  const address = onlyText(email).trim().toLowerCase();
  if (!/^[^\s@]+@[^\s@]+$/.test(address)) throw new Refusal(400, 'Введите адрес почты.');
  return { email: address, password: newPassword(password) };
}

function newPassword(password: unknown): string {
  const text = onlyText(password);
  if (text.length < 8) throw new Refusal(400, 'Пароль должен быть не короче 8 знаков.');
  return text;
}

/** The account of a user who is signed in and repeats his password. */
async function ownAccount(store: AccountStore, email: string, password: unknown): Promise<Account> {
  const account = await provenAccount(store, email, onlyText(password));
  if (!account) throw new Refusal(403, 'Неверный пароль.');
  return account;
}

async function provenAccount(
  { database, wrong }: AccountStore,
  email: string,
  password: string,
): Promise<Account | undefined> {
  const stored = accountOf(database, email)?.password;
  const right = await limitGuesses(wrong, email, () => isPassword(password, stored));
  const account = accountOf(database, email);
  // The password may have been changed during the check.
  return right && account?.password === stored ? account : undefined;
}

function accountOf(database: DatabaseSync, email: string): Account | undefined {
  return database.prepare('SELECT id, email, password FROM accounts WHERE email = ?').get(email) as
    | Account
    | undefined;
}

function hashOf(text: string): string {
  return createHash('sha256').update(text).digest('hex');
}
