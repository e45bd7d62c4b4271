// The two databases of the firm's past proposals: the index that this program makes, and one of whole objects that may
// lie beside it.
import { join } from 'node:path';
import type { DatabaseSync } from 'node:sqlite';
import { type Config, ensureDirs } from '../config.ts';
import { openArchive } from './archiveQueries.ts';
import { openDb } from './database.ts';

export interface PastProposals {
  config: Pick<Config, 'indexDir'>;
  /**
   * The index, opened when it is first asked for: it may lie on a drive that is not there yet. Fails while it cannot be
   * opened.
   */
  index: () => DatabaseSync;
  close: () => void;
}

export function openPast(config: Pick<Config, 'indexDir'>): PastProposals {
  let db: DatabaseSync | undefined;
  return {
    config,
    index() {
      if (db && !isAlive(db)) {
        db.close();
        db = undefined;
      }
      db ??= openIndex(config);
      return db;
    },
    close() {
      db?.close();
      db = undefined;
    },
  };
}

/** SQLite's codes: another program is writing; the file is damaged; there is something else in it. */
const [BUSY, CORRUPT, NOT_A_DATABASE] = [5, 11, 26];

/**
 * Whether the open file can still be read. After its drive was away for a while it is lost, and works again only when
 * opened anew.
 */
function isAlive(db: DatabaseSync): boolean {
  try {
    db.prepare('PRAGMA schema_version').get();
    return true;
  } catch (error) {
    return codeOf(error) === BUSY;
  }
}

function openIndex(config: Pick<Config, 'indexDir'>): DatabaseSync {
  const file = join(config.indexDir, 'kp-index.sqlite');
  try {
    ensureDirs(config);
    return openDb(file);
  } catch (error) {
    if ([CORRUPT, NOT_A_DATABASE].includes(codeOf(error))) {
      throw new Error(
        `индекс архива повреждён. Верните его из резервной копии или уберите файл ${file} и обновите базу: разбор начнётся заново.`,
      );
    }
    throw new Error(`индекс архива не открывается: ${file} (${(error as Error).message})`);
  }
}

/** The code of an error without the details that SQLite adds in the higher bits. */
function codeOf(error: unknown): number {
  return ((error as { errcode?: number }).errcode ?? 0) & 0xff;
}

/** Runs a query with the database of objects, where there is one. */
export function withArchive<Result>(
  { config }: PastProposals,
  query: (archive: DatabaseSync | undefined) => Result,
): Result {
  const archive = openArchive(config);
  try {
    return query(archive);
  } finally {
    archive?.close();
  }
}
