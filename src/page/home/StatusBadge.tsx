import { PROJECT_STATUSES } from '../../core/project/file/projectFile.ts';
import { classes } from '../kit/classes.ts';
import styles from './StatusBadge.module.css';

/** The status in its colour; an unknown one looks like the first. */
export function StatusBadge({ status, text = status }: { status: string; text?: string }) {
  const index = Math.max(0, PROJECT_STATUSES.indexOf(status));
  return <span className={classes(styles.st, styles[`st-${index}`])}>{text}</span>;
}
