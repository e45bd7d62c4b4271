/*
 * Shows a banner with two answers until one is given, stores the answer and then disappears.
 */
import { useState } from 'react';
import { type StatsConsent, setStatsConsent, statsConsent, trackEvent } from '../cloud/statistics.ts';
import { Button } from '../kit/Button.tsx';
import { translate } from '../kit/texts/translate.ts';
import styles from './ConsentBanner.module.css';

/** Asks once whether the program may count what is used. */
export function ConsentBanner() {
  // Read once, when the banner is mounted. Undefined means that there was no answer yet; a stored
  // 'no' is an answer too and keeps the banner away.
  const [asked, setAsked] = useState(() => statsConsent() !== undefined);
  if (asked) return null;
  const answer = (consent: StatsConsent) => {
    // Stored before the event below is tracked, so that the consent is already in place by then.
    setStatsConsent(consent);
    setAsked(true);
    if (consent === 'yes') trackEvent('app_open'); // the start itself was not counted
  };
  return (
    <aside className={styles.banner}>
      <p>{translate('account.consentAsk')}</p>
      <Button onClick={() => answer('yes')}>{translate('account.consentYes')}</Button>
      <Button look="quiet" onClick={() => answer('no')}>
        {translate('account.consentNo')}
      </Button>
    </aside>
  );
}
