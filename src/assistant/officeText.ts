// The text of Excel and Word files. They are read in a thread of their own, with a limit of time and memory: a long
// price list would stop the whole service for seconds, a spoiled file for ever.
import { Worker } from 'node:worker_threads';
import { MAX_CHARS } from '../core/assistant/attachments.ts';

const LIMIT_MS = 60_000;
const LIMIT_MB = 1024;

export interface ClippedText {
  text: string;
  /** The file has more. */
  truncated: boolean;
}

/** What the reader is given. */
export interface OfficeFile {
  bytes: Uint8Array;
  /** With its dot, in lower case. */
  ext: string;
}

/** Fails with the reason for the user when the file cannot be read. */
export function officeText(bytes: Uint8Array, ext: string): Promise<ClippedText> {
  const workerData: OfficeFile = { bytes, ext };
  const worker = new Worker(new URL('./officeReader.ts', import.meta.url), {
    workerData,
    resourceLimits: { maxOldGenerationSizeMb: LIMIT_MB },
  });
  return new Promise<ClippedText>((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('файл слишком большой')), LIMIT_MS);
    worker.on('exit', () => {
      clearTimeout(timer);
      reject(new Error('чтение прервано'));
    });
    worker.on('message', resolve);
    worker.on('error', (error: NodeJS.ErrnoException) => {
      reject(error.code === 'ERR_WORKER_OUT_OF_MEMORY' ? new Error('файл слишком большой') : error);
    });
  }).finally(() => worker.terminate());
}

/** As much of a text as a model gets of one file. */
export function clip(text: string): ClippedText {
  // Half a character at the cut would make the service refuse the question.
  return { text: text.slice(0, MAX_CHARS).toWellFormed(), truncated: text.length > MAX_CHARS };
}
