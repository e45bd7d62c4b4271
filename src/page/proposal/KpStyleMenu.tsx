/*
 * Offers the looks of the document as a radio group, each with a swatch of two colours and a hint,
 * and names the present one on the button. A choice goes out through `change` as the function that
 * `setLook` makes; the menu itself stores nothing.
 */
import { Menu } from '@base-ui/react/menu';
import type { KpState } from '../../core/records.ts';
import { classes } from '../kit/classes.ts';
import { MenuButton } from '../kit/MenuButton.tsx';
import popup from '../kit/popup.module.css';
import { translate } from '../kit/texts/translate.ts';
import { type KpChange, setLook } from './editing.ts';
import { KP_LOOKS, kpLook } from './looks.ts';
import styles from './menus.module.css';

export interface KpMenuProps {
  kp: KpState;
  /**
   * Takes a function from the old state to the new one, so an edit need not rely on the `kp` that
   * the menu was drawn with.
   */
  change: (change: KpChange) => void;
}

export function KpStyleMenu({ kp, change }: KpMenuProps) {
  // The radio group gets the id of the look found, not `kp.look`: that field is absent for the
  // first look, since `setLook('mix')` removes it.
  const { id, title, hint } = kpLook(kp.look);
  const label = translate('kp.style.label');
  return (
    <MenuButton label={`${label}: ${title}`} title={hint}>
      <Menu.RadioGroup aria-label={label} value={id} onValueChange={(look: string) => change(setLook(look))}>
        {KP_LOOKS.map((look) => (
          <Menu.RadioItem key={look.id} value={look.id} className={classes(popup.item, styles.row)}>
            <i
              className={styles.swatch}
              style={{ background: look.swatch[0], borderColor: look.swatch[1] }}
            />
            <span>
              <b>{look.title}</b>
              <span className={styles.hint}>{look.hint}</span>
            </span>
          </Menu.RadioItem>
        ))}
      </Menu.RadioGroup>
    </MenuButton>
  );
}
