// The texts of the archive's files, read on this computer.
import { readFile } from 'node:fs/promises';
import type { DatabaseSync } from 'node:sqlite';
import { MAX_PDF_BYTES } from '../../core/assistant/attachments.ts';
import { clippedPlainText, type ExtractResult, type OfficeReader, openReader } from '../officeText.ts';
import { moveOn } from './database.ts';
import { NOT_OPENED } from './scan.ts';

const MIN_CHARS = 30;
const MAX_ERROR_CHARS = 300;

export interface TextsResult {
  /** Files that were read, or are not worth it. */
  ok: number;
  scans: number;
  errors: number;
}

/** Reads every new file. */
export async function extractTexts(
  db: DatabaseSync,
  onProgress: (done: number, total: number) => void = () => {},
): Promise<TextsResult> {
  const files = db.prepare("SELECT path, ext FROM files WHERE status = 'new'").all() as {
    path: string;
    ext: string;
  }[];
  const result: TextsResult = { ok: 0, scans: 0, errors: 0 };
  const reader = openReader();
  try {
    for (const [i, { path, ext }] of files.entries()) {
      try {
        const isScan = await readText(db, reader, path, ext);
        result.ok += 1;
        if (isScan) result.scans += 1;
      } catch (error) {
        moveOn(db, path, 'error', { error: (error as Error).message.slice(0, MAX_ERROR_CHARS) });
        result.errors += 1;
      }
      onProgress(i + 1, files.length);
    }
  } finally {
    reader.close();
  }
  return result;
}

/** Reads one file; answers whether it was a scan that can be sent. */
async function readText(db: DatabaseSync, reader: OfficeReader, path: string, ext: string): Promise<boolean> {
  const bytes = await openFile(path);
  const { text, truncated, pages = null, isScan = false } = await extractBuffer(reader, bytes, ext);
  if (isScan && bytes.length > MAX_PDF_BYTES) {
    moveOn(db, path, 'skipped', { error: 'скан PDF больше 20 МБ' });
    return false;
  }
  if (!isScan && text.length < MIN_CHARS) {
    moveOn(db, path, 'skipped', { error: 'почти пустой документ' });
    return false;
  }
  const kind = isScan ? 'scan' : 'text';
  moveOn(db, path, 'text', { kind, truncated: truncated ? 1 : 0, pages, text, error: null });
  return isScan;
}

/** A file that somebody has open, or whose drive is away, is read another time. */
export async function openFile(path: string): Promise<Buffer> {
  try {
    return await readFile(path);
  } catch (error) {
    throw new Error(`${NOT_OPENED}: ${(error as Error).message}`);
  }
}

/** The text of a file. `ext` is its ending with the dot, in lower case. */
export async function extractBuffer(
  reader: OfficeReader,
  bytes: Uint8Array,
  ext: string,
): Promise<ExtractResult> {
  return ext === '.txt' ? clippedPlainText(bytes) : reader.read(bytes, ext);
}
