// The way from the page to the assistant's process: the request goes on as it came, the answer streams back.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { openRequest } from './http.ts';

export function proxyAssistant(request: IncomingMessage, answer: ServerResponse, port: number): void {
  const onward = openRequest({
    host: '127.0.0.1',
    port,
    method: request.method,
    path: request.url,
    headers: request.rawHeaders,
  });
  onward.on('response', (reply) => {
    answer.writeHead(reply.statusCode ?? 502, reply.rawHeaders);
    answer.flushHeaders(); // an event stream may stay silent for a while
    reply.on('error', () => answer.destroy());
    reply.pipe(answer);
  });
  onward.on('error', () => {
    if (answer.headersSent) {
      answer.destroy(); // an error text would pass for the end of the answer, a cut connection does not
    } else {
      answer.writeHead(503, { 'Content-Type': 'application/json; charset=utf-8' });
      answer.end(JSON.stringify({ error: 'assistant unavailable' }));
    }
  });
  answer.on('close', () => onward.destroy()); // the page has closed the chat: the assistant may stop
  request.pipe(onward);
}
