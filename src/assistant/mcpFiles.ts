// What the service leaves for the programs that connect to it: the token, and the list of tools for the time when it
// does not run.
import { randomBytes } from 'node:crypto';
import { mkdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { OWNER_ONLY, writeWhole } from '../server/wholeFile.ts';
import { type Config, readRecord } from './config.ts';
import type { McpServer } from './mcpProtocol.ts';

type Folder = Pick<Config, 'secretsDir'>;

const TOKEN_BYTES = 24;
const MIN_TOKEN_CHARS = 32;

/** The token without which no program gets at the open project; made when there is none. */
export function mcpToken(folder: Folder): string {
  const stored = readToken(folder);
  if (stored.length >= MIN_TOKEN_CHARS) return stored;
  const token = randomBytes(TOKEN_BYTES).toString('hex');
  mkdirSync(folder.secretsDir, { recursive: true });
  writeWhole(tokenFile(folder), `${token}\n`, undefined, OWNER_ONLY);
  return token;
}

/** The stored token; "" when there is none. */
export function readToken(folder: Folder): string {
  try {
    return readFileSync(tokenFile(folder), 'utf8').trim();
  } catch {
    return '';
  }
}

type McpToolsCache = Pick<McpServer, 'tools' | 'instructions'>;

/**
 * Keeps the list of tools for the time in which the service does not run. When that fails, they are only missing then.
 */
export function saveToolsCache(folder: Folder, { tools, instructions }: McpToolsCache): void {
  try {
    mkdirSync(folder.secretsDir, { recursive: true });
    writeWhole(cacheFile(folder), JSON.stringify({ tools, instructions }));
  } catch {}
}

export function readToolsCache(folder: Folder): McpToolsCache {
  return { tools: [], instructions: '', ...readRecord(cacheFile(folder)) };
}

function tokenFile({ secretsDir }: Folder): string {
  return join(secretsDir, 'mcp-token');
}

function cacheFile({ secretsDir }: Folder): string {
  return join(secretsDir, 'mcp-tools.json');
}
