/*
 * Lays out the form for the firm's details and, at its end, a preview of the lines made from them.
 * The brand is owned by the caller: every field reads from it and sends back a function that
 * changes it, so the cards for the tax number, the bank and the logo work on the same object. The
 * preview is computed from that brand on each render and thus follows the typing.
 */
import { type CompanyBrand, contactsLine, requisitesText } from '../../core/proposal/company.ts';
import { FieldStack } from '../kit/fields/Field.tsx';
import { TextField, type TextFieldProps } from '../kit/fields/TextField.tsx';
import { translate } from '../kit/texts/translate.ts';
import { BankCard } from './BankCard.tsx';
import { LogoCard } from './LogoCard.tsx';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import type { SettingsSectionProps } from './settingsSectionProps.ts';
import { TaxNumberCard } from './TaxNumberCard.tsx';

/** What proposals, specifications and title blocks say of the firm. */
export function CompanySection({ brand, onBrand }: SettingsSectionProps) {
  // A plain function and not a component: a component defined in here would be a new type on each
  // render, so React would mount the input anew and the focus would be lost after one letter. The
  // change is merged into the latest brand, not the one of this render, so it does not undo other
  // changes.
  const text = (key: TextKey, about: Omit<TextFieldProps, 'value' | 'onChange'>) => (
    <TextField
      {...about}
      value={brand[key]}
      onChange={(typed) => onBrand((now) => ({ ...now, [key]: typed }))}
    />
  );
  // Serves as both condition and content below: with nothing to show, the paragraph is left out,
  // whereas empty contacts are replaced by a hint.
  const requisites = requisitesText(brand);
  return (
    <>
      <TaxNumberCard brand={brand} onBrand={onBrand} />
      <SettingsCard title={translate('set.co.req')}>
        <FieldStack className={styles.pairs}>
          {text('name', {
            label: translate('company.name'),
            placeholder: translate('company.namePh'),
            note: translate('set.co.nameHint'),
          })}
          {text('legal', { label: translate('company.legal'), placeholder: translate('company.legalPh') })}
          {text('kpp', { label: translate('company.kpp'), mono: true })}
          {text('ogrn', { label: translate('company.ogrn'), mono: true })}
          {text('address', { label: translate('company.address'), className: styles.wide })}
          {text('director', { label: translate('set.co.director') })}
          {text('directorPost', {
            label: translate('set.co.directorPost'),
            placeholder: translate('set.co.directorPostPh'),
            note: translate('set.co.directorHint'),
          })}
        </FieldStack>
      </SettingsCard>
      <BankCard brand={brand} onBrand={onBrand} />
      <SettingsCard title={translate('set.co.contacts')} lead={translate('set.co.contactsLead')}>
        <FieldStack className={styles.pairs}>
          {text('phone', { label: translate('company.phone'), type: 'tel' })}
          {text('email', { label: translate('company.email'), type: 'email' })}
          {text('site', { label: translate('company.site'), type: 'url' })}
        </FieldStack>
      </SettingsCard>
      <LogoCard brand={brand} onBrand={onBrand} />
      <SettingsCard title={translate('company.preview')}>
        <div className={styles.preview}>
          <p>{contactsLine(brand) || translate('company.noContacts')}</p>
          {requisites && <p className={styles.lead}>{requisites}</p>}
        </div>
      </SettingsCard>
    </>
  );
}

/**
 * Maps each key to itself if its value is text and to never otherwise, then reads out the union,
 * from which never vanishes. For { a?: string; b: number } that leaves 'a'. Without `-?`, optional
 * keys would bring undefined into the union. It lets the compiler refuse a text field for a value
 * that is not text.
 */
type TextKey = {
  [Key in keyof CompanyBrand]-?: CompanyBrand[Key] extends string | undefined ? Key : never;
}[keyof CompanyBrand];
