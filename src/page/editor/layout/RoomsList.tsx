/*
 * Lists the building, if the plan has one, and then the rooms as buttons, with size and
 * temperature beside each name. A click goes through choose, which selects the item in the editor
 * and then calls focusPlan. Below stands a fixed list of mouse and keyboard hints for the plan; it
 * is text only and handles no input.
 */
import { formatSize } from '../../../core/project/planEdits.ts';
import { planOf } from '../../../core/project/planSpace.ts';
import { numShort } from '../../../core/text/numbers.ts';
import { FieldSection } from '../../kit/Field.tsx';
import type { EditorProps } from '../editor.ts';
import { focusPlan } from './planStatus.ts';
import styles from './RoomsList.module.css';

/** The building and its rooms to choose from, and how the plan is handled. */
export function RoomsList({ editor }: EditorProps) {
  const { rooms } = editor;
  const { building } = planOf(editor.project);
  // Returns a click handler instead of acting at once, so it can be called while rendering. The
  // selection is made first, and focusPlan runs after it.
  const choose = (take: () => void) => () => {
    take();
    focusPlan();
  };
  // The number in the heading counts rooms only: a building with three rooms gives four buttons
  // but shows 3.
  return (
    <>
      <FieldSection title="Помещения" extra={rooms.length}>
        <ul className={styles.list}>
          {building && (
            <li>
              <button type="button" onClick={choose(() => editor.setFocus('building'))}>
                Здание{' '}
                <small>
                  {formatSize(building)}, зал {numShort(building.tHall)} °C
                </small>
              </button>
            </li>
          )}
          {rooms.map(({ id, name, input: { room, existingRoom } }) => (
            <li key={id}>
              <button type="button" onClick={choose(() => editor.selectRoom(id))}>
                {name}{' '}
                <small>
                  {formatSize(room)}, {numShort(room.tRoom)} °C{existingRoom && ', существ.'}
                </small>
              </button>
            </li>
          ))}
        </ul>
      </FieldSection>
      <ul className={styles.keys}>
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
    </>
  );
}
