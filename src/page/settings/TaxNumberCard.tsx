import { type FormEvent, useState } from 'react';
import { type FoundCompany, withRequisites } from '../../core/proposal/company.ts';
import { accountSession, useAccount } from '../cloud/accountRecord.ts';
import { cloudRequest } from '../cloud/cloudRequest.ts';
import { Button } from '../kit/Button.tsx';
import { TextInput } from '../kit/fields/TextField.tsx';
import { Note } from '../kit/Note.tsx';
import { translate } from '../kit/texts/translate.ts';
import { useRequest } from '../kit/useRequest.ts';
import { digitsOf } from './digits.ts';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import type { SettingsSectionProps } from './settingsSectionProps.ts';

/** Digits of a firm's number, and of an entrepreneur's. */
const LENGTHS = [10, 12];

/** The tax number, by which a register knows the rest. */
export function TaxNumberCard({ brand, onBrand }: Pick<SettingsSectionProps, 'brand' | 'onBrand'>) {
  const { signedIn } = useAccount();
  const { busy, error, run } = useRequest();
  const [found, setFound] = useState<FoundCompany>();
  const inn = digitsOf(brand.inn ?? '');
  const canFill = LENGTHS.includes(inn.length) && signedIn && !busy;
  const fill = (event: FormEvent) => {
    event.preventDefault();
    if (!canFill) return;
    setFound(undefined);
    run(async () => {
      const answer = await cloudRequest<FoundCompany>('/v1/company/inn', { inn }, accountSession());
      onBrand((now) => withRequisites(now, answer));
      setFound(answer);
    });
  };
  return (
    <SettingsCard title={translate('company.inn')} lead={translate('set.co.innLead')}>
      <form className={styles.row} onSubmit={fill}>
        <TextInput
          className={styles.code}
          aria-label={translate('company.inn')}
          mono
          inputMode="numeric"
          placeholder="7707083893"
          value={brand.inn}
          onChange={(text) => onBrand((now) => ({ ...now, inn: digitsOf(text, 12) }))}
        />
        <Button type="submit" disabled={!canFill}>
          {busy ? '…' : translate('set.co.fill')}
        </Button>
      </form>
      {error && <Note kind="error">{error}</Note>}
      {found && <Found company={found} />}
    </SettingsCard>
  );
}

function Found({ company: { status, name = '', legal = '' } }: { company: FoundCompany }) {
  if (status && status !== 'ACTIVE') {
    return <Note kind="warn">{translate('set.co.notActive', { status })}</Note>;
  }
  return <Note kind="ok">{translate('set.co.filled', { name: name || legal })}</Note>;
}
