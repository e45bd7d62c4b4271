// The vendor's model service: a client with the user's key, whether the key works, and its failures in words.
import type Anthropic from '@anthropic-ai/sdk';
import type { Config } from './config.ts';
import type { KeyStatus } from './messages.ts';
import { ownAiSettings } from './ownAi.ts';
import { withoutKeys } from './secrets.ts';

const BASE_URL = 'https://api.anthropic.com';
/** How long the status waits for the service. */
const LOOK_MS = 15_000;

/**
 * The client of the vendor's service, made anew for every question, so that a key counts as soon as it is saved;
 * nothing without a key. The package comes with the first one: the service starts together with the window and needs it
 * later.
 */
export async function vendorClient(ownFetch?: typeof fetch): Promise<Anthropic | undefined> {
  const { NIVALO_AI_BASE_URL, ANTHROPIC_API_KEY, ANTHROPIC_AUTH_TOKEN } = process.env;
  if (!hasVendorKey()) return undefined;
  const { Anthropic } = await import('@anthropic-ai/sdk');
  return new Anthropic({
    baseURL: NIVALO_AI_BASE_URL || BASE_URL,
    // The package takes one of them, and looks for others wherever it is not told that there is none.
    apiKey: ANTHROPIC_API_KEY || null,
    authToken: ANTHROPIC_API_KEY ? null : ANTHROPIC_AUTH_TOKEN!,
    maxRetries: 0,
    logLevel: 'off',
    ...(ownFetch && { fetch: ownFetch }),
  });
}

/** Whether there is a key; nobody knows yet whether it works. */
export function hasVendorKey({ ANTHROPIC_API_KEY, ANTHROPIC_AUTH_TOKEN } = process.env): boolean {
  return Boolean(ANTHROPIC_API_KEY || ANTHROPIC_AUTH_TOKEN);
}

/** Whether the chosen service can be asked. */
export async function keyStatus({ chatModel }: Pick<Config, 'chatModel'>): Promise<KeyStatus> {
  const own = ownAiSettings();
  if (own.provider === 'openai') return own.baseUrl && own.model ? 'ok' : 'missing';
  const client = await vendorClient();
  if (!client) return 'missing';
  const { APIConnectionError } = await import('@anthropic-ai/sdk');
  try {
    await client.models.retrieve(chatModel, {}, { timeout: LOOK_MS });
    return 'ok';
  } catch (error) {
    return error instanceof APIConnectionError ? 'offline' : 'invalid';
  }
}

/** What the user reads about a turn that failed. */
export async function vendorFailure(error: unknown): Promise<string> {
  const { APIConnectionError, APIError, AuthenticationError, RateLimitError } = await import(
    '@anthropic-ai/sdk'
  );
  if (error instanceof AuthenticationError) {
    return 'Ключ Anthropic API не подошёл. Проверьте его (см. инструкцию в панели).';
  }
  if (error instanceof RateLimitError) return 'Слишком много запросов к Claude, повторите через минуту.';
  if (error instanceof APIConnectionError) return 'Нет связи с Claude API. Проверьте интернет.';
  if (error instanceof APIError) {
    const status = error.status ? ` ${error.status}` : '';
    return withoutKeys(`Ошибка Claude API${status}: ${error.apiMessage ?? error.message}`);
  }
  const message = error instanceof Error ? error.message : String(error);
  if (/api.?key|credential/i.test(message)) return NO_KEY;
  return withoutKeys(`Ошибка: ${message}`);
}

export const NO_KEY = 'Не найден ключ Anthropic API. Откройте инструкцию в панели помощника.';
