import { classes } from './classes.ts';
import styles from './Wheel.module.css';

/** Turns while work is under way, in the colour of the text around it. */
export function Wheel({ className }: { className?: string | undefined }) {
  return <span className={classes(styles.wheel, className)} />;
}
