import { useEffect, useState } from 'react';
import type { UpdateState } from '../../store/records.ts';
import { APP_VERSION } from '../cloud/version.ts';
import { exportSettings, importSettings } from '../company/companySettings.ts';
import { Button } from '../kit/Button.tsx';
import { downloadFile } from '../kit/downloadFile.ts';
import { Note } from '../kit/Note.tsx';
import { pickFile } from '../kit/pickFile.ts';
import { translate } from '../kit/texts/translate.ts';
import { useRequest } from '../kit/useRequest.ts';
import { isDesktop } from '../kit/windowFrame.ts';
import { localPost } from '../store/storeRequest.ts';
import { ReferenceDataCard } from './ReferenceDataCard.tsx';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import { UsageAndServerCards } from './UsageAndServerCards.tsx';

/** The program itself, and what it keeps. */
export function DataSection() {
  return (
    <>
      <ProgramCard />
      <ReferenceDataCard />
      <BackupCard />
      <UsageAndServerCards />
    </>
  );
}

function ProgramCard() {
  const [hasWindow, setWindow] = useState(false);
  const [answer, setAnswer] = useState<UpdateState>();
  const { busy, run } = useRequest(() => setAnswer({ state: 'offline' }));
  useEffect(() => {
    isDesktop().then(setWindow);
  }, []);
  const check = () =>
    run(async () => setAnswer(await localPost<UpdateState>('/api/projects/app/update', {})));
  return (
    <SettingsCard title={translate('set.data.app')}>
      <p>{translate('set.data.version', { v: APP_VERSION })}</p>
      {hasWindow && (
        <>
          <div>
            <Button busy={busy} onClick={check}>
              {translate(busy ? 'set.data.checking' : 'set.data.check')}
            </Button>
          </div>
          {answer && !busy && <Note kind="info">{updateText(answer)}</Note>}
          <Note>{translate('set.data.keys')}</Note>
        </>
      )}
    </SettingsCard>
  );
}

function updateText({ state, version = '' }: UpdateState): string {
  switch (state) {
    case 'downloading':
      return translate('set.data.upDownloading', { v: version });
    case 'latest':
      return translate('set.data.upLatest');
    case 'off':
      return translate('set.data.upOff');
    default:
      return translate('set.data.upOffline');
  }
}

/** Time before the page starts anew, long enough to read that it has worked. */
const RELOAD_MS = 900;

function BackupCard() {
  const [isTaken, setTaken] = useState(false);
  const { busy, error, run } = useRequest();
  const load = async () => {
    const file = await pickFile('.json');
    if (!file) return;
    const isRead = await run(async () => importSettings(await file.text()));
    setTaken(isRead);
    if (isRead) setTimeout(() => location.reload(), RELOAD_MS);
  };
  return (
    <SettingsCard title={translate('set.data.backup')} lead={translate('set.data.backupLead')}>
      <div className={styles.row}>
        <Button
          onClick={() => downloadFile('Kelvora — настройки.json', exportSettings(), 'application/json')}
        >
          {translate('set.data.export')}
        </Button>
        <Button disabled={busy || isTaken} onClick={load}>
          {translate('set.data.import')}
        </Button>
      </div>
      {error && <Note kind="error">{error}</Note>}
      {isTaken && <Note kind="ok">{translate('set.data.imported')}</Note>}
    </SettingsCard>
  );
}
