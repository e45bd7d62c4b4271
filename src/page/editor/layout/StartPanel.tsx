/*
 * Offers two ways to begin a project, each a button that applies its starting edit to the plan.
 * Both share one handler factory, which runs the edit, sets the editor's focus and then calls
 * focusPlan.
 */
import type { PlanEdit } from '../../../core/project/edits/planEdits.ts';
import { startNewWarehouse, startReconstruction } from '../../../core/project/edits/planEdits.ts';
import type { ProjectState } from '../../../core/records.ts';
import type { EditorProps } from '../editor.ts';
import { editPlan, focusPlan } from './planStatus.ts';
import styles from './StartPanel.module.css';

/** The first question about a project that knows nothing of its site. */
export function StartPanel({ editor }: EditorProps) {
  // Returns the click handler. The edit comes before setFocus, so the focus is set on the project
  // already started: on the room for a new warehouse, on the building for a reconstruction.
  const start = (edit: (project: ProjectState) => PlanEdit, then: 'room' | 'building') => () => {
    editPlan(editor, edit);
    editor.setFocus(then);
    focusPlan();
  };
  return (
    <section className={styles.panel} aria-labelledby="plan-start">
      <h2 id="plan-start">Что проектируем?</h2>
      <div className={styles.cards}>
        <button type="button" onClick={start(startNewWarehouse, 'room')}>
          <b>Новый склад</b>
          Камеры под навесом или отдельно стоящие. Начните с камеры на плане, остальные прилепите к её стенам.
        </button>
        <button type="button" onClick={start(startReconstruction, 'building')}>
          <b>Реконструкция здания</b>
          Камеры в существующем здании: сначала здание (размеры, шаг колонн, стены), затем его помещения,
          коридоры и агрегатная.
        </button>
      </div>
    </section>
  );
}
