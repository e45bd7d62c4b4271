import { chmodSync, mkdtempSync, readdirSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { openDatabase } from './database.ts';
import { saveProject } from './projects.ts';

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'kelvora-accounts-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

it.skipIf(process.platform === 'win32')('lets nobody but the owner read it, whoever made the folder', () => {
  chmodSync(folder, 0o755);
  writeFileSync(join(folder, 'damaged 2026.sqlite-journal'), '', { mode: 0o644 });
  const database = openDatabase(folder);
  database.exec("BEGIN; INSERT INTO accounts (email, password) VALUES ('anna@firma.example', '')");
  const modes = readdirSync(folder).map((name) => [name, statSync(join(folder, name)).mode & 0o077]);
  expect(modes.sort()).toEqual([
    ['accounts.sqlite', 0],
    ['accounts.sqlite-journal', 0],
    ['damaged 2026.sqlite-journal', 0],
  ]);
  database.close();
});

it('takes one of two saves that two processes make over the same revision', () => {
  const [one, other] = [openDatabase(folder), openDatabase(folder)];
  other.exec('PRAGMA busy_timeout = 0');
  one.exec("INSERT INTO accounts (id, email, password) VALUES (1, 'anna@firma.example', '')");
  const text = JSON.stringify({ format: 'nivalo-calc' });
  const { rev: baseRev } = saveProject(one, 1, { id: 'p-1', text });
  let meanwhile: unknown;
  // The time is asked for between the look at the stored revision and the write.
  vi.spyOn(Date, 'now').mockImplementationOnce(() => {
    try {
      meanwhile = saveProject(other, 1, { id: 'p-1', text, baseRev });
    } catch (error) {
      meanwhile = (error as Error).message;
    }
    return 1;
  });
  saveProject(one, 1, { id: 'p-1', text, baseRev });
  expect(meanwhile).toBe('database is locked');
  expect(() => saveProject(other, 1, { id: 'p-1', text, baseRev })).toThrow('изменён на другом устройстве');
  one.close();
  other.close();
});
