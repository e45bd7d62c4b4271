// Short messages and questions of the program: "alert" and "confirm" in its own look.
import { AlertDialog } from '@base-ui/react/alert-dialog';
import { useRef } from 'react';
import { Button } from './Button.tsx';
import styles from './Dialog.module.css';
import { pageState } from './pageState.ts';

export interface AskOptions {
  /** What happens on consent, as a verb: "Удалить". */
  ok?: string;
  cancel?: string;
  /** The consent destroys something. */
  danger?: boolean;
}

/** Asks for consent. The focus stands on the refusal: an Enter from the middle of typing costs nothing. */
export function ask(text: string, options: AskOptions = {}): Promise<boolean> {
  return new Promise((answer) => show({ text, options, answer }));
}

/** Tells something that must not be missed; done when the user has closed it. */
export async function tell(text: string): Promise<void> {
  await new Promise((answer) => show({ text, answer }));
}

interface Question {
  id: number;
  text: string;
  /** Absent: there is nothing to refuse. */
  options?: AskOptions;
  answer: (consent: boolean) => void;
}

/** Questions, shown one after the other, the oldest first. */
const waiting = pageState<readonly Question[]>([]);
let asked = 0;

function show(question: Omit<Question, 'id'>): void {
  waiting.set([...waiting.get(), { ...question, id: ++asked }]);
}

/** The question in turn; stands once in the page, in `Overlays`. */
export function Questions() {
  const [question] = waiting.use();
  const first = useRef<HTMLButtonElement>(null);
  if (!question) return null;
  const { id, text, options, answer } = question;
  const close = (consent: boolean) => {
    waiting.set(waiting.get().filter((other) => other.id !== id));
    answer(consent);
  };
  return (
    <AlertDialog.Root key={id} open onOpenChange={(open) => open || close(false)}>
      <AlertDialog.Portal>
        <AlertDialog.Backdrop className={styles.backdrop} />
        <AlertDialog.Viewport className={styles.viewport}>
          <AlertDialog.Popup className={styles.popup} style={{ width: '440px' }} initialFocus={first}>
            <AlertDialog.Description className={styles.question}>{text}</AlertDialog.Description>
            <div className={styles.answers}>
              {options && (
                <Button ref={first} onClick={() => close(false)}>
                  {options.cancel ?? 'Отмена'}
                </Button>
              )}
              <Button
                ref={options ? undefined : first}
                look={options?.danger ? 'danger' : 'main'}
                onClick={() => close(true)}
              >
                {options?.ok ?? 'ОК'}
              </Button>
            </div>
          </AlertDialog.Popup>
        </AlertDialog.Viewport>
      </AlertDialog.Portal>
    </AlertDialog.Root>
  );
}
