import { type ComponentType, useEffect, useRef } from 'react';
import { IconButton } from '../kit/Button.tsx';
import { DialogFrame, DialogTitle } from '../kit/Dialog.tsx';
import { Icon } from '../kit/Icon.tsx';
import type { IconName } from '../kit/icons.ts';
import { translate, useLang } from '../kit/texts/translate.ts';
import { AccountCard } from './AccountCard.tsx';
import { FoldersSection } from './FoldersSection.tsx';
import { closeSettings, openSettings, type SettingsSectionId, useSettingsDialog } from './openSettings.ts';
import { RegionSection } from './RegionSection.tsx';
import styles from './Settings.module.css';
import type { SettingsSectionProps } from './settingsSectionProps.ts';
import { UsageAndServerCards } from './UsageAndServerCards.tsx';

/** In the order of the navigation. A section has the texts `set.nav.<id>` and `set.sub.<id>`. */
const SETTINGS_SECTIONS: readonly {
  id: SettingsSectionId;
  icon: IconName;
  Section: ComponentType<SettingsSectionProps>;
}[] = [
  { id: 'account', icon: 'user', Section: AccountCard },
  { id: 'region', icon: 'globe', Section: RegionSection },
  { id: 'folders', icon: 'folder', Section: FoldersSection },
  { id: 'data', icon: 'database', Section: UsageAndServerCards },
];

/** Everything that belongs to no project. There is no button to save: each change counts at once. */
export function SettingsDialog(props: SettingsSectionProps) {
  useLang();
  const { open, section } = useSettingsDialog();
  const current = useRef<HTMLButtonElement>(null);
  const body = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (section && body.current) body.current.scrollTop = 0;
  }, [section]);
  if (!open) return null;
  const { Section } = SETTINGS_SECTIONS.find(({ id }) => id === section)!;
  return (
    <DialogFrame onClose={closeSettings} width="880px" initialFocus={current} className={styles.dialog}>
      <nav className={styles.nav}>
        <DialogTitle>{translate('set.title')}</DialogTitle>
        {SETTINGS_SECTIONS.map(({ id, icon }) => {
          const title = translate(`set.nav.${id}`);
          const isCurrent = id === section;
          return (
            <button
              key={id}
              ref={isCurrent ? current : undefined}
              type="button"
              className={styles.navButton}
              aria-current={isCurrent || undefined}
              aria-label={title}
              onClick={() => openSettings(id)}
            >
              <Icon name={icon} size={18} />
              <span>{title}</span>
            </button>
          );
        })}
        <p className={styles.autosave}>{translate('set.autosave')}</p>
      </nav>
      <div className={styles.section}>
        <header className={styles.sectionHead}>
          <div>
            <h2>{translate(`set.nav.${section}`)}</h2>
            <p className={styles.lead}>{translate(`set.sub.${section}`)}</p>
          </div>
          <IconButton icon="x" title="Закрыть" onClick={closeSettings} />
        </header>
        <div ref={body} className={styles.sectionBody}>
          <Section {...props} />
        </div>
      </div>
    </DialogFrame>
  );
}
