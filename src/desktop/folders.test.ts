import { existsSync, mkdirSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { applyPaths, knownFolders, windowsDocuments } from './folders.ts';

let home: string;
let userData: string;

beforeEach(() => {
  home = mkdtempSync(join(tmpdir(), 'kelvora-home-'));
  userData = join(home, 'data');
  mkdirSync(userData);
  vi.stubEnv('HOME', home);
  vi.stubEnv('USERPROFILE', home);
  vi.stubEnv('XDG_CONFIG_HOME', undefined);
  vi.stubEnv('NIVALO_PROJECTS_DIR', undefined);
  vi.stubEnv('NIVALO_TBAL_DIR', undefined);
});

afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(home, { recursive: true });
});

/** The projects folder that the program takes. */
function chosen(): string | undefined {
  applyPaths(userData, () => {});
  return process.env.NIVALO_PROJECTS_DIR;
}

function saved() {
  const file = join(userData, 'settings.json');
  return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : undefined;
}

it('takes the folder of the settings before all others', () => {
  process.env.NIVALO_PROJECTS_DIR = '/from/environment';
  writeFileSync(join(userData, 'settings.json'), '{"projectsDir":"/from/settings"}');
  expect(chosen()).toBe('/from/settings');
  expect(process.env.NIVALO_TBAL_DIR).toBe('/from');
});

it('takes the folder of the environment before that of the home settings file', () => {
  mkdirSync(join(home, 'brumora'));
  writeFileSync(
    join(home, 'brumora/.env.local'),
    'NIVALO_PROJECTS_DIR=/from/home\nNIVALO_TBAL_DIR=/archive\n',
  );
  process.env.NIVALO_PROJECTS_DIR = '/from/environment';
  expect(chosen()).toBe('/from/environment');
  expect(process.env.NIVALO_TBAL_DIR).toBe('/archive');
  delete process.env.NIVALO_PROJECTS_DIR;
  expect(chosen()).toBe('/from/home');
});

it('finds the folder of an earlier version and remembers it beside other settings', () => {
  writeFileSync(join(userData, 'settings.json'), '{"other":1}');
  const former = join(home, 'Проекты Кельвора');
  mkdirSync(former);
  expect(chosen()).toBe(former);
  expect(saved()).toEqual({ other: 1, projectsDir: former });
});

it.runIf(process.platform === 'linux')(
  'makes a folder among the documents, wherever the user keeps them',
  () => {
    writeFileSync(join(userData, 'settings.json'), 'no JSON');
    expect(chosen()).toBe(join(home, 'Documents/Kelvora'));
    mkdirSync(join(home, '.config'));
    writeFileSync(join(home, '.config/user-dirs.dirs'), '# folders\nXDG_DOCUMENTS_DIR="$HOME/Документы"\n');
    delete process.env.NIVALO_PROJECTS_DIR;
    expect(chosen()).toBe(join(home, 'Документы/Kelvora'));
    expect(existsSync(join(home, 'Документы/Kelvora'))).toBe(true);
  },
);

it.runIf(process.platform === 'linux')('lays no empty folder down where the projects have been', () => {
  const folder = chosen()!;
  renameSync(folder, join(home, 'Проекты'));
  delete process.env.NIVALO_PROJECTS_DIR;
  expect(chosen()).toBe(folder);
  expect(existsSync(folder)).toBe(false);
  expect(knownFolders(userData)).toEqual([folder]); // nor does the store
});

it.skipIf(process.platform === 'win32')(
  'asks Windows for the documents when the projects have left them',
  () => {
    const said = join(home, 'said');
    writeFileSync(join(home, 'powershell.exe'), `#!/bin/sh\ncat ${said}`, { mode: 0o755 });
    vi.stubEnv('PATH', `${home}:${process.env.PATH}`);
    const [documents, cloud] = [join(home, 'Документы'), join(home, 'OneDrive/Документы')];
    mkdirSync(join(documents, 'Kelvora'), { recursive: true });
    writeFileSync(said, `${documents}\r\n`);
    expect(windowsDocuments(userData)).toBe(documents);
    writeFileSync(said, cloud);
    expect(windowsDocuments(userData)).toBe(documents); // without the second that Windows needs
    mkdirSync(join(home, 'OneDrive'));
    renameSync(documents, cloud);
    mkdirSync(documents); // a link to the new place may stay
    expect(windowsDocuments(userData)).toBe(cloud);
    expect(saved()).toEqual({ documentsDir: cloud });
  },
);
