import { chamberStepsFor } from '../../../core/project/workspace.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import { SCREEN_TITLES } from '../../../core/screens.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import { Chip } from '../Chip.tsx';
import type { EditorProps } from '../editor.ts';
import styles from './ChamberStepBody.module.css';

/** Leads to a step that each room has for itself, while none is chosen. */
export function PickRoom({ editor }: EditorProps) {
  const { rooms, screen } = editor;
  const withStep = rooms.filter(({ input }) => chamberStepsFor(isCooled(input)).includes(screen));
  if (withStep.length === 0) return null;
  return (
    <FieldSection title={SCREEN_TITLES[screen]}>
      <Note>У каждого помещения своё. Выберите его здесь или на плане:</Note>
      <div className={styles.rooms}>
        {withStep.map(({ id, name }) => (
          <Chip key={id} on={false} onClick={() => editor.selectRoom(id)}>
            {name}
          </Chip>
        ))}
      </div>
    </FieldSection>
  );
}
