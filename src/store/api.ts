// The local API over the projects folder, under /api/projects.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { send } from './answer.ts';
import { localOnly, webPorts } from './guard.ts';

/** Fixed when the program loads: settings read later do not open the API to further pages. */
const ports = webPorts();

/** Answers a request under /api/projects; false when it is another's. */
export async function handleProjects(request: IncomingMessage, answer: ServerResponse): Promise<boolean> {
  const url = new URL(request.url ?? '/', 'http://127.0.0.1');
  if (!url.pathname.startsWith('/api/projects')) return false;
  const refusal = localOnly(request, new Set([...ports, request.socket.localPort ?? 0]));
  if (refusal) send(answer, 403, { error: refusal });
  else send(answer, 404, { error: 'нет такого адреса' });
  return true;
}
