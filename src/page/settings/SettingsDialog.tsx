import { type ComponentType, useEffect, useRef, useState } from 'react';
import type { CompanyBrand } from '../../core/proposal/company.ts';
import { IconButton } from '../kit/Button.tsx';
import { DialogFrame, DialogTitle } from '../kit/Dialog.tsx';
import { Icon } from '../kit/Icon.tsx';
import type { IconName } from '../kit/icons.ts';
import { Note } from '../kit/Note.tsx';
import { translate, useLang } from '../kit/texts/translate.ts';
import { AccountCard } from './AccountCard.tsx';
import { AiSection } from './assistant/AiSection.tsx';
import { CompanySection } from './CompanySection.tsx';
import { DataSection } from './DataSection.tsx';
import { FoldersSection } from './FoldersSection.tsx';
import { closeSettings, openSettings, type SettingsSectionId, useSettingsDialog } from './openSettings.ts';
import { ProfileSection } from './ProfileSection.tsx';
import { ProposalSection } from './ProposalSection.tsx';
import { RegionSection } from './RegionSection.tsx';
import styles from './Settings.module.css';
import type { SettingsSectionProps } from './settingsSectionProps.ts';

/** Sections in the order of the navigation. Each has the texts `set.nav.<id>` and `set.sub.<id>`. */
const SETTINGS_SECTIONS: readonly {
  id: SettingsSectionId;
  icon: IconName;
  Section: ComponentType<SettingsSectionProps>;
}[] = [
  { id: 'account', icon: 'user', Section: AccountCard },
  { id: 'profile', icon: 'card', Section: ProfileSection },
  { id: 'company', icon: 'building', Section: CompanySection },
  { id: 'kp', icon: 'file', Section: ProposalSection },
  { id: 'region', icon: 'globe', Section: RegionSection },
  { id: 'folders', icon: 'folder', Section: FoldersSection },
  { id: 'ai', icon: 'spark', Section: AiSection },
  { id: 'data', icon: 'database', Section: DataSection },
];

interface SettingsDialogProps extends Pick<SettingsSectionProps, 'brand' | 'onFolder'> {
  /** Changes and stores the company record; false when there was no room for it. */
  onBrand: (change: (brand: CompanyBrand) => CompanyBrand) => boolean;
}

/** Everything that belongs to no project. There is no button to save: each change counts at once. */
export function SettingsDialog({ brand, onBrand, onFolder }: SettingsDialogProps) {
  useLang();
  const [hasRoom, setRoom] = useState(true);
  const { open, section } = useSettingsDialog();
  const current = useRef<HTMLButtonElement>(null);
  const body = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (section && body.current) body.current.scrollTop = 0;
  }, [section]);
  if (!open) return null;
  const { Section } = SETTINGS_SECTIONS.find(({ id }) => id === section)!;
  return (
    <DialogFrame onClose={closeSettings} width="960px" initialFocus={current} className={styles.dialog}>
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
          {!hasRoom && <Note kind="error">{translate('company.noRoom')}</Note>}
          <Section
            brand={brand}
            onBrand={(change) => setRoom(onBrand(change))}
            onStored={setRoom}
            onFolder={onFolder}
          />
        </div>
      </div>
    </DialogFrame>
  );
}
