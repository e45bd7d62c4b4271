import { Button, IconButton } from '../kit/Button.tsx';
import { HeaderBar } from '../kit/HeaderBar.tsx';
import { HeaderMenu, type HeaderMenuItem } from '../kit/HeaderMenu.tsx';
import { Icon } from '../kit/Icon.tsx';
import { translate } from '../kit/texts/translate.ts';
import { tip } from '../kit/tip.ts';
import { SettingsButton } from '../settings/SettingsButton.tsx';
import styles from './EditorHeader.module.css';

export interface EditorHeaderProps {
  projectName: string;
  city?: string | undefined;
  /** Opens the properties of the object. */
  onProjectClick?: (() => void) | undefined;
  /** Leaves for the projects list. */
  onHome?: (() => void) | undefined;
  /** Where and when the project was saved, "" while there is nothing to say. */
  saved: string;
  /** `saved` tells why it is not. */
  savedError?: boolean | undefined;
  history?: { undo: () => void; redo: () => void; canUndo: boolean; canRedo: boolean } | undefined;
  /** Entries of the menu of documents; without them there is no menu. */
  docItems?: readonly HeaderMenuItem[] | undefined;
  assistant: { open: boolean; onToggle: () => void };
}

/** The line above the open project: where it belongs, whether it is safe, and what reaches over all stages. */
export function EditorHeader(props: EditorHeaderProps) {
  const { projectName, city, onProjectClick, onHome, saved, savedError } = props;
  const { history, docItems = [], assistant } = props;
  const name = [projectName, city].filter(Boolean).join(' · ');
  return (
    <HeaderBar
      crumbs={
        <>
          {onHome && (
            <>
              <Button look="quiet" title={translate('hdr.projectsTitle')} onClick={onHome}>
                {translate('hdr.projects')}
              </Button>
              <Icon name="right" size={12} />
            </>
          )}
          <h1 className={styles.name}>
            {onProjectClick ? (
              <Button
                look="quiet"
                title={`${name} — свойства объекта: реквизиты, климат, помещения`}
                onClick={onProjectClick}
              >
                <span>{projectName}</span>
              </Button>
            ) : (
              <span {...tip(name)}>{projectName}</span>
            )}
          </h1>
          {saved && <Saved text={saved} isError={savedError === true} />}
        </>
      }
    >
      <nav className={styles.tools} aria-label="Документы и помощник">
        {history && (
          // biome-ignore lint/a11y/useSemanticElements: a toolbar group is no fieldset
          <div role="group" aria-label="История действий" className={styles.tools}>
            <IconButton
              icon="undo"
              title={translate('hdr.undo')}
              disabled={!history.canUndo}
              onClick={history.undo}
            />
            <IconButton
              icon="redo"
              title={translate('hdr.redo')}
              disabled={!history.canRedo}
              onClick={history.redo}
            />
          </div>
        )}
        {docItems.length > 0 && <HeaderMenu label={translate('hdr.docs')} icon="doc" items={docItems} />}
        <Button look="quiet" icon="spark" aria-pressed={assistant.open} onClick={assistant.onToggle}>
          {translate('ai.title')}
        </Button>
        <SettingsButton label={false} />
      </nav>
    </HeaderBar>
  );
}

function Saved({ text, isError }: { text: string; isError: boolean }) {
  if (isError) {
    return (
      <output className={styles.unsaved} {...tip(text)}>
        {text}
      </output>
    );
  }
  return <output className={styles.saved} aria-label={text} {...tip(text)} />;
}
