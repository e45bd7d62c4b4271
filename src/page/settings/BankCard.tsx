/*
 * Edits the bank code, the account number and the free line of text that describes the bank. The
 * code and the account are reduced to digits and capped in length as they are typed. On request
 * the code is looked up in the cloud, and the answer is joined with the account into that line,
 * which stays editable by hand. All values live in the brand of the caller; only the progress and
 * the error of the lookup are kept here.
 */
import { bankLine, type FoundBank } from '../../core/proposal/company.ts';
import { accountSession, useAccount } from '../cloud/accountRecord.ts';
import { cloudRequest } from '../cloud/cloudRequest.ts';
import { Button } from '../kit/Button.tsx';
import { classes } from '../kit/classes.ts';
import { FieldStack } from '../kit/fields/Field.tsx';
import { TextAreaField, TextField } from '../kit/fields/TextField.tsx';
import { Note } from '../kit/Note.tsx';
import { translate } from '../kit/texts/translate.ts';
import { useRequest } from '../kit/useRequest.ts';
import { digitsOf } from './digits.ts';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import type { SettingsSectionProps } from './settingsSectionProps.ts';

/**
 * Both the cap while typing and the condition of the lookup: with 8 digits the button stays
 * disabled, with 9 it can be pressed.
 */
const BIK_LENGTH = 9;
const ACCOUNT_LENGTH = 20;

/** Account and bank; the code of a bank leads to the rest of its line. */
export function BankCard({ brand, onBrand }: Pick<SettingsSectionProps, 'brand' | 'onBrand'>) {
  const { signedIn } = useAccount();
  const { busy, error, run } = useRequest();
  // Reduced again although typing already does so, since the brand may hold a value that did not
  // come through this field. A missing code becomes an empty string, which is too short for a
  // lookup.
  const bic = digitsOf(brand.bik ?? '');
  const fill = () =>
    run(async () => {
      // If this fails, the line below is not reached and the bank text stays as it was.
      const answer = await cloudRequest<FoundBank>('/v1/company/bank', { bic }, accountSession());
      // Reads the account from the brand as it is when the answer arrives, so digits typed during
      // the wait are included. The whole line is replaced, along with anything written in it by
      // hand.
      onBrand((now) => ({ ...now, bank: bankLine(now.account ?? '', answer) }));
    });
  return (
    <SettingsCard title={translate('set.co.bank')}>
      <FieldStack className={styles.pairs}>
        <TextField
          label={translate('set.co.bik')}
          mono
          inputMode="numeric"
          value={brand.bik}
          onChange={(text) => onBrand((now) => ({ ...now, bik: digitsOf(text, BIK_LENGTH) }))}
        />
        <TextField
          label={translate('set.co.account')}
          mono
          inputMode="numeric"
          value={brand.account}
          onChange={(text) => onBrand((now) => ({ ...now, account: digitsOf(text, ACCOUNT_LENGTH) }))}
        />
        <div className={classes(styles.row, styles.wide)}>
          <Button disabled={bic.length !== BIK_LENGTH || !signedIn || busy} onClick={fill}>
            {busy ? '…' : translate('set.co.bankFill')}
          </Button>
          <Note>{translate('set.co.bankHint')}</Note>
        </div>
        {error && (
          <Note kind="error" className={styles.wide}>
            {error}
          </Note>
        )}
        <TextAreaField
          className={styles.wide}
          label={translate('set.co.bankLine')}
          rows={2}
          placeholder={translate('company.bankPh')}
          value={brand.bank}
          onChange={(bank) => onBrand((now) => ({ ...now, bank }))}
        />
      </FieldStack>
    </SettingsCard>
  );
}
