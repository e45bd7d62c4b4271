import { Menu } from '@base-ui/react/menu';
import { useState } from 'react';
import { countChecks } from '../../core/project/checks/checks.ts';
import { balanceOf } from '../../core/project/derived.ts';
import { objectTypeId, objectTypeOf } from '../../core/project/objectTypes.ts';
import type { WorkingChamber } from '../../core/records.ts';
import type { Remark } from '../../core/remark.ts';
import { isCooled } from '../../core/room/purpose.ts';
import { numFixed, numShort } from '../../core/text/numbers.ts';
import { IconButton } from '../kit/Button.tsx';
import { classes } from '../kit/classes.ts';
import { RenameInput } from '../kit/fields/RenameInput.tsx';
import { Icon } from '../kit/Icon.tsx';
import popup from '../kit/popup.module.css';
import { translate } from '../kit/texts/translate.ts';
import { tip } from '../kit/tip.ts';
import { WarnBadge } from '../kit/WarnBadge.tsx';
import type { Editor, Focus } from './editor.ts';
import styles from './PropsHead.module.css';

export interface PropsHeadProps {
  editor: Editor;
  focus: Focus;
  checks: readonly Remark[];
  onObject: () => void;
}

/** What the panel is about, "object › room", and the way to another room. */
export function PropsHead({ editor, focus, checks, onObject }: PropsHeadProps) {
  const { project, room } = editor;
  const [renaming, setRenaming] = useState<string>();
  const inRoom = focus === 'room';
  return (
    <div className={styles.crumb}>
      <button
        type="button"
        className={styles.object}
        aria-pressed={!inRoom}
        onClick={onObject}
        {...tip('Общие свойства объекта: реквизиты, климат, методика, список помещений (Esc на картинке)')}
      >
        <Icon name="building" size={15} />
        <span>{project.meta.name || translate('hdr.newName')}</span>
      </button>
      <Icon name="right" size={11} />
      {inRoom && renaming === room.id ? (
        <RenameInput
          className={styles.rename}
          value={room.name}
          label={`Новое название: ${room.name}`}
          onDone={(name) => {
            setRenaming(undefined);
            if (name !== null && name !== room.name) editor.renameRoom(room.id, name);
          }}
        />
      ) : (
        <>
          <RoomPicker
            editor={editor}
            focus={focus}
            checks={checks}
            onRename={inRoom ? () => setRenaming(room.id) : undefined}
          />
          {inRoom && (
            <IconButton
              icon="pencil"
              size={13}
              title={`Переименовать «${room.name}» (или двойной щелчок по названию)`}
              onClick={() => setRenaming(room.id)}
            />
          )}
        </>
      )}
    </div>
  );
}

interface RoomPickerProps extends Omit<PropsHeadProps, 'onObject'> {
  onRename: (() => void) | undefined;
}

function RoomPicker({ editor, focus, checks, onRename }: RoomPickerProps) {
  const { room, rooms } = editor;
  const { add, noCold } = objectTypeOf(objectTypeId(editor.project.meta));
  const [open, setOpen] = useState(false);
  return (
    <Menu.Root modal={false} open={open} onOpenChange={setOpen}>
      <Menu.Trigger className={styles.room} onDoubleClick={onRename} {...tip('Другое помещение')}>
        {focus === 'room' && (
          <>
            <span className={styles.name}>{room.name}</span>
            <span className={styles.t}>{numShort(room.input.room.tRoom)} °C</span>
          </>
        )}
        {focus === 'building' && <span className={styles.name}>Здание</span>}
        {focus === 'object' && <span className={styles.none}>помещение не выбрано</span>}
        <Icon name="down" size={12} />
      </Menu.Trigger>
      {/* The list goes at once: while it faded, its rows would be laid out anew for the other room. */}
      {open && (
        <Menu.Portal>
          <Menu.Positioner className={popup.positioner} align="start" sideOffset={4}>
            <Menu.Popup className={classes(popup.popup, styles.list)}>
              {rooms.map((one) => (
                <Menu.Item
                  key={one.id}
                  className={classes(popup.item, styles.item)}
                  aria-current={focus === 'room' && one.id === room.id}
                  onClick={() => editor.selectRoom(one.id)}
                >
                  <span className={styles.name}>{one.name}</span>
                  <span className={styles.t}>{numShort(one.input.room.tRoom)} °C</span>
                  <WarnBadge n={countChecks(checks, { chamberId: one.id })} />
                  <small>{loadText(editor, one)}</small>
                </Menu.Item>
              ))}
              {add.length > 0 && (
                <Menu.Item
                  className={classes(popup.item, styles.add)}
                  onClick={() => {
                    editor.goTo('rooms');
                    editor.setAdding('chamber');
                  }}
                >
                  {noCold ? '+ Помещение на плане' : '+ Камера на плане'}
                </Menu.Item>
              )}
            </Menu.Popup>
          </Menu.Positioner>
        </Menu.Portal>
      )}
    </Menu.Root>
  );
}

function loadText({ project }: Editor, { id, input }: WorkingChamber): string {
  if (input.existingRoom) return 'существ.';
  return isCooled(input) ? `${numFixed(balanceOf(project, id).q0, 1)} кВт` : 'без холода';
}
