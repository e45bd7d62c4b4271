// What the answers of the vendor's models cost, month by month.
import { join } from 'node:path';
import { writeWhole } from '../server/wholeFile.ts';
import { type Config, ensureDirs, loadIndexConfig, readRecord } from './config.ts';
import type { MonthSpend } from './messages.ts';

interface ModelPrice {
  input: number;
  output: number;
  cacheRead: number;
  cacheWrite: number;
}

/** Prices in $ per million tokens. */
const PRICES = {
  'claude-opus-5-5': { input: 4, output: 20, cacheRead: 0.2, cacheWrite: 5 },
  'claude-sonnet-5-5': { input: 2, output: 10, cacheRead: 0.1, cacheWrite: 2.5 },
  'claude-haiku-5-5': { input: 0.1, output: 0.5, cacheRead: 0.01, cacheWrite: 0.125 },
} as const satisfies Record<string, ModelPrice>;
const PRICE_OF = new Map<string, ModelPrice>(Object.entries(PRICES));

/** Tokens of one answer, as the service counts them. */
export interface Usage {
  input_tokens: number;
  output_tokens: number;
  cache_read_input_tokens?: number | null;
  cache_creation_input_tokens?: number | null;
}

/** Price of one answer, $. Answers of a batch cost half. */
export function costUsd(model: string, usage: Usage, batch = false): number {
  const price = PRICE_OF.get(model) ?? PRICES['claude-opus-5-5'];
  const perMillion =
    usage.input_tokens * price.input +
    usage.output_tokens * price.output +
    (usage.cache_read_input_tokens ?? 0) * price.cacheRead +
    (usage.cache_creation_input_tokens ?? 0) * price.cacheWrite;
  return (perMillion / 1_000_000) * (batch ? 0.5 : 1);
}

type Folder = Pick<Config, 'indexDir'>;
type Month = Pick<MonthSpend, 'usd' | 'requests'>;
/** A month as it is stored. `batches`: the part of it that batches have cost. */
type StoredMonth = Month & { batches?: Month };

/** Adds one answer to the present month and gives its cost. */
export function addUsage(folder: Folder, model: string, usage: Usage): number {
  const added = costUsd(model, usage);
  const months = readRecord(usageFile(folder));
  const old = monthOf(months, thisMonth());
  const month = { ...old, usd: old.usd + added, requests: old.requests + 1 };
  save(folder, { ...months, [thisMonth()]: month });
  return added;
}

/**
 * Brings the months up to what the answers of batches have cost in them so far. That is counted elsewhere, together
 * with what is done with the answers; so this may be repeated.
 */
export function countBatches(folder: Folder, spent: readonly (Month & { month: string })[]): void {
  const months = readRecord(usageFile(folder));
  for (const { month, usd, requests } of spent) {
    const old = monthOf(months, month);
    // Less than before: somebody has deleted the index, and its count began anew.
    const counted = old.batches && old.batches.requests <= requests ? old.batches : { usd: 0, requests: 0 };
    months[month] = {
      usd: old.usd - counted.usd + usd,
      requests: old.requests - counted.requests + requests,
      batches: { usd, requests },
    };
  }
  save(folder, months);
}

export function monthSpend(folder: Folder): MonthSpend {
  const { usd, requests } = monthOf(readRecord(usageFile(folder)), thisMonth());
  return { usd, requests, limitUsd: loadIndexConfig(folder).monthlyLimitUsd };
}

/** Whether the month's money is spent. */
export function overLimit(folder: Folder): boolean {
  const { usd, limitUsd } = monthSpend(folder);
  return limitUsd > 0 && usd >= limitUsd;
}

function usageFile({ indexDir }: Folder): string {
  return join(indexDir, 'usage.json');
}

function save(folder: Folder, months: Record<string, unknown>): void {
  ensureDirs(folder);
  writeWhole(usageFile(folder), JSON.stringify(months, null, 2));
}

function monthOf(months: Record<string, unknown>, month: string): StoredMonth {
  return { usd: 0, requests: 0, ...(months[month] as Partial<StoredMonth> | undefined) };
}

/** The present month by universal time: "2026-09". */
export function thisMonth(): string {
  return new Date().toISOString().slice(0, 7);
}
