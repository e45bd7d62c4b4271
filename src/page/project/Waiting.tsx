import { useSyncExternalStore } from 'react';
import { Button } from '../kit/Button.tsx';
import { Wheel } from '../kit/Wheel.tsx';
import type { OpenProject } from './openProject.ts';
import styles from './Waiting.module.css';

/** What the user waits for, once it takes long enough to be noticed, and soon the way out. */
export function Waiting({ open }: { open: OpenProject }) {
  const { waitingFor } = useSyncExternalStore(open.subscribe, open.getStatus);
  if (waitingFor === '') return null;
  return (
    <div key={waitingFor} className={styles.waiting} role="status">
      <Wheel className={styles.wheel} />
      {waitingFor}
      <Button className={styles.stop} look="quiet" onClick={open.giveUp}>
        Не ждать
      </Button>
    </div>
  );
}
