import { wallOwnership } from '../../../core/plan/wallOwnership.ts';
import { isWall } from '../../../core/room/surfaces.ts';
import { classes } from '../../kit/classes.ts';
import { CheckBox } from '../../kit/Switches.tsx';
import table from '../../kit/table.module.css';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';
import { SurfaceRow } from './SurfaceRow.tsx';
import styles from './Surfaces.module.css';

/** The six surfaces of the room in hand: what lies behind each, and what it is built of. */
export function WallsTable({ editor }: EditorProps) {
  const { room, rooms } = editor;
  const { input } = room;
  const { skip } = wallOwnership(rooms, room.id);
  return (
    <div className={styles.surfaces}>
      <CheckBox
        label={translate('walls.sameIns')}
        hint={translate('walls.sameInsTitle')}
        checked={input.sameInsulation === true}
        onChange={(on) =>
          editor.editRoom((stored) => {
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
          {input.surfaces.map((surface, index) => (
            <SurfaceRow
              // A room's fields belong to it: a new one gets new fields.
              key={`${room.id} ${surface.id}`}
              input={input}
              update={editor.editRoom}
              surface={surface}
              index={index}
              ofNeighbour={
                surface.existingLayers !== undefined && isWall(surface.id) && skip.includes(surface.id)
              }
              selected={editor.surface === surface.id}
              onSelect={() => editor.setSurface(surface.id)}
            />
          ))}
        </tbody>
      </table>
    </div>
  );
}
