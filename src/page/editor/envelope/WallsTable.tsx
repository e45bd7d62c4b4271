/*
 * Frames the surfaces table: a switch for the same insulation throughout the room, the column
 * headings, and the rows from SurfaceRows. The headings must keep the order of the seven cells
 * that each row draws, as nothing else ties them together.
 */
import { classes } from '../../kit/classes.ts';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import table from '../../kit/table.module.css';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';
import { SurfaceRows } from './SurfaceRows.tsx';
import styles from './Surfaces.module.css';

/** The six surfaces of the open room: what lies behind each, and what it is built of. */
export function WallsTable({ editor }: EditorProps) {
  const { input } = editor.room;
  return (
    <div className={styles.surfaces}>
      <CheckBox
        label={translate('walls.sameIns')}
        hint={translate('walls.sameInsTitle')}
        checked={input.sameInsulation === true}
        onChange={(on) =>
          editor.editRoom((stored) => {
            // Off is stored as a missing field, not as false. The box tests for `=== true`, so a
            // room that never had the field reads as off too.
            if (on) stored.sameInsulation = true;
            else delete stored.sameInsulation;
          })
        }
      />
      <table className={classes(table.table, styles.table)}>
        <thead>
          <tr>
            <th>Поверхность</th>
            <th>За ней</th>
            <th className={styles.number}>t за ней, °C</th>
            <th>Основа</th>
            <th className={styles.number}>мм</th>
            <th>Изоляция</th>
            <th className={styles.number}>мм</th>
          </tr>
        </thead>
        <tbody>
          <SurfaceRows editor={editor} />
        </tbody>
      </table>
    </div>
  );
}
