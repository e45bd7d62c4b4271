/*
 * Renders the neighbours behind the open room's walls as a table, with the temperature on the far
 * side and an optional note.
 */
import { WALL_LETTERS } from '../../../core/room/surfaces.ts';
import { numShort } from '../../../core/text/numbers.ts';
import type { EditorProps } from '../editor.ts';
import styles from './BehindWallsList.module.css';
import { behindWalls } from './behindWalls.ts';

/** What the open room touches: a row for every stretch of its walls. */
export function BehindWallsList({ editor }: EditorProps) {
  const rows = behindWalls(editor.rooms, editor.room.id);
  return (
    <table className={styles.list}>
      <caption>Что за стеной</caption>
      <tbody>
        {rows.map(({ wall, name, t, note }, i) => {
          // Compares with the row before, so rows of one wall must be adjacent; only the first
          // shows the letter. For the first row there is no predecessor, and the letter appears.
          const isMore = rows[i - 1]?.wall === wall;
          return (
            <tr key={`${wall} ${name} ${note}`} className={isMore ? styles.more : undefined}>
              <th scope="row">{!isMore && WALL_LETTERS[wall]}</th>
              <td>
                {name}, {numShort(t)} °C
                {note && <small>{note}</small>}
              </td>
            </tr>
          );
        })}
      </tbody>
    </table>
  );
}
