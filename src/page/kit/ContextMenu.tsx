import { Menu } from '@base-ui/react/menu';
import { type ReactNode, type Ref, useEffect, useRef, useState } from 'react';
import styles from './ContextMenu.module.css';
import { classes } from './classes.ts';
import { RenameInput } from './fields/RenameInput.tsx';
import { Icon } from './Icon.tsx';
import { endOpenField } from './keys.ts';
import popup from './popup.module.css';

export interface ContextMenuProps {
  /** Where the right click was, in client pixels. */
  at: { x: number; y: number };
  /** What deleting would do, or why it is refused. */
  info: { label: string; note?: string | undefined; blocked?: string | undefined };
  onDelete: () => void;
  onClose: () => void;
  rename?: { name: string; onRename: (text: string) => void } | undefined;
}

/** The menu of one element of a drawing or a list: rename it, delete it. */
export function ContextMenu({ at, info, onDelete, onClose, rename }: ContextMenuProps) {
  const [renaming, setRenaming] = useState(false);
  useCloseWhenMoved(onClose);
  const close = () => {
    endOpenField(); // a press outside saves the name that was typed
    onClose();
  };
  return (
    <Menu.Root open modal={false} highlightItemOnHover={!renaming} onOpenChange={(open) => open || close()}>
      <Menu.Portal>
        <Menu.Positioner
          className={popup.positioner}
          anchor={{ getBoundingClientRect: () => new DOMRect(at.x, at.y, 0, 0) }}
          align="start"
          collisionPadding={8}
          collisionAvoidance={{ side: 'shift', align: 'shift' }}
        >
          <Menu.Popup
            className={classes(popup.popup, styles.menu)}
            onContextMenu={(event) => event.preventDefault()}
          >
            {rename && !renaming && (
              <Row
                ref={takeFocus}
                icon={<Icon name="pencil" />}
                label={`Переименовать «${rename.name}»`}
                note="Новое название — везде: планы, 3D, раскрой, смета, КП"
                closeOnClick={false}
                onClick={() => setRenaming(true)}
              />
            )}
            {rename && renaming && (
              <div className={styles.row}>
                <RenameInput
                  value={rename.name}
                  label={`Новое название: ${rename.name}`}
                  onDone={(text) => {
                    if (text !== null) rename.onRename(text);
                    onClose();
                  }}
                />
                <small>Enter — сохранить, Esc — отменить</small>
              </div>
            )}
            <Row
              ref={rename ? undefined : takeFocus}
              icon={<Icon name="trash" />}
              label={info.label}
              note={info.blocked ?? info.note}
              disabled={info.blocked !== undefined}
              onClick={onDelete}
            />
            <small className={styles.hint}>Отменить — Ctrl+Z или ↶ в шапке</small>
          </Menu.Popup>
        </Menu.Positioner>
      </Menu.Portal>
    </Menu.Root>
  );
}

/**
 * Gives the focus to a row, with which Enter and the arrows then begin. It can be marked once the menu knows its rows.
 */
function takeFocus(row: HTMLElement | null): void {
  if (row) queueMicrotask(() => row.focus({ preventScroll: true }));
}

interface RowProps extends Pick<Menu.Item.Props, 'disabled' | 'closeOnClick' | 'onClick'> {
  ref: Ref<HTMLElement> | undefined;
  icon: ReactNode;
  label: string;
  note: string | undefined;
}

function Row({ icon, label, note, ...item }: RowProps) {
  return (
    <Menu.Item className={styles.row} {...item}>
      {icon}
      <span>{label}</span>
      {note && <small>{note}</small>}
    </Menu.Item>
  );
}

/** Closes the menu when the page has moved under it: the element lies elsewhere then. */
function useCloseWhenMoved(onClose: () => void): void {
  const close = useRef(onClose);
  close.current = onClose;
  useEffect(() => {
    const listeners = new AbortController();
    const { signal } = listeners;
    const leave = () => close.current();
    document.addEventListener('scroll', leave, { signal, capture: true });
    window.addEventListener('resize', leave, { signal });
    window.addEventListener('blur', leave, { signal });
    return () => listeners.abort();
  }, []);
}
