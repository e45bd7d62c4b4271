import { mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, vi } from 'vitest';
import { it, itOnLinux, projectText, setTime } from '../../tools/testing/folderTest.ts';
import { migrateProjects } from './migrate.ts';
import { projectFiles } from './projectPaths.ts';

const EXT = '.nivalocalc.json';
const TIME = new Date(2025, 1, 3, 12).getTime();
const HOME = '2024/7_01.12.2024 Склад';

function place(dir: string, file: string, meta: Record<string, unknown>, time = TIME): void {
  mkdirSync(join(dir, dirname(file)), { recursive: true });
  writeFileSync(join(dir, file), projectText(meta));
  setTime(join(dir, file), time);
}

it('moves flat projects into folders of their last change, with their times', ({ dir }) => {
  const [from, to] = [join(dir, 'старые'), join(dir, 'ТКП')];
  place(from, `a${EXT}`, { name: 'Склад' });
  writeFileSync(join(from, `b${EXT}`), 'не проект');
  setTime(join(from, `b${EXT}`), TIME);
  writeFileSync(join(from, '.kelvora-company.json'), '{"a":1}');
  place(from, `.moved/a${EXT}`, { name: 'прежний' });
  expect(migrateProjects(from, to).moved).toEqual([
    { from: `a${EXT}`, to: `2025/1_03.02.2025 Склад/Склад${EXT}` },
    { from: `b${EXT}`, to: `2025/2_03.02.2025 b/b${EXT}` },
  ]);
  expect(statSync(join(to, `2025/1_03.02.2025 Склад/Склад${EXT}`)).mtimeMs).toBe(TIME);
  expect(readFileSync(join(to, `2025/2_03.02.2025 b/b${EXT}`), 'utf8')).toBe('не проект');
  expect(readFileSync(join(to, '.kelvora-company.json'), 'utf8')).toBe('{"a":1}');
  expect(readdirSync(join(from, '.moved')).sort()).toEqual([`a -2${EXT}`, `a${EXT}`, `b${EXT}`]);
  expect(projectFiles(from)).toEqual([]);
  expect(migrateProjects(join(dir, 'нет'), to).moved).toEqual([]);
});

it.for([
  ['the same id: the same project', { id: 'p-1', name: 'Склад' }, { id: 'p-1', name: 'Юг' }, true],
  ['a copy with an id of its own', { id: 'p-2', name: 'Склад' }, { id: 'p-1', name: 'Склад' }, false],
  ['without ids the name tells', { name: 'Склад' }, { name: 'Склад' }, true],
  ['another project', { name: 'Склад' }, { name: 'Юг' }, false],
] as const)('reuses the folder of the project itself only: %s', ([, flat, there, same], { dir }) => {
  place(dir, `${HOME}/прежний${EXT}`, there, TIME - 60_000);
  place(dir, `a${EXT}`, { ...flat, folder: HOME });
  const [moved] = migrateProjects(dir, dir).moved;
  const old = readFileSync(join(dir, HOME, `прежний${EXT}`), 'utf8');
  if (same) {
    expect(moved?.to).toBe(`${HOME}/прежний${EXT}`);
    expect(JSON.parse(old).meta.folder).toBe(HOME);
    expect(readdirSync(join(dir, HOME, '.versions'))).toHaveLength(1);
  } else {
    expect(moved?.to).toBe(`2025/1_03.02.2025 Склад/Склад${EXT}`);
    expect(old).toBe(projectText(there));
  }
});

it('keeps a later state in the proposal folder, and moves the flat file out of the way', ({ dir }) => {
  const later = { id: 'p-1', name: 'Склад', comment: 'позже' };
  place(dir, `${HOME}/Склад${EXT}`, later, TIME + 1001);
  place(dir, `a${EXT}`, { id: 'p-1', folder: HOME });
  expect(migrateProjects(dir, dir).moved).toEqual([{ from: `a${EXT}`, to: `${HOME}/Склад${EXT}` }]);
  expect(readFileSync(join(dir, HOME, `Склад${EXT}`), 'utf8')).toBe(projectText(later));
  expect(projectFiles(dir)).toEqual([`${HOME}/Склад${EXT}`]);
});

it('finds the project again that it had laid down before it was killed', ({ dir }) => {
  place(dir, `a${EXT}`, { name: 'Склад' });
  const [first] = migrateProjects(dir, dir).moved;
  // Two files of one text are two projects, unless an earlier move has left one of them.
  for (const file of ['a', 'b']) place(dir, `${file}${EXT}`, { name: 'Склад' });
  const places = migrateProjects(dir, dir).moved.map(({ to }) => to);
  expect(places).toEqual([first!.to, `2025/2_03.02.2025 Склад/Склад${EXT}`]);
  expect(projectFiles(dir).sort()).toEqual(places);
});

it.for(['../чужая', '2024', 'a/b/c', '.trash/x'])('does not follow a folder "%s"', (folder, { dir }) => {
  const to = join(dir, 'ТКП');
  for (const path of ['чужая', 'ТКП/2024', 'ТКП/a/b/c', 'ТКП/.trash/x']) {
    mkdirSync(join(dir, path), { recursive: true });
  }
  place(dir, `a${EXT}`, { name: 'Склад', folder });
  expect(migrateProjects(dir, to).moved[0]?.to).toBe(`2025/1_03.02.2025 Склад/Склад${EXT}`);
});

itOnLinux('leaves a project that cannot be moved where it is, and says so', ({ dir }) => {
  const warn = vi.spyOn(console, 'error').mockImplementation(() => {});
  place(dir, `a${EXT}`, { name: 'Склад' });
  place(dir, `b${EXT}`, { name: '雪'.repeat(79) }); // the file's name gets too many bytes
  expect(migrateProjects(dir, dir).moved).toHaveLength(1);
  expect(warn).toHaveBeenCalledExactlyOnceWith(
    expect.stringMatching(/^Проект b\.\S+ не перенесён: ENAMETOOLONG/),
  );
  expect(readdirSync(dir)).toContain(`b${EXT}`);
  expect(readdirSync(join(dir, '2025'))).toEqual(['1_03.02.2025 Склад']);
  warn.mockRestore();
});
