import type { ComponentProps } from 'react';
import styles from './Chip.module.css';

export interface ChipProps extends Omit<ComponentProps<'button'>, 'type' | 'className'> {
  /** The answer is the one in force. */
  on: boolean;
}

/** One of several short answers in a row, each a click away. */
export function Chip({ on, ...rest }: ChipProps) {
  return <button type="button" {...rest} className={styles.chip} aria-pressed={on} />;
}
