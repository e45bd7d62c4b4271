/*
 * Shows the side panel for the walls and doors of the open room. A warning offers to renew old
 * insulation, notes tell where the surfaces table is to be found in the current view, and the
 * selected surface gets its own panel. Edits of doors go to the open room, while the renewal goes
 * to every room of the project at once.
 */
import { hasOldInsulation, renewInsulation } from '../../../core/room/oldInsulation.ts';
import { surfaceOf } from '../../../core/room/surfaces.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import { DockNote } from '../DockNote.tsx';
import type { EditorProps } from '../editor.ts';
import { Remark } from '../Remark.tsx';
import { DoorsEditor } from './DoorsEditor.tsx';
import { SurfacePanel } from './SurfacePanel.tsx';

/** The step "Ограждения и двери" of a room. The table of its surfaces stands under the picture. */
export function WallsStep({ editor }: EditorProps) {
  // The open room feeds the panel and the doors; the full list of rooms is needed because old
  // insulation in any of them brings up the warning.
  const { room, rooms, surface: id, view } = editor;
  // Without a selection this stays falsy and no panel is drawn. It has to be the very object held
  // in `room.input.surfaces`, since indexOf below compares by identity and would give -1 for a
  // copy.
  const surface = id && surfaceOf(room.input, id);
  return (
    <>
      <FieldSection title="Ограждения">
        {rooms.some(({ input }) => hasOldInsulation(input)) && (
          <Remark kind="warn">
            В проекте есть изоляция из старой базы TBAL (например, «Пенополиуретан»).{' '}
            <LinkButton onClick={() => editor.editEveryRoom(renewInsulation, 'push')}>
              Заменить во всех камерах: стены и потолок — PIR-панели, пол — XPS
            </LinkButton>
          </Remark>
        )}
        {view === 'cut' ? (
          <Note>
            Таблица ограждений камеры — на видах{' '}
            <LinkButton onClick={() => editor.setView('room3d')}>«3D камеры»</LinkButton> и «План».
          </Note>
        ) : (
          !surface &&
          editor.dockOpen && (
            <Note>
              Таблица ограждений — под картинкой. Щёлкните строку или грань на модели: здесь появятся её цвет,
              защита от солнца и соседнее помещение.
            </Note>
          )
        )}
        {view !== 'cut' && <DockNote editor={editor} table="Таблица ограждений свёрнута." />}
        {surface && (
          <SurfacePanel
            key={surface.id}
            editor={editor}
            surface={surface}
            index={room.input.surfaces.indexOf(surface)}
          />
        )}
      </FieldSection>
      <DoorsEditor input={room.input} update={editor.editRoom} onWall={editor.setSurface} />
    </>
  );
}
