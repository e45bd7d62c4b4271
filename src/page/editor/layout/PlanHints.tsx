/*
 * Shows a folded list of fixed text about the mouse and keys. It handles no events itself, so a
 * change to the plan's keys, wheel or arrow steps has to be repeated here by hand.
 */
import styles from './PlanHints.module.css';

/** How the plan is handled by mouse and keys, for whoever wants to know. */
export function PlanHints() {
  return (
    <details className={styles.hints}>
      <summary>Мышь и клавиши на плане</summary>
      <ul>
        <li>
          <kbd>колесо</kbd> масштаб
        </li>
        <li>
          <kbd>зажатое колесо</kbd> или <kbd>ЛКМ</kbd> по пустому — сдвиг
        </li>
        <li>
          <kbd>2× колесо</kbd> показать всё
        </li>
        <li>
          <kbd>Delete</kbd> удалить · <kbd>Esc</kbd> отмена
        </li>
        <li>
          <kbd>←↑→↓</kbd> сдвиг на 0,1 м, с <kbd>Shift</kbd> — на 1 м
        </li>
        <li>
          <kbd>Ctrl+Z</kbd> назад · <kbd>Ctrl+Y</kbd> вперёд
        </li>
      </ul>
    </details>
  );
}
