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
  /** Name of the save that made it: some disks tell times apart only by seconds. Earlier versions did not note it. */
  save?: string;
  /** Path of the file: a copy made in a file manager has the same id. Earlier versions did not note it. */
  file?: string;
  /**
   * Since when the file has been missing, back after its end or older than before, ms: what a synchronised folder brings
   * may be late.
   */
  since?: number;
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
  /** The texts say which of them is the newer one. */
  | 'readBoth'
  /** The deletion is passed on. */
  | 'trashHere'
  /** The file was here: somebody has deleted it, or it is on its way. */
  | 'seekFile'
  /** The file came back after both had agreed on its end: somebody has fetched it, or its end is on its way. */
  | 'awaitEnd';

/** Whether the account has gone on since both agreed. A service that was set back to an older backup lags behind. */
export function hasMoved(there: { rev: number }, agreed: Pick<SyncEntry, 'rev'> | undefined): boolean {
  return !agreed || there.rev > agreed.rev;
}

export function decide({ here, isDeletedHere = false, there, agreed }: Sides): SyncStep {
  if (!there) return here === undefined ? 'forget' : 'send';
  const hasMovedThere = hasMoved(there, agreed);
  if (here === undefined) {
    if (there.deleted) return 'note';
    return isDeletedHere || (agreed && agreed.hash !== GONE) ? 'seekFile' : 'take';
  }
  if (there.deleted) {
    if (agreed?.hash === GONE) return here === there.hash ? 'awaitEnd' : 'send';
    const isKnownThere = here === agreed?.hash || here === there.hash;
    return isKnownThere && hasMovedThere ? 'trashHere' : 'send';
  }
  if (here === there.hash) return 'note';
  // The account's text was deleted, and another file had the same id.
  if (isDeletedHere && !hasMovedThere) return 'send';
  // Whoever has saved there had the text that lies here. Nobody can say so of a file: the folder may be synchronised, or
  // an older one put back.
  return here === agreed?.hash && hasMovedThere ? 'take' : 'readBoth';
}
