import { Menu } from '@base-ui/react/menu';
import buttonStyles from './Button.module.css';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';
import styles from './popup.module.css';
import { tip } from './tip.ts';

export interface HeaderMenuItem {
  /** Unique within the menu. */
  label: string;
  /** Small, beside the label. */
  hint?: string | undefined;
  onClick: () => void;
  disabled?: boolean | undefined;
  /** The tooltip; for a disabled item also the reason under its label. */
  title?: string | undefined;
}

export interface HeaderMenuProps {
  label: string;
  icon?: IconName | undefined;
  items: readonly HeaderMenuItem[];
}

export function HeaderMenu({ label, icon, items }: HeaderMenuProps) {
  return (
    <Menu.Root modal={false}>
      <Menu.Trigger className={`${buttonStyles.button} ${buttonStyles.quiet}`}>
        {icon && <Icon name={icon} />}
        {label}
        <Icon name="down" size={12} />
      </Menu.Trigger>
      <Menu.Portal>
        <Menu.Positioner className={styles.positioner} align="end" sideOffset={4}>
          <Menu.Popup className={styles.popup}>
            {items.map(({ label, hint, onClick, disabled, title }) => (
              <Menu.Item
                key={label}
                className={styles.item}
                disabled={disabled ?? false}
                onClick={onClick}
                {...(disabled ? {} : tip(title))}
              >
                {label}
                {hint && <small>{hint}</small>}
                {disabled && title && <small className={styles.reason}>{title}</small>}
              </Menu.Item>
            ))}
          </Menu.Popup>
        </Menu.Positioner>
      </Menu.Portal>
    </Menu.Root>
  );
}
