import { Menu } from '@base-ui/react/menu';
import type { ReactNode } from 'react';
import buttonStyles from './Button.module.css';
import { classes } from './classes.ts';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';
import styles from './popup.module.css';
import { tip } from './tip.ts';

export interface MenuButtonProps {
  label: string;
  icon?: IconName | undefined;
  /** The tooltip. */
  title?: string | undefined;
  /** Parts of a `Menu` of Base UI. */
  children: ReactNode;
}

/** A quiet button that opens a menu. */
export function MenuButton({ label, icon, title, children }: MenuButtonProps) {
  return (
    <Menu.Root modal={false}>
      <Menu.Trigger className={classes(buttonStyles.button, buttonStyles.quiet)} {...tip(title)}>
        {icon && <Icon name={icon} />}
        {label}
        <Icon name="down" size={12} />
      </Menu.Trigger>
      <Menu.Portal>
        <Menu.Positioner className={styles.positioner} align="end" sideOffset={4}>
          <Menu.Popup className={styles.popup}>{children}</Menu.Popup>
        </Menu.Positioner>
      </Menu.Portal>
    </Menu.Root>
  );
}
