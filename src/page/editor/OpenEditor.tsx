import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { DEFAULT_COST_SETTINGS } from '../../core/estimate/cost.ts';
import { isEdited } from '../../core/project/history.ts';
import type { CostSettings } from '../../core/records.ts';
import { usePageBridge } from '../assistant/bridge.ts';
import { AssistantEditsContext } from '../assistant/editsContext.ts';
import { trackStage } from '../cloud/statistics.ts';
import { loadBrand } from '../company/companyParts.ts';
import { firmCostSettings, rememberCostSettings, returnCostSettings } from '../company/companySettings.ts';
import { pricesOfToday } from '../company/prices.ts';
import { ask } from '../kit/ask.tsx';
import { onComeBack } from '../kit/comeBack.ts';
import { isSaveKey } from '../kit/commandKeys.ts';
import { ErrorBoundary } from '../kit/ErrorBoundary.tsx';
import { say } from '../kit/notice.ts';
import { assistantEdits } from '../project/assistantEdits.ts';
import { savedText } from '../project/fileStatus.ts';
import type { OpenProject } from '../project/openProject.ts';
import { useMcpBridge } from '../settings/assistant/aiSwitches.ts';
import { BrokenProject } from './BrokenProject.tsx';
import { EditorScreen } from './EditorScreen.tsx';
import { LinkedFileContext } from './linkedFileContext.ts';

const FIRST_CHECK_MS = 1000;

export interface OpenEditorProps {
  open: OpenProject;
  onHome: () => void;
}

/** The editor over the open project and its file. */
export function OpenEditor({ open, onHome }: OpenEditorProps) {
  const status = useSyncExternalStore(open.subscribe, open.getStatus);
  const history = useSyncExternalStore(open.history.subscribe, open.history.get);
  const { past, present } = history;
  const { chambers, cost } = present;
  const { opened, link } = status;
  const { text, isError } = savedText(status);
  // A save tells of itself several times: what it says in the header is the same most of the time.
  const file = useMemo(() => ({ saved: text, savedError: isError, onHome }), [text, isError, onHome]);
  const [edits] = useState(() =>
    assistantEdits(open, { prices: pricesOfToday, brand: loadBrand, ask: askToLose, say }),
  );
  // Only while the editor is shown: an edit from outside has to be seen.
  usePageBridge(useMcpBridge(), edits);
  useFileKeys(open);
  useCostMemory(isEdited(history), opened, cost?.settings);
  return (
    <LinkedFileContext value={link?.file}>
      <AssistantEditsContext value={edits}>
        <ErrorBoundary
          resetKey={present}
          instead={(error) => (
            <BrokenProject
              error={error}
              onUndo={past.length > 0 ? open.history.undo : undefined}
              onHome={onHome}
            />
          )}
        >
          <EditorScreen
            key={opened}
            history={open.history}
            focus={opened > 0 && chambers.length > 1 ? 'object' : 'room'}
            notify={say}
            file={file}
            onStage={trackStage}
          />
        </ErrorBoundary>
      </AssistantEditsContext>
    </LinkedFileContext>
  );
}

function askToLose(question: string): Promise<boolean> {
  return ask(question, { danger: true });
}

/** Saves at Ctrl+S, and looks at the file whenever the user comes back to the window. */
function useFileKeys({ save, checkFile }: OpenProject): void {
  useEffect(() => {
    const press = (event: KeyboardEvent) => isSaveKey(event) && save();
    window.addEventListener('keydown', press);
    const stopLooking = onComeBack(checkFile);
    const first = setTimeout(checkFile, FIRST_CHECK_MS);
    return () => {
      window.removeEventListener('keydown', press);
      stopLooking();
      clearTimeout(first);
    };
  }, [save, checkFile]);
}

/**
 * Remembers markups and rates changed here for the next project. Those that come with a file stay its own: undo brings
 * back what the firm had, not what an older project has.
 */
function useCostMemory(
  isEdit: boolean,
  opened: number,
  settings: CostSettings = DEFAULT_COST_SETTINGS,
): void {
  const known = useRef({ opened, settings });
  const [firms] = useState(() => new WeakMap<CostSettings, { firm: CostSettings | undefined }>());
  useEffect(() => {
    const before = known.current;
    known.current = { opened, settings };
    if (!isEdit || before.opened !== opened || before.settings === settings) return;
    const then = firms.get(settings);
    firms.set(before.settings, { firm: firmCostSettings() });
    if (then) returnCostSettings(then.firm, before.settings, settings);
    else rememberCostSettings(before.settings, settings);
  }, [isEdit, opened, settings, firms]);
}
