import { setSyncState, useSyncState } from '../cloud/syncState.ts';
import { LinkButton } from '../kit/Button.tsx';
import { Note } from '../kit/Note.tsx';
import { translate } from '../kit/texts/translate.ts';
import styles from './ProjectsHome.module.css';

/** Projects that were changed on two computers at once: both texts are there, under these names. */
export function SyncConflicts() {
  const { conflicts } = useSyncState();
  if (conflicts.length === 0) return null;
  return (
    <Note
      kind="warn"
      className={styles.note}
      action={
        <LinkButton onClick={() => setSyncState({ conflicts: [] })}>{translate('sync.seen')}</LinkButton>
      }
    >
      {conflicts.map(({ name, copy }) => translate('sync.both', { name, copy })).join(' ')}
    </Note>
  );
}
