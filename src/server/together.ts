// Changes of a database that belong together.
import type { DatabaseSync } from 'node:sqlite';

/** All the changes that `run` makes, or none of them. */
export function together<Result>(database: DatabaseSync, run: () => Result): Result {
  database.exec('BEGIN IMMEDIATE');
  try {
    const result = run();
    database.exec('COMMIT');
    return result;
  } catch (error) {
    if (database.isTransaction) database.exec('ROLLBACK'); // a full disk has ended it already
    throw error;
  }
}
