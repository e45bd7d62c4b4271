import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, describe, expect, vi } from 'vitest';
import { it } from '../../tools/testing/folderTest.ts';
import {
  createKpFolder,
  expandRoot,
  folderPath,
  nextNumber,
  openFolder,
  pickFolder,
  shortRoot,
  writeToFolder,
} from './kpFolders.ts';

const onPosix = it.skipIf(process.platform === 'win32');

afterEach(() => vi.unstubAllEnvs());

describe('numbering', () => {
  it('goes on after the largest number, of files and folders alike', ({ dir }) => {
    expect(nextNumber(join(dir, 'нет'))).toBe(1);
    expect(nextNumber(dir)).toBe(1);
    mkdirSync(join(dir, '3_01.02.2025'));
    mkdirSync(join(dir, '12_03.02.2025 Склад'));
    writeFileSync(join(dir, '07_x.txt'), '');
    expect(nextNumber(dir)).toBe(13);
    writeFileSync(join(dir, '0020_смета.xlsx'), '');
    expect(nextNumber(dir)).toBe(21);
  });

  it('gives no number again whose proposal was deleted in that year', ({ dir }) => {
    const year = join(dir, '2025');
    mkdirSync(join(year, '1_01.02.2025 Юг'), { recursive: true });
    mkdirSync(join(dir, '.trash', '2_03.02.2025 Склад 2025-02-10T09-05-07-123Z'), { recursive: true });
    mkdirSync(join(dir, '.trash', '9_03.02.2024 Склад 2025-02-10T09-05-07-123Z'));
    expect(nextNumber(year)).toBe(3);
  });

  it('makes folders of the year and day, one after the other', ({ dir }) => {
    const date = new Date(2025, 1, 3, 23, 59);
    const first = createKpFolder(dir, 'Склад: фрукты', date);
    expect(first).toEqual({
      folder: '2025/1_03.02.2025 Склад фрукты',
      number: 1,
      path: join(dir, '2025', '1_03.02.2025 Склад фрукты'),
    });
    expect(createKpFolder(dir, '', date).folder).toBe('2025/2_03.02.2025');
    expect(readdirSync(join(dir, '2025'))).toHaveLength(2);
    expect(() => createKpFolder(join(dir, 'нет'), '')).toThrow(`папка ТКП не найдена: ${join(dir, 'нет')}`);
  });
});

describe('root as the user gives it', () => {
  onPosix('finds the folder on this computer', ({ dir }) => {
    vi.stubEnv('HOME', dir);
    const own = join(dir, 'Проекты', 'ТКП');
    mkdirSync(own, { recursive: true });
    for (const root of ['~\\Проекты\\ТКП', ' "~/Проекты/ТКП" ', 'C:\\Users\\Иван\\Проекты\\ТКП']) {
      expect(expandRoot(root), root).toBe(own);
    }
    expect(expandRoot('/home/other/Проекты/ТКП')).toBe(own);
    expect(expandRoot('/home/other/Нет')).toBe('/home/other/Нет');
    expect(expandRoot('~')).toBe(dir);
    expect(() => expandRoot(' "" ')).toThrow('папка ТКП не задана');
    expect([shortRoot(own), shortRoot(dir), shortRoot(`${dir}2`)]).toEqual(['~/Проекты/ТКП', dir, `${dir}2`]);
  });

  it('lets nothing out of it', ({ dir }) => {
    expect(folderPath(dir, '')).toBe(dir);
    expect(folderPath(dir, '2025\\1_x/..')).toBe(join(dir, '2025'));
    for (const folder of ['..', '../x', `2025/../../${dir}2`]) {
      expect(() => folderPath(dir, folder), folder).toThrow('папка вне папки ТКП');
    }
  });
});

it('writes a document into a folder, over its earlier form', ({ dir }) => {
  writeToFolder(dir, '2025/1_x', 'КП.pdf', '.pdf', Buffer.from('старый'));
  const path = writeToFolder(dir, '2025/1_x', 'КП', '.pdf', Buffer.from('новый'));
  expect(path).toBe(join(dir, '2025', '1_x', 'КП.pdf'));
  expect(readFileSync(path, 'utf8')).toBe('новый');
  expect(readdirSync(join(dir, '2025', '1_x'))).toEqual(['КП.pdf']);
});

describe('windows of the system', () => {
  it('are answered as unavailable without the program', async () => {
    await expect(pickFolder('', {})).rejects.toMatchObject({ status: 501 });
  });

  it('start at the present folder and answer in short form', async ({ dir }) => {
    const starts: (string | undefined)[] = [];
    const hooks = {
      async pickFolder(start?: string) {
        starts.push(start);
        return start ? join(start, 'новая') : null;
      },
    };
    expect(await pickFolder(dir, hooks)).toBe(join(dir, 'новая'));
    expect(await pickFolder(' ', hooks)).toBeNull();
    expect(starts).toEqual([dir, undefined]);
  });

  it('open folders only', async ({ dir }) => {
    const opened: string[] = [];
    const hooks = { openPath: async (path: string) => void opened.push(path) };
    const program = join(dir, 'setup.exe');
    writeFileSync(program, '');
    await expect(openFolder(program, hooks)).rejects.toMatchObject({
      status: 404,
      message: `папки нет: ${program}`,
    });
    await openFolder(dir, hooks);
    expect(opened).toEqual([dir]);
  });
});
