// Requests and answers of all servers: JSON both ways, failures as `{error}` with their status.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { isRecord } from '../core/plainRecords.ts';
import { systemSentence } from './systemErrors.ts';

/** Tells that what was asked for cannot be done; the user reads why. */
export class Refusal extends Error {
  readonly status: number;
  /** What the page wants to know beside the text, such as a word for the reason. */
  readonly details: Body;

  constructor(status: number, message: string, details: Body = {}) {
    super(message);
    this.status = status;
    this.details = details;
  }
}

/** A save whose target changed since the client read it. */
export class ConflictError extends Refusal {
  /** The file's present modification time, ms; 0 when it is gone. */
  readonly modified: number;

  constructor(modified: number) {
    super(409, 'файл изменён в другом месте', { modified });
    this.modified = modified;
  }
}

export type Body = Record<string, unknown>;

/** JSON that goes out letter by letter as it is: somebody has signed it. */
export class JsonText {
  readonly text: string;

  constructor(text: string) {
    this.text = text;
  }
}

export function send(answer: ServerResponse, status: number, body: unknown): void {
  answer.writeHead(status, {
    'Content-Type': 'application/json; charset=utf-8',
    'Cache-Control': 'no-store',
  });
  answer.end(body instanceof JsonText ? body.text : JSON.stringify(body));
}

/** The call of a table whose keys are such as "GET /api/status". */
export function routeOf<Route>(
  routes: ReadonlyMap<string, Route>,
  { method }: IncomingMessage,
  path: string,
): Route {
  const route = routes.get(`${method} ${path}`);
  if (!route) throw new Refusal(404, 'нет такого адреса');
  return route;
}

/**
 * Runs a call and answers with what it gives: a body, `{ok: true}` for nothing, or what a function writes. This is the
 * one place where a failure becomes an answer.
 */
export async function answerWith(answer: ServerResponse, call: () => unknown): Promise<void> {
  try {
    const reply = await call();
    if (typeof reply === 'function') await reply(answer);
    else send(answer, 200, reply ?? { ok: true });
  } catch (error) {
    if (answer.headersSent) answer.destroy();
    else if (error instanceof Refusal) send(answer, error.status, { error: error.message, ...error.details });
    else send(answer, 500, { error: systemSentence(error) ?? (error as Error)?.message ?? String(error) });
  }
}

/**
 * The JSON object of a request, nothing when it is longer than `limit` characters; an empty body counts as an empty
 * object. It is read to its end all the same: a client that is still sending would miss the answer.
 */
export async function readBody(request: IncomingMessage, limit: number): Promise<Body | undefined> {
  request.setEncoding('utf8');
  let text = '';
  let length = 0;
  for await (const part of request as AsyncIterable<string>) {
    length += part.length;
    if (length <= limit) text += part;
  }
  if (length > limit) return undefined;
  const body: unknown = text === '' ? {} : JSON.parse(text);
  return isRecord(body) ? body : {};
}
