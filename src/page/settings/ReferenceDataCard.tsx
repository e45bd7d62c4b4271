import { useState } from 'react';
import { accountSession } from '../cloud/accountRecord.ts';
import { TRUSTED_KEYS } from '../cloud/build.ts';
import type { DataCheckResult } from '../cloud/dataPacks.ts';
import { appliedPackVersions, resetDataPacks } from '../cloud/packStore.ts';
import { Button, LinkButton } from '../kit/Button.tsx';
import { Note } from '../kit/Note.tsx';
import { translate } from '../kit/texts/translate.ts';
import { useRequest } from '../kit/useRequest.ts';
import { SettingsCard } from './SettingsCard.tsx';

/** Which catalogues and prices the program works with, and whether the service has newer ones. */
export function ReferenceDataCard() {
  const [found, setFound] = useState<DataCheckResult>();
  const [isReset, setReset] = useState(false);
  const { busy, error, run } = useRequest();
  const check = () => {
    setReset(false);
    return run(async () => {
      // This module brings all tables, which the projects list does without.
      const { checkDataUpdates } = await import('../cloud/dataPacks.ts');
      setFound(await checkDataUpdates(accountSession()));
    });
  };
  const reset = () => {
    setFound(undefined);
    return run(async () => {
      await resetDataPacks();
      setReset(true);
    });
  };
  const applied = [...appliedPackVersions].map(
    ([name, version]) => `${translate(`pack.${name}`)} (${version})`,
  );
  return (
    <SettingsCard title={translate('account.data')}>
      <p>
        {applied.length > 0
          ? translate('account.dataApplied', { list: applied.join(', ') })
          : translate('account.dataBuiltIn')}{' '}
        {applied.length > 0 && <LinkButton onClick={reset}>{translate('account.dataResetGo')}</LinkButton>}
      </p>
      {TRUSTED_KEYS.length === 0 ? (
        <Note>{translate('account.dataNoKey')}</Note>
      ) : (
        <div>
          <Button busy={busy} onClick={check}>
            {busy ? '…' : translate('account.dataCheck')}
          </Button>
        </div>
      )}
      {found && !busy && <CheckNotes found={found} />}
      {isReset && <Note kind="ok">{translate('account.dataReset')}</Note>}
      {error && <Note kind="warn">{error}</Note>}
    </SettingsCard>
  );
}

function CheckNotes({ found: { downloaded, failed } }: { found: DataCheckResult }) {
  return (
    <>
      {downloaded.length > 0 && (
        <Note kind="ok">{translate('account.dataDownloaded', { list: downloaded.join(', ') })}</Note>
      )}
      {downloaded.length === 0 && failed.length === 0 && (
        <Note kind="info">{translate('account.dataFresh')}</Note>
      )}
      {failed.length > 0 && (
        <Note kind="warn">{translate('account.dataFailed', { list: failed.join(', ') })}</Note>
      )}
    </>
  );
}
