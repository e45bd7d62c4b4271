import { useState } from 'react';
import { Button } from '../kit/Button.tsx';
import { Note } from '../kit/Note.tsx';
import { pickFile } from '../kit/pickFile.ts';
import { translate } from '../kit/texts/translate.ts';
import { imageUploader } from './imageUploader.ts';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import type { SettingsSectionProps } from './settingsSectionProps.ts';

const LONGEST_PX = 800;

export function LogoCard({ brand, onBrand }: Pick<SettingsSectionProps, 'brand' | 'onBrand'>) {
  const [error, setError] = useState<string>();
  const upload = async () => {
    const file = await pickFile('.svg,.png,.jpg,.jpeg,.webp');
    const logo = file && (await imageUploader(setError)(file, LONGEST_PX, 'image/png'));
    if (logo) onBrand((now) => ({ ...now, logo }));
  };
  return (
    <SettingsCard title={translate('company.logo')} lead={translate('company.logoHint')}>
      <div className={styles.row}>
        <div className={styles.logo}>
          {brand.logo ? (
            <img src={brand.logo} alt={translate('company.logo')} />
          ) : (
            brand.name || translate('company.noLogo')
          )}
        </div>
        <Button onClick={upload}>{translate('company.upload')}</Button>
        {brand.logo && (
          <Button look="quiet" onClick={() => onBrand(({ logo: _, ...now }) => now)}>
            {translate('company.remove')}
          </Button>
        )}
      </div>
      {error && <Note kind="error">{error}</Note>}
    </SettingsCard>
  );
}
