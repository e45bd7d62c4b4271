// A model service of the user's own choice that speaks the OpenAI-compatible protocol: its settings, and one answer.
import { randomUUID } from 'node:crypto';
import { isRecord, onlyText, type PlainRecord, textOf } from '../core/plainRecords.ts';
import type { OwnAiSettings } from './messages.ts';
import { patientFetch } from './patientFetch.ts';

const OPENAI_URL = 'https://api.openai.com/v1';
const MAX_TOKENS = 16_000;
const TEMPERATURE = 0.3;
const REASONING = ['reasoning_content', 'reasoning_details'];
/** Characters of a refusal that the user reads. */
const REFUSAL_CHARS = 300;

export interface ToolCall {
  id: string;
  name: string;
  args: unknown;
}

/** One entry of a conversation. */
export type OwnMessage =
  | { role: 'user'; content: string }
  | { role: 'assistant'; content: string; calls?: ToolCall[]; reasoning?: PlainRecord }
  | { role: 'tool'; content: string; callId: string; name: string };

export interface Completion {
  text: string;
  calls: ToolCall[];
  /** Services that think before a call want their thoughts back with its result, in the members they came in. */
  reasoning: PlainRecord;
  /** The answer was cut by its length. */
  truncated: boolean;
}

/** A tool as this protocol describes it. */
export interface OwnToolSpec {
  name: string;
  description: string;
  parameters: object;
}

/** `status` is that of the answer, or of the error in it; 0 without any, 502 for one that is no JSON. */
export class ProviderError extends Error {
  readonly status: number;

  constructor(status: number, message: string) {
    super(message);
    this.status = status;
  }
}

/** The service will not answer this question; it may say why. */
export class RefusedAnswer extends Error {}

export function ownAiSettings(env: NodeJS.ProcessEnv = process.env): OwnAiSettings {
  return {
    provider: env.OWN_AI_PROVIDER === 'openai' ? 'openai' : 'anthropic',
    baseUrl: env.OWN_AI_BASE_URL ?? '',
    model: env.OWN_AI_MODEL ?? '',
    keySet: Boolean(env.OWN_AI_KEY),
  };
}

/** The form of the settings as variables to store, or what is wrong with it. An empty key keeps the stored one. */
export function checkOwnInput(body: PlainRecord): { values: Record<string, string> } | { error: string } {
  if (body.provider !== 'openai') return { values: { OWN_AI_PROVIDER: '' } };
  const baseUrl = textOf(body.baseUrl)
    .trim()
    .replace(/\/+$/, '')
    .replace(/\/chat\/completions$/, '');
  const model = textOf(body.model).trim();
  const key = textOf(body.key).trim();
  const error = faultOf(baseUrl, model, key);
  if (error) return { error };
  return {
    values: {
      OWN_AI_PROVIDER: 'openai',
      OWN_AI_BASE_URL: baseUrl,
      OWN_AI_MODEL: model,
      ...(key && { OWN_AI_KEY: key }),
    },
  };
}

function faultOf(baseUrl: string, model: string, key: string): string | undefined {
  if (!/^https?:\/\/\S+$/.test(baseUrl)) return `Адрес API — ссылка вида ${OPENAI_URL}.`;
  if (baseUrl.startsWith('http:') && !/^http:\/\/(127\.0\.0\.1|localhost)(:\d+)?(\/|$)/.test(baseUrl)) {
    return 'Ключ по http без шифрования не отправляем: нужен https (http — только для модели на этом компьютере).';
  }
  if (model === '') return 'Укажите модель (как она называется у провайдера).';
  if (/[\r\n\0]/.test(baseUrl + model + key)) return 'В полях не должно быть переводов строки.';
  if (/\s/.test(key)) return 'В ключе не должно быть пробелов — скопируйте его заново.';
  return undefined;
}

/** Asks the stored service for one answer. */
export async function complete(
  system: string,
  messages: readonly OwnMessage[],
  tools: readonly OwnToolSpec[],
  stop: AbortSignal,
): Promise<Completion> {
  const { baseUrl, model } = ownAiSettings();
  const key = process.env.OWN_AI_KEY;
  const answer = await postJson(
    `${baseUrl}/chat/completions`,
    key ? { Authorization: `Bearer ${key}` } : {},
    {
      model,
      messages: openAiMessages(system, messages),
      ...(tools.length > 0 && {
        tools: tools.map((spec) => ({ type: 'function', function: spec })),
        tool_choice: 'auto',
      }),
      // The models of this one refuse the older name of the limit, and any temperature but their own.
      ...(`${baseUrl}/`.startsWith(`${new URL(OPENAI_URL).origin}/`)
        ? { max_completion_tokens: MAX_TOKENS }
        : { max_tokens: MAX_TOKENS, temperature: TEMPERATURE }),
    },
    stop,
  );
  return completionOf(answer);
}

async function postJson(
  url: string,
  headers: Record<string, string>,
  body: object,
  signal: AbortSignal,
): Promise<unknown> {
  let answer: Response;
  let text: string;
  try {
    answer = await patientFetch(url, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...headers },
      body: JSON.stringify(body),
      signal,
    });
    text = await answer.text();
  } catch (error) {
    throw new ProviderError(0, `нет связи с ИИ (${error instanceof Error ? error.message : error})`);
  }
  if (!answer.ok) {
    throw new ProviderError(answer.status, `ИИ ответил ${answer.status}: ${text.slice(0, REFUSAL_CHARS)}`);
  }
  try {
    return JSON.parse(text);
  } catch {
    throw new ProviderError(502, 'ИИ вернул не JSON');
  }
}

/**
 * What an answer of a service says. Services differ in what they leave out, and some report failures in an answer that
 * went well.
 */
function completionOf(answer: unknown): Completion {
  const body = recordOf(answer);
  const choice = recordOf(Array.isArray(body.choices) ? body.choices[0] : undefined);
  const message = recordOf(choice.message);
  const { finish_reason: end } = choice;
  const fault = body.error ?? choice.error;
  if (fault || end === 'error') {
    const { code, message: reason } = recordOf(fault);
    throw new ProviderError(
      Number(code) || 502, // some name it instead
      onlyText(reason) || onlyText(fault) || 'ответ не получился',
    );
  }
  if (message.refusal || end === 'content_filter') throw new RefusedAnswer(onlyText(message.refusal));
  const calls = Array.isArray(message.tool_calls) ? message.tool_calls.filter(isRecord) : [];
  return {
    text: textOfContent(message.content),
    calls: calls.map((call) => {
      const { name, arguments: args } = recordOf(call.function);
      return { id: onlyText(call.id) || randomUUID(), name: textOf(name), args: parseArgs(args) };
    }),
    reasoning: Object.fromEntries(REASONING.flatMap((key) => (message[key] ? [[key, message[key]]] : []))),
    truncated: end === 'length',
  };
}

/** The text of a message. It comes in one piece or in parts, of which some are thoughts. */
function textOfContent(content: unknown): string {
  if (!Array.isArray(content)) return onlyText(content);
  return content.map((part) => onlyText(recordOf(part).text)).join('');
}

function recordOf(value: unknown): PlainRecord {
  return isRecord(value) ? value : {};
}

/** Arguments of a call; what is no JSON goes on as `INVALID_JSON`, which the tool then refuses. */
export function parseArgs(args: unknown): unknown {
  if (typeof args !== 'string') return args ?? {};
  try {
    return JSON.parse(args || '{}');
  } catch {
    return { INVALID_JSON: args };
  }
}

function openAiMessages(system: string, messages: readonly OwnMessage[]): object[] {
  const written = messages.map((message) => {
    const { role, content } = message;
    if (role === 'tool') return { role, tool_call_id: message.callId, content };
    if (role === 'user' || !message.calls) return { role, content };
    const calls = message.calls.map(({ id, name, args }) => ({
      id,
      type: 'function',
      function: { name, arguments: JSON.stringify(args) },
    }));
    return { role, content: content || null, tool_calls: calls, ...message.reasoning };
  });
  return [{ role: 'system', content: system }, ...written];
}
