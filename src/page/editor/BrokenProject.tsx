import { Button } from '../kit/Button.tsx';
import { Note } from '../kit/Note.tsx';
import styles from './BrokenProject.module.css';

export interface BrokenProjectProps {
  error: string;
  /** Takes the last step back; absent when there is none. */
  onUndo?: (() => void) | undefined;
  onHome: () => void;
}

/** What stands in place of an editor that cannot be drawn: the way back to a project that can. */
export function BrokenProject({ error, onUndo, onHome }: BrokenProjectProps) {
  return (
    <main className={styles.broken}>
      <Note kind="error">
        Проект не удалось показать из-за ошибки программы, но он не потерян. Пришлите, пожалуйста, этот текст:
        <pre>{error}</pre>
      </Note>
      <div className={styles.ways}>
        {onUndo && (
          <Button look="main" onClick={onUndo}>
            Вернуть последнюю правку
          </Button>
        )}
        <Button onClick={onHome}>К проектам</Button>
      </div>
    </main>
  );
}
