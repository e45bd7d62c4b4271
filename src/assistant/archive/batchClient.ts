// The vendor's client for batches. A batch of scans has up to 150 MB, which take long on a slow line.
import { Readable } from 'node:stream';
import type Anthropic from '@anthropic-ai/sdk';
import { openRequest } from '../../server/http.ts';
import { vendorClient } from '../vendor.ts';

const { request: openSecure } = process.getBuiltinModule('node:https');

/** The client of the model service; nothing without a key. */
export function batchClient(): Promise<Anthropic | undefined> {
  return vendorClient(patientFetch);
}

/**
 * A `fetch` that goes on waiting: Node's own one gives up after five minutes without an answer, even while it is still
 * sending.
 */
const patientFetch: typeof fetch = (url, { method = 'GET', headers, body, signal } = {}) => {
  const { promise, resolve, reject } = Promise.withResolvers<Response>();
  const open = String(url).startsWith('https:') ? openSecure : openRequest;
  const request = open(String(url), {
    method,
    headers: Object.fromEntries(new Headers(headers)),
    ...(signal && { signal }),
  });
  request.on('error', reject).on('response', (reply) => {
    const answered = new Headers();
    for (const [name, value] of Object.entries(reply.headers)) answered.set(name, String(value));
    const text = Readable.toWeb(reply) as unknown as ReadableStream<Uint8Array<ArrayBuffer>>;
    resolve(new Response(text, { status: reply.statusCode!, headers: answered }));
  });
  request.end(body);
  return promise;
};
