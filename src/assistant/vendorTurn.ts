// One question to the vendor's model: it answers, calls tools, gets their results, and answers again.
import type Anthropic from '@anthropic-ai/sdk';
import type {
  BetaContentBlock,
  BetaMessage,
  BetaMessageContentParam,
  BetaMessageParam,
  BetaToolResultBlockParam,
  BetaToolUnion,
  MessageCreateParamsNonStreaming,
} from '@anthropic-ai/sdk/resources/beta/messages';
import { type Config, limitOfServer } from './config.ts';
import { SYSTEM_PROMPT } from './guide.ts';
import type { ChatEvent } from './messages.ts';
import { parseArgs } from './ownAi.ts';
import { isTooLong, tooLongText } from './tooLong.ts';
import type { ToolContext } from './toolSpec.ts';
import { runTool, TOOLS, type ToolResult, toolLabel } from './tools.ts';
import { addUsage, overLimit } from './usage.ts';

export const MAX_STEPS = 16;
const MAX_TOKENS = 64_000;
/** Answers in a row that may break before the turn gives up. */
const MAX_BROKEN = 3;

/** Texts that end a turn, or an answer, on both kinds of services. */
export const CUT = '\n\n(Ответ оборвался по длине.)';
export const CUT_AT_TOOL = 'Ответ оборвался по длине на вызове инструмента. Задайте вопрос уже.';
export const TOO_MANY_STEPS = 'Слишком много шагов без ответа. Уточните вопрос.';
/** What the model finds in place of its answer: it must not go on with that question in the next one. */
const STOPPED = '(Пользователь остановил ответ на этот вопрос.)';

export interface VendorTurn {
  config: Config;
  client: Anthropic;
  /** The conversation so far; the turn adds to it. */
  history: BetaMessageParam[];
  question: BetaMessageContentParam;
  context: ToolContext;
  emit: (event: ChatEvent) => void;
  /** Tells that the user waits no longer. */
  stop: AbortSignal;
  webSearch: boolean;
}

/**
 * Asks the vendor's model. Ends with "done" or "error", or fails with what the service says; a stopped turn just ends.
 */
export async function runTurn({
  config,
  client,
  history,
  question,
  context,
  emit,
  stop: stopped,
  webSearch,
}: VendorTurn): Promise<void> {
  if (overLimit(config)) return emit({ type: 'error', message: limitText() });
  const before = history.length;
  /** The conversation goes on as if the question had never been put. */
  const giveUp = (message: string) => {
    history.length = before;
    emit({ type: 'error', message });
  };
  history.push({ role: 'user', content: question });
  let usd = 0;
  let broken = 0;
  for (let step = 1; step <= MAX_STEPS; step += 1) {
    let answer: Answer;
    try {
      const params = chatParams(config, history, webSearch);
      answer = await answerOf(client, params, stopped, (text) => emit({ type: 'text', text }));
      broken = 0;
    } catch (error) {
      if (stopped.aborted) {
        history.push({ role: 'user', content: STOPPED });
        return;
      }
      if (error instanceof BrokenAnswer) {
        broken += 1;
        if (broken < MAX_BROKEN) continue;
      } else if (isRefusedRequest(error)) {
        const { apiMessage, message } = error;
        if (isTooLong({ status: error.status!, reason: apiMessage ?? message })) {
          return giveUp(tooLongText(before === 0));
        }
        history.length = before; // each later question would be refused with it
      }
      throw error;
    }
    const { message, inputs } = answer;
    usd += addUsage(config, message.model, message.usage);
    const { stop_reason: stop } = message;
    // Models leave texts empty before a call, and the service does not take them back.
    const content = message.content.filter((block) => block.type !== 'text' || block.text !== '');
    for (const { name } of content.filter(isOwnTool)) emit({ type: 'tool', name, label: toolLabel(name) });
    if (stop === 'refusal') {
      return giveUp('Модель отказалась отвечать на этот запрос. Переформулируйте вопрос.');
    }
    const calls = content.filter((block) => block.type === 'tool_use');
    const isCut = stop === 'max_tokens' || stop === 'model_context_window_exceeded';
    if (calls.length > 0 && isCut) return giveUp(CUT_AT_TOOL);
    if (content.length > 0) history.push({ role: 'assistant', content: content as BetaMessageContentParam });
    if (stop === 'pause_turn') continue;
    if (calls.length === 0) {
      if (isCut) emit({ type: 'text', text: CUT });
      return emit({ type: 'done', usd });
    }
    const results = calls.map(({ id, name }) => {
      emit({ type: 'tool', name, label: toolLabel(name) });
      return resultOf(id, runTool(name, inputs.get(id), context));
    });
    history.push({ role: 'user', content: results });
  }
  giveUp(TOO_MANY_STEPS);
}

function limitText(): string {
  const place =
    limitOfServer() === undefined
      ? 'в ai-index/config.json (monthlyLimitUsd)'
      : 'на сервере (NIVALO_AI_LIMIT_USD)';
  return `Достигнут месячный лимит расхода. Его можно поднять ${place}.`;
}

function resultOf(id: string, { content, isError }: ToolResult): BetaToolResultBlockParam {
  return { type: 'tool_result', tool_use_id: id, content, ...(isError && { is_error: true }) };
}

/** Whether a block is of the service's own tools, which have run when the answer comes. */
function isOwnTool(block: BetaContentBlock): block is Extract<BetaContentBlock, { type: 'server_tool_use' }> {
  return block.type === 'server_tool_use';
}

const TOOL_PARAMS: readonly BetaToolUnion[] = [...TOOLS.values()].map(({ def }) => ({
  ...def,
  input_schema: def.input_schema as { type: 'object' },
  eager_input_streaming: true,
}));
const WEB_SEARCH: BetaToolUnion = { type: 'web_search_20260209', name: 'web_search', max_uses: 5 };

/** The request of one step. */
function chatParams(
  { chatModel }: Config,
  messages: BetaMessageParam[],
  webSearch: boolean,
): MessageCreateParamsNonStreaming {
  return {
    model: chatModel,
    max_tokens: MAX_TOKENS,
    betas: ['server-side-fallback-2026-07-01'],
    fallbacks: 'default',
    thinking: { type: 'adaptive' },
    output_config: { effort: 'high' },
    system: [{ type: 'text', text: SYSTEM_PROMPT, cache_control: { type: 'ephemeral' } }],
    // The conversation too: it is not paid for in full again at every step.
    cache_control: { type: 'ephemeral' },
    tools: webSearch ? [...TOOL_PARAMS, WEB_SEARCH] : [...TOOL_PARAMS],
    messages: [...messages],
  };
}

interface Answer {
  message: BetaMessage;
  /** Arguments of the calls by their id. */
  inputs: ReadonlyMap<string, unknown>;
}

/** An answer that had begun and did not come to its end. */
class BrokenAnswer extends Error {}

async function answerOf(
  client: Anthropic,
  params: MessageCreateParamsNonStreaming,
  signal: AbortSignal,
  onText: (text: string) => void,
): Promise<Answer> {
  const stream = client.beta.messages.stream(params, { signal });
  /**
   * Arguments as they were written, by the place of the block. The package gives arguments that were cut short as if
   * there were none.
   */
  const written = new Map<number, string>();
  let hasBegun = false;
  try {
    for await (const event of stream) {
      hasBegun = true;
      if (event.type !== 'content_block_delta') continue;
      const { delta, index } = event;
      if (delta.type === 'text_delta') onText(delta.text);
      if (delta.type === 'input_json_delta') {
        written.set(index, (written.get(index) ?? '') + delta.partial_json);
      }
    }
    const message = await stream.finalMessage();
    const inputs = message.content.flatMap((block, i): [string, unknown][] =>
      block.type === 'tool_use' ? [[block.id, parseArgs(written.get(i) ?? '')]] : [],
    );
    return { message, inputs: new Map(inputs) };
  } catch (error) {
    // The package tells a broken answer and a service that cannot be reached by the same error.
    if (!hasBegun) throw error;
    const reason = (error as Partial<InstanceType<typeof Anthropic.APIError>>).apiMessage;
    throw new BrokenAnswer(`ответ модели оборвался${reason ? ` (${reason})` : ''}. Повторите вопрос.`, {
      cause: error,
    });
  }
}

/** Whether the service cannot do anything with the question: a picture it cannot read, too much of everything. */
function isRefusedRequest(error: unknown): error is InstanceType<typeof Anthropic.APIError> {
  const { status } = error as { status?: unknown };
  return status === 400 || status === 413;
}
