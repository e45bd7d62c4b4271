// A project's whole life by real requests, and what the routes add to the operations behind them.
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { createServer, request as rawRequest } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { projectText } from '../../tools/testing/folderTest.ts';
import { projectsApi } from './api.ts';
import { folderOfProcess, setProjectsDir } from './projectsFolder.ts';
import type { ShellHooks } from './shellHooks.ts';

const EXT = '.nivalocalc.json';

/**
 * Known only once the server listens, since the system picks its port.
 */
let origin: string;
let dir: string;

/**
 * One object is shared by the server and the tests: a hook set here in a test counts from the next
 * request, without another server.
 */
const shellHooks: ShellHooks = {};
/**
 * Built once for the whole run, so what it remembers of a projects folder outlives a single test;
 * the folder itself changes through the environment variable.
 */
const handleProjects = projectsApi(folderOfProcess(shellHooks), shellHooks);
/**
 * Zero turns off the closing of idle connections, so that fetch never picks one up just as the
 * server ends it.
 */
const server = createServer({ keepAliveTimeout: 0 }, async (request, answer) => {
  // False means that the path lies outside the API. This 404 has no body, which is why such a path
  // is tested by its status and not through `ask`.
  if (!(await handleProjects(request, answer))) answer.writeHead(404).end();
});
beforeAll(async () => {
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => server.close());

beforeEach(() => {
  dir = mkdtempSync(join(tmpdir(), 'kelvora-api-'));
  vi.stubEnv('NIVALO_PROJECTS_DIR', dir);
});
afterEach(() => {
  vi.unstubAllEnvs();
  // The object has to be emptied in place: the server holds this very one, and a hook left behind
  // would reach the next test.
  for (const hook of Object.keys(shellHooks)) delete shellHooks[hook as keyof ShellHooks];
  // Without `force` a missing folder is an error here, so a test that takes the folder away must
  // have it made again before it ends.
  rmSync(dir, { recursive: true });
});

/** The answer's status and body; with a body the request is a POST. */
async function ask(path: string, body?: unknown, headers: Record<string, string> = {}) {
  // A string goes out as it is, which lets a test send broken JSON; anything else is encoded
  // first.
  const text = typeof body === 'string' ? body : JSON.stringify(body);
  const init = body === undefined ? { headers } : { method: 'POST', headers, body: text };
  const answer = await fetch(`${origin}/api/projects${path}`, init);
  return [answer.status, await answer.json()] as const;
}

it('takes a project from its first save to the trash', async () => {
  expect(await ask('')).toEqual([200, { dir, items: [] }]);

  const text = projectText({ name: 'Склад', id: 'p-1' });
  const [, saved] = await ask('/save', { file: 'Склад', text });
  expect(saved).toEqual({ file: expect.any(String), modified: expect.any(Number), number: 1 });
  expect(await ask(`/file?file=${encodeURIComponent(saved.file)}`)).toEqual([
    200,
    { text, modified: saved.modified },
  ]);

  // The new name stands only in the text so far; the path still carries the old one until the
  // rename below.
  const change = { file: saved.file, text: projectText({ name: 'Юг', id: 'p-1' }) };
  const conflict = { error: 'файл изменён в другом месте', modified: saved.modified };
  // A time sent as a string is dropped by `numberOf`, and `force` counts only as the value true.
  // Both saves therefore arrive with neither, and a save over an existing file without them is a
  // conflict.
  expect(await ask('/save', { ...change, baseModified: String(saved.modified) })).toEqual([409, conflict]);
  expect(await ask('/save', { ...change, force: 'true' })).toEqual([409, conflict]);

  const [, renamed] = await ask('/rename', { file: saved.file, name: `Юг${EXT}` });
  // The object's name stands in the folder and in the file name, hence `replaceAll`. A rename
  // leaves the time alone, so the client can use it as the base of its next save.
  expect(renamed).toEqual({ file: saved.file.replaceAll('Склад', 'Юг'), modified: saved.modified });
  // `renamed` is spread after `change` so that its new path replaces the old one.
  const [status, changed] = await ask('/save', { ...change, ...renamed, baseModified: renamed.modified });
  expect([status, changed.file]).toEqual([200, renamed.file]);

  const photo = { file: renamed.file, name: 'Фасад.jpg', data: Buffer.from('снимок').toString('base64') };
  expect(await ask('/photo', photo)).toEqual([200, { existed: false }]);
  expect(await ask('/photo', photo)).toEqual([200, { existed: true }]);
  // `join` resolves the `..` in the text of the path: it takes off the file name and leaves the
  // project's own folder.
  expect(readFileSync(join(dir, renamed.file, '../Фото с объекта/Фасад.jpg'), 'utf8')).toBe('снимок');

  const [, { items }] = await ask('');
  expect(items).toMatchObject([{ file: renamed.file, name: 'Юг', id: 'p-1', modified: changed.modified }]);
  expect(await ask('/delete', { file: renamed.file })).toEqual([200, { ok: true }]);
  expect(await ask('')).toEqual([200, { dir, items: [] }]);
  expect(await ask('/delete', { file: renamed.file })).toEqual([404, { error: 'файл не найден' }]);
});

it('answers failures as JSON with their status', async () => {
  // The query decodes to `../a`, a path that leads out of the projects folder.
  expect(await ask('/file?file=..%2Fa')).toEqual([400, { error: 'неверный путь проекта' }]);
  // The name is cleaned down to nothing. That throws a plain Error, which becomes 500, while a
  // Refusal brings its own status.
  expect(await ask('/save', { file: ' . ', text: '{}' })).toEqual([500, { error: 'пустое имя файла' }]);
  expect(await ask('/save', '{"file":')).toEqual([500, { error: expect.stringContaining('JSON') }]);
  expect(await ask('/save', 'null')).toEqual([500, { error: expect.stringContaining('JSON') }]);
  // In turn: an unknown path, a path that merely begins like the API's (`/api/projectsx`), a GET
  // where only POST is served, the same for a folder action, and an unknown folder action. Each
  // must still get a JSON answer.
  for (const [path, body] of [
    ['/нет'],
    ['x'],
    ['/save'],
    ['/kp-folder/create'],
    ['/kp-folder/x', {}],
  ] as const) {
    expect(await ask(path, body), path).toEqual([404, { error: 'нет такого адреса' }]);
  }
  const foreign = { Origin: 'http://evil.example' };
  expect(await ask('', undefined, foreign)).toEqual([403, { error: 'чужой источник запроса' }]);
  expect((await ask('', undefined, { Origin: origin }))[0]).toBe(200);
  expect((await fetch(`${origin}/api/other`)).status).toBe(404);
});

it('reads a body that is too long to its end, so that the client gets the answer', async () => {
  // The text alone fills the limit of 20,000,000 characters; the 22 characters of JSON around it
  // go beyond.
  const body = JSON.stringify({ file: 'a', text: 'a'.repeat(20_000_000) });
  // If the server hung up early, fetch would fail on the broken upload and never show this answer.
  expect(await ask('/save', body)).toEqual([500, { error: 'слишком большой проект' }]);
});

it('survives a client that leaves in the middle of a save', async () => {
  await new Promise<void>((done) => {
    const upload = rawRequest(`${origin}/api/projects/save`, { method: 'POST' });
    upload.on('error', () => done());
    // The request is never ended and its JSON lacks the last brace. It is destroyed once the first
    // piece is written, and the resulting error event settles the promise.
    upload.write('{"file":"a","text":"{}"', () => upload.destroy(new Error('ушёл')));
  });
  // An answer at all shows that the server still runs; the empty list shows that nothing of the
  // broken save was kept.
  expect((await ask(''))[1].items).toEqual([]);
});

it('keeps the company settings beside the projects', async () => {
  expect(await ask('/company')).toEqual([200, { data: null, modified: 0 }]);
  const [, { modified }] = await ask('/company', { data: { name: 'Лёд' } });
  expect(await ask('/company')).toEqual([200, { data: { name: 'Лёд' }, modified }]);
  // With the time the client already knows, the settings themselves are left out.
  expect(await ask(`/company?unless=${modified}`)).toEqual([200, { modified }]);
  expect((await ask('/company', { data: {}, baseModified: modified - 1 }))[0]).toBe(409);
  // The file is indented by two spaces, so that people can read it too.
  expect(readFileSync(join(dir, '.kelvora-company.json'), 'utf8')).toBe('{\n  "name": "Лёд"\n}');

  // An unfinished list cannot be parsed, so the next save moves this file aside instead of
  // replacing it. The first free name has no number after `.damaged`.
  writeFileSync(join(dir, '.kelvora-company.json'), '{"prices": [1, 2');
  await ask('/company', { data: {} });
  expect(readFileSync(join(dir, '.kelvora-company.json.damaged'), 'utf8')).toBe('{"prices": [1, 2');
});

it('changes the projects folder for good, or not at all', async () => {
  const saved: string[] = [];
  // Notes the variable beside the argument, to show that the new folder is already in force when
  // the hook is called.
  shellHooks.setProjectsDir = (folder) => void saved.push(`${folder} ${process.env.NIVALO_PROJECTS_DIR}`);
  const next = join(dir, 'новые', 'проекты');
  // Quotation marks around a path are taken off.
  expect(await ask('/dir', { dir: `"${next}"` })).toEqual([200, { dir: next }]);
  expect(saved).toEqual([`${next} ${next}`]);
  expect(await ask('/dir')).toEqual([200, { dir: next, pick: process.platform === 'win32', open: true }]);

  writeFileSync(join(dir, 'файл'), '');
  const refusal = { error: `это не папка: ${join(dir, 'файл')}` };
  expect(await ask('/dir', { dir: join(dir, 'файл') })).toEqual([400, refusal]);
  expect((await ask('/dir', { dir: ' ' }))[0]).toBe(400);
  shellHooks.setProjectsDir = () => {
    throw new Error('диск полон');
  };
  expect(await ask('/dir', { dir })).toEqual([500, { error: 'диск полон' }]);
  // The hook could not store the choice, so the folder from before must still be in use.
  expect((await ask('/dir'))[1].dir).toBe(next);

  delete shellHooks.setProjectsDir;
  const envFile = join(dir, '.env.local');
  // Without a hook the choice is written to the env file; here that is one inside the test's own
  // folder.
  await setProjectsDir(folderOfProcess({}, envFile), dir);
  expect(readFileSync(envFile, 'utf8')).toBe(`NIVALO_PROJECTS_DIR=${dir}\r\n`);
});

it('lays no folder down where one has been, until it is chosen', async () => {
  const text = projectText({ name: 'Склад' });
  // The folder has to be in use before it vanishes: one that was never there is no failure.
  await ask('/save', { file: 'Склад', text });
  // A sibling of `dir`, beyond the reach of the cleanup after each test; hence the removal in the
  // last line.
  const moved = `${dir} 2`;
  renameSync(dir, moved);
  const refusal = [404, { error: `нет папки ${dir}.` }];
  for (const [path, body] of [
    [''],
    ['/company'],
    ['/company', { data: {} }],
    ['/save', { file: 'Юг', text }],
    ['/kp-folder/create', { name: 'Юг' }],
    ['/kp-folder/open', { folder: '' }],
  ] as const) {
    expect(await ask(path, body), path).toEqual(refusal);
  }
  // None of the requests above, the writing ones included, may have made the folder anew.
  expect(existsSync(dir)).toBe(false);
  // This route does not ask whether the folder is there, so the user can still see its path and
  // choose another.
  expect(await ask('/dir')).toMatchObject([200, { dir }]);
  shellHooks.setProjectsDir = () => {};
  await ask('/dir', { dir: moved });
  expect((await ask(''))[1].items).toMatchObject([{ name: 'Склад' }]);
  // An explicit choice lifts the refusal, even for the path that was refused before. It also gives
  // the cleanup its folder back.
  await ask('/dir', { dir });
  expect(await ask('')).toEqual([200, { dir, items: [] }]);
  rmSync(moved, { recursive: true });
});

it('moves flat projects to the proposal root, which becomes the projects folder', async () => {
  shellHooks.setProjectsDir = () => {};
  const root = join(dir, 'ТКП');
  writeFileSync(join(dir, `a${EXT}`), projectText({ name: 'Склад' }));
  // A root that is no folder is not made: the projects are sorted where they are, and the projects
  // folder stays.
  expect(await ask('/migrate', { root: join(dir, 'нет') })).toMatchObject([
    200,
    { dir, moved: [{ from: `a${EXT}` }] },
  ]);
  writeFileSync(join(dir, `b${EXT}`), projectText({ name: 'Юг' }));
  mkdirSync(root);
  // Only `b` is moved, since `a` already has its folder from the first call. Numbers start at 1 in
  // the new root.
  const [, { dir: now, moved }] = await ask('/migrate', { root });
  expect([now, moved]).toEqual([
    root,
    [{ from: `b${EXT}`, to: expect.stringMatching(/^\d{4}\/1_.* Юг\/Юг/) }],
  ]);
  expect(existsSync(join(root, moved[0].to))).toBe(true);
  // A blank is not the empty text, so it does not mean "leave them where they are" but is refused.
  expect(await ask('/migrate', { root: ' ' })).toEqual([
    400,
    { error: expect.stringContaining('не задана') },
  ]);
});

it('makes proposal folders and prints the window into them, for the window only', async () => {
  rmSync(dir, { recursive: true }); // as the variable may name it before there is one
  // An empty `root` stands for the projects folder, which this request has to make first.
  const [, { folder, path }] = await ask('/kp-folder/create', { root: '', name: 'Склад' });
  expect(path).toBe(join(dir, folder));
  expect(await ask('/kp-folder/caps')).toEqual([200, { pick: process.platform === 'win32', pdf: false }]);
  const order = { root: dir, folder, file: 'КП 1.pdf' };
  const unavailable = [501, { error: 'PDF в папку — только в программе для Windows' }];
  expect(await ask('/kp-folder/pdf', order)).toEqual(unavailable);

  shellHooks.printPdf = async () => Buffer.from('%PDF');
  // From here on printing exists, but only for requests with this user agent; the two checks below
  // come without it and must find things as before.
  shellHooks.isOwnWindow = (request) => request.headers['user-agent'] === 'window';
  expect((await ask('/kp-folder/caps'))[1].pdf).toBe(false);
  expect(await ask('/kp-folder/pdf', order)).toEqual(unavailable);
  // The refusal comes before any file is written.
  expect(readdirSync(path)).toEqual([]);
  const window = { 'User-Agent': 'window' };
  expect((await ask('/kp-folder/caps', undefined, window))[1].pdf).toBe(true);
  const target = join(path, 'КП 1.pdf');
  expect(await ask('/kp-folder/pdf', order, window)).toEqual([200, { path: target }]);
  expect(readFileSync(target, 'utf8')).toBe('%PDF');
  expect((await ask('/kp-folder/pdf', { ...order, folder: '..' }, window))[0]).toBe(400);
});

it('prints into the folder of a project that gets another number meanwhile', async () => {
  const [, saved] = await ask('/save', { file: 'Склад', text: projectText({ name: 'Склад' }) });
  const folder = saved.file.slice(0, saved.file.lastIndexOf('/'));
  let number = 245;
  // Renames the project in the middle of its own printing, when the server has already taken the
  // folder's name from the request.
  shellHooks.printPdf = async () => {
    const [{ file }] = (await ask(''))[1].items;
    await ask('/rename', { file, name: 'Склад', number: ++number });
    return Buffer.from('%PDF');
  };
  // `folder` keeps its first name in both rounds, while the project moves on to number 246 and
  // then 247. Each PDF must land in the folder as it is called by then.
  for (const file of ['КП 1.pdf', 'КП 2.pdf']) {
    const [, { path }] = await ask('/kp-folder/pdf', { folder, file });
    expect(path).toContain(`${number}_`);
  }
  // A second entry in the year's folder would mean that the old name had been laid down again.
  expect(readdirSync(join(dir, folder, '..'))).toHaveLength(1);
});

it('passes requests on to the window, if there is one', async () => {
  expect(await ask('/app')).toEqual([200, { desktop: false }]);
  expect(await ask('/app/update', {})).toEqual([501, { error: 'только в программе для Windows' }]);
  // Without a window the colour is simply not used; the page need not know whether there is one.
  expect(await ask('/app/titlebar', { color: '#0d1014', height: 40 })).toEqual([200, { ok: true }]);

  const bars: unknown[] = [];
  const opened: string[] = [];
  shellHooks.titleBar = (bar) => void bars.push(bar);
  shellHooks.checkUpdates = async () => ({ state: 'latest', version: '1.0.0' });
  // The exit code of a program is no status of an answer.
  shellHooks.openPath = async (path) => {
    // `push` returns the new length, so the first call succeeds and the second fails, with its
    // path already noted.
    if (opened.push(path) > 1) throw Object.assign(new Error('не открылось'), { code: 4 });
  };
  // The limits of 28 and 80 belong to the range. The other rows miss it by one, have a digit too
  // few in the colour, or give the height as a string.
  for (const [color, height] of [
    ['#0D1014', 28],
    ['#0d1014', 79.6],
    ['#0d1014', 27],
    ['#0d1014', 81],
    ['#0d101', 40],
    ['#0d1014', '40'],
  ]) {
    expect(await ask('/app/titlebar', { color, height })).toEqual([200, { ok: true }]);
  }
  // Only the first two rows reach the window, 79.6 rounded to 80; the rest are dropped although
  // they were answered with ok.
  expect(bars).toEqual([
    { color: '#0D1014', height: 28 },
    { color: '#0d1014', height: 80 },
  ]);
  expect((await ask('/app'))[1].desktop).toBe(true);
  expect(await ask('/app/update', {})).toEqual([200, { state: 'latest', version: '1.0.0' }]);
  expect(await ask('/dir/open', {})).toEqual([200, { ok: true }]);
  expect(await ask('/kp-folder/open', { folder: '' })).toEqual([500, { error: 'не открылось' }]);
  // An empty `folder` opens the root itself, so both calls name the projects folder.
  expect(opened).toEqual([dir, dir]);
});
