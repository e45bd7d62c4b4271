import { useContext } from 'react';
import { dropCondenser, dropCooler, dropDoor, dropUnit } from '../../../core/placement/dragging.ts';
import { equipmentPlan } from '../../../core/project/derived.ts';
import { editChamberInput } from '../../../core/project/edits/editInputs.ts';
import { editDoor } from '../../../core/project/edits/surfaceSetters.ts';
import { workingRooms } from '../../../core/project/workingRooms.ts';
import type { EquipmentInput, WorkingChamber } from '../../../core/records.ts';
import { UnitsPlan } from '../../drawings/units/UnitsPlan.tsx';
import { UnitsPlanLegend } from '../../drawings/units/UnitsPlanLegend.tsx';
import { PanZoom } from '../../kit/PanZoom.tsx';
import { useContextMenu } from '../../project/contextMenu.ts';
import type { EditorProps } from '../editor.ts';
import { PictureCorner } from '../pictureCorner.ts';
import styles from './UnitsPlanPanel.module.css';

type Rooms = readonly WorkingChamber[];

/** The plan of all stages between the first and the construction: the equipment of the open room can be moved. */
export function UnitsPlanPanel({ editor }: EditorProps) {
  const { project, rooms, room, focus } = editor;
  const menuOf = useContextMenu();

  const drop = (equipmentAfter: (rooms: Rooms) => EquipmentInput | undefined) =>
    editor.edit((now) => {
      const equipment = equipmentAfter(workingRooms(now));
      if (!equipment) return now;
      return editChamberInput(now, room.id, (input) => {
        input.equipment = equipment;
      });
    });

  return (
    <div className={styles.plan}>
      <PanZoom
        resetKey={editor.stage}
        corner={useContext(PictureCorner)}
        onEmpty={() => editor.setFocus('object')}
      >
        <UnitsPlan
          chambers={rooms}
          plan={equipmentPlan(project)}
          activeId={focus === 'room' ? room.id : undefined}
          hidden={editor.hidden}
          onSelect={(id) => {
            if (id !== room.id || focus !== 'room') editor.selectRoom(id);
          }}
          onMoveCooler={(i, point) => drop((all) => dropCooler(all, room.id, i, point))}
          onMoveUnit={(point) => drop((all) => dropUnit(all, room.id, point))}
          onMoveCondenser={(point) => drop((all) => dropCondenser(all, room.id, point))}
          onMoveDoor={(i, point) =>
            editor.edit((now) => {
              const moved = dropDoor(workingRooms(now), room.id, i, point);
              if (!moved) return now;
              const { wall, position } = moved;
              return editChamberInput(now, room.id, (input) =>
                editDoor(input, i, (door) => Object.assign(door, { wall, position })),
              );
            })
          }
          onMenu={(event, element) => menuOf(element)?.(event)}
        />
      </PanZoom>
      <div className={styles.legend}>
        <UnitsPlanLegend />
      </div>
    </div>
  );
}
