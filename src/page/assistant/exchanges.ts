// The talk with the assistant, and the question that is being answered. It stays while the panel is closed.
import type { ChatEvent, ChatRequest } from '../../assistant/messages.ts';
import { trackEvent } from '../cloud/statistics.ts';
import { randomId } from '../kit/ids.ts';
import { pageState } from '../kit/pageState.ts';
import { errorText } from '../kit/useRequest.ts';
import type { AssistantEdits } from '../project/assistantEdits.ts';
import { askStatus } from '../settings/assistant/assistantService.ts';
import { noAnswerText, postToAssistant, usesCloud } from './assistantRoute.ts';
import { type Draft, giveBack, type PendingAttachment } from './draft.ts';
import { type Answer, foldEvent, newAnswer } from './foldEvent.ts';
import { readChatEvents } from './readChatEvents.ts';

export interface Exchange {
  question: string;
  files: readonly Pick<PendingAttachment, 'id' | 'name' | 'preview'>[];
  answer: Answer;
}

interface Conversation {
  exchanges: readonly Exchange[];
  /** Ends the answer that is coming. */
  running?: AbortController | undefined;
}

const BROKEN = 'Ответ оборвался. Спросите ещё раз.';

const conversation = pageState<Conversation>({ exchanges: [] });

export const useConversation = conversation.use;

/** Asks about the project that is open now. One question at a time: another one is left alone. */
export async function askQuestion(question: Draft, edits: AssistantEdits): Promise<void> {
  const { exchanges, running } = conversation.get();
  const text = question.text.trim();
  if (running || (text === '' && question.files.length === 0)) return;
  const onCloud = usesCloud();
  const turn = randomId('');
  const stop = new AbortController();
  const files = question.files.map(({ id, name, preview }) => ({ id, name, ...(preview && { preview }) }));
  conversation.set({
    exchanges: [...exchanges, { question: text, files, answer: newAnswer(turn) }],
    running: stop,
  });
  if (onCloud) trackEvent('ai_ask');

  let hasBegun = false;
  const fail = (error: string) => changeAnswer(turn, (answer) => ({ ...answer, ended: 'failed', error }));
  try {
    const body: ChatRequest = {
      session: chatSession(),
      question: text,
      project: edits.assistantPayload(turn),
      attachments: question.files.map(({ name, type, data }) => ({ name, type, data })),
    };
    const reply = await postToAssistant(onCloud, 'chat', body, stop.signal);
    for await (const event of eventsOf(reply, noAnswerText(onCloud))) {
      if (stop.signal.aborted) break;
      hasBegun ||= event.type !== 'error';
      const applied =
        event.type === 'edit' && event.ops ? edits.applyAssistantEdits(turn, event.ops) : undefined;
      changeAnswer(turn, (answer) => foldEvent(answer, event, applied));
    }
    if (!answerOf(turn)?.ended) fail(BROKEN);
  } catch (error) {
    fail(errorText(error));
  }
  if (!hasBegun && !stop.signal.aborted) giveBack(question);
  if (stop.signal.aborted) {
    changeAnswer(turn, ({ error: _, ...answer }) => ({ ...answer, ended: 'stopped' }));
  } else {
    conversation.set({ ...conversation.get(), running: undefined });
  }
  if (onCloud) changeAnswer(turn, ({ usd: _, ...answer }) => answer);
  else askStatus(); // the month's spend has grown
}

/** Stops the answer that is coming. What has come of it stays. */
export function stopAnswer(): void {
  const { running, exchanges } = conversation.get();
  running?.abort();
  conversation.set({ exchanges });
}

/** Begins a new conversation. The service forgets the old one; when it cannot be told, the user still begins anew. */
export function newConversation(): void {
  stopAnswer();
  conversation.set({ exchanges: [] });
  postToAssistant(usesCloud(), 'reset', { session: chatSession() }).catch(() => {});
}

export async function undoAnswer(turn: string, edits: AssistantEdits): Promise<void> {
  if (await edits.undoAssistantEdits(turn)) changeAnswer(turn, (answer) => ({ ...answer, undone: true }));
}

/** Changes an answer. Nothing happens to one that belongs to a former conversation. */
function changeAnswer(turn: string, change: (answer: Answer) => Answer): void {
  const { exchanges, running } = conversation.get();
  conversation.set({
    running,
    exchanges: exchanges.map((one) =>
      one.answer.turn === turn ? { ...one, answer: change(one.answer) } : one,
    ),
  });
}

function answerOf(turn: string): Answer | undefined {
  return conversation.get().exchanges.find(({ answer }) => answer.turn === turn)?.answer;
}

async function* eventsOf({ body }: Response, failure: string): AsyncGenerator<ChatEvent> {
  try {
    yield* readChatEvents(body!);
  } catch (cause) {
    throw new Error(failure, { cause });
  }
}

const SESSION_KEY = 'nivalo-ai-session';
let session: string | undefined;

/** The name of this window's conversation at the service; it outlives a reload. */
function chatSession(): string {
  if (session) return session;
  try {
    session = sessionStorage.getItem(SESSION_KEY) || randomId('');
    sessionStorage.setItem(SESSION_KEY, session);
  } catch {
    session ??= randomId('');
  }
  return session;
}
