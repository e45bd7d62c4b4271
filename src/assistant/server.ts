// The assistant's service on 127.0.0.1: chat and settings for the page, the open project for other programs.
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { KEY_PREFIX } from '../core/assistant/attachments.ts';
import { textOf } from '../core/plainRecords.ts';
import { answerWith, type Body, Refusal, readBody, routeOf, send } from '../server/answer.ts';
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
  /** The configuration with the port that the server listens on. */
  config: Config;
  chat: Chat;
  past: PastProposals;
  archive: ArchiveWork;
  bridge: Bridge;
  /** Name of the program that came last. */
  mcpClient: string;
}

/** Gives the answer's body, or a function that writes the answer. */
type Route = (service: Service, request: IncomingMessage) => unknown;

export interface AssistantServer {
  origin: string;
  close(): Promise<void>;
}

/** Starts the server. Port 0 takes any free one. Fails when the port is taken. */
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
    answerWith(answer, () => {
      const path = request.url!.split('?')[0]!;
      return (path === '/mcp' ? answerMcp : routeOf(ROUTES, request, path))(service, request);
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

const ROUTES = new Map<string, Route>([
  ['POST /api/key', saveKey],
  ['GET /api/status', statusOf],
  [
    'POST /api/chat',
    async ({ chat }, request) => {
      const question = await bodyOf(request);
      return (answer: ServerResponse) => chat.answer(question, answer);
    },
  ],
  ['POST /api/chat/reset', async ({ chat }, request) => chat.reset((await bodyOf(request)).session)],
  ['POST /api/own-ai', saveOwnAi],
  [
    'GET /api/bridge',
    ({ bridge }) =>
      (answer: ServerResponse) =>
        bridge.attach(answer),
  ],
  [
    'POST /api/bridge/reply',
    async ({ bridge }, request) => {
      const { id, data } = await bodyOf(request);
      return bridge.reply(id, data) ? {} : withStatus(404, {});
    },
  ],
  ['GET /api/mcp', mcpInfo],
  [
    'POST /api/mcp/claude',
    ({ config }) => {
      mcpToken(config); // the program at the other end reads it
      saveToolsCache(config, { tools: MCP_TOOLS, instructions: MCP_INSTRUCTIONS });
      return installClaude(config.port);
    },
  ],
  [
    'POST /api/index/update',
    ({ archive }) => {
      if (!archive.update()) throw new Refusal(409, 'уже идёт обработка');
      return withStatus(202, { started: true });
    },
  ],
  [
    'POST /api/index/submit',
    async ({ archive }, request) => {
      const { mode, n } = await bodyOf(request);
      return archive.submit(mode, n);
    },
  ],
]);

function withStatus(status: number, body: Body): (answer: ServerResponse) => void {
  return (answer) => send(answer, status, body);
}

async function bodyOf(request: IncomingMessage): Promise<Body> {
  const body = await readBody(request, BODY_LIMIT);
  if (!body) throw new Error('слишком большой запрос');
  return body;
}

async function saveKey({ config }: Service, request: IncomingMessage) {
  const key = textOf((await bodyOf(request)).key).trim();
  if (!isVendorKey(key)) {
    throw new Refusal(400, `Это не похоже на ключ Anthropic API (должен начинаться с ${KEY_PREFIX}).`);
  }
  setSecrets(config, { ANTHROPIC_API_KEY: key });
  return { key: await keyStatus(config) };
}

async function saveOwnAi({ config, chat }: Service, request: IncomingMessage) {
  const checked = checkOwnInput(await bodyOf(request));
  if ('error' in checked) throw new Refusal(400, checked.error);
  setSecrets(config, checked.values);
  chat.forgetOwn();
  return { key: await keyStatus(config), own: ownAiSettings() };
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

async function answerMcp(service: Service, request: IncomingMessage) {
  if (request.method !== 'POST') {
    return (answer: ServerResponse) => answer.writeHead(405, { Allow: 'POST' }).end();
  }
  const { config, bridge, past } = service;
  if (request.headers.authorization !== `Bearer ${mcpToken(config)}`) {
    const message = 'Нужен ключ подключения Кельвора (Authorization: Bearer …).';
    return withStatus(401, { jsonrpc: '2.0', id: null, error: { code: -32001, message } });
  }
  const message = await bodyOf(request);
  service.mcpClient = clientName(message, service.mcpClient);
  const reply = await handleRpc(mcpServer(bridge, past, config.version, service.mcpClient), message);
  return reply ?? ((answer: ServerResponse) => answer.writeHead(202).end());
}
