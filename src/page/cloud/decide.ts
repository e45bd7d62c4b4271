// What becomes of one project when this computer and the service are compared. One rule stands above all: a text that
// no other place holds is never written over.

/** How file and copy looked when they last agreed. */
export interface SyncEntry {
  /** Revision of the service's copy. */
  rev: number;
  /** Hash of the text; `GONE` when both had none. */
  hash: string;
  /** Time of the file, ms. */
  mtime: number;
  /** Path of the file: a copy made in a file manager has the same id. Earlier versions did not note it. */
  file?: string;
}

export const GONE = '';

export interface Sides {
  /** Hash of the file's text; absent when there is no file. */
  here?: string | undefined;
  /** The user has deleted it in this program. */
  isDeletedHere?: boolean;
  there?: { rev: number; hash: string; deleted: boolean } | undefined;
  agreed?: Pick<SyncEntry, 'rev' | 'hash'> | undefined;
}

export type SyncStep =
  /** Both sides are the same: only the agreement is noted, or forgotten with a project that is nowhere any more. */
  | 'note'
  | 'forget'
  /** One side has it from the other. */
  | 'send'
  | 'take'
  /** Both sides have changed: the later one counts, the other becomes a project of its own. */
  | 'keepBoth'
  /** The deletion is passed on. */
  | 'trashHere'
  | 'deleteThere';

export function decide({ here, isDeletedHere = false, there, agreed }: Sides): SyncStep {
  if (!there) return here === undefined ? 'forget' : 'send';
  // A service that was set back to an older backup lags behind; it has not moved on.
  const hasMovedThere = !agreed || there.rev > agreed.rev;
  const isKnownThere = here === agreed?.hash || here === there.hash;
  if (here === undefined) {
    if (there.deleted) return 'note';
    return isDeletedHere && !hasMovedThere ? 'deleteThere' : 'take';
  }
  if (there.deleted) {
    // A file that came back after both had agreed on its end was fetched out of the trash.
    return isKnownThere && hasMovedThere && agreed?.hash !== GONE ? 'trashHere' : 'send';
  }
  if (here === there.hash) return 'note';
  if (!hasMovedThere) return 'send';
  return here === agreed?.hash ? 'take' : 'keepBoth';
}
