import { useEffect, useSyncExternalStore } from 'react';
import { rememberCostSettings } from '../home/companySettings.ts';
import { trackStage } from '../home/statistics.ts';
import { say } from '../kit/notice.ts';
import { translate } from '../kit/texts/translate.ts';
import { activeRoom } from './derived.ts';
import { EditorHeader } from './EditorHeader.tsx';
import { EditorScreen } from './EditorScreen.tsx';
import type { Editor } from './editor.ts';
import { isSaveKey } from './editorKeys.ts';
import { savedText } from './fileTexts.ts';
import { LinkedFileContext } from './object/linkedFileContext.ts';
import { type DocumentRow, OFFER } from './offer.tsx';
import type { OpenProject } from './openProject.ts';

const FIRST_CHECK_MS = 1000;

export interface OpenEditorProps {
  open: OpenProject;
  onHome: () => void;
}

/** The editor over the open project and its file. */
export function OpenEditor({ open, onHome }: OpenEditorProps) {
  const { opened, link } = useSyncExternalStore(open.subscribe, open.getStatus);
  const rooms = open.history.get().present.chambers.length;
  useFileKeys(open);
  return (
    <LinkedFileContext value={link?.file}>
      <EditorScreen
        key={opened}
        history={open.history}
        focus={opened > 0 && rooms > 1 ? 'object' : 'room'}
        notify={say}
        header={(editor) => <Header open={open} editor={editor} onHome={onHome} />}
      />
    </LinkedFileContext>
  );
}

function Header({ open, editor, onHome }: OpenEditorProps & { editor: Editor }) {
  const { history } = open;
  const { past, future } = useSyncExternalStore(history.subscribe, history.get);
  const { text, isError } = savedText(useSyncExternalStore(open.subscribe, open.getStatus));
  const { project, stage } = editor;
  useEffect(() => trackStage(stage), [stage]);
  useEffect(() => {
    if (project.cost) rememberCostSettings(project.cost);
  }, [project.cost]);
  return (
    <EditorHeader
      projectName={project.meta.name || translate('hdr.newName')}
      city={activeRoom(project).input.climate.region}
      onProjectClick={editor.has('project') ? () => editor.goTo('project') : undefined}
      onHome={onHome}
      saved={text}
      savedError={isError}
      history={{ ...history, canUndo: past.length > 0, canRedo: future.length > 0 }}
      docItems={OFFER.filter((row): row is DocumentRow => 'document' in row).map((row) => ({
        label: row.label(editor),
        hint: row.hint?.(editor),
        title: row.blocked?.(editor),
        disabled: row.blocked?.(editor) !== undefined,
        onClick: () => row.run(editor),
      }))}
    />
  );
}

/** Ctrl+S, and a look at the file whenever the user comes back to the window. */
function useFileKeys({ save, checkFile }: OpenProject): void {
  useEffect(() => {
    const listeners = new AbortController();
    const { signal } = listeners;
    const press = (event: KeyboardEvent) => {
      if (!isSaveKey(event)) return;
      event.preventDefault();
      save();
    };
    window.addEventListener('keydown', press, { signal });
    window.addEventListener('focus', checkFile, { signal });
    document.addEventListener('visibilitychange', () => document.hidden || checkFile(), { signal });
    const first = setTimeout(checkFile, FIRST_CHECK_MS);
    return () => {
      listeners.abort();
      clearTimeout(first);
    };
  }, [save, checkFile]);
}
