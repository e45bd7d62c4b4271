// The way from the page to the assistant's process: the request goes on as it came, the answer streams back.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { send } from '../server/answer.ts';
import { openRequest } from '../server/http.ts';
import { passBack } from '../server/passBack.ts';

export function proxyAssistant(request: IncomingMessage, answer: ServerResponse, port: number): void {
  const onward = openRequest({
    host: '127.0.0.1',
    port,
    method: request.method,
    path: request.url,
    headers: request.rawHeaders,
  });
  passBack(onward, answer, () => send(answer, 503, { error: 'assistant unavailable' }));
  request.pipe(onward);
}
