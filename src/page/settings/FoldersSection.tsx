import { type FormEvent, useEffect, useState } from 'react';
import { moveToProjectsDir } from '../company/companySync.ts';
import { Button } from '../kit/Button.tsx';
import { TextInput } from '../kit/fields/TextField.tsx';
import { Note } from '../kit/Note.tsx';
import { translate } from '../kit/texts/translate.ts';
import { useRequest } from '../kit/useRequest.ts';
import { PROJECTS_DIR_EVENT } from '../store/events.ts';
import { kpFolderCaps, openProjectsDir, pickProjectsDir, projectsDirInfo } from '../store/folders.ts';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import type { SettingsSectionProps } from './settingsSectionProps.ts';

/** Where the projects lie. Another folder brings its own projects and company settings. */
export function FoldersSection({ onFolder }: Pick<SettingsSectionProps, 'onFolder'>) {
  const [dir, setDir] = useState('');
  const [typed, setTyped] = useState('');
  const [canPick, setCanPick] = useState(false);
  const [applied, setApplied] = useState<string>();
  const { busy, error, run } = useRequest();

  useEffect(() => {
    run(async () => {
      const [info, caps] = await Promise.all([projectsDirInfo(), kpFolderCaps()]);
      setDir(info.dir);
      setTyped(info.dir);
      setCanPick(info.pick || caps.pick);
    });
  }, []);

  const apply = async (folder: string) => {
    const now = await onFolder(() => moveToProjectsDir(folder));
    if (now === undefined) return;
    setDir(now);
    setTyped(now);
    setApplied(now);
    window.dispatchEvent(new Event(PROJECTS_DIR_EVENT));
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (typed !== dir) run(() => apply(typed));
  };
  const pick = async () => {
    const folder = await pickProjectsDir(typed);
    if (folder !== null) await apply(folder);
  };
  return (
    <SettingsCard title={translate('set.fold.projects')} lead={translate('set.fold.projectsLead')}>
      <form className={styles.row} onSubmit={submit}>
        <TextInput
          className={styles.grow}
          aria-label={translate('set.fold.projects')}
          mono
          placeholder="…"
          value={typed}
          onChange={setTyped}
        />
        {typed !== dir && (
          <Button type="submit" look="main" busy={busy}>
            {translate('set.fold.apply')}
          </Button>
        )}
        {canPick && (
          <Button disabled={busy} onClick={() => run(pick)}>
            {translate('kpFolder.pick')}
          </Button>
        )}
        <Button icon="folder" disabled={busy} onClick={() => run(openProjectsDir)}>
          {translate('kpFolder.open')}
        </Button>
      </form>
      {error && <Note kind="error">{error}</Note>}
      {applied !== undefined && !error && (
        <Note kind="ok">{translate('set.fold.applied', { dir: applied })}</Note>
      )}
    </SettingsCard>
  );
}
