import type { ComponentProps, MouseEvent } from 'react';
import { classes } from '../classes.ts';
import { tip } from '../tip.ts';
import styles from './Field.module.css';

export interface FieldBoxProps extends Omit<ComponentProps<'span'>, 'title'> {
  /** The program chose what is shown. */
  auto?: boolean | undefined;
  bad?: boolean | undefined;
  title?: string | undefined;
}

/** The frame of a one-line control. All of it belongs to the control, its unit and its "авто", too. */
export function FieldBox({ auto, bad, title, className, ...rest }: FieldBoxProps) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the control has the keys
    // biome-ignore lint/a11y/useKeyWithClickEvents: the same
    <span
      {...rest}
      className={classes(styles.box, className)}
      data-auto={auto || undefined}
      data-bad={bad || undefined}
      onMouseDown={enter}
      onClick={openList}
      {...tip(title)}
    />
  );
}

/** The control beside which the frame is pressed; on a label a press would mean the first one, such as "Вернуть авто". */
function pressedBeside({ target, currentTarget }: MouseEvent) {
  if ((target as Element).closest('input, select, button')) return undefined;
  return currentTarget.querySelector<HTMLInputElement | HTMLSelectElement>(':is(input, select):enabled');
}

function enter(event: MouseEvent): void {
  const control = pressedBeside(event);
  if (!control) return;
  event.preventDefault(); // the browser would take the focus away
  control.focus();
}

function openList(event: MouseEvent): void {
  const control = pressedBeside(event);
  if (control instanceof HTMLSelectElement) control.showPicker();
}
