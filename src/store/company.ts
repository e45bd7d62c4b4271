// The company settings file, shared by everybody who works in the projects folder.
import { existsSync, mkdirSync, readFileSync, renameSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { freePath, modifiedOf, writeWhole } from '../server/wholeFile.ts';

export const COMPANY_FILE = '.kelvora-company.json';

/** The settings as stored; `data` is null and `modified` 0 without a readable file. */
export function readCompany(dir: string): { data: unknown; modified: number } {
  const path = join(dir, COMPANY_FILE);
  try {
    const modified = modifiedOf(statSync(path));
    return { data: JSON.parse(readFileSync(path, 'utf8')), modified };
  } catch {
    return { data: null, modified: 0 };
  }
}

export function saveCompany(text: string, dir: string): { modified: number } {
  JSON.parse(text);
  mkdirSync(dir, { recursive: true });
  const path = join(dir, COMPANY_FILE);
  // A damaged file counts as none, but the firm's prices may still be read out of it by hand.
  if (existsSync(path) && readCompany(dir).data === null) {
    renameSync(
      path,
      freePath(dir, (k) => `${COMPANY_FILE}.damaged${k}`),
    );
  }
  writeWhole(path, text);
  return { modified: modifiedOf(statSync(path)) };
}
