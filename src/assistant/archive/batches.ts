// Documents on their way to the model: in batches, which cost half.
import { createHash, randomUUID } from 'node:crypto';
import type { DatabaseSync } from 'node:sqlite';
import { setImmediate } from 'node:timers/promises';
import type Anthropic from '@anthropic-ai/sdk';
import type { BatchCreateParams, MessageBatch } from '@anthropic-ai/sdk/resources/messages/batches';
import { together } from '../../server/together.ts';
import type { Config } from '../config.ts';
import { overLimit } from '../usage.ts';
import { vendorFailure } from '../vendor.ts';
import { type ArchiveFile, moveOn } from './database.ts';
import { alone } from './lock.ts';
import { EXTRACT_SCHEMA, EXTRACT_SYSTEM } from './record.ts';
import { openFile } from './texts.ts';

type ExtractionRequest = BatchCreateParams.Request;

/** What the work with the model service needs. */
export interface Extraction {
  db: DatabaseSync;
  config: Pick<Config, 'indexDir' | 'extractModel'>;
  client: Anthropic;
}

export interface Submission {
  /** Ids of the batches. */
  batches: string[];
  files: number;
}

/** Size of all requests of one batch; the service takes somewhat more. */
const BATCH_BYTES = 150 * 1024 * 1024;
const MAX_TOKENS = 16_000;
/** How long one batch may be on its way. */
const SENDING_MS = 3600 * 1000;
/** Status of a batch while it is not known whether the service has it. */
const SENDING = 'sending';
/** A batch that the service does not have after this time will not arrive there any more. */
const ARRIVES = '-1 minute';
/** How far the clocks of this computer and of the service may be apart, ms. */
const CLOCKS_MS = 24 * 3600 * 1000;

/** Files for a trial: those that look like proposals first, spread over the years. */
export function pickTrial(db: DatabaseSync, count: number): string[] {
  if (count < 1) return [];
  const rows = db
    .prepare(
      `SELECT path FROM files WHERE status = 'text'
       ORDER BY instr(rel, 'КП') + instr(rel, 'кп') + instr(rel, 'редложен') = 0, year, rel LIMIT ?`,
    )
    .all(4 * count);
  const step = Math.max(1, Math.floor(rows.length / count));
  return rows.flatMap(({ path }, i) => (i % step === 0 ? [path as string] : [])).slice(0, count);
}

export function allTexts(db: DatabaseSync): string[] {
  return db
    .prepare("SELECT path FROM files WHERE status = 'text'")
    .all()
    .map(({ path }) => path as string);
}

/** Sends the files whose text is read. Fails with the reason for the user; what was sent before stays sent. */
export async function submit(extraction: Extraction, paths: readonly string[]): Promise<Submission> {
  const { db, config } = extraction;
  const sent: Submission = { batches: [], files: 0 };
  if (paths.length === 0) return sent;
  return alone(config, 'submit', async () => {
    if (overLimit(config)) {
      throw new Error('Достигнут месячный лимит расхода (ai-index/config.json, monthlyLimitUsd).');
    }
    const isSettled = await settleSending(extraction).catch(async (error) => {
      throw new Error(await vendorFailure(error));
    });
    if (!isSettled) {
      throw new Error(
        'Прошлая отправка оборвалась. Дошла ли она, станет ясно через минуту: повторите тогда.',
      );
    }
    let group: SentFile[] = [];
    let size = 0;
    const sendGroup = async () => {
      sent.batches.push(await send(extraction, group));
      sent.files += group.length;
      [group, size] = [[], 0];
    };
    for (const path of paths) {
      const request = await requestFor(db, config.extractModel, path);
      await setImmediate(); // other requests want their turn
      if (!request) continue;
      const bytes = Buffer.byteLength(JSON.stringify(request));
      if (group.length > 0 && size + bytes > BATCH_BYTES) await sendGroup();
      group.push({ path, request });
      size += bytes;
    }
    if (group.length > 0) await sendGroup();
    return sent;
  });
}

// ---------------------------------------------------------------- requests

interface SentFile {
  path: string;
  request: ExtractionRequest;
}

/** The request for a file; nothing for one that is not to be sent, or cannot be. */
async function requestFor(
  db: DatabaseSync,
  model: string,
  path: string,
): Promise<ExtractionRequest | undefined> {
  const file = db.prepare("SELECT * FROM files WHERE path = ? AND status = 'text'").get(path) as
    | ArchiveFile
    | undefined;
  if (!file) return undefined;
  try {
    const scan = file.kind === 'scan' ? await openFile(path) : undefined;
    return extractionRequest(model, file, scan);
  } catch (error) {
    moveOn(db, path, 'error', { error: `разбор: ${(error as Error).message}` });
    return undefined;
  }
}

/** The request for one document. `scan`: the document itself, where it has no text. */
export function extractionRequest(
  model: string,
  { path, rel, text, truncated }: Pick<ArchiveFile, 'path' | 'rel' | 'text' | 'truncated'>,
  scan?: Buffer,
): ExtractionRequest {
  const head = `Файл: ${rel}${truncated ? '\n(Документ длинный, ниже — его начало.)' : ''}`;
  const task = 'Извлеки данные из этого документа.';
  return {
    custom_id: customId(path),
    params: {
      model,
      max_tokens: MAX_TOKENS,
      system: [{ type: 'text', text: EXTRACT_SYSTEM, cache_control: { type: 'ephemeral' } }],
      messages: [
        {
          role: 'user',
          content: scan
            ? [
                {
                  type: 'document',
                  source: { type: 'base64', media_type: 'application/pdf', data: scan.toString('base64') },
                },
                { type: 'text', text: `${head}\n${task}` },
              ]
            : [{ type: 'text', text: `${head}\n\n<документ>\n${text ?? ''}\n</документ>\n\n${task}` }],
        },
      ],
      output_config: { format: { type: 'json_schema', schema: EXTRACT_SCHEMA } },
    },
  };
}

export function customId(path: string): string {
  return `f${createHash('sha1').update(path).digest('hex')}`;
}

// ---------------------------------------------------------------- sending

/** The batch is noted before it is sent: if this process ends in between, it is found again and not paid for twice. */
async function send({ db, client }: Extraction, files: readonly SentFile[]): Promise<string> {
  const note = `${SENDING} ${randomUUID()}`;
  together(db, () => {
    db.prepare('INSERT INTO batches VALUES (?, datetime(), ?, ?)').run(note, SENDING, files.length);
    const add = db.prepare('INSERT INTO requests VALUES (?, ?, ?)');
    for (const { path, request } of files) add.run(note, request.custom_id, path);
  });
  let batch: MessageBatch;
  try {
    batch = await client.messages.batches.create(
      { requests: files.map(({ request }) => request) },
      { timeout: SENDING_MS },
    );
  } catch (error) {
    // Refused; after any other failure the service may have the batch all the same.
    const { status = 500 } = error as { status?: number };
    if (status < 500) forget(db, note);
    throw new Error(await vendorFailure(error));
  }
  queue(db, note, batch);
  return batch.id;
}

function forget(db: DatabaseSync, note: string): void {
  together(db, () => {
    db.prepare('DELETE FROM batches WHERE id = ?').run(note);
    db.prepare('DELETE FROM requests WHERE batch_id = ?').run(note);
  });
}

/** The service has the batch: its files wait for their answers. */
function queue(db: DatabaseSync, note: string, { id }: MessageBatch): void {
  together(db, () => {
    // Even when the service has ended it: for us it ends with its answers.
    db.prepare("UPDATE batches SET id = ?, status = 'in_progress' WHERE id = ?").run(id, note);
    db.prepare('UPDATE requests SET batch_id = ? WHERE batch_id = ?').run(id, note);
    const files = db.prepare('SELECT path FROM requests WHERE batch_id = ?').all(id);
    for (const { path } of files) moveOn(db, path as string, 'queued', { batch_id: id });
  });
}

/**
 * Asks the service about a batch whose sending was broken off; false while it may still be on its way. Only while
 * nothing is being sent.
 */
export async function settleSending({ db, client }: Extraction): Promise<boolean> {
  let isSettled = true;
  const notes = db
    .prepare(
      "SELECT id, created, count, created > datetime('now', ?) AS isFresh FROM batches WHERE status = ?",
    )
    .all(ARRIVES, SENDING) as { id: string; created: string; count: number; isFresh: 0 | 1 }[];
  for (const { id, created, count, isFresh } of notes) {
    const noted = Date.parse(`${created}Z`);
    const isKnown = db.prepare('SELECT 1 FROM batches WHERE id = ?');
    const distance = (batch: MessageBatch) => Math.abs(Date.parse(batch.created_at) - noted);
    let found: MessageBatch | undefined;
    for await (const batch of client.messages.batches.list()) {
      if (Date.parse(batch.created_at) < noted - CLOCKS_MS) break; // the newest come first
      const { processing, succeeded, errored, canceled, expired } = batch.request_counts;
      const isOurs =
        processing + succeeded + errored + canceled + expired === count && !isKnown.get(batch.id);
      if (isOurs && (!found || distance(batch) < distance(found))) found = batch;
    }
    if (found) queue(db, id, found);
    else if (isFresh) isSettled = false;
    else forget(db, id);
  }
  return isSettled;
}
