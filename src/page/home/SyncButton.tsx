/*
 * Turns the shared sync state into the label of one button, whose click starts a new run with
 * `mayRefill` set.
 */
import { fmtWhen } from '../../core/text/dates.ts';
import { runSync } from '../cloud/projectSync.ts';
import { type SyncState, useSyncState } from '../cloud/syncState.ts';
import { translate } from '../kit/texts/translate.ts';
import { tip } from '../kit/tip.ts';
import styles from './ProjectsRail.module.css';

/** Whether the projects lie at the service, too; a click compares them now. */
export function SyncButton() {
  const state = useSyncState();
  return (
    <button
      type="button"
      className={styles.sync}
      {...tip(translate('sync.hint'))}
      onClick={() => runSync({ mayRefill: true })}
    >
      {textOf(state)}
    </button>
  );
}

function textOf({ running, error, at }: SyncState): string {
  // The order decides: a run in progress hides an earlier error, and an error hides the time of
  // the last sync.
  if (running) return translate('sync.running');
  if (error) return translate('sync.error', { error });
  return at > 0 ? translate('sync.done', { time: fmtWhen(at).slice(-5) }) : translate('sync.never');
}
