// The program's server on 127.0.0.1: the page, the services behind it and the way to the assistant.
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createServer } from '../server/http.ts';
import { proxyAssistant } from './assistantProxy.ts';
import type { Log } from './log.ts';
import { serveStatic } from './staticFiles.ts';

/** Part of the program that answers all addresses beginning with `prefix`. */
export interface Service {
  prefix: string;
  /** Name for the log. */
  name: string;
  /** False when the request is not its own after all. */
  handle(request: IncomingMessage, answer: ServerResponse): Promise<boolean>;
  /** Lets go of its files when the server closes. */
  close?(): void;
}

export interface LocalServerSettings {
  /** 0 takes any free port. */
  port: number;
  pageFolder: string;
  /** Port of the assistant, while it listens. */
  assistantPort: () => number | undefined;
  /** Asked in this order; what they leave of `/api/` goes to the assistant. */
  services: Service[];
  log: Log;
}

export interface LocalServer {
  origin: string;
  close(): Promise<void>;
}

/** Resolves with the listening server; fails when the port is taken. */
export async function startServer(settings: LocalServerSettings): Promise<LocalServer> {
  // Connections of this computer stay open: ending an idle one could cut off a save that is just being sent.
  const server = createServer({ keepAliveTimeout: 0 }, (request, answer) => {
    const service = settings.services.find(({ prefix }) => request.url!.startsWith(prefix));
    route(request, answer, service, settings).catch((error) => {
      if (answer.destroyed) return; // the page has gone in the middle of its request
      settings.log(`${service?.name ?? 'page'}: ${error}`);
      if (answer.headersSent) answer.destroy();
      else answer.writeHead(500).end();
    });
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(settings.port, '127.0.0.1', resolve);
  });
  return {
    origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close: () =>
      new Promise((resolve) => {
        server.close(() => {
          for (const service of settings.services) service.close?.();
          resolve();
        });
        server.closeAllConnections();
      }),
  };
}

async function route(
  request: IncomingMessage,
  answer: ServerResponse,
  service: Service | undefined,
  { assistantPort, pageFolder }: LocalServerSettings,
): Promise<void> {
  if (service) {
    if (!(await service.handle(request, answer))) answer.writeHead(404).end();
  } else if (request.url!.startsWith('/api/')) {
    proxyAssistant(request, answer, assistantPort());
  } else if (request.method !== 'GET' && request.method !== 'HEAD') {
    answer.writeHead(405).end();
  } else {
    await serveStatic(request, answer, pageFolder);
  }
}
