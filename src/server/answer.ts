// Requests and answers of all servers: JSON both ways, failures as `{error}` with their status.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { isRecord } from '../core/plainRecords.ts';
import { systemSentence } from './systemErrors.ts';

/** Statuses that a failure may carry. Other codes are not ours: a process that ends badly has one, too. */
const STATUSES = [400, 404, 409, 501];

/** A save whose target changed since the client read it. */
export class ConflictError extends Error {
  /** The file's present modification time, ms; 0 when it is gone. */
  readonly modified: number;

  constructor(modified: number) {
    super('файл изменён в другом месте');
    this.modified = modified;
  }
}

/** An error that the user reads, with the status of the answer. */
export function failure(code: 400 | 404 | 409 | 501, message: string): Error & { code: number } {
  return Object.assign(new Error(message), { code });
}

/** A refusal of the account service that the user reads. */
export class Refusal extends Error {
  readonly status: number;
  /** A word by which the page knows the reason. */
  readonly code: string | undefined;

  constructor(status: number, message: string, code?: string) {
    super(message);
    this.status = status;
    this.code = code;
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

/** The one place where a failure becomes an answer. */
export function sendFailure(answer: ServerResponse, error: unknown): void {
  if (error instanceof ConflictError) {
    send(answer, 409, { error: error.message, modified: error.modified });
    return;
  }
  const { message = String(error), code } = (error ?? {}) as { message?: string; code?: unknown };
  send(answer, STATUSES.find((status) => status === code) ?? 500, {
    error: systemSentence(error) ?? message,
  });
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
