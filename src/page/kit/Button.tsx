import type { ComponentProps } from 'react';
import styles from './Button.module.css';
import { classes } from './classes.ts';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';
import { tip } from './tip.ts';
import { Wheel } from './Wheel.tsx';

export interface ButtonProps extends Omit<ComponentProps<'button'>, 'title'> {
  /** `main` is the one main action of a screen, `quiet` has no frame, `danger` cannot be taken back. */
  look?: 'plain' | 'main' | 'quiet' | 'danger' | undefined;
  icon?: IconName | undefined;
  /** The tooltip. */
  title?: string | undefined;
  /** Work is under way: the button shows it and takes no second press. */
  busy?: boolean | undefined;
}

export function Button({ look = 'plain', icon, title, busy, className, children, ...rest }: ButtonProps) {
  return (
    <button
      type="button"
      {...rest}
      {...tip(title)}
      className={classes(styles.button, styles[look], className)}
      aria-busy={busy || undefined}
      disabled={busy || rest.disabled}
    >
      {busy ? <Wheel /> : icon && <Icon name={icon} />}
      {children}
    </button>
  );
}

export interface IconButtonProps extends Omit<ComponentProps<'button'>, 'title' | 'children'> {
  icon: IconName;
  /** Tooltip and accessible name of the button. */
  title: string;
  size?: number | undefined;
}

export function IconButton({ icon, title, size, className, ...rest }: IconButtonProps) {
  return (
    <button
      type="button"
      aria-label={title}
      {...rest}
      data-tip={title}
      className={classes(styles.iconButton, className)}
    >
      <Icon name={icon} {...(size ? { size } : {})} />
    </button>
  );
}

/** A button that reads like a link inside a sentence. */
export function LinkButton({ title, className, ...rest }: Omit<ButtonProps, 'look' | 'icon' | 'busy'>) {
  return <button type="button" {...rest} {...tip(title)} className={classes(styles.link, className)} />;
}
