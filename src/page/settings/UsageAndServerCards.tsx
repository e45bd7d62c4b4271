import { useState } from 'react';
import { setStatsConsent, statsConsent } from '../cloud/statistics.ts';
import { CheckBox } from '../kit/fields/Switches.tsx';
import { Note } from '../kit/Note.tsx';
import { translate } from '../kit/texts/translate.ts';
import { ServerForm } from './ServerForm.tsx';
import { SettingsCard } from './SettingsCard.tsx';

/** What the program may tell about its use, and the service it tells it to. */
export function UsageAndServerCards() {
  const [sent, setSent] = useState(() => statsConsent() === 'yes');
  const choose = (yes: boolean) => {
    setStatsConsent(yes ? 'yes' : 'no');
    setSent(yes);
  };
  return (
    <>
      <SettingsCard title={translate('account.stats')}>
        <div>
          <CheckBox
            label={translate('account.statsAgree')}
            hint={translate('account.statsWhat')}
            checked={sent}
            onChange={choose}
          />
          <Note>{translate('account.statsWhat')}</Note>
        </div>
      </SettingsCard>
      <SettingsCard title={translate('account.server')}>
        <div>
          <ServerForm />
          <Note>{translate('set.data.serverHint')}</Note>
        </div>
      </SettingsCard>
    </>
  );
}
