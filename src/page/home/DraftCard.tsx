/*
 * Draws the card of an unsaved piece of work: its plan, name, a sentence about it and the buttons.
 * It keeps no state and leaves each action to the callbacks of its parent.
 */
import type { ProjectDigest } from '../../core/records.ts';
import { Button } from '../kit/Button.tsx';
import styles from './DraftCard.module.css';
import { PlanThumb } from './PlanThumb.tsx';

export interface DraftCardProps {
  name: string;
  /**
   * May be undefined; the thumbnail then shows a short notice in place of the plan.
   */
  digest: ProjectDigest | undefined;
  /** Where the work lies, as a sentence. */
  about: string;
  /**
   * The one action that is required, so its button is present on every card.
   */
  onContinue: () => void;
  /** Absent while there is no projects folder. */
  onSave?: (() => void) | undefined;
  /**
   * Without it the card has no button to remove the draft; the question before a removal is up to
   * the caller.
   */
  onRemove?: () => void;
}

/** Work that lies in no file yet. */
export function DraftCard({ name, digest, about, onContinue, onSave, onRemove }: DraftCardProps) {
  return (
    <section className={styles.draft} aria-label="Черновик">
      <div className={styles.plan}>
        <PlanThumb digest={digest} />
      </div>
      <div className={styles.text}>
        <strong>{name}</strong>
        <p>{about}</p>
        <div className={styles.buttons}>
          <Button look="main" onClick={onContinue}>
            Продолжить
          </Button>
          {onSave && <Button onClick={onSave}>Сохранить в проекты</Button>}
          {onRemove && (
            <Button look="quiet" onClick={onRemove}>
              Удалить
            </Button>
          )}
        </div>
      </div>
    </section>
  );
}
