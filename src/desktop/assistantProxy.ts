// The way from the page to the assistant's process: the request goes on as it came, the answer streams back.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { send } from '../server/answer.ts';
import { openRequest } from '../server/http.ts';
import { passBack } from '../server/passBack.ts';

/** Passes a request on to the assistant. Without a port there is none now. */
export function proxyAssistant(
  request: IncomingMessage,
  answer: ServerResponse,
  port: number | undefined,
): void {
  const isUnavailable = () => send(answer, 503, { error: 'assistant unavailable' });
  if (port === undefined) {
    isUnavailable();
    return;
  }
  const onward = openRequest({
    host: '127.0.0.1',
    port,
    method: request.method,
    path: request.url,
    headers: request.rawHeaders,
  });
  passBack(onward, answer, isUnavailable);
  request.pipe(onward);
}
