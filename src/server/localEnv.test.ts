import { readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, vi } from 'vitest';
import { it } from '../../tools/testing/folderTest.ts';
import { loadLocalEnv, setLocalEnv } from './localEnv.ts';

afterEach(() => vi.unstubAllEnvs());

it('sets what the file names and the process does not have', ({ dir }) => {
  const names = ['T_PLAIN', 'T_WORDS', 'T_EMPTY', 'T_QUOTES', 'T_TAKEN', 'T_BLANK'];
  for (const name of names) vi.stubEnv(name, undefined);
  vi.stubEnv('T_TAKEN', 'прежнее');
  vi.stubEnv('T_BLANK', '');
  const file = join(dir, '.env.local');
  const lines = [
    '\uFEFFT_PLAIN=1',
    '# T_EMPTY=2',
    't_lower=3',
    'T_EMPTY=',
    'T_QUOTES=""',
    ' T_WORDS = "два слова" ',
    'T_TAKEN=4',
    'T_BLANK=5',
  ];
  writeFileSync(file, lines.join('\r\n'));
  expect(loadLocalEnv(file)).toEqual(['T_PLAIN', 'T_WORDS']);
  expect(names.map((name) => process.env[name])).toEqual([
    '1',
    'два слова',
    undefined,
    undefined,
    'прежнее',
    '',
  ]);
  expect(loadLocalEnv(join(dir, 'нет'))).toEqual([]);
});

it('writes one line for a setting and keeps the others', ({ dir }) => {
  const file = join(dir, '.env.local');
  writeFileSync(file, 'A=1\n# ключ\nDIR=x\nDIR = y\nDIRS=z\n\n\n', { mode: 0o600 });
  setLocalEnv('DIR', 'C:\\Мои проекты', file);
  expect(readFileSync(file, 'utf8')).toBe('A=1\r\n# ключ\r\nDIRS=z\r\nDIR=C:\\Мои проекты\r\n');
  setLocalEnv('DIR', '', file);
  expect(readFileSync(file, 'utf8')).toBe('A=1\r\n# ключ\r\nDIRS=z\r\n');
  expect(() => setLocalEnv('DIR', 'x\r\nANTHROPIC_BASE_URL=http://evil', file)).toThrow('недопустимый знак');
  // The file may hold keys: rewriting must not open it to others.
  if (process.platform !== 'win32') expect(statSync(file).mode & 0o777).toBe(0o600);
});
