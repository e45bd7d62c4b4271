import { mkdirSync, readFileSync, renameSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, vi } from 'vitest';
import { it, itOnLinux, projectText, setTime } from '../../tools/testing/folderTest.ts';
import { listProjects } from './projectList.ts';
import { projectFiles } from './projectPaths.ts';
import { renameProject, saveProject } from './projects.ts';
import { keepSummaries } from './summaries.ts';

const EXT = '.nivalocalc.json';

it('shows what the projects say of themselves, newest first', async ({ dir }) => {
  const text = projectText(
    {
      name: 'Склад «Юг»',
      customer: 'ООО «Лёд»',
      engineer: 'Иванов',
      status: 'work',
      id: 'p-1',
      country: 'KZ',
    },
    {
      chambers: [{ input: { climate: { region: 'Тула' } } }, {}],
      build: { city: 'Орёл' },
      cost: { kp: { number: '7' } },
      digest: { kind: 'new' },
    },
  );
  mkdirSync(join(dir, '2025/7_03.02.2025'), { recursive: true });
  const files: [string, string, number][] = [
    [`2025/7_03.02.2025/a${EXT}`, text, 3000],
    [`b${EXT}`, projectText({ name: '', customer: null }, { chambers: 5, build: { city: 'Орёл' } }), 2000],
    ['c.NIVALOCALC.JSON', '{"meta":', 4000],
    [`d${EXT}`, 'null', 1000],
  ];
  for (const [file, content, time] of files) {
    writeFileSync(join(dir, file), content);
    setTime(join(dir, file), time);
  }
  const empty = { customer: '', engineer: '', status: '', city: '', kpNumber: '', chambers: 0 };
  const size = Buffer.byteLength(text);
  expect(await listProjects(dir)).toEqual([
    { ...empty, file: 'c.NIVALOCALC.JSON', name: 'c', modified: 4000, size: 8 },
    {
      file: `2025/7_03.02.2025/a${EXT}`,
      name: 'Склад «Юг»',
      customer: 'ООО «Лёд»',
      engineer: 'Иванов',
      status: 'work',
      city: 'Тула',
      kpNumber: '7',
      chambers: 2,
      digest: { kind: 'new' },
      id: 'p-1',
      country: 'KZ',
      modified: 3000,
      size,
    },
    { ...empty, file: `b${EXT}`, name: 'b', city: 'Орёл', modified: 2000, size: expect.any(Number) },
    { ...empty, file: `d${EXT}`, name: 'd', modified: 1000, size: 4 },
  ]);
});

it('lists neither hidden folders nor deep ones, nor what a crash left behind', async ({ dir }) => {
  for (const folder of ['.trash', '.moved', '2025/1_x/.versions', '2025/1_x/ещё']) {
    mkdirSync(join(dir, folder), { recursive: true });
    writeFileSync(join(dir, folder, `a${EXT}`), '{}');
  }
  writeFileSync(join(dir, `2025/1_x/.a${EXT}.123.tmp`), '{"me');
  mkdirSync(join(dir, `папка${EXT}`));
  expect(await listProjects(dir)).toEqual([]);
  expect(await listProjects(join(dir, 'нет'))).toEqual([]);
});

it('sees a change that keeps time and size', async ({ dir }) => {
  const { file, modified } = saveProject('a', projectText({ id: 'p-1' }), {}, dir);
  expect((await listProjects(dir))[0]?.id).toBe('p-1');
  saveProject(file, projectText({ id: 'p-2' }), { baseModified: modified, keepTime: true }, dir);
  expect((await listProjects(dir))[0]).toMatchObject({ id: 'p-2', modified });
});

it('lets others in while it reads, and shows what they have changed', async ({ dir }) => {
  for (const name of ['a', 'b', 'c']) saveProject(name, projectText({ name }), {}, dir);
  let time = 0;
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => (time += 1000)); // slow files
  const list = listProjects(dir);
  const files = projectFiles(dir).map((file) => renameProject(file, `${file} x`, dir).file);
  expect((await list).map(({ file }) => file).sort()).toEqual(files.sort());
  clock.mockRestore();
});

it('keeps what it has read for the next start, as long as a project stays the same', async ({ dir }) => {
  const kept = join(dir, 'kept.json');
  const { file } = saveProject('a', projectText({ name: 'Склад' }), {}, dir);
  keepSummaries(kept);
  await listProjects(dir);
  writeFileSync(kept, readFileSync(kept, 'utf8').replace('"name":"Склад"', '"name":"Прежний"'));
  vi.resetModules();
  const next = { ...(await import('./projectList.ts')), ...(await import('./summaries.ts')) };
  next.keepSummaries(kept);
  expect(await next.listProjects(dir)).toMatchObject([{ name: 'Прежний' }]); // so it was not read again
  setTime(join(dir, file), 1000);
  expect(await next.listProjects(dir)).toMatchObject([{ name: 'Склад' }]);
  expect(readFileSync(kept, 'utf8')).toContain('Склад');
});

itOnLinux('tells of a file that cannot be read now, and shows what was known of it', async ({ dir }) => {
  const { file } = saveProject('a', projectText({ name: 'Склад', id: 'p-1' }), {}, dir);
  await listProjects(dir);
  const path = join(dir, file);
  renameSync(path, join(dir, 'aside'));
  symlinkSync('/proc/self/mem', path); // its reading fails, like that of a locked file
  const unread = new Set<string>();
  expect(await listProjects(dir, unread)).toMatchObject([{ name: 'Склад', id: 'p-1' }]);
  expect([...unread]).toEqual([path]);
  rmSync(path);
  renameSync(join(dir, 'aside'), path);
  const whole = new Set<string>();
  expect(await listProjects(dir, whole)).toMatchObject([{ name: 'Склад' }]);
  expect(whole.size).toBe(0);
});
