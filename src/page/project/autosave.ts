// When the open project is saved by itself, and what keeps it from that.
import type { LinkedFile } from './linkedFile.ts';
import type { Turn, Turns } from './turns.ts';

/**
 * Time from the last edit to the save; steady typing puts it off until so long after the first edit that is not saved.
 */
const SAVE_MS = 5000;
const SAVE_AT_LATEST_MS = 60_000;
/** Time between two tries at a folder that does not answer, and how long a save by itself waits for its answer. */
export const RETRY_MS = 30_000;

export interface AutosaveParts {
  now: () => number;
  /** Runs something after so many ms; gives the way to call that off. */
  later: (run: () => void, ms: number) => () => void;
  file: Pick<LinkedFile, 'link' | 'isUnsaved'>;
  queue: Turns;
  /** What the user may have to wait for. */
  savingText: () => string;
  /** Tries to save, and reports to `failed`, `stop` or `follow`. */
  save: (turn: Turn) => Promise<void>;
  /** Hears that `trouble` may have changed. */
  onTrouble: () => void;
}

export interface Autosave {
  /** Why the file does not follow the edits. */
  trouble: () => string | undefined;
  /** Puts the next save where it belongs after an edit. */
  plan: () => void;
  /** Saves now what is not saved. */
  run: () => Promise<void>;
  /** Tells that the folder could not be reached: the next try waits. */
  failed: (why: string) => void;
  /** Tells that nothing is to be saved by itself until the user has decided. */
  stop: (trouble: string) => void;
  /** Tells that file and present agree, but for edits made since then. */
  follow: (since?: number) => void;
}

export function autosave(parts: AutosaveParts): Autosave {
  const { now, later, file, queue, savingText, save, onTrouble } = parts;
  let trouble: string | undefined;
  let callOff = () => {};
  /** A newer file stops it until the user has decided. */
  let isStopped = false;
  let isSaving = false;
  /** Time of the first edit that the file does not hold. */
  let unsavedSince: number | undefined;
  let failedAt = Number.NEGATIVE_INFINITY;

  const isWanted = () => file.link !== null && !isStopped && file.isUnsaved;

  const plan = () => {
    callOff();
    // A clock that was set back must not put the next save off.
    failedAt = Math.min(failedAt, now());
    unsavedSince = file.isUnsaved ? Math.min(unsavedSince ?? now(), now()) : undefined;
    if (unsavedSince === undefined || !isWanted() || isSaving) return;
    const due = Math.min(now() + SAVE_MS, unsavedSince + SAVE_AT_LATEST_MS);
    callOff = later(run, Math.max(0, due - now(), failedAt + RETRY_MS - now()));
  };

  const run = async () => {
    callOff();
    if (!isWanted()) return;
    isSaving = true;
    const saving = queue.run(savingText(), false, async (turn) => {
      if (isWanted()) await save(turn);
      return true;
    });
    const isAnswered = await saving.finally(() => {
      isSaving = false;
    });
    if (!isAnswered && file.link) failed('нет ответа');
    // A file that was locked, or a folder that was away, may be there again without another edit.
    plan();
  };

  const failed = (why: string) => {
    failedAt = now();
    trouble = `Папка проектов недоступна: ${why}`;
    onTrouble();
  };

  return {
    trouble: () => trouble,
    plan,
    run,
    failed,
    stop(why) {
      isStopped = true;
      trouble = why;
      onTrouble();
    },
    follow(since) {
      isStopped = false;
      failedAt = Number.NEGATIVE_INFINITY;
      unsavedSince = since;
      trouble = undefined;
      onTrouble();
      plan();
    },
  };
}
