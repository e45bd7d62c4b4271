import { type MouseEvent, memo, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import type { StaleChoices } from '../../core/estimate/staleChoices.ts';
import type { EstimateView } from '../../core/estimate/warehouseEstimate.ts';
import { isEqualRecord } from '../../core/plainRecords.ts';
import type { ElementRef } from '../../core/plan/elementRef.ts';
import { collectChecks } from '../../core/project/checks/checks.ts';
import { senderChecks } from '../../core/project/checks/senderChecks.ts';
import { estimateOf } from '../../core/project/derived.ts';
import { deleteInfo } from '../../core/project/edits/deletes.ts';
import { isEdited } from '../../core/project/history.ts';
import type { StageId } from '../../core/project/objectTypes.ts';
import { AssistantPanel } from '../assistant/AssistantPanel.tsx';
import { ASSISTANT_PANEL } from '../assistant/askAssistant.ts';
import { useBrand } from '../company/brandContext.ts';
import { ContextMenu } from '../kit/ContextMenu.tsx';
import { isTextEditTarget, undoRedoKey } from '../kit/commandKeys.ts';
import { TraceContext } from '../kit/fields/trace.ts';
import type { HeaderMenuItem } from '../kit/HeaderMenu.tsx';
import { isInField, keepsItsKeys } from '../kit/keys.ts';
import { translate } from '../kit/texts/translate.ts';
import { ContextMenuContext } from '../project/contextMenu.ts';
import type { ProjectHistory } from '../project/projectHistory.ts';
import { openSidePanel, toggleSidePanel, useSidePanel } from '../project/sidePanel.ts';
import { CadCanvas } from './CadCanvas.tsx';
import { ChecksBar } from './ChecksBar.tsx';
import { usePriceMemory } from './cost/usePriceMemory.ts';
import { EditorHeader, type EditorHeaderProps } from './EditorHeader.tsx';
import styles from './EditorScreen.module.css';
import type { Editor, Focus } from './editor.ts';
import { PropsSection } from './PropsSection.tsx';
import { StageTabs } from './StageTabs.tsx';
import { DOCUMENTS } from './screens.tsx';
import { useEditor } from './useEditor.ts';

export interface EditorScreenProps {
  history: ProjectHistory;
  /** What the panel of properties is about at first. */
  focus?: Focus;
  notify: (text: string) => void;
  /** What the header says of the project's file. */
  file: Pick<EditorHeaderProps, 'saved' | 'savedError' | 'onHome'>;
  onStage?: (stage: StageId) => void;
}

/** The open project: its stages, the panel of properties beside the picture, and what is wrong with it. */
export const EditorScreen = memo(function EditorScreen(props: EditorScreenProps) {
  const { history, focus = 'room', notify, file, onStage } = props;
  const workspace = useEditor(history, notify, focus);
  const { editor } = workspace;
  const [{ unpriced, stale }, setPriced] = useState(() =>
    priceFaults(estimateOf(editor.project, editor.prices)),
  );
  const notePrices = useCallback((view: EstimateView) => {
    const now = priceFaults(view);
    setPriced((known) => (isEqualRecord(known, now) ? known : now));
  }, []);
  const { brand } = useBrand();
  const checks = [
    ...collectChecks(editor.project, unpriced, stale.remarks),
    ...senderChecks(editor.project, brand),
  ];
  const [menu, setMenu] = useState<{ x: number; y: number; element: ElementRef }>();
  const openMenu = useMemo(
    () => (event: MouseEvent, element: ElementRef) =>
      setMenu({ x: event.clientX, y: event.clientY, element }),
    [],
  );
  useEditorKeys(history, editor);
  usePriceMemory(editor.project, isEdited(history.get()));
  useProposalAhead();
  const { stage } = editor;
  useEffect(() => onStage?.(stage), [onStage, stage]);

  const hasAssistant = useSidePanel() === ASSISTANT_PANEL;
  const { past, future } = history.get();
  return (
    <ContextMenuContext value={openMenu}>
      <div className={styles.editor}>
        <EditorHeader
          {...file}
          projectName={editor.project.meta.name || translate('hdr.newName')}
          city={editor.room.input.climate.region}
          onProjectClick={() => editor.goTo('project')}
          history={{ ...history, canUndo: past.length > 0, canRedo: future.length > 0 }}
          docItems={documentsOf(editor)}
          assistant={{ open: hasAssistant, onToggle: () => toggleSidePanel(ASSISTANT_PANEL) }}
        />
        <StageTabs workspace={workspace} checks={checks} onPriced={notePrices} />
        <main className={styles.body}>
          <TraceContext value={history.trace}>
            <PropsSection workspace={workspace} checks={checks} />
            <CadCanvas workspace={workspace} />
          </TraceContext>
          {hasAssistant && <AssistantPanel onClose={() => openSidePanel(undefined)} />}
        </main>
        <ChecksBar editor={editor} checks={checks} gone={stale.gone} />
        {menu && (
          <ElementMenu
            key={`${menu.x} ${menu.y}`}
            {...menu}
            editor={editor}
            onClose={() => setMenu(undefined)}
          />
        )}
      </div>
    </ContextMenuContext>
  );
});

/** What the checks say of the estimate, which follows an edit a frame later than they do. */
function priceFaults({ res, stale }: EstimateView): { unpriced: number; stale: StaleChoices } {
  return { unpriced: res.missing.length, stale };
}

const AHEAD_MS = 2000;
/** Signs from each file of the fonts that most proposals need. U+2060 keeps a line from breaking. */
const USUAL_TEXT = 'Цена, kW ₽ Δφ→\u2060';

/** The proposal is long and has fonts of its own: its screen is fetched before somebody waits for it. */
function useProposalAhead(): void {
  useEffect(() => {
    const timer = setTimeout(async () => {
      const { fetchFonts } = await import('../proposal/fetchFonts.ts');
      await Promise.all([fetchFonts(USUAL_TEXT), import('./cost/ProposalScreen.tsx')]);
    }, AHEAD_MS);
    return () => clearTimeout(timer);
  }, []);
}

function documentsOf(editor: Editor): HeaderMenuItem[] {
  return DOCUMENTS.map((row) => {
    const blocked = row.blocked?.(editor);
    return {
      label: row.label(editor),
      hint: row.hint?.(editor),
      title: blocked,
      disabled: blocked !== undefined,
      onClick: () => row.run(editor),
    };
  });
}

interface ElementMenuProps {
  x: number;
  y: number;
  element: ElementRef;
  editor: Editor;
  onClose: () => void;
}

/** What can be done with the element under the pointer. */
function ElementMenu({ x, y, element, editor, onClose }: ElementMenuProps) {
  const room =
    element.kind === 'chamber' ? editor.project.chambers.find(({ id }) => id === element.id) : undefined;
  return (
    <ContextMenu
      at={{ x, y }}
      info={deleteInfo(editor.project, element)}
      onDelete={() => editor.remove(element)}
      onClose={onClose}
      rename={room && { name: room.name, onRename: (text) => editor.renameRoom(room.id, text) }}
    />
  );
}

/** Undo and redo everywhere but where the key belongs to what the user is busy with; Escape for the object. */
function useEditorKeys(history: ProjectHistory, editor: Editor): void {
  const latest = useRef(editor);
  latest.current = editor;
  useEffect(() => {
    const press = (event: KeyboardEvent) => {
      const step = undoRedoKey(event);
      if (step) {
        // In a text field the browser itself takes back what was typed.
        if (isTextEditTarget(event.target) || keepsItsKeys(event.target)) return;
        event.preventDefault();
        history[step]();
        return;
      }
      const { stage, setFocus } = latest.current;
      // On the plan of the first stage Escape ends what is going on there.
      if (event.key !== 'Escape' || stage === 'layout' || event.defaultPrevented) return;
      if (isInField(event.target) || document.querySelector(FLOATING)) return;
      setFocus('object');
    };
    window.addEventListener('keydown', press);
    return () => window.removeEventListener('keydown', press);
  }, [history]);
}

/** Menus, lists and dialogs take Escape for themselves. */
const FLOATING = '[role=menu], [role=listbox], [role=dialog], [role=alertdialog]';
