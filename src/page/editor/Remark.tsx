import { Children, type ReactNode } from 'react';
import { classes } from '../kit/classes.ts';
import { Icon } from '../kit/Icon.tsx';
import styles from './Remark.module.css';

// The last mark is drawn: not every machine has a letter for it.
const MARKS = { ok: '✓', warn: '⚠', error: <Icon name="stop" size={13} title="⛔" /> };

/** A line of the program beside the fields it speaks of; its mark says whether there is something to do. */
export function Remark({ kind, children }: { kind?: keyof typeof MARKS | undefined; children: ReactNode }) {
  return (
    <p className={classes(styles.remark, kind && styles[kind])}>
      {kind && <span className={styles.mark}>{MARKS[kind]} </span>}
      {Children.map(children, (part) => (typeof part === 'string' ? withUnits(part) : part))}
    </p>
  );
}

/** The text, in which no line begins with the unit of the number before it. */
function withUnits(text: string): string {
  return text.replace(/(\d) (?=[°%])/g, '$1\u00a0');
}
