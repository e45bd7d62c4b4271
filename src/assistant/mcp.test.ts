// Other programs at the open project: the official client, over HTTP and through the program that Claude Desktop
// starts, with a window played by the test.
import { mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { Client, StreamableHTTPClientTransport } from '@modelcontextprotocol/client';
import { StdioClientTransport } from '@modelcontextprotocol/client/stdio';
import { expect, vi } from 'vitest';
import { room } from '../../tools/objects/testRooms.ts';
import { it, payloadOf, type TestService } from '../../tools/testing/testAssistant.ts';
import { NO_PAGE, openBridge } from './bridge.ts';
import type { BridgeMessage, McpInfo } from './messages.ts';

const project = payloadOf(room('Камера 1', [0, 0], [12, 6, 4]));
const EDIT = { name: 'edit_project', arguments: { edits: [{ field: 'room.length', value: 14 }] } };

/** A window on the line: answers what it is asked, and keeps it. */
async function openWindow({ origin, post }: TestService, answer: (message: BridgeMessage) => unknown) {
  const stream = await fetch(`${origin}/api/bridge`);
  const messages: BridgeMessage[] = [];
  const reading = (async () => {
    for await (const part of stream.body!.pipeThrough(new TextDecoderStream())) {
      for (const [, data] of part.matchAll(/^data: (.*)$/gm)) {
        const message: BridgeMessage = JSON.parse(data!);
        messages.push(message);
        if (message.kind !== 'replaced') post('/api/bridge/reply', { id: message.id, data: answer(message) });
      }
    }
  })();
  return { messages, closed: reading.catch(() => {}) };
}
const willing = (message: BridgeMessage) => (message.kind === 'snapshot' ? project : { ok: true });

async function infoOf({ origin }: TestService): Promise<McpInfo> {
  return (await fetch(`${origin}/api/mcp`)).json();
}

async function httpClient(service: TestService, title = 'Редактор'): Promise<Client> {
  const { url, token } = await infoOf(service);
  const client = new Client({ name: 'test', title, version: '1' });
  const headers = { Authorization: `Bearer ${token}` };
  await client.connect(new StreamableHTTPClientTransport(new URL(url), { requestInit: { headers } }));
  return client;
}

it('gives its tools to the official client, and passes edits on to the window', async ({ service }) => {
  const { messages } = await openWindow(service, willing);
  const client = await httpClient(service);
  expect(client.getInstructions()).toContain('инструменты читают и правят проект, открытый в окне');
  expect((await client.listTools()).tools).toHaveLength(9);
  const { content, isError } = await client.callTool(EDIT);
  expect(isError).toBeUndefined();
  expect(JSON.parse((content as { text: string }[])[0]!.text).applied).toBe(1);
  const [snapshot, edit] = messages;
  expect(edit).toMatchObject({
    kind: 'edit',
    snapshot: snapshot!.id,
    ops: [{ chamber: 'Камера 1', value: 14 }],
    client: 'Редактор',
  });
  expect((await infoOf(service)).client).toBe('Редактор');
  await client.close();
});

it('says why nothing was done', async ({ service }) => {
  const client = await httpClient(service);
  const call = async (name = 'edit_project') => {
    const { content, isError } = await client.callTool({ ...EDIT, name });
    return [(content as { text: string }[])[0]!.text, isError];
  };
  expect(await call()).toEqual([NO_PAGE, true]);
  expect(await call('constructor')).toEqual(['Нет инструмента constructor.', true]);
  await openWindow(service, (message) =>
    message.kind === 'snapshot' ? project : { error: 'Проект закрыт.' },
  );
  expect(await call()).toEqual(['Правки проверены, но окно Кельвора их не приняло: Проект закрыт.', true]);
  await client.close();
});

it('gives the line to the newest window and tells the other one', async ({ service }) => {
  const first = await openWindow(service, willing);
  const second = await openWindow(service, willing);
  await first.closed;
  expect(first.messages).toMatchObject([{ kind: 'replaced' }]);
  const client = await httpClient(service);
  await client.callTool({ name: 'get_project', arguments: {} });
  expect(second.messages).toMatchObject([{ kind: 'snapshot' }]);
  expect((await service.post('/api/bridge/reply', { id: 'made up', data: {} })).status).toBe(404);
  await client.close();
});

it('does not wait for ever for a window', async () => {
  const bridge = openBridge(20);
  const page = { writeHead: () => {}, flushHeaders: () => {}, write: () => {}, on: () => {} };
  bridge.attach(page as never);
  await expect(bridge.snapshot()).rejects.toThrow(/^Окно Кельвора не ответило/);
});

it('asks every program for its token', async ({ service }) => {
  const { token } = await infoOf(service);
  const file = join(service.config.secretsDir, 'mcp-token');
  expect(token).toMatch(/^[0-9a-f]{48}$/);
  expect(statSync(file).mode & 0o777).toBe(0o600);
  const ping = { jsonrpc: '2.0', id: 1, method: 'ping' };
  const refused = await service.post('/mcp', ping, { Authorization: 'Bearer ' });
  expect([refused.status, await refused.json()]).toMatchObject([401, { id: null, error: { code: -32001 } }]);
  const wrongWay = await fetch(`${service.origin}/mcp`);
  expect([wrongWay.status, wrongWay.headers.get('allow')]).toEqual([405, 'POST']);
  writeFileSync(file, 'too short\n');
  expect((await infoOf(service)).token).not.toBe('too short');
});

it('speaks the versions that it knows', async ({ service }) => {
  const { token } = await infoOf(service);
  const rpc = (message: object) => service.post('/mcp', message, { Authorization: `Bearer ${token}` });
  const versionFor = async (protocolVersion: string) => {
    const answer = await rpc({ id: 1, method: 'initialize', params: { protocolVersion } });
    return (await answer.json()).result.protocolVersion;
  };
  expect(await versionFor('2024-11-05')).toBe('2024-11-05');
  expect(await versionFor('2026-07-28')).toBe('2025-11-25');
  expect((await rpc({ method: 'notifications/initialized' })).status).toBe(202);
  expect(await (await rpc({ id: 7 })).json()).toMatchObject({ id: 7, error: { code: -32600 } });
  expect(await (await rpc({ id: null, method: 'x' })).json()).toMatchObject({
    id: null,
    error: { code: -32601, message: 'Method not found: x' },
  });
});

it('enters itself into Claude Desktop, whose command then works with and without the program', async ({
  service,
}) => {
  vi.stubEnv('APPDATA', undefined);
  const { claudeFile } = await infoOf(service);
  mkdirSync(dirname(claudeFile), { recursive: true });
  writeFileSync(claudeFile, '[]');
  expect((await service.post('/api/mcp/claude')).status).toBe(500);
  writeFileSync(claudeFile, '{"theme": "dark", "mcpServers": {"other": {"command": "x"}}}');
  const installed = await service.post('/api/mcp/claude');
  expect(await installed.json()).toEqual({ file: claudeFile, existed: true });
  const { theme, mcpServers } = JSON.parse(readFileSync(claudeFile, 'utf8'));
  expect({ theme, other: mcpServers.other }).toEqual({ theme: 'dark', other: { command: 'x' } });

  const { command, args } = mcpServers.kelvora;
  const env = { HOME: process.env.HOME! };
  const connect = async (more: string[] = []) => {
    const client = new Client({ name: 'Claude', version: '1' });
    await client.connect(new StdioClientTransport({ command, args: [...args, ...more], env }));
    return client;
  };
  await openWindow(service, willing);
  const client = await connect();
  const [project, edited] = await Promise.all([
    client.callTool({ name: 'get_project', arguments: {} }),
    client.callTool(EDIT),
  ]);
  expect([project.isError, edited.isError]).toEqual([undefined, undefined]);
  await client.close();

  const alone = await connect(['--port', '1']);
  expect((await alone.listTools()).tools).toHaveLength(9);
  expect(await alone.callTool(EDIT)).toMatchObject({ isError: true });
  await alone.close();
});
