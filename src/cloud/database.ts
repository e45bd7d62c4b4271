// The one file of the account service.
import { chmodSync, closeSync, existsSync, mkdirSync, openSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { moveEntry, OWNER_ONLY } from '../server/wholeFile.ts';

const FILE = 'accounts.sqlite';
/** What SQLite may leave beside its file after a crash; it belongs to that very file. */
const COMPANIONS = ['', '-journal', '-wal', '-shm'];

/** SQLite's codes for a damaged file and for a file of another kind. */
const DAMAGED = [11, 26];

export const TABLES = `
  CREATE TABLE IF NOT EXISTS accounts (
    id INTEGER PRIMARY KEY,
    email TEXT NOT NULL UNIQUE,
    password TEXT NOT NULL,
    profile TEXT
  ) STRICT;
  CREATE TABLE IF NOT EXISTS sessions (
    hash TEXT PRIMARY KEY,
    account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    device TEXT NOT NULL,
    deviceName TEXT NOT NULL,
    UNIQUE (account, device)
  ) STRICT;
  CREATE TABLE IF NOT EXISTS projects (
    account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    id TEXT NOT NULL,
    name TEXT NOT NULL,
    text TEXT NOT NULL,
    rev INTEGER NOT NULL,
    hash TEXT NOT NULL,
    updated INTEGER NOT NULL,
    deleted INTEGER NOT NULL,
    PRIMARY KEY (account, id)
  ) STRICT;
  CREATE TABLE IF NOT EXISTS revisions (
    account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    id TEXT NOT NULL,
    rev INTEGER NOT NULL,
    PRIMARY KEY (account, id, rev)
  ) STRICT, WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS texts (
    account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    id TEXT NOT NULL,
    hash TEXT NOT NULL,
    PRIMARY KEY (account, id, hash)
  ) STRICT, WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS counters (
    day TEXT NOT NULL,
    event TEXT NOT NULL,
    detail TEXT NOT NULL,
    n INTEGER NOT NULL,
    PRIMARY KEY (day, event, detail)
  ) STRICT;
`;

export function openDatabase(folder: string): DatabaseSync {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  keepFromOthers(folder);
  // A firm's service and the program may have the same file open: each waits for the other.
  const database = new DatabaseSync(join(folder, FILE), { timeout: 5000 });
  try {
    database.exec(TABLES);
    return database;
  } catch (error) {
    database.close();
    throw error;
  }
}

/**
 * Lets only the owner read projects and password hashes, whoever made the folder: also in files of earlier versions,
 * and in those set aside. SQLite gives the companions that it makes the rights of their file.
 */
function keepFromOthers(folder: string): void {
  closeSync(openSync(join(folder, FILE), 'a', OWNER_ONLY));
  for (const name of readdirSync(folder)) {
    if (!name.includes('.sqlite')) continue;
    try {
      chmodSync(join(folder, name), OWNER_ONLY);
    } catch {
      // The disk knows no owners, or the file is another user's: the service works all the same.
    }
  }
}

export function isDamaged(error: unknown): boolean {
  const { errcode } = (error ?? {}) as { errcode?: number };
  return errcode !== undefined && DAMAGED.includes(errcode & 0xff);
}

/** Makes room for a new file; answers the name that the damaged one has now. */
export function setAside(folder: string): string {
  const name = `damaged ${new Date().toISOString().replace(/[:.]/g, '-')}.sqlite`;
  for (const ending of COMPANIONS) {
    const path = join(folder, FILE + ending);
    if (existsSync(path)) moveEntry(path, join(folder, name + ending));
  }
  return name;
}
