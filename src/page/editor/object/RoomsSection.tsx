import { moveChamberTo } from '../../../core/plan/roomOperations.ts';
import { balanceOf, loadsOf } from '../../../core/project/derived.ts';
import { objectTypeId, objectTypeOf } from '../../../core/project/objectTypes.ts';
import type { WorkingChamber } from '../../../core/records.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import { numFixed, numShort } from '../../../core/text/numbers.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { classes } from '../../kit/classes.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import table from '../../kit/table.module.css';
import { tip } from '../../kit/tip.ts';
import { useContextMenu } from '../../project/contextMenu.ts';
import type { Editor, EditorProps } from '../editor.ts';
import styles from './ProjectProperties.module.css';

/** The rooms of the object in their order, with what each needs and what all need together. */
export function RoomsSection({ editor }: EditorProps) {
  const { project, rooms } = editor;
  const menuOf = useContextMenu();
  const { single, noCold } = objectTypeOf(objectTypeId(project.meta));
  const move = (id: string, index: number) =>
    editor.edit((now) => ({ ...now, chambers: moveChamberTo(now.chambers, id, index) }));
  return (
    <FieldSection title={`Помещения · ${rooms.length}`}>
      <table className={classes(table.table, styles.rooms)}>
        <tbody>
          {rooms.map((room, i) => (
            <tr
              key={room.id}
              className={room.input.existingRoom ? styles.existing : undefined}
              aria-current={room.id === editor.room.id || undefined}
              onContextMenu={menuOf({ kind: 'chamber', id: room.id })}
            >
              <td>
                <button type="button" className={styles.room} onClick={() => editor.selectRoom(room.id)}>
                  {room.name}
                </button>
              </td>
              <td className={table.number}>{numShort(room.input.room.tRoom)} °C</td>
              <td className={table.number}>{loadText(editor, room)}</td>
              <td className={styles.order}>
                <button
                  type="button"
                  disabled={i === 0}
                  aria-label={`«${room.name}» выше`}
                  onClick={() => move(room.id, i - 1)}
                  {...tip('Выше в списке: панели общей стены ставит помещение, первое по порядку')}
                >
                  ↑
                </button>
                <button
                  type="button"
                  disabled={i === rooms.length - 1}
                  aria-label={`«${room.name}» ниже`}
                  onClick={() => move(room.id, i + 1)}
                  {...tip('Ниже в списке')}
                >
                  ↓
                </button>
              </td>
            </tr>
          ))}
        </tbody>
      </table>
      <p className={styles.total}>
        <span>Требуемая холодопроизводительность склада</span>
        <b>{numFixed(loadsOf(project).totalQ0)} кВт</b>
      </p>
      {!single && (
        <LinkButton
          onClick={() => {
            editor.goTo('rooms');
            editor.setAdding('chamber');
          }}
        >
          {noCold ? '+ Помещение на плане' : '+ Камера на плане'}
        </LinkButton>
      )}
    </FieldSection>
  );
}

function loadText({ project }: Editor, { id, input }: WorkingChamber): string {
  if (input.existingRoom) return 'существующее';
  return isCooled(input) ? `${numFixed(balanceOf(project, id).q0)} кВт` : 'без холода';
}
