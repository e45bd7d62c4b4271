// One question to the model service of the user's own choice, with the same tools. Nobody counts what it costs.
import { sumOf } from '../core/text/numbers.ts';
import { SYSTEM_PROMPT } from './guide.ts';
import type { ChatEvent } from './messages.ts';
import { complete, type OwnMessage, type OwnToolSpec, ProviderError, RefusedAnswer } from './ownAi.ts';
import { withoutKeys } from './secrets.ts';
import { isTooLong, tooLongText } from './tooLong.ts';
import type { ToolContext } from './toolSpec.ts';
import { runTool, TOOLS, toolLabel } from './tools.ts';
import { CUT, CUT_AT_TOOL, MAX_STEPS, TOO_MANY_STEPS } from './vendorTurn.ts';

/** Older turns go when a conversation has more characters. */
const MAX_HISTORY_CHARS = 200_000;

/** Answers without a word. */
const EMPTY =
  'Ваш ИИ прислал пустой ответ. Спросите ещё раз или выберите другую модель в «Настройки» → «Помощник ИИ».';
const NO_ROOM =
  'Ваш ИИ не дошёл до ответа: не хватило длины. Начните «Новый разговор» или увеличьте окно контекста модели.';

const TOOL_SPECS: readonly OwnToolSpec[] = [...TOOLS.values()].map(
  ({ def: { name, description, input_schema } }) => ({ name, description, parameters: input_schema }),
);

export interface OwnTurn {
  history: OwnMessage[];
  question: string;
  context: ToolContext;
  emit: (event: ChatEvent) => void;
  /** Tells that the user waits no longer. */
  stop: AbortSignal;
}

/**
 * Asks the user's own service. Ends with "done" or "error". A question that failed or was stopped leaves nothing in the
 * conversation.
 */
export async function runOwnTurn({ history, question, context, emit, stop }: OwnTurn): Promise<void> {
  trim(history);
  const before = history.length;
  const giveUp = (message: string) => {
    history.length = before;
    emit({ type: 'error', message });
  };
  history.push({ role: 'user', content: question });
  try {
    for (let step = 1; step <= MAX_STEPS; step += 1) {
      const { text, calls, reasoning, truncated } = await complete(SYSTEM_PROMPT, history, TOOL_SPECS, stop);
      if (text) emit({ type: 'text', text });
      else if (calls.length === 0) return giveUp(truncated ? NO_ROOM : EMPTY);
      history.push({ role: 'assistant', content: text, ...(calls.length > 0 && { calls, reasoning }) });
      if (calls.length === 0) {
        if (truncated) emit({ type: 'text', text: CUT });
        return emit({ type: 'done', usd: 0 });
      }
      if (truncated) return giveUp(CUT_AT_TOOL);
      for (const { id, name, args } of calls) {
        emit({ type: 'tool', name, label: toolLabel(name) });
        const { content, isError } = runTool(name, args, context);
        const told = isError ? JSON.stringify({ error: content }) : content;
        history.push({ role: 'tool', callId: id, name, content: told });
      }
    }
    giveUp(TOO_MANY_STEPS);
  } catch (error) {
    giveUp(withoutKeys(failureText(error, before === 0)));
  }
}

/** Removes whole turns from the front, the oldest first. */
function trim(history: OwnMessage[]): void {
  const sizeOf = (messages: readonly OwnMessage[]) => sumOf(messages.map(({ content }) => content.length));
  while (sizeOf(history) > MAX_HISTORY_CHARS && history.length > 2) {
    const next = history.findIndex(({ role }, i) => i > 0 && role === 'user');
    history.splice(0, next < 0 ? history.length : next);
  }
}

/** What the user reads about a failure. `isFirst`: the question was the first of the conversation. */
function failureText(error: unknown, isFirst: boolean): string {
  const message = error instanceof Error ? error.message : String(error);
  if (error instanceof RefusedAnswer) {
    return `Ваш ИИ отказался отвечать${message && ` («${message}»)`}. Переформулируйте вопрос.`;
  }
  if (!(error instanceof ProviderError)) return `Ошибка: ${message}`;
  if (isTooLong({ status: error.status, reason: message })) return tooLongText(isFirst);
  switch (error.status) {
    case 0:
      return 'Нет связи с вашим ИИ. Проверьте интернет и адрес API.';
    case 401:
    case 403:
      return 'Ваш ИИ не принял ключ. Проверьте ключ в настройках помощника.';
    case 404:
      return 'У вашего ИИ нет такой модели или адреса API. Проверьте настройки.';
    case 429:
      return 'Ваш ИИ ответил «слишком много запросов» или кончились деньги на счёте. Повторите позже.';
    default:
      return `Ошибка вашего ИИ: ${message}`;
  }
}
