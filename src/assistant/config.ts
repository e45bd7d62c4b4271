// Where the assistant's service keeps its things and which models it asks, fixed when it starts.
import { mkdirSync, readFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join, resolve } from 'node:path';
import { isRecord } from '../core/plainRecords.ts';

/** The program's own folder. */
const APP_DIR = resolve(import.meta.dirname, '../..');
export const HOST = '127.0.0.1';
const PORT = 5174;

export interface Config {
  port: number;
  /**
   * Folders with past proposals by year: the first one that exists counts. The user may make it while the program runs.
   */
  archiveRoots: string[];
  /** What was read out of them, and what the models cost. */
  indexDir: string;
  /** Keys and the token of other programs, outside the projects. */
  secretsDir: string;
  chatModel: string;
  extractModel: string;
  /** Version of the program. */
  version: string;
}

export function configOf(env: NodeJS.ProcessEnv = process.env): Config {
  const dataRoot = env.NIVALO_TBAL_DIR || resolve(APP_DIR, '..');
  return {
    port: Number(env.NIVALO_AI_PORT || PORT),
    archiveRoots: env.NIVALO_ARCHIVE_ROOT
      ? [env.NIVALO_ARCHIVE_ROOT]
      : [join(dataRoot, 'Архив КП'), dataRoot],
    indexDir: env.NIVALO_AI_INDEX_DIR || join(dataRoot, 'ai-index'),
    secretsDir: secretsFolder(),
    chatModel: env.NIVALO_AI_CHAT_MODEL || 'claude-opus-5-5',
    extractModel: env.NIVALO_AI_EXTRACT_MODEL || 'claude-haiku-5-5',
    version: programVersion(),
  };
}

export function secretsFolder(): string {
  return join(homedir(), '.nivalo-ai');
}

export function programVersion(): string {
  try {
    return JSON.parse(readFileSync(join(APP_DIR, 'package.json'), 'utf8')).version;
  } catch {
    return '0';
  }
}

/** What the user may set by hand in `config.json` of the index folder. */
export interface IndexConfig {
  /** Folders of the archive that are read. */
  archiveDirs: string[];
  /** A file whose path has one of these in it is left out. */
  exclude: string[];
  /** Most that answers may cost in a month, $; 0 or less: no limit. */
  monthlyLimitUsd: number;
}

export const DEFAULT_ARCHIVE_DIRS = ['2022 ГОД', '2023 ГОД', '2024 год', '2025 ГОД', '2026 ГОД'];

const INDEX_DEFAULTS: IndexConfig = {
  archiveDirs: DEFAULT_ARCHIVE_DIRS,
  exclude: [],
  monthlyLimitUsd: 50,
};

/** The settings of the index, read anew at every use: the user changes them while the program runs. */
export function loadIndexConfig({ indexDir }: Pick<Config, 'indexDir'>): IndexConfig {
  const limit = limitOfServer();
  return {
    ...INDEX_DEFAULTS,
    ...readRecord(join(indexDir, 'config.json')),
    ...(limit !== undefined && { monthlyLimitUsd: limit }),
  };
}

/** The monthly limit that the environment sets, as that of a firm's server does, $. It counts before the file's. */
export function limitOfServer({ NIVALO_AI_LIMIT_USD: limit } = process.env): number | undefined {
  return limit && Number.isFinite(Number(limit)) ? Number(limit) : undefined;
}

export function ensureDirs({ indexDir }: Pick<Config, 'indexDir'>): void {
  mkdirSync(indexDir, { recursive: true });
}

/** The JSON object of a file; an empty one when there is none, or something else in it. */
export function readRecord(file: string): Record<string, unknown> {
  try {
    const stored: unknown = JSON.parse(readFileSync(file, 'utf8'));
    return isRecord(stored) ? stored : {};
  } catch {
    return {};
  }
}
