import { memo, type RefObject, useDeferredValue, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { EditChange } from '../../core/project/edits/editState.ts';
import { fmtUsd } from '../../core/text/numbers.ts';
import { Button, LinkButton } from '../kit/Button.tsx';
import heard from '../kit/heard.module.css';
import { Note } from '../kit/Note.tsx';
import { AnswerText } from './AnswerText.tsx';
import styles from './Assistant.module.css';
import { changeDraft } from './draft.ts';
import { useAssistantEdits } from './editsContext.ts';
import { type Exchange, undoAnswer } from './exchanges.ts';
import type { Answer } from './foldEvent.ts';
import { questionBox } from './questionBox.ts';

const EXAMPLE_QUESTIONS = [
  'Найди наши КП с похожими агрегатами для этой камеры. Что ставили и по какой цене?',
  'Заполни камеру: 12×6×4,5 м, хранение яблок 60 т, Краснодар, стены 100 мм PIR.',
  'Почему у камеры 2 такая большая нагрузка? Что проверить во вводе?',
  'Продумай преимущества этого КП и впиши их. Срок поставки поставь 5–6 недель.',
  'Проверь подбор агрегата и воздухоохладителей для этого склада.',
  'Объясни это КП заказчику простыми словами: что входит и за что такая цена.',
];

export interface ConversationProps {
  exchanges: readonly Exchange[];
  isBusy: boolean;
  withPrices: boolean;
}

/** All questions and answers, the newest last. */
export function Conversation({ exchanges: now, isBusy, withPrices }: ConversationProps) {
  // Words come faster than a long answer can be laid out: what is in between is never drawn.
  const exchanges = useDeferredValue(now);
  const list = useRef<HTMLElement>(null);
  const onScroll = useFollowedEnd(list, exchanges);
  const last = exchanges.at(-1)?.answer;
  return (
    <section
      ref={list}
      className={styles.conversation}
      aria-label="Разговор"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: long answers are read with the arrow keys, too.
      tabIndex={0}
      onScroll={onScroll}
    >
      {exchanges.length === 0 && <Examples />}
      {exchanges.map((exchange) => (
        <ExchangeView
          key={exchange.answer.turn}
          exchange={exchange}
          isBusy={isBusy && exchange.answer === last}
          withPrices={withPrices}
        />
      ))}
      {/* Screen readers hear the answer once, when it is whole. */}
      <output className={heard.heard}>{last && !isBusy && (last.error ?? last.text)}</output>
    </section>
  );
}

function Examples() {
  const take = (text: string) => {
    changeDraft({ text });
    questionBox()?.focus();
  };
  return (
    <div className={styles.examples}>
      <p>Спросите, например:</p>
      {EXAMPLE_QUESTIONS.map((text) => (
        <button key={text} type="button" onClick={() => take(text)}>
          {text}
        </button>
      ))}
    </div>
  );
}

interface ExchangeProps extends Pick<ConversationProps, 'isBusy' | 'withPrices'> {
  exchange: Exchange;
}

/** A question and its answer. Memoized: while one answer grows, the others stay as they are. */
const ExchangeView = memo(function ExchangeView({ exchange, isBusy, withPrices }: ExchangeProps) {
  const { question, files, answer } = exchange;
  const { tools, text, error, refused, ended, usd = 0 } = answer;
  return (
    <article>
      <div className={styles.question}>
        {files.length > 0 && (
          <div className={styles.files}>
            {files.map(({ id, name, preview }) =>
              preview ? (
                <img key={id} src={preview} alt={name} title={name} />
              ) : (
                <span key={id}>📄 {name}</span>
              ),
            )}
          </div>
        )}
        {question}
      </div>
      {tools.length > 0 && (
        <ul className={styles.done}>
          {tools.map((label, i) => (
            <li key={i}>⚙ {label}</li>
          ))}
        </ul>
      )}
      {text && <AnswerText text={text} />}
      {isBusy && !text && !error && <p className={styles.thinking}>Думаю…</p>}
      <Changes answer={answer} isBusy={isBusy} />
      {refused.map((reason, i) => (
        <Note key={i} kind="warn">
          Не применено: {reason}
        </Note>
      ))}
      {ended === 'stopped' && <p className={styles.thinking}>Остановлено.</p>}
      {error && <p className={styles.error}>⚠ {error}</p>}
      {withPrices && usd > 0 && <p className={styles.price}>≈ {fmtUsd(usd)}</p>}
    </article>
  );
});

/** Number of changes shown at first. */
const SHOWN = 12;

function Changes({ answer, isBusy }: { answer: Answer; isBusy: boolean }) {
  const edits = useAssistantEdits();
  const [isWhole, setWhole] = useState(false);
  const { changes, undone, turn } = answer;
  if (changes.length === 0) return null;
  const shown = isWhole ? changes : changes.slice(0, SHOWN);
  return (
    <section className={styles.changes}>
      <h3>{undone ? 'Правки отменены' : `Помощник изменил поля (${changes.length})`}</h3>
      <ul>
        {shown.map((change, i) => (
          <ChangeLine key={i} change={change} />
        ))}
      </ul>
      {shown.length < changes.length && (
        <div>
          <LinkButton onClick={() => setWhole(true)}>ещё {changes.length - shown.length}</LinkButton>
        </div>
      )}
      {!undone && !isBusy && (
        <div>
          <Button icon="undo" onClick={() => undoAnswer(turn, edits)}>
            Отменить эти изменения
          </Button>
        </div>
      )}
    </section>
  );
}

function ChangeLine({ change: { chamber, field, from, to } }: { change: EditChange }) {
  return (
    <li>
      {chamber && `${chamber} · `}
      {field}: {from} → <strong>{to}</strong>
    </li>
  );
}

/** Distance from the end of the list, px, within which the user counts as reading there. */
const NEAR_END = 40;

/** Keeps the end of a list in sight, but leaves a user alone who has gone back to read. Gives its scroll handler. */
function useFollowedEnd(list: RefObject<HTMLElement | null>, exchanges: readonly Exchange[]) {
  const isAtEnd = useRef(true);
  const count = exchanges.length;
  const follow = () => {
    if (isAtEnd.current) list.current!.scrollTop = list.current!.scrollHeight;
  };
  useLayoutEffect(() => {
    isAtEnd.current = count > 0; // a question has just been put, or there is only the beginning to read
  }, [count]);
  useLayoutEffect(follow, [exchanges]);
  useEffect(() => {
    const resized = new ResizeObserver(follow);
    resized.observe(list.current!);
    return () => resized.disconnect();
  }, [list]);
  return () => {
    const { scrollHeight, scrollTop, clientHeight } = list.current!;
    isAtEnd.current = scrollHeight - scrollTop - clientHeight < NEAR_END;
  };
}
