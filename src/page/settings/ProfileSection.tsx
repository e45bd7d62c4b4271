import type { CompanyPerson } from '../../core/proposal/company.ts';
import { FieldStack } from '../kit/fields/Field.tsx';
import { TextField } from '../kit/fields/TextField.tsx';
import { translate } from '../kit/texts/translate.ts';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import type { SettingsSectionProps } from './settingsSectionProps.ts';

/** Who works on this computer. */
export function ProfileSection({ brand, onBrand }: SettingsSectionProps) {
  const field = (key: keyof CompanyPerson) => ({
    value: brand.person?.[key],
    onChange: (text: string) => onBrand((now) => ({ ...now, person: { ...now.person, [key]: text } })),
  });
  return (
    <SettingsCard lead={translate('set.profile.lead')}>
      <FieldStack className={styles.half}>
        <TextField
          {...field('name')}
          label={translate('set.profile.name')}
          placeholder={translate('set.profile.namePh')}
          autoComplete="name"
        />
        <TextField
          {...field('position')}
          label={translate('set.profile.position')}
          placeholder={translate('set.profile.positionPh')}
        />
        <TextField {...field('phone')} label={translate('company.phone')} type="tel" autoComplete="tel" />
        <TextField {...field('email')} label={translate('company.email')} type="email" autoComplete="email" />
      </FieldStack>
    </SettingsCard>
  );
}
