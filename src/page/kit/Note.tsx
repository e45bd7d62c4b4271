import type { ReactNode } from 'react';
import { classes } from './classes.ts';
import { Icon } from './Icon.tsx';
import styles from './Note.module.css';

const ICONS = { info: 'info', ok: 'check', warn: 'alert', error: 'alert' } as const;

export interface NoteProps {
  /** `hint`: a quiet explanation; the others are boxes with a mark. */
  kind?: 'hint' | keyof typeof ICONS;
  /** What mends it, at the right end. */
  action?: ReactNode;
  className?: string | undefined;
  children: ReactNode;
}

/** A sentence of the program to the user, where it is needed. */
export function Note({ kind = 'hint', action, className, children }: NoteProps) {
  const look = classes(styles.note, styles[kind], className);
  if (kind === 'hint') return <p className={look}>{children}</p>;
  return (
    <div className={look} role={kind === 'error' ? 'alert' : 'status'}>
      <Icon name={ICONS[kind]} size={15} />
      <div className={styles.text}>{children}</div>
      {action}
    </div>
  );
}
