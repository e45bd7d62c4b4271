import { useState } from 'react';
import { type CompanyPhoto, MAX_KP_PHOTOS } from '../../core/proposal/company.ts';
import { Button } from '../kit/Button.tsx';
import { TextInput } from '../kit/fields/TextField.tsx';
import { Note } from '../kit/Note.tsx';
import { pickFile } from '../kit/pickFile.ts';
import { translate } from '../kit/texts/translate.ts';
import { imageUploader } from './imageUploader.ts';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import type { SettingsSectionProps } from './settingsSectionProps.ts';

const LONGEST_PX = 1200;

export function PhotosCard({ brand, onBrand }: Pick<SettingsSectionProps, 'brand' | 'onBrand'>) {
  const [error, setError] = useState<string>();
  const { photos = [] } = brand;
  const edit = (change: (photos: CompanyPhoto[]) => CompanyPhoto[]) =>
    onBrand((now) => ({ ...now, photos: change(now.photos ?? []).slice(0, MAX_KP_PHOTOS) }));
  const add = async () => {
    const file = await pickFile('.png,.jpg,.jpeg,.webp');
    const src = file && (await imageUploader(setError)(file, LONGEST_PX, 'image/jpeg'));
    if (src) edit((now) => [...now, { src, caption: '' }]);
  };
  return (
    <SettingsCard title={translate('company.photos')}>
      <div className={styles.photos}>
        {photos.map(({ src, caption }, i) => (
          <figure key={i}>
            <img src={src} alt={caption} />
            <TextInput
              aria-label={`${translate('company.caption')}, ${i + 1}`}
              placeholder={translate('company.caption')}
              value={caption}
              onChange={(text) =>
                edit((now) => now.map((photo, n) => (n === i ? { ...photo, caption: text } : photo)))
              }
            />
            <Button look="quiet" onClick={() => edit((now) => now.filter((_, n) => n !== i))}>
              {translate('company.remove')}
            </Button>
          </figure>
        ))}
        {photos.length < MAX_KP_PHOTOS && <Button onClick={add}>{translate('company.addPhoto')}</Button>}
      </div>
      {error && <Note kind="error">{error}</Note>}
    </SettingsCard>
  );
}
