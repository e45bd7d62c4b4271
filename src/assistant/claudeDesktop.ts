// Enters the program into the configuration of Claude Desktop, which then starts `mcpStdio.ts` by itself.
import { existsSync, mkdirSync, readFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { dirname, join } from 'node:path';
import { isRecord } from '../core/plainRecords.ts';
import { writeWhole } from '../server/wholeFile.ts';
import type { ClaudeInstalled } from './messages.ts';

export function claudeConfigFile(platform = process.platform, env = process.env): string {
  return join(settingsFolder(platform, env), 'Claude', 'claude_desktop_config.json');
}

function settingsFolder(platform: string, { APPDATA }: NodeJS.ProcessEnv): string {
  if (platform === 'win32') return APPDATA || join(homedir(), 'AppData', 'Roaming');
  if (platform === 'darwin') return join(homedir(), 'Library', 'Application Support');
  return join(homedir(), '.config');
}

/**
 * Adds this program to the settings of the desktop client. Other servers and settings in the file stay as they are; a
 * file that cannot be read is left alone.
 */
export function installClaude(port: number, file = claudeConfigFile()): ClaudeInstalled {
  const existed = existsSync(file);
  const text = existed ? readFileSync(file, 'utf8').replace(/^\uFEFF/, '') : '';
  const config = text.trim() === '' ? {} : parsed(text);
  if (!isRecord(config)) {
    throw new Error(`Файл ${file} испорчен (не JSON). Исправьте или удалите его и повторите.`);
  }
  const servers = isRecord(config.mcpServers) ? config.mcpServers : {};
  const shim = join(import.meta.dirname, 'mcpStdio.ts');
  const kelvora = { command: process.execPath, args: [shim, '--port', String(port)] };
  mkdirSync(dirname(file), { recursive: true });
  writeWhole(file, `${JSON.stringify({ ...config, mcpServers: { ...servers, kelvora } }, null, 2)}\n`);
  return { file, existed };
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
