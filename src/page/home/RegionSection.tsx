/*
 * Draws three settings cards: language, scale, and the country and currency for new projects.
 * Language and scale are set through their own modules, while country and currency are written
 * into `brand` and handed up whole through `onBrand`. The currency is stored only where it differs
 * from the country's own, so the field shows `brand.currency` or else that of the country.
 */
import { COUNTRIES, CURRENCY_SIGN, type Currency, countryOf } from '../../core/text/region.ts';
import { FieldStack } from '../kit/Field.tsx';
import { Note } from '../kit/Note.tsx';
import { SelectField, SelectInput } from '../kit/SelectField.tsx';
import { currentLang, LANGUAGES, setLang, type TextKey, translate } from '../kit/texts/translate.ts';
import { UI_SCALE_STEPS, useUiScale } from '../kit/uiScale.ts';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import type { SettingsSectionProps } from './SettingsDialog.tsx';

/** Language and scale of the program; country and currency that new projects start with. */
export function RegionSection({ brand, onBrand }: SettingsSectionProps) {
  // The select works with strings: 'auto' is passed on as it is, any other value goes back through
  // `Number`, so "1.25" becomes 1.25.
  const { setting, auto, set } = useUiScale();
  const country = countryOf(brand.country);
  // `others` has neither country nor currency, so each change has to put the country back.
  // Choosing a country adds no currency, which drops one chosen before.
  const { country: _c, currency: _m, ...others } = brand;
  // If the country's own currency were EUR, choosing USD would store both country and USD, and
  // choosing EUR again would store the country alone: spreading false adds no key.
  const chooseCurrency = (currency: Currency) =>
    // The country's own is not stored: another country then brings its own along.
    onBrand({ ...others, country: country.code, ...(currency !== country.currency && { currency }) });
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
          <SelectField
            label={translate('project.country')}
            value={country.code}
            onChange={(code) => onBrand({ ...others, country: code })}
            options={COUNTRIES.map(({ code }) => ({
              value: code,
              title: translate(`country.${code}` as TextKey),
            }))}
          />
          <SelectField
            label={translate('project.currency')}
            value={(brand.currency ?? country.currency) as Currency}
            onChange={chooseCurrency}
            options={Object.entries(CURRENCY_SIGN).map(([code, sign]) => ({
              value: code as Currency,
              title: `${code} (${sign})`,
            }))}
          />
        </FieldStack>
        <Note>{translate('set.region.normsHint')}</Note>
      </SettingsCard>
    </>
  );
}

/**
 * Rounding hides binary fractions: 1.1 * 100 is 110.00000000000001 and comes out as "110 %".
 */
function percent(scale: number): string {
  return `${Math.round(scale * 100)} %`;
}
