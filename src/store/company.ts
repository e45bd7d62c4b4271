// The company settings file, shared by everybody who works in the projects folder.
import { mkdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { projectsDir } from './projectPaths.ts';
import { modifiedOf, writeWhole } from './wholeFile.ts';

export const COMPANY_FILE = '.kelvora-company.json';

/** The settings as stored; `data` is null and `modified` 0 without a readable file. */
export function readCompany(dir = projectsDir()): { data: unknown; modified: number } {
  const path = join(dir, COMPANY_FILE);
  try {
    const modified = modifiedOf(statSync(path));
    return { data: JSON.parse(readFileSync(path, 'utf8')), modified };
  } catch {
    return { data: null, modified: 0 };
  }
}

export function saveCompany(text: string, dir = projectsDir()): { modified: number } {
  JSON.parse(text);
  mkdirSync(dir, { recursive: true });
  const path = join(dir, COMPANY_FILE);
  writeWhole(path, text);
  return { modified: modifiedOf(statSync(path)) };
}
