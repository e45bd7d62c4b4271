import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, request as openRequest, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type LocalServer, type LocalServerSettings, startServer } from './localServer.ts';

const folder = mkdtempSync(join(tmpdir(), 'kelvora-server-'));
const page = join(folder, 'page');
let settings: LocalServerSettings;
let server: LocalServer;
let assistant: Server;

beforeAll(async () => {
  mkdirSync(join(page, 'assets'), { recursive: true });
  writeFileSync(join(page, 'index.html'), 'the page');
  writeFileSync(join(page, 'assets/look.CSS'), 'body {}');
  writeFileSync(join(folder, 'secret.txt'), 'secret');
  assistant = createServer(async (request, answer) => {
    if (request.url === '/api/cut') {
      answer.write('half of');
      setTimeout(() => answer.destroy(), 20);
      return;
    }
    answer.writeHead(418, { 'Set-Cookie': ['a=1', 'b=2'], 'X-Method': request.method! });
    answer.end(`${request.url} ${request.headers['x-own']} ${await text(request)}`);
  });
  await new Promise<void>((resolve) => assistant.listen(0, '127.0.0.1', resolve));
  settings = {
    port: 0,
    pageFolder: page,
    assistantPort: () => (assistant.address() as AddressInfo).port,
    services: [
      {
        prefix: '/v1/',
        name: 'accounts',
        async handle(request, answer) {
          if (request.url === '/v1/fault') throw new Error('fault');
          if (request.url !== '/v1/known') return false;
          answer.end('known');
          return true;
        },
      },
    ],
    log: () => {},
  };
  server = await startServer(settings);
});

afterAll(async () => {
  await server.close();
  assistant.close();
  rmSync(folder, { recursive: true });
});

/** A request with its path as it stands; `fetch` would resolve the dots. */
function ask(
  path: string,
  method = 'GET',
): Promise<{ status: number; type?: string; cache?: string; body: string }> {
  return new Promise((resolve, reject) => {
    const { port } = new URL(server.origin);
    const request = openRequest({ port, host: '127.0.0.1', path, method }, async (reply) => {
      const { 'content-type': type, 'cache-control': cache } = reply.headers;
      resolve({
        status: reply.statusCode!,
        ...(type && { type }),
        ...(cache && { cache }),
        body: await text(reply),
      });
    });
    request.on('error', reject);
    request.end();
  });
}

const PAGE = { status: 200, type: 'text/html; charset=utf-8', cache: 'no-cache', body: 'the page' };

it.each([
  ['/', PAGE],
  ['/index.html?x=1', PAGE],
  ['/projects/abc', PAGE],
  [
    '/assets/look.CSS',
    { status: 200, type: 'text/css; charset=utf-8', cache: 'max-age=31536000, immutable', body: 'body {}' },
  ],
  ['/x.css', { status: 404, body: '' }],
  ['/%2e%2e/%2e%2e/etc/passwd', { status: 403, body: '' }],
  ['/..%2fsecret.txt', { status: 403, body: '' }],
  ['/../page-of-another', { status: 403, body: '' }],
  ['/%E0%A4%A', { status: 400, body: '' }],
  ['/a%00b', { status: 400, body: '' }],
  ['/v1/known', { status: 200, body: 'known' }],
  ['/v1/unknown', { status: 404, body: '' }],
  ['/v1/fault', { status: 500, body: '' }],
])('answers GET %s', async (path, answer) => {
  expect(await ask(path)).toEqual(answer);
});

it('serves files to GET and HEAD only', async () => {
  expect(await ask('/', 'POST')).toEqual({ status: 405, body: '' });
  expect(await ask('/', 'HEAD')).toEqual({ ...PAGE, body: '' });
});

it('passes a request to the assistant and its answer back unchanged', async () => {
  const answer = await fetch(`${server.origin}/api/chat?q=%20a`, {
    method: 'POST',
    headers: { 'X-Own': 'mine' },
    body: 'вопрос',
  });
  expect(answer.status).toBe(418);
  expect(answer.headers.getSetCookie()).toEqual(['a=1', 'b=2']);
  expect(answer.headers.get('x-method')).toBe('POST');
  expect(await answer.text()).toBe('/api/chat?q=%20a mine вопрос');
});

it('cuts an answer that the assistant has cut', async () => {
  const answer = await fetch(`${server.origin}/api/cut`);
  await expect(answer.text()).rejects.toThrow();
});

it('says that the assistant is unavailable', async () => {
  for (const port of [1, undefined]) {
    const alone = await startServer({ ...settings, assistantPort: () => port });
    const answer = await fetch(`${alone.origin}/api/status`);
    expect(answer.status).toBe(503);
    expect(await answer.json()).toEqual({ error: 'assistant unavailable' });
    await alone.close();
  }
});

it('does not start on a taken port', async () => {
  await expect(startServer({ ...settings, port: Number(new URL(server.origin).port) })).rejects.toThrow(
    'EADDRINUSE',
  );
});
