// The company settings file, shared by everybody who works in the projects folder.
import { existsSync, mkdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { ConflictError } from '../server/answer.ts';
import { freePath, modifiedOf, moveEntry, writeWhole } from '../server/wholeFile.ts';
import { keepingOlderCopy } from './olderCopies.ts';

export const COMPANY_FILE = '.kelvora-company.json';

/**
 * The settings as stored; `data` is null and `modified` 0 without a readable file. They are left out when they are
 * still those of the time `known`: price lists are long, and windows ask often.
 */
export function readCompany(dir: string, known?: number): { data?: unknown; modified: number } {
  const path = join(dir, COMPANY_FILE);
  try {
    const modified = modifiedOf(statSync(path));
    if (modified === known) return { modified };
    return { data: JSON.parse(readFileSync(path, 'utf8')), modified };
  } catch {
    return { data: null, modified: 0 };
  }
}

/**
 * Saves the settings. Without `baseModified`, the time of the file that the client has read, whatever is there is
 * replaced.
 */
export function saveCompany(text: string, dir: string, baseModified?: number): { modified: number } {
  JSON.parse(text);
  mkdirSync(dir, { recursive: true });
  const path = join(dir, COMPANY_FILE);
  const { data, modified } = readCompany(dir);
  if (baseModified !== undefined && baseModified !== modified) throw new ConflictError(modified);
  // A damaged file counts as none, but the firm's prices may still be read out of it by hand.
  if (existsSync(path) && data === null) {
    moveEntry(
      path,
      freePath(dir, (k) => `${COMPANY_FILE}.damaged${k}`),
    );
  }
  keepingOlderCopy(path, () => writeWhole(path, text));
  return { modified: modifiedOf(statSync(path)) };
}
