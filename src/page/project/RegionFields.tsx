import {
  COUNTRIES,
  CURRENCY_SIGN,
  type Currency,
  countryOf,
  type RegionChoice,
} from '../../core/text/region.ts';
import { SelectField } from '../kit/fields/SelectField.tsx';
import { type TextKey, translate } from '../kit/texts/translate.ts';

export interface RegionFieldsProps {
  value: RegionChoice;
  onChange: (choice: { country: string; currency?: Currency }) => void;
}

/** The country, and the currency in which prices are written. */
export function RegionFields({ value, onChange }: RegionFieldsProps) {
  const country = countryOf(value.country);
  const chooseCurrency = (currency: Currency) =>
    // The country's own is not stored: another country then brings its own along.
    onChange({ country: country.code, ...(currency !== country.currency && { currency }) });
  return (
    <>
      <SelectField
        label={translate('project.country')}
        value={country.code}
        onChange={(code) => onChange({ country: code })}
        options={COUNTRIES.map(({ code }) => ({
          value: code,
          title: translate(`country.${code}` as TextKey),
        }))}
      />
      <SelectField
        label={translate('project.currency')}
        value={(value.currency ?? country.currency) as Currency}
        onChange={chooseCurrency}
        options={Object.entries(CURRENCY_SIGN).map(([code, sign]) => ({
          value: code as Currency,
          title: `${code} (${sign})`,
        }))}
      />
    </>
  );
}
