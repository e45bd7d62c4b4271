import { useState } from 'react';
import { kpCompanyFacts } from '../../core/proposal/kpDefaults.ts';
import type { CompanyFact } from '../../core/records.ts';
import { companyKpDefaults } from '../company/companySettings.ts';
import { Button } from '../kit/Button.tsx';
import { TextInput } from '../kit/fields/TextField.tsx';
import { translate } from '../kit/texts/translate.ts';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import type { SettingsSectionProps } from './settingsSectionProps.ts';

const MOST_FACTS = 6;
const EMPTY: CompanyFact = { big: '', title: '', text: '' };

/** Reasons to choose the firm, the same in all proposals. */
export function FactsCard({ brand, onBrand }: Pick<SettingsSectionProps, 'brand' | 'onBrand'>) {
  const facts = kpCompanyFacts(companyKpDefaults(), brand);
  const [added, setAdded] = useState<number>();
  const edit = (change: (facts: readonly CompanyFact[]) => CompanyFact[]) =>
    onBrand((now) => ({ ...now, facts: change(kpCompanyFacts(companyKpDefaults(), now)) }));
  const input = (i: number, key: keyof CompanyFact, label: string, placeholder = label) => (
    <TextInput
      aria-label={`${label}, ${i + 1}`}
      placeholder={placeholder}
      autoFocus={key === 'big' && i === added}
      value={facts[i]![key]}
      onChange={(text) => edit((now) => now.map((fact, n) => (n === i ? { ...fact, [key]: text } : fact)))}
    />
  );
  return (
    <SettingsCard title={translate('set.kp.facts')} lead={translate('set.kp.factsLead')}>
      {facts.map((_, i) => (
        <div key={i} className={styles.fact}>
          {input(i, 'big', translate('set.kp.factBig'), '15')}
          {input(i, 'title', translate('set.kp.factTitle'))}
          {input(i, 'text', translate('set.kp.factText'))}
          <Button look="quiet" onClick={() => edit((now) => now.filter((_fact, n) => n !== i))}>
            {translate('company.remove')}
          </Button>
        </div>
      ))}
      {facts.length < MOST_FACTS && (
        <div>
          <Button
            onClick={() => {
              setAdded(facts.length);
              edit((now) => [...now, EMPTY]);
            }}
          >
            {translate('set.kp.factAdd')}
          </Button>
        </div>
      )}
    </SettingsCard>
  );
}
