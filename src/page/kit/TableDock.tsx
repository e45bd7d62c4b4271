import { type ReactNode, useRef } from 'react';
import { classes } from './classes.ts';
import { Grip } from './Grip.tsx';
import styles from './TableDock.module.css';
import { tip } from './tip.ts';

export interface TableDockProps {
  title: string;
  open: boolean;
  onToggle: () => void;
  /** px; without one the dock is as high as its table, up to a part of the picture. */
  height?: number | undefined;
  /** A long table may take, or always takes, the larger part of the picture, or leaves it that. */
  tall?: 'ifNeeded' | 'always' | 'never' | undefined;
  /** Called with nothing for the height by default. Without it the height cannot be changed. */
  onHeight?: ((height: number | undefined) => void) | undefined;
  children: ReactNode;
}

/** A table under the picture it belongs to. Stands last in the section of the picture. */
export function TableDock(props: TableDockProps) {
  const { title, open, onToggle, height, tall, onHeight, children } = props;
  const dock = useRef<HTMLElement>(null);
  const size = () => dock.current?.offsetHeight ?? height ?? 0;
  return (
    <section
      ref={dock}
      className={classes(styles.dock, open && tall && styles[tall])}
      style={open && height ? { height, maxHeight: 'none' } : {}}
      aria-label={title}
    >
      {open && onHeight && (
        <Grip
          edge="top"
          label="Высота таблицы"
          title="Потяните, чтобы изменить высоту; двойной щелчок — как было"
          size={size}
          min={110}
          max={() => (dock.current?.parentElement?.offsetHeight ?? 0) - 150}
          onSize={onHeight}
          onReset={() => onHeight(undefined)}
        />
      )}
      <button
        type="button"
        className={styles.bar}
        aria-expanded={open}
        onClick={onToggle}
        {...tip(open ? 'Свернуть таблицу' : 'Показать таблицу')}
      >
        {title} <span aria-hidden>{open ? '▾' : '▴'}</span>
      </button>
      {open && <div className={styles.body}>{children}</div>}
    </section>
  );
}
