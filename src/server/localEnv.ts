// The ".env.local" files: settings of this computer as lines NAME=value.
import { existsSync, readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { Refusal } from './answer.ts';
import { writeWhole } from './wholeFile.ts';

/** The program's own file, beside its `src` folder. */
export const LOCAL_ENV_FILE = resolve(import.meta.dirname, '../../.env.local');

const SETTING = /^\s*([A-Z_][A-Z0-9_]*)\s*=\s*(.*?)\s*$/;

/** Sets the variables of a file that the process does not have yet, and answers their names. */
export function loadLocalEnv(file: string): string[] {
  const names: string[] = [];
  for (const line of linesOf(file)) {
    const [, name, text] = SETTING.exec(line) ?? [];
    const value = text?.replace(/^"(.*)"$/, '$1');
    // A variable set to nothing is set: the user switched the file's value off.
    if (!name || !value || process.env[name] !== undefined) continue;
    process.env[name] = value;
    names.push(name);
  }
  return names;
}

/** Writes one setting into a file, in place of its former lines; an empty value removes it. */
export function setLocalEnv(name: string, value: string, file: string): void {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: a line end would add settings of its own.
  if (/[\u0000-\u001f\u007f]/.test(value)) throw new Refusal(400, `недопустимый знак в значении ${name}`);
  const lines = linesOf(file).filter((line) => SETTING.exec(line)?.[1] !== name);
  while (lines.at(-1)?.trim() === '') lines.pop();
  if (value !== '') lines.push(`${name}=${value}`);
  writeWhole(file, lines.map((line) => `${line}\r\n`).join(''));
}

function linesOf(file: string): string[] {
  if (!existsSync(file)) return [];
  return readFileSync(file, 'utf8')
    .replace(/^\uFEFF/, '')
    .split(/\r?\n/);
}
