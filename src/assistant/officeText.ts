// The text of Excel, Word and PDF files. They are read in a thread of their own, with a limit of time and memory: a
// long price list would stop the whole service for seconds, a spoiled file for ever.
import { Worker } from 'node:worker_threads';
import { MAX_CHARS } from '../core/assistant/attachments.ts';
import { encodingOf } from '../core/text/encoding.ts';

const LIMIT_MS = 60_000;
const LIMIT_MB = 1024;
const WATCH_MS = 250;
const TOO_LARGE = 'файл слишком большой';

export interface ClippedText {
  text: string;
  /** The file has more text than this. */
  truncated: boolean;
}

export interface ExtractResult extends ClippedText {
  /** Pages of a PDF. */
  pages?: number;
  /** Pages without text, only pictures of them. */
  isScan?: true;
}

/** What the thread is given. */
export interface OfficeFile {
  bytes: Uint8Array;
  /** Ending of the file with its dot, in lower case. */
  ext: string;
}

/** What it gives back; `fault` is for the user. */
export type ReaderAnswer = { read: ExtractResult } | { fault: string };

/** Reads files, one at a time. */
export interface OfficeReader {
  /** Fails with the reason for the user when the file cannot be read. */
  read: (bytes: Uint8Array, ext: string) => Promise<ExtractResult>;
  close: () => void;
}

/** A reader for many files: their thread lives on from one to the next, unless a file was too much for it. */
export function openReader(): OfficeReader {
  let worker: Worker | undefined;
  const close = () => {
    worker?.terminate();
    worker = undefined;
  };
  return {
    close,
    async read(bytes, ext) {
      worker ??= new Worker(new URL('./officeReader.ts', import.meta.url), {
        resourceLimits: { maxOldGenerationSizeMb: LIMIT_MB },
      });
      const answer = await answerOf(worker, { bytes, ext }).catch((error) => {
        close();
        throw error;
      });
      if ('fault' in answer) throw new Error(answer.fault);
      return answer.read;
    },
  };
}

/** The text of a single file. */
export async function officeText(bytes: Uint8Array, ext: string): Promise<ClippedText> {
  const reader = openReader();
  try {
    return await reader.read(bytes, ext);
  } finally {
    reader.close();
  }
}

async function answerOf(worker: Worker, file: OfficeFile): Promise<ReaderAnswer> {
  const { promise, resolve, reject } = Promise.withResolvers<ReaderAnswer>();
  const tooLarge = () => reject(new Error(TOO_LARGE));
  const timer = setTimeout(tooLarge, LIMIT_MS);
  // What is unpacked lies outside the memory that the thread's own limit counts: a small file can hold gigabytes.
  const watch = setInterval(async () => {
    const { external_memory: bytes } = await worker.getHeapStatistics().catch(() => ({ external_memory: 0 }));
    if (bytes > LIMIT_MB * 1024 * 1024) tooLarge();
  }, WATCH_MS);
  const fail = (error: NodeJS.ErrnoException) =>
    error.code === 'ERR_WORKER_OUT_OF_MEMORY' ? tooLarge() : reject(error);
  const end = () => reject(new Error('чтение прервано'));
  worker.on('message', resolve).on('error', fail).on('exit', end);
  worker.postMessage(file);
  try {
    return await promise;
  } finally {
    clearTimeout(timer);
    clearInterval(watch);
    worker.off('message', resolve).off('exit', end);
    worker.off('error', fail);
  }
}

/** Shortens a text to what a model gets of one file. */
export function clip(text: string): ClippedText {
  // Half a character at the cut would make the service refuse the question.
  return { text: text.slice(0, MAX_CHARS).toWellFormed(), truncated: text.length > MAX_CHARS };
}

/** The beginning of a plain text. */
export function clippedPlainText(bytes: Uint8Array): ClippedText {
  return clip(new TextDecoder(encodingOf(bytes)).decode(bytes));
}
