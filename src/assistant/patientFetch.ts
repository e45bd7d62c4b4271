import type { IncomingMessage } from 'node:http';
import { Readable } from 'node:stream';
import { openRequest } from '../server/http.ts';

/** Keeps routers from forgetting a connection on which a model is still thinking. */
const KEEP_ALIVE_MS = 30_000;

/**
 * A `fetch` that goes on waiting: Node's own one gives up after five minutes without an answer, even while it is still
 * sending. A batch of scans takes long on a slow line, and so may a model on the user's computer.
 */
export const patientFetch: typeof fetch = async (url, { method = 'GET', headers, body, signal } = {}) => {
  const { promise, resolve, reject } = Promise.withResolvers<IncomingMessage>();
  const isSecure = String(url).startsWith('https:');
  const open = isSecure ? process.getBuiltinModule('node:https').request : openRequest;
  const request = open(String(url), {
    method,
    headers: Object.fromEntries(new Headers(headers)),
    agent: false, // the service may have closed the connection of the last request
    ...(signal && { signal }),
  });
  request.setSocketKeepAlive(true, KEEP_ALIVE_MS);
  request.on('response', resolve).on('error', reject).end(body);
  const reply = await promise;
  const answered = new Headers();
  for (const [name, value] of Object.entries(reply.headers)) answered.set(name, String(value));
  const text = Readable.toWeb(reply) as unknown as ReadableStream<Uint8Array<ArrayBuffer>>;
  return new Response(text, { status: reply.statusCode!, headers: answered });
};
