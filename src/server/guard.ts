// Keeps the local servers to requests of the local page: other sites can reach 127.0.0.1 through the browser.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { send } from './answer.ts';

/** Ports of the development page and of the program's own server. */
const PAGE_PORTS = [5173, 5183];

/** Ports whose local pages may ask: the usual ones, the server's own, and those of `NIVALO_WEB_PORTS`. */
export function webPorts(ownPort?: number): Set<number> {
  const listed = (process.env.NIVALO_WEB_PORTS ?? '').split(',').map(Number);
  const ports = [...PAGE_PORTS, ...(ownPort === undefined ? [] : [ownPort]), ...listed];
  return new Set(ports.filter((port) => port > 0));
}

/** Ports that may ask, fixed when the program loads: settings read later do not open its services to further pages. */
const ports = webPorts();

/** Answers 403 to a request that no page of this computer has sent; false when it may pass. */
export function refuseForeign(request: IncomingMessage, answer: ServerResponse): boolean {
  // A page of this very server may ask, on whatever port it listens.
  const refusal = localOnly(request, new Set([...ports, request.socket.localPort ?? 5183]));
  if (refusal) send(answer, 403, { error: refusal });
  return refusal !== undefined;
}

/** Why a request is refused, or nothing when it may pass. */
export function localOnly(
  { headers }: Pick<IncomingMessage, 'headers'>,
  ports: ReadonlySet<number>,
): string | undefined {
  // A foreign name that resolves to 127.0.0.1 would otherwise make a foreign page look local.
  if (!/^(127\.0\.0\.1|localhost)(:\d+)?$/i.test(headers.host ?? '')) return 'чужой адрес сервера';
  const { origin } = headers;
  const originPort = /^http:\/\/(?:127\.0\.0\.1|localhost):(\d+)$/i.exec(origin ?? '')?.[1];
  const foreignOrigin = Boolean(origin) && !ports.has(Number(originPort));
  // A picture or a link on a foreign page sends no Origin, but the browser says where it comes from.
  if (foreignOrigin || headers['sec-fetch-site'] === 'cross-site') return 'чужой источник запроса';
  return undefined;
}
