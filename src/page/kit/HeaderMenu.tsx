import { Menu } from '@base-ui/react/menu';
import type { IconName } from './icons.ts';
import { MenuButton } from './MenuButton.tsx';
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

export function HeaderMenu({ items, ...button }: HeaderMenuProps) {
  return (
    <MenuButton {...button}>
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
    </MenuButton>
  );
}
