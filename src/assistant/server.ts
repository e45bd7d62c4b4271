// The assistant's service on 127.0.0.1: chat and settings for the page, the open project for other programs.
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { KEY_PREFIX } from '../core/assistant/attachments.ts';
import { textOf } from '../core/plainRecords.ts';
import { type Body, failure, readBody, send, sendFailure } from '../server/answer.ts';
import { localOnly, webPorts } from '../server/guard.ts';
import { archiveStats } from './archive/archiveQueries.ts';
import { type ArchiveWork, archiveWork } from './archive/job.ts';
import { openPast, type PastProposals } from './archive/past.ts';
import { type Bridge, openBridge } from './bridge.ts';
import { type Chat, openChat } from './chat.ts';
import { claudeConfigFile, installClaude } from './claudeDesktop.ts';
import { type Config, HOST } from './config.ts';
import { MCP_INSTRUCTIONS, MCP_TOOLS, mcpServer } from './mcp.ts';
import { mcpToken, saveToolsCache } from './mcpFiles.ts';
import { clientName, handleRpc } from './mcpProtocol.ts';
import type { AssistantStatus, McpInfo } from './messages.ts';
import { checkOwnInput, ownAiSettings } from './ownAi.ts';
import { isVendorKey, secretsFile, setSecrets } from './secrets.ts';
import { monthSpend } from './usage.ts';
import { hasVendorKey, keyStatus } from './vendor.ts';

/** Characters of a question with its files. */
const BODY_LIMIT = 40_000_000;

interface Service {
  /** With the port it listens on. */
  config: Config;
  chat: Chat;
  past: PastProposals;
  archive: ArchiveWork;
  bridge: Bridge;
  /** Name of the program that came last. */
  mcpClient: string;
}

type Route = (service: Service, answer: ServerResponse, request: IncomingMessage) => Promise<void> | void;

export interface AssistantServer {
  origin: string;
  close(): Promise<void>;
}

/** Port 0 takes any free one. Fails when the port is taken. */
export async function startAssistantServer(config: Config): Promise<AssistantServer> {
  saveToolsCache(config, { tools: MCP_TOOLS, instructions: MCP_INSTRUCTIONS });
  const server = createServer();
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(config.port, HOST, resolve);
  });
  const { port } = server.address() as AddressInfo;
  const past = openPast(config);
  const service: Service = {
    config: { ...config, port },
    chat: openChat(config, past),
    past,
    archive: archiveWork(config, past),
    bridge: openBridge(),
    mcpClient: 'MCP',
  };
  const ports = webPorts(port);
  server.on('request', (request, answer) => {
    const refusal = localOnly(request, ports);
    if (refusal) return send(answer, 403, { error: refusal });
    route(service, request, answer).catch((error) => {
      if (answer.headersSent) answer.destroy();
      else sendFailure(answer, error);
    });
  });
  return {
    origin: `http://${HOST}:${port}`,
    close() {
      service.archive.close();
      past.close();
      server.closeAllConnections();
      return new Promise((resolve) => server.close(() => resolve()));
    },
  };
}

async function route(service: Service, request: IncomingMessage, answer: ServerResponse): Promise<void> {
  const path = request.url!.split('?')[0]!;
  if (path === '/mcp') return answerMcp(service, request, answer);
  const found = ROUTES.get(`${request.method} ${path}`);
  if (!found) throw failure(404, 'нет такого адреса');
  await found(service, answer, request);
}

const ROUTES = new Map<string, Route>([
  ['POST /api/key', saveKey],
  ['GET /api/status', async (service, answer) => send(answer, 200, await statusOf(service))],
  ['POST /api/chat', async ({ chat }, answer, request) => chat.answer(await bodyOf(request), answer)],
  [
    'POST /api/chat/reset',
    async ({ chat }, answer, request) => {
      chat.reset((await bodyOf(request)).session);
      send(answer, 200, { ok: true });
    },
  ],
  ['POST /api/own-ai', saveOwnAi],
  ['GET /api/bridge', ({ bridge }, answer) => bridge.attach(answer)],
  [
    'POST /api/bridge/reply',
    async ({ bridge }, answer, request) => {
      const { id, data } = await bodyOf(request);
      send(answer, bridge.reply(id, data) ? 200 : 404, {});
    },
  ],
  ['GET /api/mcp', (service, answer) => send(answer, 200, mcpInfo(service))],
  [
    'POST /api/mcp/claude',
    ({ config }, answer) => {
      mcpToken(config); // the program at the other end reads it
      saveToolsCache(config, { tools: MCP_TOOLS, instructions: MCP_INSTRUCTIONS });
      send(answer, 200, installClaude(config.port));
    },
  ],
  [
    'POST /api/index/update',
    ({ archive }, answer) => {
      if (!archive.update()) throw failure(409, 'уже идёт обработка');
      send(answer, 202, { started: true });
    },
  ],
  [
    'POST /api/index/submit',
    async ({ archive }, answer, request) => {
      const { mode, n } = await bodyOf(request);
      send(answer, 200, await archive.submit(mode, n));
    },
  ],
]);

async function bodyOf(request: IncomingMessage): Promise<Body> {
  const body = await readBody(request, BODY_LIMIT);
  if (!body) throw new Error('слишком большой запрос');
  return body;
}

async function saveKey({ config }: Service, answer: ServerResponse, request: IncomingMessage): Promise<void> {
  const key = textOf((await bodyOf(request)).key).trim();
  if (!isVendorKey(key)) {
    throw failure(400, `Это не похоже на ключ Anthropic API (должен начинаться с ${KEY_PREFIX}).`);
  }
  setSecrets(config, { ANTHROPIC_API_KEY: key });
  send(answer, 200, { key: await keyStatus(config) });
}

async function saveOwnAi(
  { config, chat }: Service,
  answer: ServerResponse,
  request: IncomingMessage,
): Promise<void> {
  const checked = checkOwnInput(await bodyOf(request));
  if ('error' in checked) throw failure(400, checked.error);
  setSecrets(config, checked.values);
  chat.forgetOwn();
  send(answer, 200, { key: await keyStatus(config), own: ownAiSettings() });
}

async function statusOf({ config, archive }: Service): Promise<AssistantStatus> {
  return {
    key: await keyStatus(config),
    own: ownAiSettings(),
    secretsFile: secretsFile(config),
    model: config.chatModel,
    index: archive.stats(),
    archive: archiveStats(config),
    spend: monthSpend(config),
    job: archive.job(),
    hasKey: hasVendorKey(),
    archiveFolder: config.archiveRoots[0]!,
  };
}

function mcpInfo({ config, bridge, mcpClient }: Service): McpInfo {
  return {
    connected: bridge.isConnected(),
    url: `http://${HOST}:${config.port}/mcp`,
    token: mcpToken(config),
    claudeFile: claudeConfigFile(),
    client: mcpClient,
  };
}

async function answerMcp(service: Service, request: IncomingMessage, answer: ServerResponse): Promise<void> {
  if (request.method !== 'POST') {
    answer.writeHead(405, { Allow: 'POST' }).end();
    return;
  }
  const { config, bridge, past } = service;
  if (request.headers.authorization !== `Bearer ${mcpToken(config)}`) {
    const message = 'Нужен ключ подключения Кельвора (Authorization: Bearer …).';
    return send(answer, 401, { jsonrpc: '2.0', id: null, error: { code: -32001, message } });
  }
  const message = await bodyOf(request);
  service.mcpClient = clientName(message, service.mcpClient);
  const reply = await handleRpc(mcpServer(bridge, past, config.version, service.mcpClient), message);
  if (reply) send(answer, 200, reply);
  else answer.writeHead(202).end();
}
