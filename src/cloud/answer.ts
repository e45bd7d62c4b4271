// Requests and answers of the account service: JSON both ways, failures as `{error, code}` with their status.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { isRecord } from '../core/plainRecords.ts';

/** A refusal that the user reads. */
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

export function send(answer: ServerResponse, status: number, body: unknown): void {
  answer.writeHead(status, {
    'Content-Type': 'application/json; charset=utf-8',
    'Cache-Control': 'no-store',
  });
  answer.end(JSON.stringify(body));
}

/**
 * The JSON object of a request, nothing when it is longer than `limit` bytes. It is read to its end all the same: a
 * client that is still sending would miss the answer.
 */
export async function readBody(request: IncomingMessage, limit: number): Promise<Body | undefined> {
  const parts: Buffer[] = [];
  let length = 0;
  for await (const part of request as AsyncIterable<Buffer>) {
    length += part.length;
    if (length <= limit) parts.push(part);
  }
  return length > limit ? undefined : parsed(Buffer.concat(parts).toString());
}

function parsed(text: string): Body {
  try {
    const body: unknown = JSON.parse(text || '{}');
    if (isRecord(body)) return body;
  } catch {
    // Refused like any other text that is no record.
  }
  throw new Refusal(400, 'Запрос не читается.');
}
