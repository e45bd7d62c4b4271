// The way to the account service: the program's own, or the one that a firm runs for its people.
import { readText, writeText } from '../kit/browserStorage.ts';
import { endSession } from './accountRecord.ts';
import { BUILD } from './build.ts';

const URL_KEY = 'nivalo-calc:cloud-url';

/** The program's own service answers where the page comes from. */
const OWN_URL = typeof location === 'undefined' ? '' : location.origin;
export const DEFAULT_CLOUD_URL = serviceAddress(BUILD.cloudUrl ?? '') ?? OWN_URL;

/** A request that the service refused, or that did not reach it. */
export class CloudError extends Error {
  /** Status of the answer; 0 when there was none. */
  readonly status: number;
  /** A word by which programs know the reason; often "". */
  readonly code: string;

  constructor(status: number, message: string, code = '') {
    super(message);
    this.status = status;
    this.code = code;
  }
}

/** The address in force, without a slash at its end. */
export function cloudBaseUrl(): string {
  return serviceAddress(readText(URL_KEY)) ?? DEFAULT_CLOUD_URL;
}

export function usesOwnService(): boolean {
  return cloudBaseUrl() === OWN_URL;
}

/** Takes another service from the next request on; "" leads back to that of the program. */
export function setCloudBaseUrl(typed: string): void {
  const text = typed.trim();
  const address = serviceAddress(text);
  if (text !== '' && address === undefined) {
    throw new Error('Адрес сервера начинается с «https://»: иначе пароль уйдёт по сети открытым текстом.');
  }
  writeText(URL_KEY, address === undefined || address === DEFAULT_CLOUD_URL ? '' : address);
}

/** Asks the service and gives the answer's record. Without a body it is a GET, else a POST. */
export async function cloudRequest<Reply = unknown>(
  path: string,
  body?: unknown,
  session?: string | null,
  method = body === undefined ? 'GET' : 'POST',
): Promise<Reply> {
  const answer = await cloudAnswer(path, { method, ...(body !== undefined && { body }), session });
  return answer.json().catch(() => ({}));
}

export interface CloudQuestion {
  method: string;
  body?: unknown;
  session?: string | null | undefined;
  signal?: AbortSignal;
}

/** The answer as it begins to come; what the service refuses fails. */
export async function cloudAnswer(
  path: string,
  { method, body, session, signal }: CloudQuestion,
): Promise<Response> {
  const answer = await fetch(cloudBaseUrl() + path, {
    method,
    headers: {
      ...(body !== undefined && { 'Content-Type': 'application/json' }),
      ...(session && { Authorization: `Bearer ${session}` }),
    },
    ...(body !== undefined && { body: JSON.stringify(body) }),
    ...(signal && { signal }),
  }).catch(cutOff);
  if (answer.ok) return answer;
  const reply = await answer.json().catch(() => ({}));
  const { error, code } = (reply ?? {}) as { error?: string; code?: string };
  if (session && answer.status === 401 && code === 'session') endSession(session);
  throw new CloudError(answer.status, error || `Сервер ответил ${answer.status}.`, code);
}

/** The whole text of an answer; nothing for one of more than `limit` bytes: it would fill the page's memory. */
export async function textWithin(answer: Response, limit: number): Promise<string | undefined> {
  const reader = answer.body!.getReader();
  const parts: Uint8Array<ArrayBuffer>[] = [];
  let size = 0;
  for (;;) {
    const { done, value } = await reader.read().catch(cutOff);
    if (done) return new Blob(parts).text();
    size += value.length;
    if (size > limit) {
      reader.cancel().catch(() => {});
      return undefined;
    }
    parts.push(value);
  }
}

function cutOff(): never {
  throw new CloudError(0, 'Нет связи с сервером Кельвора.');
}

/** The answer to a request; nothing for one that the service refuses. Fails only without a connection. */
export function ifAnswered<Reply>(request: Promise<Reply>): Promise<Reply | undefined> {
  return request.catch((error) => {
    if (error instanceof CloudError && error.status !== 0) return undefined;
    throw error;
  });
}

/** A typed address in its one form; nothing when a password would travel over the net in clear. */
function serviceAddress(text: string): string | undefined {
  const address = text.trim().replace(/\/+$/, '');
  if (!/^https?:\/\//i.test(address) || !URL.canParse(address)) return undefined;
  const { protocol, hostname } = new URL(address);
  const here = ['localhost', '127.0.0.1', '[::1]'].includes(hostname);
  return protocol === 'https:' || here ? address : undefined;
}
