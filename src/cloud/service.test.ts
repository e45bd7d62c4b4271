import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { readBody } from '../server/answer.ts';
import { type AccountService, accountService } from './service.ts';

// Passwords at their real price are in passwords.test.ts.
vi.mock(import('node:crypto'), async (crypto) =>
  (await import('../../tools/testing/cheapPasswords.ts')).cheapPasswords(crypto),
);

let folder: string;
let service: AccountService;
let server: Server;
let log: string[];
/** Port of a process that answers questions; without one the server has no key. */
let assistantPort: number | undefined;

beforeEach(async () => {
  assistantPort = undefined;
  folder = mkdtempSync(join(tmpdir(), 'kelvora-cloud-'));
  log = [];
  service = accountService(
    folder,
    (text) => log.push(text),
    () => (assistantPort === undefined ? undefined : Promise.resolve(assistantPort)),
  );
  server = createServer((request, answer) => service.handle(request, answer));
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
});

afterEach(() => {
  vi.useRealTimers();
  server.close();
  service.close();
  rmSync(folder, { recursive: true });
  expect(log).toEqual([]);
});

/** Status and body of an answer; a body makes it a POST. */
async function ask(path: string, body?: unknown, session?: string) {
  const answer = await fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}/v1/${path}`, {
    ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }),
    headers: session ? { Authorization: `Bearer ${session}` } : {},
  });
  return { status: answer.status, ...(await answer.json()) };
}

const ANNA = { email: 'anna@firma.example', password: 'correct horse', device: 'pc-anna' };

async function registered(user = ANNA): Promise<string> {
  return (await ask('auth/register', user)).session;
}

const DONE = { status: 200, ok: true };
const WRONG = { status: 401, error: 'Неверная почта или пароль.' };
const ENDED = { status: 401, error: 'Войдите в аккаунт заново.', code: 'session' };

it('registers and signs in, whatever the letters and blanks of the address', async () => {
  const first = await registered({ ...ANNA, email: ' Anna@Firma.example ' });
  expect(await ask('projects', undefined, first)).toEqual({ status: 200, items: [] });
  expect(await ask('auth/register', ANNA)).toMatchObject({ status: 409 });
  expect(await ask('auth/login', { ...ANNA, password: 'another one' })).toEqual(WRONG);
  expect(await ask('auth/login', { ...ANNA, email: 'boris@firma.example' })).toEqual(WRONG);
  expect(await ask('auth/login', { ...ANNA, email: 'anna' })).toMatchObject({ status: 400 });
  expect(await ask('auth/login', { ...ANNA, password: '1234567' })).toMatchObject({ status: 400 });
});

it('keeps one session an account and device', async () => {
  const first = await registered();
  const elsewhere = (await ask('auth/login', { ...ANNA, device: 'pc-other' })).session;
  const again = (await ask('auth/login', ANNA)).session;
  expect(await ask('projects', undefined, first)).toEqual(ENDED);
  expect(await ask('projects', undefined, elsewhere)).toMatchObject({ status: 200 });
  expect(await ask('auth/logout', {}, again)).toEqual(DONE);
  expect(await ask('projects', undefined, again)).toEqual(ENDED);
  expect(await ask('projects')).toEqual(ENDED);
});

it('changes the password, which ends the other sessions', async () => {
  const here = await registered();
  const there = (await ask('auth/login', { ...ANNA, device: 'pc-other' })).session;
  const password = 'battery staple';
  // Never 401: the page would take the user for signed out.
  expect(await ask('auth/password', { old: 'wrong', password }, here)).toEqual({
    status: 403,
    error: 'Неверный пароль.',
  });
  expect(await ask('auth/password', { old: ANNA.password, password: 'short' }, here)).toMatchObject({
    status: 400,
  });
  expect(await ask('auth/password', { old: ANNA.password, password }, here)).toEqual(DONE);
  expect(await ask('projects', undefined, here)).toMatchObject({ status: 200 });
  expect(await ask('projects', undefined, there)).toEqual(ENDED);
  expect(await ask('auth/login', ANNA)).toEqual(WRONG);
  expect(await ask('auth/login', { ...ANNA, password })).toMatchObject({ status: 200 });
});

it('lets nobody guess on after ten wrong passwords', async () => {
  const session = await registered();
  await registered({ ...ANNA, email: 'boris@firma.example' });
  vi.useFakeTimers({ toFake: ['Date'] });
  // Sent at once, as a program would: the eleventh is refused all the same.
  const guesses = Array.from({ length: 11 }, (_, i) =>
    ask('auth/login', { ...ANNA, password: `password ${i}` }),
  );
  const statuses = (await Promise.all(guesses)).map(({ status }) => status);
  expect(statuses.sort()).toEqual([...Array(10).fill(401), 429]);
  expect(await ask('auth/login', ANNA)).toMatchObject({ status: 429 });
  expect(await ask('auth/delete', ANNA, session)).toMatchObject({ status: 429 });
  expect(await ask('auth/login', { ...ANNA, email: 'boris@firma.example' })).toMatchObject({ status: 200 });
  vi.setSystemTime(Date.now() + 15 * 60_000);
  expect(await ask('auth/login', ANNA)).toMatchObject({ status: 200 });
});

function projectText(name: string): string {
  return JSON.stringify({ format: 'nivalo-calc', version: 4, meta: { name }, chambers: [] });
}

it('keeps projects with their revisions, also deleted ones', async () => {
  const session = await registered();
  const save = (body: object) =>
    ask('projects/save', { id: 'p-1', text: projectText('Юг'), ...body }, session);
  vi.useFakeTimers({ toFake: ['Date'], now: 1_800_000_000_000 });
  expect(await save({ baseRev: 5 })).toEqual({ status: 200, rev: 1_800_000_000_000 });
  expect(await save({})).toMatchObject({ status: 409 });
  expect(await save({ baseRev: 1_800_000_000_000 })).toEqual({ status: 200, rev: 1_800_000_000_001 });
  expect(await save({ baseRev: 1, force: true, text: projectText('Север') })).toMatchObject({ status: 200 });
  expect(await ask('projects/file?id=p-1', undefined, session)).toEqual({
    status: 200,
    text: projectText('Север'),
    name: 'Север',
    rev: 1_800_000_000_002,
  });

  expect(await ask('projects/delete', { id: 'p-1', baseRev: 1 }, session)).toMatchObject({ status: 409 });
  expect(await ask('projects/delete', { id: 'p-1' }, session)).toEqual(DONE);
  expect(await ask('projects/file?id=p-1', undefined, session)).toMatchObject({ status: 404 });
  const { items } = await ask('projects', undefined, session);
  expect(items).toEqual([
    {
      id: 'p-1',
      name: 'Север',
      rev: 1_800_000_000_003,
      // sha256sum of the text
      hash: '8e372b25e76024b427b3f39773c7233e961ae5328cb2e7b83eb0859df64d47ef',
      updated: 1_800_000_000_000,
      deleted: true,
    },
  ]);
  expect(await save({ baseRev: items[0].rev })).toMatchObject({ status: 200 });
  expect(await ask('projects/file?id=p-1', undefined, session)).toMatchObject({ name: 'Юг' });
  expect(await ask('projects/delete', { id: 'p-2' }, session)).toMatchObject({ status: 404 });
  expect(await save({ text: '{"meta":{}}' })).toMatchObject({ status: 400 });
});

it('shows nobody the projects of another, and forgets them with the account', async () => {
  const anna = await registered();
  const boris = await registered({ ...ANNA, email: 'boris@firma.example' });
  await ask('projects/save', { id: 'p-1', text: projectText('Юг') }, anna);
  await ask('profile', { data: { version: 1 } }, anna);
  expect(await ask('projects/file?id=p-1', undefined, boris)).toMatchObject({ status: 404 });
  expect(await ask('auth/delete', { password: 'wrong one' }, anna)).toMatchObject({ status: 403 });
  expect(await ask('auth/delete', ANNA, anna)).toEqual(DONE);
  expect(await ask('projects', undefined, anna)).toEqual(ENDED);
  expect(await ask('projects', undefined, await registered())).toEqual({ status: 200, items: [] });
});

it('takes large bodies only where they belong', async () => {
  const session = await registered();
  const data = 'x'.repeat(200_000);
  expect(await ask('profile', { data }, session)).toEqual(DONE);
  expect(await ask('profile', { data })).toEqual(ENDED);
  expect(await ask('auth/login', { ...ANNA, data })).toMatchObject({ status: 413 });
});

it('lets accounts ask the assistant, each in conversations of its own', async () => {
  const [anna, boris] = [await registered(), await registered({ ...ANNA, email: 'boris@firma.example' })];
  expect(await ask('ai/chat', {})).toEqual(ENDED);
  expect(await ask('ai/reset', {})).toEqual(ENDED);
  expect(await ask('ai/status', undefined, anna)).toEqual({ status: 404, error: 'нет такого адреса' });
  expect(await ask('ai/key', { key: 'k' }, anna)).toEqual({ status: 404, error: 'нет такого адреса' });
  expect(await ask('ai/chat', {}, anna)).toMatchObject({ error: expect.stringContaining('не настроен ИИ') });

  const got: { path?: string | undefined; session?: unknown }[] = [];
  const closed = Promise.withResolvers<void>();
  const assistant = createServer(async (request, answer) => {
    got.push({ path: request.url, ...(await readBody(request, 1e6)) });
    if (request.url === '/api/chat/reset') return void answer.end('{"ok":true}');
    answer.on('close', closed.resolve);
    answer.writeHead(200, { 'Content-Type': 'text/event-stream' }).write('data: {"type":"text","text":"Да"}');
  });
  await new Promise<void>((resolve) => assistant.listen(0, '127.0.0.1', resolve));
  assistantPort = (assistant.address() as AddressInfo).port;
  const stop = new AbortController();
  const answer = await fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}/v1/ai/chat`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${anna}`, Origin: 'http://127.0.0.1:5183' },
    body: JSON.stringify({ session: 's', question: 'а'.repeat(200_000) }),
    signal: stop.signal,
  });
  const { value } = await answer.body!.getReader().read(); // comes before the answer has ended
  expect(Buffer.from(value!).toString()).toContain('"Да"');
  expect(answer.headers.get('access-control-allow-origin')).toBe('http://127.0.0.1:5183');
  expect(await ask('ai/reset', { session: 's' }, boris)).toEqual(DONE);
  expect(got).toMatchObject([
    { path: '/api/chat', session: expect.stringMatching(/^\d+ s$/) },
    { path: '/api/chat/reset', session: expect.stringMatching(/^\d+ s$/) },
  ]);
  expect(new Set(got.map(({ session }) => session)).size).toBe(2);
  stop.abort();
  await closed.promise;
  assistant.close();
});

it('counts events by the day, up to 200 counters', async () => {
  const event = (_: unknown, i: number) => ({ e: 'stage', k: `s${i}`, n: 2 });
  expect(await ask('stats', { events: Array.from({ length: 200 }, event) })).toEqual(DONE);
  expect(await ask('stats', { events: [event(0, 7)] })).toEqual(DONE);
  expect(await ask('stats', { events: [event(0, 200)] })).toMatchObject({ status: 429 });
});

it.each([
  ['auth/reset', 501, 'Этот сервер не отправляет писем'],
  ['company/inn', 501, 'Заполните реквизиты вручную.'],
  ['nothing', 404, 'нет такого адреса'],
])('says what %s cannot do here', async (path, status, text) => {
  expect(await ask(path, {})).toEqual({ status, error: expect.stringContaining(text) });
});

it('has newer tables only when somebody has published them', async () => {
  const error = expect.stringContaining('Программа работает со встроенными.');
  expect(await ask('data/manifest')).toEqual({ status: 501, error });
});

it('sets a file aside that it cannot read', async () => {
  writeFileSync(join(folder, 'accounts.sqlite'), 'not a database at all, '.repeat(50));
  expect(await registered()).toHaveLength(64);
  expect(readdirSync(folder).sort()).toEqual([
    'accounts.sqlite',
    expect.stringMatching(/^damaged .+\.sqlite$/),
  ]);
  expect(log.splice(0)).toEqual([expect.stringContaining('отложен как «damaged ')]);
});

it('lets local pages ask, and no others', async () => {
  const preflight = async (origin: string) => {
    const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/v1/projects`;
    const { status, headers } = await fetch(url, { method: 'OPTIONS', headers: { Origin: origin } });
    return [status, headers.get('access-control-allow-origin')];
  };
  expect(await preflight('http://localhost:5183')).toEqual([204, 'http://localhost:5183']);
  expect(await preflight('http://localhost.evil.example')).toEqual([403, null]);
});
