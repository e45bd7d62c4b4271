import { useRef, useState } from 'react';
import { DEFAULT_SERVICE } from '../../core/proposal/kpDefaults.ts';
import type { KpState } from '../../core/records.ts';
import { rangeText } from '../../core/text/numbers.ts';
import { companyKpDefaults, saveCompanyKp } from '../company/companySettings.ts';
import { FieldStack } from '../kit/fields/Field.tsx';
import { NumberField } from '../kit/fields/NumberField.tsx';
import { CheckBox } from '../kit/fields/Switches.tsx';
import { TextField } from '../kit/fields/TextField.tsx';
import { translate } from '../kit/texts/translate.ts';
import { FactsCard } from './FactsCard.tsx';
import { PhotosCard } from './PhotosCard.tsx';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import type { SettingsSectionProps } from './settingsSectionProps.ts';

/** What all proposals of the firm begin with. */
export function ProposalSection({ brand, onBrand, onStored }: SettingsSectionProps) {
  return (
    <>
      <TermsCard onStored={onStored} />
      <FactsCard brand={brand} onBrand={onBrand} />
      <PhotosCard brand={brand} onBrand={onBrand} />
    </>
  );
}

const VALID_DAYS = [1, 365] as const;
const USUAL_DAYS = 14;

function TermsCard({ onStored }: Pick<SettingsSectionProps, 'onStored'>) {
  const [terms, setTerms] = useState(companyKpDefaults);
  const save = (change: Partial<KpState>) => {
    onStored(saveCompanyKp(change));
    setTerms(companyKpDefaults());
  };
  return (
    <SettingsCard title={translate('set.kp.terms')} lead={translate('set.kp.termsLead')}>
      <FieldStack className={styles.pairs}>
        <TextField
          label={translate('set.kp.leadTime')}
          value={terms.leadTime}
          onChange={(leadTime) => save({ leadTime })}
        />
        <TextField
          label={translate('set.kp.warranty')}
          value={terms.warranty}
          onChange={(warranty) => save({ warranty })}
        />
        <TextField
          className={styles.wide}
          label={translate('set.kp.service')}
          placeholder={translate('set.kp.servicePh')}
          value={terms.service ?? DEFAULT_SERVICE}
          onChange={(service) => save({ service })}
        />
        <ValidDaysField days={terms.validDays} onDays={(validDays) => save({ validDays })} />
        <CheckBox
          className={styles.besideField}
          label={translate('set.kp.vat')}
          checked={terms.vatIncl !== false}
          onChange={(vatIncl) => save({ vatIncl })}
        />
      </FieldStack>
    </SettingsCard>
  );
}

/**
 * The days that a proposal is valid. Too many are told of, and the number from before stays: the first digits of "400"
 * are no term.
 */
function ValidDaysField({ days, onDays }: { days: number; onDays: (days: number) => void }) {
  const before = useRef(days);
  const [isRefused, setRefused] = useState(false);
  const [least, most] = VALID_DAYS;
  return (
    <NumberField
      label={translate('set.kp.valid')}
      value={days}
      emptyValue={USUAL_DAYS}
      error={isRefused ? `Допустимо ${rangeText(VALID_DAYS)}` : undefined}
      onFocus={() => {
        before.current = days;
        setRefused(false);
      }}
      onChange={(typed) => {
        const isTooLong = Math.round(typed) > most;
        setRefused(isTooLong);
        onDays(isTooLong ? before.current : Math.max(least, Math.round(typed)));
      }}
    />
  );
}
