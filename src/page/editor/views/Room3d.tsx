import { useMemo } from 'react';
import { warehousePanels } from '../../../core/construction/panels/panels.ts';
import { editDoor } from '../../../core/project/edits/surfaceSetters.ts';
import { roomsAround } from '../../../core/scene/roomModel.ts';
import { Switch } from '../../kit/fields/Switches.tsx';
import { useContextMenu } from '../../project/contextMenu.ts';
import { Room3dGl } from '../../scene/lit/Room3dGl.tsx';
import { Room3dLegend } from '../../scene/Room3dLegend.tsx';
import { Room3dSvg } from '../../scene/Room3dSvg.tsx';
import type { Room3dProps } from '../../scene/room3dProps.ts';
import type { EditorProps } from '../editor.ts';
import { panelSeams } from './panelSeams.ts';
import styles from './Room3d.module.css';

/** The open room in 3D: its surfaces are chosen and its doors moved here. */
export function Room3d({ editor }: EditorProps) {
  const { project, rooms, room, stage, surface } = editor;
  const menuOf = useContextMenu();
  const neighbors = useMemo(() => roomsAround(rooms, room.id), [rooms, room.id]);
  const panels = panelSeams.use()
    ? warehousePanels(rooms, project.build).find(({ chamber }) => chamber.id === room.id)?.layout
    : undefined;
  const view: Room3dProps = {
    input: room.input,
    chamberId: room.id,
    chamberName: room.name,
    selected: surface,
    onSelect(id) {
      editor.setFocus('room');
      editor.setSurface(id);
      if (stage !== 'envelope') editor.goTo('walls');
    },
    panels,
    neighbors,
    onNeighbor: (id) => editor.selectRoom(id),
    onDoorMove: (i, position) =>
      editor.editRoom((input) =>
        editDoor(input, i, (door) => {
          door.position = position;
        }),
      ),
    onMenu: (event, element) => menuOf(element)?.(event),
  };
  return (
    <div className={styles.view}>
      <Room3dGl {...view} fallback={<Room3dSvg {...view} />} />
      <Room3dLegend input={room.input} neighbors={neighbors} />
    </div>
  );
}

export function PanelSeamsSwitch() {
  return (
    <Switch
      className={styles.seams}
      label="Швы панелей"
      checked={panelSeams.use()}
      onChange={panelSeams.set}
    />
  );
}
