import { tell } from '../../kit/ask.tsx';
import { LinkButton } from '../../kit/Button.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { tip } from '../../kit/tip.ts';
import { errorText } from '../../kit/useRequest.ts';
import { openKpFolder } from '../../store/folders.ts';
import { folderOf } from '../../store/projectStore.ts';
import styles from './ProjectProperties.module.css';

/** Where the project lies, with the way there. */
export function ProjectFolder({ file = '' }: { file: string | undefined }) {
  const folder = folderOf(file);
  const open = () =>
    openKpFolder(folder).catch((error: unknown) =>
      tell(translate('kpFolder.openFailed', { error: errorText(error) })),
    );
  return (
    <div className={styles.folder}>
      <span className={styles.label}>{translate('kpFolder.label')}</span>
      {folder ? (
        <>
          <span className={styles.path} {...tip(folder)}>
            {folder}
          </span>
          <LinkButton onClick={open}>{translate('kpFolder.open')}</LinkButton>
        </>
      ) : (
        <span className={styles.label}>{translate('kpFolder.afterSave')}</span>
      )}
    </div>
  );
}
