// Runs in a thread of its own: reads one Excel or Word file and gives the beginning of its text.
import { parentPort, workerData } from 'node:worker_threads';
import { clip, type OfficeFile } from './officeText.ts';

const { bytes, ext } = workerData as OfficeFile;
parentPort!.postMessage(clip(ext === '.docx' ? await documentText(bytes) : await workbookText(bytes)));

async function documentText(document: Uint8Array): Promise<string> {
  const { default: mammoth } = await import('mammoth');
  const { value } = await mammoth.extractRawText({ buffer: Buffer.from(document) });
  return value;
}

/** Every sheet that has something in it, as comma-separated values under its name. */
async function workbookText(workbook: Uint8Array): Promise<string> {
  const { read, utils } = await import('@e965/xlsx');
  const { SheetNames, Sheets } = read(workbook, {
    type: 'buffer',
    cellDates: true,
    cellNF: true,
    dense: true,
  });
  const texts = SheetNames.map((name) => {
    const sheet = Sheets[name]!;
    for (const cell of (sheet['!data'] ?? []).flatMap((row) => row ?? [])) {
      // The usual date of a spreadsheet is written as the reader's country does; the package does it the American way.
      if (cell?.t === 'd' && cell.z === 'm/d/yy') cell.w = dateText(cell.v as Date);
    }
    const rows = utils.sheet_to_csv(sheet, { blankrows: false, strip: true });
    return rows.trim() === '' ? '' : `### Лист «${name}»\n${rows}`;
  });
  return texts.filter((text) => text !== '').join('\n\n');
}

/** 05.01.2026 */
function dateText(date: Date): string {
  return date.toISOString().slice(0, 10).split('-').reverse().join('.');
}
