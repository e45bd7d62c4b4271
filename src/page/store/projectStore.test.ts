import { mkdirSync, readFileSync, utimesSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { afterAll, beforeEach, expect, it, vi } from 'vitest';
import { inBrowser } from '../../../tools/testing/inBrowser.ts';
import { openServer, type TestServer } from '../../../tools/testing/testServer.ts';
import { newProject, newProjectCost } from '../../core/project/file/projectFile.ts';
import type { ProjectState } from '../../core/records.ts';
import {
  listAhead,
  listCloud,
  loadLink,
  migrateCloud,
  pathId,
  saveCloud,
  storeLink,
} from './projectStore.ts';
import { CloudConflict } from './storeRequest.ts';

let server: TestServer | undefined;
beforeEach(async () => {
  await server?.close();
  server = await openServer();
  inBrowser(server.origin);
});
afterAll(() => server?.close());

function project(name: string, id?: string): ProjectState {
  const state = newProject();
  return { ...state, meta: { ...state.meta, name, ...(id && { id }) } };
}

const pathOf = (file: string) => join(server!.projects, file);
const storedMeta = (file: string) => JSON.parse(readFileSync(pathOf(file), 'utf8')).meta;

/** Puts a file into the projects folder past the program. */
function put(file: string, text: string): void {
  mkdirSync(dirname(pathOf(file)), { recursive: true });
  writeFileSync(pathOf(file), text);
}

it.each(['NFC', 'NFD'])('gives a path the same id everywhere (%s)', async (form) => {
  const file = '2026/3_14.01.2026 Ёлка/Йод.nivalocalc.json'.normalize(form);
  expect(await pathId(file)).toBe('f-c8767bf082a436565c35f19a');
});

it('numbers the name of a new project until one is free', async () => {
  put('Склад.nivalocalc.json', '{}');
  put('Склад (2).nivalocalc.json', '{}');
  const saved = await saveCloud(project('Склад'), null);
  expect(saved).toMatchObject({ file: expect.stringMatching(/\/Склад \(3\)\.nivalocalc\.json$/), number: 1 });
  expect(storedMeta(saved.file)).toMatchObject({ name: 'Склад', id: saved.id });
  expect(saved.id).toMatch(/^p-[0-9a-f]{24}$/);
});

it('goes on from a number that was typed into a proposal', async () => {
  const first = await saveCloud(project('Юг'), null);
  const cost = newProjectCost();
  const typed = { ...project('Юг', first.id), cost: { ...cost, kp: { ...cost.kp, number: '246' } } };
  typed.meta.folder = first.file.slice(0, first.file.lastIndexOf('/'));
  const { file } = await saveCloud(typed, first);
  expect(file).toMatch(/^\d{4}\/246_[\d.]+ Юг\/Юг\.nivalocalc\.json$/);
  expect(`${storedMeta(file).folder}/Юг.nivalocalc.json`).toBe(file);
  expect(await saveCloud(project('Север'), null)).toMatchObject({ number: 247 });
  for (const number of ['247', '12/7', '']) {
    typed.cost.kp.number = number;
    expect((await saveCloud(typed, { file, modified: 0 }, true)).file).toBe(file);
  }
});

it('gives up after 50 names', async () => {
  const refuse = vi.fn(async (..._: [url: string, options: RequestInit]) =>
    Response.json({ modified: 7 }, { status: 409 }),
  );
  vi.stubGlobal('fetch', refuse);
  await expect(saveCloud(project('Склад'), null)).rejects.toMatchObject({ modified: 7 });
  expect(refuse).toHaveBeenCalledTimes(50);
  expect(JSON.parse(String(refuse.mock.lastCall![1].body)).file).toBe('Склад (50).nivalocalc.json');
});

it('finds the renamed file again after a conflict', async () => {
  const first = await saveCloud(project('Север'), null);
  storeLink(first);
  const elsewhere = new Date(first.modified + 5000);
  utimesSync(pathOf(first.file), elsewhere, elsewhere);

  const renamed = project('Юг', first.id);
  const conflict: CloudConflict = await saveCloud(renamed, first).catch((error) => error);
  expect(conflict).toBeInstanceOf(CloudConflict);
  expect(conflict.modified).toBe(elsewhere.getTime());
  expect(loadLink()?.file).toBe(conflict.file);
  await saveCloud(renamed, { ...first, file: conflict.file! }, true);
  const { items } = await listCloud();
  expect(items.map(({ name, file }) => ({ name, file }))).toEqual([{ name: 'Юг', file: conflict.file }]);
  expect(conflict.file).toMatch(/ Юг\/Юг\.nivalocalc\.json$/);
});

it.each([
  ['{"meta":{"id":"p-old"}}', 'p-old'],
  ['{"meta":{}}', undefined],
  ['{"meta":{"id":"p-cut', undefined],
])('saves a linked project over %s', async (text, id) => {
  const file = '2026/1_14.01.2026/Склад.nivalocalc.json';
  put(file, text);
  const saved = await saveCloud(project('Склад'), { file, modified: 0 }, true);
  expect(saved).toMatchObject({ file, id: id ?? (await pathId(file)) });
  expect(storedMeta(file).id).toBe(saved.id);
});

it('lets the link follow a project of the flat layout into its folder', async () => {
  put('Склад.nivalocalc.json', JSON.stringify({ format: 'nivalo-calc', meta: { name: 'Склад' } }));
  await migrateCloud();
  expect(loadLink()).toBeNull();
  put('Цех.nivalocalc.json', JSON.stringify({ format: 'nivalo-calc', meta: { name: 'Цех' } }));
  storeLink({ file: 'Цех.nivalocalc.json', modified: 5, id: 'p-1' });
  await migrateCloud();
  expect(loadLink()).toEqual({
    file: expect.stringMatching(/^\d{4}\/2_.+ Цех\/Цех\.nivalocalc\.json$/),
    modified: 5,
    id: 'p-1',
  });
});

it('gives a list that was asked for ahead once', async () => {
  listAhead();
  const first = listCloud();
  await saveCloud(project('Склад'), null);
  expect((await first).items).toEqual([]);
  expect((await listCloud()).items).toHaveLength(1);
});

it('says that the program is gone', async () => {
  await server!.close();
  server = undefined;
  await expect(listCloud()).rejects.toThrow('Нет связи с программой: перезапустите Кельвора.');
});
