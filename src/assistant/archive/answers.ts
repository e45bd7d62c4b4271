// What the model has read out of the documents of a batch.
import type { DatabaseSync } from 'node:sqlite';
import { setImmediate } from 'node:timers/promises';
import type { MessageBatchIndividualResponse } from '@anthropic-ai/sdk/resources/messages/batches';
import type { Message } from '@anthropic-ai/sdk/resources/messages/messages';
import { together } from '../../server/together.ts';
import { costUsd, countBatches, thisMonth } from '../usage.ts';
import { type Extraction, settleSending } from './batches.ts';
import { type ArchiveFile, moveOn, saveExtraction } from './database.ts';
import { alone } from './lock.ts';
import { type ExtractedDoc, parseRecord } from './record.ts';

export interface PollResult {
  /** Batches that still run. */
  pending: number;
  /** Files whose answers were saved. */
  saved: number;
  failed: number;
}

const ENDED = 'ended';
/** The service keeps the answers of a batch for 29 days. */
const KEPT_DAYS = 30;
const MAX_ERROR_CHARS = 200;

export function hasOpenBatch(db: DatabaseSync): boolean {
  return db.prepare('SELECT 1 FROM batches WHERE status <> ?').get(ENDED) !== undefined;
}

/** Reads the answers of every batch that has ended since. Broken off, it goes on where it was the next time. */
export async function poll(extraction: Extraction): Promise<PollResult> {
  const { db, config, client } = extraction;
  return alone(config, 'poll', async () => {
    // What is being sent at this moment is no business of ours.
    await alone(config, 'submit', () => settleSending(extraction)).catch((error) => {
      if (error.code !== 409) throw error;
    });
    const result: PollResult = { pending: 0, saved: 0, failed: 0 };
    const open = db
      .prepare(
        `SELECT id, created < datetime('now', '-${KEPT_DAYS} days') AS isOld FROM batches
         WHERE status NOT IN ('sending', ?)`,
      )
      .all(ENDED) as { id: string; isOld: 0 | 1 }[];
    for (const { id, isOld } of open) {
      const batch = await client.messages.batches.retrieve(id).catch((error) => {
        // A key of another firm does not see it.
        if (error.status === 404) return undefined;
        throw error;
      });
      if (batch?.processing_status !== ENDED && !isOld) {
        result.pending += 1;
        continue;
      }
      if (batch?.results_url) {
        for await (const answer of await client.messages.batches.results(id)) {
          const end = together(db, () => takeAnswer(db, id, answer));
          if (end) result[end] += 1;
          await setImmediate(); // many answers come at once, and other requests want their turn
        }
      }
      close(extraction, id);
    }
    return result;
  });
}

/** Saves one answer and its cost, both or none; nothing when it was read before. */
function takeAnswer(
  db: DatabaseSync,
  batch: string,
  { custom_id, result }: MessageBatchIndividualResponse,
): 'saved' | 'failed' | undefined {
  const sent = db
    .prepare('DELETE FROM requests WHERE batch_id = ? AND custom_id = ? RETURNING path')
    .get(batch, custom_id) as { path: string } | undefined;
  if (!sent) return undefined;
  if (result.type === 'succeeded') addCost(db, result.message);
  const file = db
    .prepare("SELECT path, rel, year FROM files WHERE path = ? AND status = 'queued' AND batch_id = ?")
    .get(sent.path, batch) as ArchiveFile | undefined;
  if (!file) return undefined; // it has changed since
  let doc: ExtractedDoc;
  try {
    doc = parseRecord(textOf(result));
  } catch (error) {
    const message = (error as Error).message.slice(0, MAX_ERROR_CHARS);
    moveOn(db, file.path, 'error', { error: `разбор: ${message}` });
    return 'failed';
  }
  saveExtraction(db, file, doc);
  moveOn(db, file.path, 'done', { error: null });
  return 'saved';
}

/** The text of an answer; fails with a word for what came in its place. */
function textOf(result: MessageBatchIndividualResponse['result']): string {
  if (result.type !== 'succeeded') throw new Error(result.type);
  const { stop_reason, content } = result.message;
  if (stop_reason === 'refusal' || stop_reason === 'max_tokens') throw new Error(stop_reason);
  return content.find((block) => block.type === 'text')?.text ?? '';
}

function addCost(db: DatabaseSync, { model, usage }: Message): void {
  db.prepare(
    `INSERT INTO spend VALUES (?, ?, 1)
     ON CONFLICT DO UPDATE SET usd = usd + excluded.usd, requests = requests + 1`,
  ).run(thisMonth(), costUsd(model, usage, true));
}

/** Closes a batch when all its answers are read. Files without one can be sent again. */
function close({ db, config }: Extraction, batch: string): void {
  const spent = db.prepare('SELECT month, usd, requests FROM spend').all();
  countBatches(config, spent as unknown as Parameters<typeof countBatches>[1]);
  together(db, () => {
    const left = db.prepare("SELECT path FROM files WHERE status = 'queued' AND batch_id = ?").all(batch);
    for (const { path } of left) moveOn(db, path as string, 'text');
    db.prepare('DELETE FROM requests WHERE batch_id = ?').run(batch);
    db.prepare('UPDATE batches SET status = ? WHERE id = ?').run(ENDED, batch);
  });
}
