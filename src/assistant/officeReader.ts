// Runs in a thread of its own: reads Excel, Word and PDF files and gives the beginning of their text.
import { parentPort } from 'node:worker_threads';
import { MAX_CHARS } from '../core/assistant/attachments.ts';
import { clip, type ExtractResult, type OfficeFile, type ReaderAnswer } from './officeText.ts';

/** A PDF with fewer letters a page is pictures of paper. */
const LETTERS_PER_PAGE = 40;
const PROTECTED = 'файл защищён паролем';

parentPort!.on('message', async (file: OfficeFile) => {
  let answer: ReaderAnswer;
  try {
    answer = { read: await textOf(file) };
  } catch (error) {
    answer = { fault: faultText(error) };
  }
  parentPort!.postMessage(answer);
});

async function textOf({ bytes, ext }: OfficeFile): Promise<ExtractResult> {
  switch (ext) {
    case '.pdf':
      return pdfText(bytes);
    case '.docx':
      return clip(await documentText(bytes));
    default:
      return clip(await workbookText(bytes));
  }
}

function faultText(error: unknown): string {
  const { name, message = String(error) } = (error ?? {}) as Partial<Error>;
  if (name === 'PasswordException' || /password/i.test(message)) return PROTECTED;
  // The packages write in English, and about themselves: the user reads a sentence of ours instead.
  return /[а-я]/i.test(message) ? message : 'файл повреждён или другого формата';
}

async function documentText(document: Uint8Array): Promise<string> {
  // A protected document, or one of the old Word, is no archive of parts.
  if (document[0] === 0xd0 && document[1] === 0xcf) throw new Error(`${PROTECTED} или в старом формате Word`);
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

/** A date as a text: 05.01.2026. */
function dateText(date: Date): string {
  return date.toISOString().slice(0, 10).split('-').reverse().join('.');
}

async function pdfText(document: Uint8Array): Promise<ExtractResult> {
  const { extractText, getDocumentProxy } = await import('unpdf');
  const pdf = await getDocumentProxy(document, { verbosity: 0 });
  const pages = pdf.numPages;
  const enough = LETTERS_PER_PAGE * Math.max(1, pages);
  const texts: string[] = [];
  let [letters, length] = [0, 0];
  for (let page = 1; page <= pages; page += 1) {
    const { text } = await extractText(pdf, { pages: [page] });
    const part = text.join('\n');
    texts.push(part);
    letters += part.replace(/\s/g, '').length;
    length += part.length + 1;
    // Catalogues have thousands of pages, and nobody gets to see the rest.
    if (letters >= enough && length > MAX_CHARS + 1) break;
  }
  await pdf.loadingTask.destroy();
  if (letters < enough) return { text: '', truncated: false, pages, isScan: true };
  return { ...clip(texts.join('\n')), pages };
}
