/*
 * Frames the assistant beside the editor and decides what it offers. Signed out, there is only a
 * heading and a request to sign in. Signed in, the route matters: on the cloud route the archive,
 * the service warnings and the prices are left out, otherwise they follow the status of the user's
 * own service. Files dropped on the panel and files from the form go through the same function,
 * and a question left waiting elsewhere is asked once the service is ready.
 */
import { type DragEvent, type ReactNode, useEffect, useRef, useState } from 'react';
import { fmtUsd } from '../../core/text/numbers.ts';
import { useAccount } from '../cloud/accountRecord.ts';
import { Button, IconButton, LinkButton } from '../kit/Button.tsx';
import { Grip } from '../kit/Grip.tsx';
import { Note } from '../kit/Note.tsx';
import { translate } from '../kit/texts/translate.ts';
import { tip } from '../kit/tip.ts';
import { openSettings } from '../settings/openSettings.ts';
import { ArchiveIndex } from './ArchiveIndex.tsx';
import styles from './Assistant.module.css';
import { takeWaitingQuestion, useWaitingQuestion } from './askAssistant.ts';
import { useCloudRoute } from './assistantRoute.ts';
import { addFiles } from './attachFiles.ts';
import { Conversation } from './Conversation.tsx';
import { useAssistantEdits } from './editsContext.ts';
import { askQuestion, newConversation, useConversation } from './exchanges.ts';
import { usePanelWidth } from './panelWidth.ts';
import { QuestionForm } from './QuestionForm.tsx';
import { type AssistantState, useAssistantStatus } from './useAssistantStatus.ts';

const openAiSettings = () => openSettings('ai');

/** The assistant beside the editor. What is said and written there outlives the panel. */
export function AssistantPanel({ onClose }: { onClose: () => void }) {
  const { signedIn } = useAccount();
  // The signed-in part is a component of its own, so its hooks, with the service status and the
  // waiting question, run only while somebody is signed in.
  return (
    <PanelFrame>
      {signedIn ? (
        <SignedInPanel onClose={onClose} />
      ) : (
        <>
          <Head onClose={onClose} />
          <Note className={styles.signIn}>{translate('account.aiSignIn')}</Note>
        </>
      )}
    </PanelFrame>
  );
}

function PanelFrame({ children }: { children: ReactNode }) {
  // The grip measures through this element: its present width is where a drag starts, and 30 % of
  // the parent's width is the upper limit, 420 px in a parent of 1400 px. Resetting sets the width
  // to undefined, which leaves it to the stylesheet.
  const panel = useRef<HTMLElement>(null);
  const [width, setWidth] = usePanelWidth();
  return (
    <aside ref={panel} className={styles.panel} style={width ? { width } : {}} aria-label="ИИ-помощник">
      <Grip
        edge="left"
        label="Ширина помощника"
        title="Потяните, чтобы изменить ширину"
        size={() => panel.current?.offsetWidth ?? 0}
        min={280}
        max={() => (panel.current?.parentElement?.offsetWidth ?? 0) * 0.3}
        onSize={setWidth}
        onReset={() => setWidth(undefined)}
      />
      {children}
    </aside>
  );
}

function SignedInPanel({ onClose }: { onClose: () => void }) {
  const edits = useAssistantEdits();
  const onCloud = useCloudRoute();
  const service = useAssistantStatus(!onCloud);
  const { exchanges, running } = useConversation();
  const [isIndexOpen, setIndexOpen] = useState(false);
  const [refusal, setRefusal] = useState<string>();
  const { usable, status } = service;
  // Neither files nor a waiting question are taken while an answer is running.
  const isReady = usable && !running;
  const add = async (files: readonly File[]) => {
    // An empty choice leaves the last refusal in sight; a real one clears it first, so an old
    // reason does not stand there while the new files are being read.
    if (files.length === 0) return;
    setRefusal(undefined);
    setRefusal(await addFiles(files));
  };
  // Files let go while the panel is not ready are dropped without effect, but the hook still
  // handles the event, so the browser does not open them in place of the page.
  const { isOver, ...dropTarget } = useFileDrop((files) => isReady && add(files));

  const waiting = useWaitingQuestion();
  useEffect(() => {
    // A question that comes too early stays where it is: the effect runs again when isReady turns
    // true, and only then is it taken out and asked.
    if (!waiting || !isReady) return;
    const question = takeWaitingQuestion();
    if (question) askQuestion(question, edits);
  }, [waiting, isReady, edits]);

  return (
    <div className={styles.inside} {...dropTarget}>
      <Head onClose={onClose} about={onCloud ? translate('account.aiCloud') : aboutOwn(service)}>
        {!onCloud && (
          <Button look="quiet" aria-expanded={isIndexOpen} onClick={() => setIndexOpen(!isIndexOpen)}>
            База КП
          </Button>
        )}
        <Button look="quiet" title={translate('set.sub.ai')} onClick={openAiSettings}>
          {translate('set.title')}
        </Button>
        {exchanges.length > 0 && (
          <Button look="quiet" onClick={newConversation}>
            Новый разговор
          </Button>
        )}
      </Head>
      {!onCloud && <Trouble {...service} />}
      {!onCloud && isIndexOpen && status && <ArchiveIndex status={status} usable={usable} />}
      <Conversation exchanges={exchanges} isBusy={running !== undefined} withPrices={!onCloud} />
      <QuestionForm service={service} isBusy={running !== undefined} onFiles={add} refusal={refusal} />
      {isOver && <div className={styles.drop}>Отпустите, чтобы приложить файлы</div>}
    </div>
  );
}

function Head({ about, onClose, children }: { about?: string; onClose: () => void; children?: ReactNode }) {
  return (
    <header className={styles.head}>
      <div className={styles.title}>
        <h2>{translate('ai.title')}</h2>
        {about && (
          <span className={styles.about} {...tip(about)}>
            {about}
          </span>
        )}
        <IconButton icon="x" title={translate('ai.close')} onClick={onClose} />
      </div>
      {children && <div className={styles.tools}>{children}</div>}
    </header>
  );
}

function aboutOwn({ status }: AssistantState): string {
  if (!status) return '';
  const { own, model, spend } = status;
  if (own.provider === 'openai') return own.model && translate('ownAi.headerOwn', { model: own.model });
  // A limit of 0 or less is not shown; the line then gives only what was spent this month.
  const limit = spend.limitUsd > 0 ? ` из ${fmtUsd(spend.limitUsd)}` : '';
  return `${model} · ${fmtUsd(spend.usd)}${limit} за месяц`;
}

/** Why the user's own AI cannot be asked, and the way to mend it. */
function Trouble({ status, isDown, usable }: AssistantState) {
  // The order matters: a service that is down comes first, since any status still held says
  // nothing about the cause.
  if (isDown) return <Note kind="warn">{translate('ownAi.serverDown')}</Note>;
  // Until a status is there, nothing is known to be wrong, so no warning flashes up at the start.
  if (usable || !status) return null;
  if (status.own.provider === 'openai') {
    return (
      <Note
        kind="warn"
        action={<LinkButton onClick={openAiSettings}>{translate('ownAi.button')}</LinkButton>}
      >
        {translate('ownAi.notSet')}
      </Note>
    );
  }
  // Without a connection the key is not the trouble, so this goes before the advice about keys.
  if (status.key === 'offline') return <Note kind="warn">Нет связи с Claude API. Проверьте интернет.</Note>;
  return (
    <Note kind="warn" action={<LinkButton onClick={openAiSettings}>Как получить и ввести ключ</LinkButton>}>
      {status.key === 'invalid' ? translate('set.ai.keyBad') : 'Ключ Anthropic API ещё не введён.'}
    </Note>
  );
}

/** Files that are dragged over an element and let go there. */
function useFileDrop(onFiles: (files: File[]) => void) {
  const [isOver, setOver] = useState(false);
  // During a drag the browser shows the page only the kinds of data, not the files. Dragged text
  // has no 'Files' among them and keeps its usual handling, such as dropping into the question
  // field.
  const withFiles = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes('Files');
  return {
    isOver,
    onDragOver(event: DragEvent) {
      if (!withFiles(event)) return;
      // An element takes a drop only if dragover is cancelled; without this, onDrop would not be
      // called.
      event.preventDefault();
      setOver(true);
    },
    onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
      // The event also comes when the pointer passes from the panel to something inside it. Only a
      // move to a place outside, or out of the window, where relatedTarget is null, takes the hint
      // away.
      if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) setOver(false);
    },
    onDrop(event: DragEvent) {
      if (!withFiles(event)) return;
      event.preventDefault();
      // No dragleave follows a drop, so the hint is removed here.
      setOver(false);
      // Copied into an array at once, because the browser empties dataTransfer when the event is
      // over.
      onFiles([...event.dataTransfer.files]);
    },
  };
}
