/*
 * Collects a question in the shared draft and sends it. Typing, dictation and the example buttons
 * all write to that draft, while picked and pasted files are handed to the panel through onFiles.
 * Sending stops the dictation, takes the draft and passes it on with the editor's edits. While an
 * answer is running, the same button stops it instead.
 */
import { type ClipboardEvent, type FormEvent, type KeyboardEvent, useEffect, useRef } from 'react';
import { Button, IconButton } from '../kit/Button.tsx';
import { isInField } from '../kit/keys.ts';
import styles from './Assistant.module.css';
import { ATTACH_ACCEPT } from './attachFiles.ts';
import { addToDraft, changeDraft, takeDraft, useDraft } from './draft.ts';
import { useAssistantEdits } from './editsContext.ts';
import { askQuestion, stopAnswer } from './exchanges.ts';
import { PendingFiles } from './PendingFiles.tsx';
import { QUESTION_BOX, questionBox } from './questionBox.ts';
import type { AssistantState } from './useAssistantStatus.ts';
import { type Dictation, useDictation } from './useDictation.ts';

export interface QuestionFormProps {
  service: AssistantState;
  isBusy: boolean;
  onFiles: (files: readonly File[]) => void;
  /** Why the last files were not taken. */
  refusal: string | undefined;
}

/** Where a question is typed, dictated and given its files. */
export function QuestionForm({ service, isBusy, onFiles, refusal }: QuestionFormProps) {
  const edits = useAssistantEdits();
  const { text, files } = useDraft();
  const picker = useRef<HTMLInputElement>(null);
  const dictation = useDictation(addToDraft);
  const { usable } = service;
  const isOff = !usable || isBusy;
  // Whoever opens the panel wants to ask; whoever is typing elsewhere goes on there.
  useEffect(() => {
    // The field is disabled until the service is usable and could not take the focus before, hence
    // the run on each change of usable.
    if (usable && !isInField(document.activeElement)) questionBox()?.focus();
  }, [usable]);
  const send = () => {
    // Enter comes here without passing the button, so its disabled state alone would not hold back
    // a question.
    if (isOff) return;
    // Dictation writes to the draft, so it is stopped before the draft is taken.
    dictation.stop();
    askQuestion(takeDraft(), edits);
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    // Only the button can stop an answer: Enter in the field calls send, which does nothing while
    // busy.
    if (isBusy) stopAnswer();
    else send();
  };
  const press = (event: KeyboardEvent) => {
    // The Enter that ends the composition of a word belongs to that word.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    // Cancelled even when there is nothing to send, so a bare Enter never adds an empty line;
    // Shift+Enter has returned above and does.
    event.preventDefault();
    if (text.trim() !== '' || files.length > 0) send();
  };
  const paste = (event: ClipboardEvent) => {
    // Anything with plain text is left to the browser, which pastes it into the field. A copied
    // screenshot has files but no text and is attached.
    const { files: pasted, types } = event.clipboardData;
    // Spreadsheets put a picture of the cells beside their text.
    if (pasted.length === 0 || types.includes('text/plain')) return;
    event.preventDefault();
    onFiles([...pasted]);
  };
  return (
    <form className={styles.form} onSubmit={submit}>
      <PendingFiles interim={dictation.interim} error={refusal ?? dictation.error} />
      <textarea
        id={QUESTION_BOX}
        rows={2}
        aria-label="Вопрос помощнику"
        placeholder={placeholderOf(service, dictation.on)}
        disabled={!usable}
        readOnly={isBusy} // a disabled field would lose the focus
        value={text}
        onChange={(event) => changeDraft({ text: event.target.value })}
        onKeyDown={press}
        onPaste={paste}
      />
      <div className={styles.formTools}>
        <input
          ref={picker}
          type="file"
          hidden
          multiple
          accept={ATTACH_ACCEPT}
          onChange={({ target }) => {
            // Copied before the field is cleared, since target.files is a live list that clearing
            // empties.
            onFiles([...(target.files ?? [])]);
            // Without this, choosing the same file again would not count as a change, and a file
            // removed from the draft could not be picked a second time.
            target.value = '';
          }}
        />
        <IconButton
          icon="plus"
          size={22}
          title="Приложить картинки или файлы (PDF, Excel, Word, текст). Можно вставить Ctrl+V или перетащить в панель."
          aria-label="Приложить файл"
          disabled={isOff}
          onClick={() => picker.current?.click()}
        />
        <DictationButton dictation={dictation} disabled={isOff} />
        <Button
          type="submit"
          // The second press of a double click does not stop what the first has begun.
          onClick={(event) => event.detail > 1 && event.preventDefault()}
          look={isBusy ? 'plain' : 'main'}
          icon={isBusy ? 'stop' : undefined}
          disabled={!isBusy && (isOff || (text.trim() === '' && files.length === 0))}
        >
          {isBusy ? 'Остановить' : 'Спросить'}
        </Button>
      </div>
    </form>
  );
}

function DictationButton({ dictation, disabled }: { dictation: Dictation; disabled: boolean }) {
  // Where dictation is not supported the button stays in sight but disabled, and its title says
  // where it works.
  const { supported, on, start, stop } = dictation;
  const hint = on ? 'Остановить диктовку' : 'Голосовой ввод (русский). Нажмите, говорите, нажмите ещё раз.';
  return (
    <IconButton
      icon="mic"
      size={20}
      title={supported ? hint : 'Голосовой ввод работает в Chrome и Edge'}
      aria-label={on ? 'Остановить диктовку' : 'Голосовой ввод'}
      aria-pressed={on}
      disabled={disabled || !supported}
      onClick={on ? stop : start}
    />
  );
}

function placeholderOf({ usable, status, isDown }: AssistantState, isDictating: boolean): string {
  if (isDictating) return 'Говорите… текст появится здесь';
  // A status not yet loaded has no key, so the usual hint is shown rather than a call for a key. A
  // service that is down gets no such call either, because a key would not help.
  const needsKey = !usable && !isDown && (status?.key === 'missing' || status?.key === 'invalid');
  // The call names an Anthropic key, so it is kept from users with another provider, who see the
  // usual hint.
  if (needsKey && status.own.provider === 'anthropic') return 'Сначала введите ключ Anthropic API';
  return 'Вопрос помощнику… Enter — отправить, Shift+Enter — новая строка, Ctrl+V — вставить картинку';
}
