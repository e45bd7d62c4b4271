// What the service does with the archive of past proposals: it reads new files, one job at a time, sends their texts
// to the model, and fetches the answers by itself.
import type { Config } from '../config.ts';
import type { IndexStats, Job } from '../messages.ts';
import { hasOpenBatch, poll } from './answers.ts';
import { batchClient } from './batchClient.ts';
import { allTexts, pickTrial, type Submission, submit } from './batches.ts';
import { indexStats } from './database.ts';
import { alone } from './lock.ts';
import type { PastProposals } from './past.ts';
import { type ScanResult, scan } from './scan.ts';
import { extractTexts, type TextsResult } from './texts.ts';

const POLL_MS = 120_000;
const TRIAL = 50;
const MAX_TRIAL = 200;
/** The answer without a key, also for users whose questions another service answers. */
const NO_KEY = 'Для разбора нужен ключ Anthropic API. Введите его в «Настройки» → «Помощник ИИ».';

export interface ArchiveWork {
  /** The last job; it runs until it has a result or an error. */
  job: () => Job | null;
  stats: () => IndexStats;
  /** Starts to read new and changed files; false while that is being done. */
  update: () => boolean;
  /** Sends all texts ("all"), or `n` of them for a trial. Fails with the reason for the user. */
  submit: (mode: unknown, n: unknown) => Promise<Submission>;
  close: () => void;
}

export function archiveWork(config: Config, past: PastProposals): ArchiveWork {
  let job: Job | null = null;
  const timer = setInterval(() => fetchAnswers().catch(() => {}), POLL_MS).unref();

  async function fetchAnswers(): Promise<void> {
    if (!hasOpenBatch(past.index())) return;
    const client = await batchClient();
    if (client) await poll({ db: past.index(), config, client });
  }

  return {
    job: () => job,
    stats() {
      try {
        return indexStats(past.index());
      } catch {
        return { docs: 0, units: 0 };
      }
    },
    update() {
      if (job && job.result === undefined && job.error === undefined) return false;
      job = runJob('Чтение архива', (onProgress) => readArchive(config, past, onProgress));
      return true;
    },
    async submit(mode, n) {
      const client = await batchClient();
      if (!client) throw new Error(NO_KEY);
      const db = past.index();
      const count = Math.min(MAX_TRIAL, typeof n === 'number' ? Math.floor(n) : TRIAL);
      return submit({ db, config, client }, mode === 'all' ? allTexts(db) : pickTrial(db, count));
    },
    close: () => clearInterval(timer),
  };
}

type Progress = (done: number, total: number) => void;

export function readArchive(
  config: Config,
  past: PastProposals,
  onProgress?: Progress,
): Promise<{ scan: ScanResult; text: TextsResult }> {
  const db = past.index();
  return alone(config, 'read', async () => ({
    scan: await scan(db, config),
    text: await extractTexts(db, onProgress),
  }));
}

function runJob(name: string, work: (onProgress: Progress) => Promise<unknown>): Job {
  const job: Job = { name, done: 0, total: 0 };
  const run = async () => {
    job.result = await work((done, total) => Object.assign(job, { done, total }));
  };
  run().catch((error) => {
    job.error = error.message;
  });
  return job;
}
