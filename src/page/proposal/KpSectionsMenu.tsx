/*
 * Draws a menu of checkboxes, one for each section that the given kind of proposal can have, and
 * counts the hidden ones on its button. No state is kept here: the ticks are read from `kp`, and a
 * click only hands `change` a function that toggles one section in the newest proposal.
 */
import { Menu } from '@base-ui/react/menu';
import type { KpKind } from '../../core/proposal/kpPdfName.ts';
import { KP_SECTIONS, sectionOn, toggleSection } from '../../core/proposal/kpSections.ts';
import { classes } from '../kit/classes.ts';
import { Icon } from '../kit/Icon.tsx';
import { MenuButton } from '../kit/MenuButton.tsx';
import popup from '../kit/popup.module.css';
import type { KpMenuProps } from './KpStyleMenu.tsx';
import styles from './menus.module.css';

/** Which sections the proposal shows. */
export function KpSectionsMenu({ kp, change, kind }: KpMenuProps & { kind: KpKind }) {
  const sections = KP_SECTIONS.filter((section) => section[kind]);
  // Counted after the filter, so a section that this kind does not have is never reported as
  // hidden. Two switched off give «Разделы · скрыто 2», none gives just «Разделы».
  const hidden = sections.filter(({ id }) => !sectionOn(kp, id)).length;
  return (
    <MenuButton label={`Разделы${hidden > 0 ? ` · скрыто ${hidden}` : ''}`}>
      {sections.map(({ id, title }) => (
        <Menu.CheckboxItem
          key={id}
          className={classes(popup.item, styles.row)}
          checked={sectionOn(kp, id)}
          onCheckedChange={() => change((now) => toggleSection(now, id))}
        >
          <span className={styles.mark}>
            <Menu.CheckboxItemIndicator>
              <Icon name="check" size={14} />
            </Menu.CheckboxItemIndicator>
          </span>
          <span>{title}</span>
        </Menu.CheckboxItem>
      ))}
      <p className={styles.hint}>Свой раздел добавляется кнопкой «+ свой раздел» на листе.</p>
    </MenuButton>
  );
}
