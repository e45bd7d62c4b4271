// The two databases of the firm's past proposals: the index that this program makes, and one of whole objects that may
// lie beside it.
import { join } from 'node:path';
import type { DatabaseSync } from 'node:sqlite';
import { type Config, ensureDirs } from '../config.ts';
import { openArchive } from './archiveQueries.ts';
import { openDb } from './database.ts';

export interface PastProposals {
  config: Pick<Config, 'indexDir'>;
  /** Opened when it is first asked for: it may lie on a drive that is not there yet. Fails while it cannot be. */
  index: () => DatabaseSync;
  close: () => void;
}

export function openPast(config: Pick<Config, 'indexDir'>): PastProposals {
  let db: DatabaseSync | undefined;
  return {
    config,
    index() {
      if (!db) {
        ensureDirs(config);
        db = openDb(join(config.indexDir, 'kp-index.sqlite'));
      }
      return db;
    },
    close() {
      db?.close();
      db = undefined;
    },
  };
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
