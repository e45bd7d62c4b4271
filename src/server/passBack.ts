// The answer of a service behind this one goes back as it comes, and ends where it ends.
import type { ClientRequest, ServerResponse } from 'node:http';

/**
 * Passes the answer of another service back. `onward` is the question to that service; `sayAway` answers when nobody
 * takes it.
 */
export function passBack(onward: ClientRequest, answer: ServerResponse, sayAway: () => void): void {
  onward.on('response', (reply) => {
    answer.writeHead(reply.statusCode ?? 502, reply.rawHeaders);
    answer.flushHeaders(); // an event stream may stay silent for a while
    reply.on('error', () => answer.destroy());
    reply.pipe(answer);
  });
  onward.on('error', () => {
    // An error text would pass for the end of an answer that has begun, a cut connection does not.
    if (answer.headersSent) answer.destroy();
    else if (!answer.destroyed) sayAway();
  });
  // Whoever asked has gone: the service may stop.
  if (answer.destroyed) onward.destroy();
  else answer.on('close', () => onward.destroy());
}
