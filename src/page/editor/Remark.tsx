import type { ReactNode } from 'react';
import { classes } from '../kit/classes.ts';
import styles from './Remark.module.css';

const MARKS = { ok: '✓', warn: '⚠', error: '⛔' };

/** A line of the program beside the fields it speaks of; its mark says whether there is something to do. */
export function Remark({ kind, children }: { kind?: keyof typeof MARKS | undefined; children: ReactNode }) {
  return (
    <p className={classes(styles.remark, kind && styles[kind])}>
      {kind && <span className={styles.mark}>{MARKS[kind]} </span>}
      {children}
    </p>
  );
}
