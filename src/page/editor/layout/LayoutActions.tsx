/*
 * Builds the toolbar from the project's object type and passes each press on to the editor. An
 * object type marked single shows its title; the others show two buttons that start a new building
 * or a reconstruction. The kinds that can be added come from the type's own list, and the chosen
 * kind lives in the editor, so the plan and this bar read the same value. Presses run through one
 * wrapper that settles the open field before acting.
 */
import type { RoomKind } from '../../../core/plan/roomOperations.ts';
import { startNewWarehouse, startReconstruction } from '../../../core/project/edits/planEdits.ts';
import { objectTypeId, objectTypeOf } from '../../../core/project/objectTypes.ts';
import { Button } from '../../kit/Button.tsx';
import { endOpenField } from '../../kit/keys.ts';
import { objectTypeTitle } from '../../project/objectTypeTexts.ts';
import type { EditorProps } from '../editor.ts';
import styles from './LayoutActions.module.css';
import { editPlan, focusPlan } from './planStatus.ts';
import { addKindTitle } from './roomKinds.ts';

/** The line above the plan: what is being designed, and what can be added to it. */
export function LayoutActions({ editor }: EditorProps) {
  const { project, adding, focus } = editor;
  const id = objectTypeId(project.meta);
  const type = objectTypeOf(id);
  // Undefined until a site is chosen; then neither of the two buttons is shown as pressed.
  const site = project.site?.kind;
  /** What is typed counts first, and the keys go back to the plan. */
  const act = (action: () => void) => () => {
    // Must come before the action: an edit or a change of focus could otherwise overtake a number
    // still waiting in a field.
    endOpenField();
    action();
    focusPlan();
  };
  // A second press on the same kind ends the adding, while a press on another kind switches to it
  // directly.
  const toggle = (kind: RoomKind) => {
    editor.setAdding(adding === kind ? undefined : kind);
    // Leaving the building focus also replaces the building's card beside the plan with the
    // room's.
    if (focus === 'building') editor.setFocus('object');
  };
  return (
    <div className={styles.bar} role="toolbar" aria-label="План помещений">
      {type.single ? (
        <span className={styles.type}>{objectTypeTitle(id)}</span>
      ) : (
        <fieldset className={styles.group} aria-label="Что проектируем">
          <Button
            aria-pressed={site === 'new'}
            onClick={act(() => {
              editPlan(editor, startNewWarehouse);
              if (focus === 'building') editor.setFocus('object');
            })}
          >
            {type.noCold ? 'Новое здание' : 'Новый склад'}
          </Button>
          <Button
            aria-pressed={site === 'reconstruction'}
            onClick={act(() => {
              editPlan(editor, startReconstruction);
              // The building's card opens at once, since a reconstruction starts from the
              // dimensions of the building.
              editor.setFocus('building');
            })}
          >
            <span>
              Реконструкция<span className={styles.wide}> здания</span>
            </span>
          </Button>
        </fieldset>
      )}
      {type.add.map((kind) => {
        const { long, short } = addKindTitle(kind, type);
        return (
          <Button
            key={kind}
            aria-pressed={adding === kind}
            title={`${long}: щёлкните на плане или растяните прямоугольник`}
            onClick={act(() => toggle(kind))}
          >
            + {short}
          </Button>
        );
      })}
      {site === 'reconstruction' && (
        <Button
          aria-pressed={focus === 'building'}
          title="Размеры здания, шаг колонн, стены и кровля"
          onClick={act(() => editor.setFocus('building'))}
        >
          Здание…
        </Button>
      )}
    </div>
  );
}
