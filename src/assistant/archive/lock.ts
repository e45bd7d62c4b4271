// Work on the archive that must not be done twice at once, by whatever program: the service and the command line share
// the index.
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { Refusal } from '../../server/answer.ts';

/** SQLite's code for a file that somebody else holds. */
const BUSY = 5;

/**
 * Runs `work` while nobody else does work of that name. The lock is one of the operating system, held through an empty
 * database of its own: it goes with the process, however that ends.
 */
export async function alone<Result>(
  { indexDir }: { indexDir: string },
  name: string,
  work: () => Promise<Result>,
): Promise<Result> {
  const lock = new DatabaseSync(join(indexDir, `${name}.lock`), { timeout: 0 });
  try {
    try {
      lock.exec('BEGIN EXCLUSIVE');
    } catch (error) {
      throw (error as { errcode?: number }).errcode === BUSY ? new Refusal(409, 'уже идёт обработка') : error;
    }
    return await work();
  } finally {
    lock.close();
  }
}
