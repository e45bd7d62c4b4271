import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import styles from './ContextMenu.module.css';
import { Icon } from './Icon.tsx';
import { endOpenField } from './keys.ts';
import { RenameInput } from './RenameInput.tsx';
import { documentZoom } from './uiScale.ts';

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
  const menu = useRef<HTMLDivElement>(null);
  const [renaming, setRenaming] = useState(false);
  const place = usePlace(menu, at);
  useCloseFromOutside(menu, onClose);

  useEffect(() => {
    const before = document.activeElement;
    const buttons = buttonsOf(menu.current!);
    (buttons[0] ?? menu.current!).focus();
    return () => {
      if (document.activeElement === document.body && before instanceof HTMLElement) before.focus();
    };
  }, []);

  return (
    <div
      ref={menu}
      role="menu"
      tabIndex={-1}
      className={styles.menu}
      style={place}
      onContextMenu={(event) => event.preventDefault()}
      onKeyDown={(event) => {
        const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
        if (!step) return;
        event.preventDefault();
        const buttons = buttonsOf(event.currentTarget);
        const now = buttons.indexOf(document.activeElement as HTMLButtonElement);
        buttons[(now + step + buttons.length) % buttons.length]?.focus();
      }}
    >
      {rename &&
        (renaming ? (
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
        ) : (
          <Row
            icon={<Icon name="pencil" />}
            label={`Переименовать «${rename.name}»`}
            note="Новое название — везде: планы, 3D, раскрой, смета, КП"
            onClick={() => setRenaming(true)}
          />
        ))}
      <Row
        icon={<Icon name="trash" />}
        label={info.label}
        note={info.blocked ?? info.note}
        disabled={info.blocked !== undefined}
        onClick={() => {
          onDelete();
          onClose();
        }}
      />
      <small className={styles.hint}>Отменить — Ctrl+Z или ↶ в шапке</small>
    </div>
  );
}

interface RowProps {
  icon: ReactNode;
  label: string;
  note: string | undefined;
  disabled?: boolean;
  onClick: () => void;
}

function Row({ icon, label, note, disabled, onClick }: RowProps) {
  return (
    <button type="button" role="menuitem" className={styles.row} disabled={disabled} onClick={onClick}>
      {icon}
      <span>{label}</span>
      {note && <small>{note}</small>}
    </button>
  );
}

function buttonsOf(menu: HTMLElement): HTMLButtonElement[] {
  return [...menu.querySelectorAll<HTMLButtonElement>('button:enabled')];
}

const WIDTH = 300;
const EDGE = 8;

/** Beside the pointer, but wholly inside the window; in the page's own pixels. */
function usePlace(menu: { current: HTMLElement | null }, at: { x: number; y: number }) {
  const [height, setHeight] = useState(0);
  useLayoutEffect(() => setHeight(menu.current!.offsetHeight), [menu]);
  const zoom = documentZoom();
  const fit = (point: number, room: number, size: number) =>
    Math.max(EDGE, Math.min(point / zoom, room / zoom - size - EDGE));
  return {
    width: WIDTH,
    left: fit(at.x, window.innerWidth, WIDTH),
    top: fit(at.y, window.innerHeight, height),
  };
}

/** Closes on whatever takes the user elsewhere. A name being typed is handed over first. */
function useCloseFromOutside(menu: { current: HTMLElement | null }, onClose: () => void): void {
  const close = useRef(onClose);
  close.current = onClose;
  useEffect(() => {
    const listeners = new AbortController();
    const { signal } = listeners;
    const leave = () => close.current();
    const press = (event: Event) => {
      if (menu.current!.contains(event.target as Node)) return;
      if (menu.current!.contains(document.activeElement)) endOpenField();
      leave();
    };
    document.addEventListener('pointerdown', press, { signal, capture: true });
    document.addEventListener('keydown', (event) => event.key === 'Escape' && leave(), { signal });
    document.addEventListener('scroll', leave, { signal, capture: true });
    window.addEventListener('resize', leave, { signal });
    window.addEventListener('blur', leave, { signal });
    return () => listeners.abort();
  }, [menu]);
}
