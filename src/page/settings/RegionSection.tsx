import { FieldStack } from '../kit/fields/Field.tsx';
import { SelectInput } from '../kit/fields/SelectField.tsx';
import { Note } from '../kit/Note.tsx';
import { currentLang, LANGUAGES, setLang, translate } from '../kit/texts/translate.ts';
import { UI_SCALE_STEPS, useUiScale } from '../kit/uiScale.ts';
import { RegionFields } from '../project/RegionFields.tsx';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import type { SettingsSectionProps } from './settingsSectionProps.ts';

/** Language and scale of the program; country and currency that new projects start with. */
export function RegionSection({ brand, onBrand }: SettingsSectionProps) {
  const { setting, auto, set } = useUiScale();
  return (
    <>
      <SettingsCard title={translate('set.region.lang')} lead={translate('set.region.langLead')}>
        <SelectInput
          className={styles.half}
          aria-label={translate('settings.lang')}
          value={currentLang()}
          onChange={setLang}
          options={LANGUAGES.map(({ code, name }) => ({ value: code, title: name }))}
        />
      </SettingsCard>
      <SettingsCard title={translate('set.region.scale')} lead={translate('set.region.scaleLead')}>
        <SelectInput
          className={styles.half}
          aria-label={translate('set.region.scale')}
          value={String(setting)}
          onChange={(value) => set(value === 'auto' ? value : Number(value))}
          options={[
            { value: 'auto', title: translate('set.region.scaleAuto', { pct: percent(auto) }) },
            ...UI_SCALE_STEPS.map((scale) => ({ value: String(scale), title: percent(scale) })),
          ]}
        />
      </SettingsCard>
      <SettingsCard title={translate('set.region.defaults')} lead={translate('set.region.defaultsLead')}>
        <FieldStack className={styles.half}>
          <RegionFields
            value={brand}
            onChange={(choice) => onBrand(({ country: _c, currency: _m, ...now }) => ({ ...now, ...choice }))}
          />
        </FieldStack>
        <Note>{translate('set.region.normsHint')}</Note>
      </SettingsCard>
    </>
  );
}

function percent(scale: number): string {
  return `${Math.round(scale * 100)} %`;
}
