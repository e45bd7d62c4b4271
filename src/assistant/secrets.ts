// The user's keys of model services: in a file for him alone, and in the environment of this process.
import { existsSync, mkdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { KEY_MIN_CHARS, KEY_PREFIX } from '../core/assistant/attachments.ts';
import { OWNER_ONLY, writeWhole } from '../server/wholeFile.ts';
import type { Config } from './config.ts';

type Folder = Pick<Config, 'secretsDir'>;

const SETTING = /^\s*([A-Z0-9_]+)\s*=\s*(.*)$/;
/** Variables whose values nobody may see. */
const KEYS = ['ANTHROPIC_API_KEY', 'ANTHROPIC_AUTH_TOKEN', 'OWN_AI_KEY'];

export function secretsFile({ secretsDir }: Folder): string {
  return join(secretsDir, '.env');
}

/** Sets the variables of the file that the process does not have yet. */
export function loadSecrets(folder: Folder): void {
  for (const line of linesOf(folder)) {
    if (line.trim().startsWith('#')) continue;
    const [, name, text = ''] = SETTING.exec(line) ?? [];
    const value = text.replace(/^["']/, '').replace(/["']$/, '');
    if (name && value && process.env[name] === undefined) process.env[name] = value;
  }
}

/** Stores values in the file and puts them in force; an empty one removes its name. Nothing else changes. */
export function setSecrets(folder: Folder, values: Readonly<Record<string, string>>): void {
  const kept = linesOf(folder).filter((line) => {
    const name = SETTING.exec(line)?.[1];
    return line !== '' && !(name !== undefined && Object.hasOwn(values, name));
  });
  const given = Object.entries(values).filter(([, value]) => value !== '');
  const lines = [...kept, ...given.map(([name, value]) => `${name}=${value}`)];
  mkdirSync(folder.secretsDir, { recursive: true });
  writeWhole(secretsFile(folder), `${lines.join('\n')}\n`, undefined, OWNER_ONLY);
  for (const [name, value] of Object.entries(values)) {
    if (value === '') delete process.env[name];
    else process.env[name] = value;
  }
}

/** Whether a text is a key of the vendor, as far as one can see. */
export function isVendorKey(text: string): boolean {
  return (
    text.startsWith(KEY_PREFIX) && /^\S+$/.test(text) && text.length >= KEY_PREFIX.length + KEY_MIN_CHARS
  );
}

/** A text for the user or a log, without the keys that a service may have repeated in it. */
export function withoutKeys(text: string): string {
  return KEYS.reduce((masked, name) => {
    const key = process.env[name];
    return key ? masked.replaceAll(key, '…') : masked;
  }, text);
}

function linesOf(folder: Folder): string[] {
  const file = secretsFile(folder);
  return existsSync(file) ? readFileSync(file, 'utf8').split(/\r?\n/) : [];
}
