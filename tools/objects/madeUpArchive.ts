// An archive of past proposals of any size, in all the formats that firms have, spoiled files among them; and what a
// model reads out of it.
//
//   npx node tools/objects/madeUpArchive.ts FOLDER [FILES]
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { CFB, utils, write } from '@e965/xlsx';
import type { ExtractedDoc } from '../../src/assistant/archive/record.ts';
import { numFixed } from '../../src/core/text/numbers.ts';
import type { Batch, StandIn } from '../testing/aiStandIn.ts';

/** What becomes of a file that is only read. */
export type Fate = 'text' | 'scan' | 'skipped' | 'error';

/**
 * One kind of file for the archive. The fate is stated here by hand, not found out by reading the
 * bytes, so a change to `bytes` may call for another fate.
 */
interface Format {
  name: string;
  ext: string;
  fate: Fate;
  /**
   * Gets the text of the record but may ignore it, as the scan and the empty file do.
   */
  bytes: (text: string) => Uint8Array | string;
}

/**
 * Cities and models are taken by the remainder of the number. With seven of one and five of the
 * other, the same pair comes back only after 35 documents.
 */
const CITIES = ['Краснодар', 'Орёл', 'Тверь', 'Омск', 'Пенза', 'Казань', 'Вологда'];
const MODELS = ['4FES-5Y', '4DES-7Y', '4NES-14Y', '4HE-18Y', '2CES-4Y'];

/**
 * The position decides which numbers get a format: files 0, 9 and 18 are all the first one. Adding
 * or moving an entry therefore gives other formats to existing numbers. The torn docx keeps only
 * its first 400 bytes and so loses the ZIP directory, which stands at the end.
 */
const FORMATS: readonly Format[] = [
  { name: 'КП', ext: 'pdf', fate: 'text', bytes: (text) => pdf([text]) },
  { name: 'Предложение', ext: 'docx', fate: 'text', bytes: docx },
  { name: 'Расчёт', ext: 'xlsx', fate: 'text', bytes: (text) => workbook(text, 'xlsx') },
  { name: 'Спецификация', ext: 'XLS', fate: 'text', bytes: (text) => workbook(text, 'biff8') },
  { name: 'Письмо', ext: 'txt', fate: 'text', bytes: windows1251 },
  { name: 'Скан КП', ext: 'pdf', fate: 'scan', bytes: () => pdf(['', '']) },
  { name: 'КП с паролем', ext: 'pdf', fate: 'error', bytes: (text) => pdf([text], true) },
  { name: 'Обрывок', ext: 'docx', fate: 'error', bytes: (text) => docx(text).subarray(0, 400) },
  { name: 'Пустой', ext: 'txt', fate: 'skipped', bytes: () => '' },
];

export interface MadeUpFile {
  /** Path below the archive, with slashes. */
  rel: string;
  fate: Fate;
}

/** Writes the archive into a folder. */
export function makeArchive(root: string, count: number): MadeUpFile[] {
  // Everything about a file follows from its number, so the same count gives the same paths and
  // records.
  return Array.from({ length: count }, (_, i) => {
    const { name, ext, fate, bytes } = FORMATS[i % FORMATS.length]!;
    // File 23 becomes "2025 ГОД/Объект 2/Скан КП №23.pdf": 23 % 5 is 3, 23 / 20 rounds down to 1,
    // and 23 % 9 is 5. The number keeps paths apart, and `answerOf` finds the record by the digits
    // after "№".
    const rel = `${2022 + (i % 5)} ГОД/Объект ${Math.floor(i / 20) + 1}/${name} №${i}.${ext}`;
    const file = join(root, rel);
    // Several files share a folder; with `recursive` a folder that exists already is no error.
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, bytes(textOf(recordOf(i))));
    return { rel, fate };
  });
}

/** What stands in the document of that number. */
export function recordOf(i: number): ExtractedDoc {
  // The evaporating temperature below is taken from this one, 7 degrees lower: -25 gives -32.
  const t_room = [-18, 2, -25, 5][i % 4]!;
  const q0_kw = 5 + (i % 37);
  // The price tells the records apart: number 23 costs 423,000, and its total is twice that,
  // 846,000.
  const price = 400_000 + 1000 * i;
  const model = MODELS[i % MODELS.length]!;
  const city = CITIES[i % CITIES.length]!;
  // `textOf` writes the documents from this record and `answerOf` returns it whole, so both have
  // to get it by the same number.
  return {
    doc_kind: 'кп',
    date: `${2022 + (i % 5)}-03-15`,
    customer: `ООО «Лёд ${i}»`,
    city,
    object: 'склад',
    currency: 'RUB',
    rooms: [
      { name: 'Камера 1', t_room, length: 6, width: 4, height: 3, volume_m3: null, product: 'мясо', q0_kw },
    ],
    units: [
      {
        title: `ККБ-${i}`,
        kind: 'ккб',
        room: 'Камера 1',
        compressor_brand: 'Bitzer',
        compressor_model: model,
        compressor_type: 'полугерметичный поршневой',
        compressor_count: 1,
        refrigerant: 'R404A',
        q0_kw,
        t0_c: t_room - 7,
        t_room,
        qty: 1,
        price,
      },
    ],
    evaporators: [],
    total: price * 2,
    vat_included: true,
    summary: `Предложение на камеру ${t_room} °C, ${city}.`,
  };
}

/**
 * Puts only a part of the record into words; the sizes of the room and the product, for example,
 * are not in the text.
 */
function textOf({ customer, city, units, total }: ExtractedDoc): string {
  const [unit] = units;
  // Reads the first unit alone. The `!` only quiets the type checker: a record without units would
  // throw here.
  const { title, compressor_model: model, q0_kw: q, t_room: t, price } = unit!;
  return [
    `Коммерческое предложение для ${customer}, ${city}`,
    `Агрегат ${title} Bitzer ${model}, R404A, ${numFixed(q!, 1)} кВт, камера ${t} °C: ${price} руб.`,
    `Итого с НДС ${total} руб.`,
  ].join('\n');
}

/** Has the model answer all batches that still wait: each document by the number in its name, others not at all. */
export function answerBatches({ batches }: StandIn): void {
  // A batch that has results keeps them, so a second call changes only batches added since.
  for (const batch of batches.values()) batch.results ??= batch.requests.map(answerOf);
}

function answerOf({ custom_id, params }: Batch['requests'][number]): object {
  // Searches the messages as one JSON string, wherever the name stands in them. The first "№"
  // followed by digits wins.
  const number = /№(\d+)/.exec(JSON.stringify(params.messages))?.[1];
  if (number === undefined) return { custom_id, result: { type: 'errored' } };
  // The record travels as JSON inside a text block, the way a model replies. The usage is a fixed
  // million input tokens, however long the request is.
  const message = {
    model: params.model,
    stop_reason: 'end_turn',
    usage: { input_tokens: 1_000_000, output_tokens: 0 },
    content: [{ type: 'text', text: JSON.stringify(recordOf(Number(number))) }],
  };
  return { custom_id, result: { type: 'succeeded', message } };
}

// ---------------------------------------------------------------- formats

function workbook(text: string, bookType: 'xlsx' | 'biff8'): Buffer {
  const book = utils.book_new();
  // Each line becomes a row with a single cell, so the three lines of `textOf` fill A1 to A3.
  utils.book_append_sheet(book, utils.aoa_to_sheet(text.split('\n').map((line) => [line])), 'Лист1');
  return write(book, { type: 'buffer', bookType });
}

function docx(text: string): Buffer {
  const XML = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
  const FORMAT = 'http://schemas.openxmlformats.org';
  // Lines enter the XML unescaped, so the text must hold no "&" or "<"; what `textOf` writes has
  // neither.
  const paragraphs = text.split('\n').map((line) => `<w:p><w:r><w:t>${line}</w:t></w:r></w:p>`);
  const parts = {
    '/[Content_Types].xml': `<Types xmlns="${FORMAT}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/word/document.xml" ContentType="application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"/></Types>`,
    '/_rels/.rels': `<Relationships xmlns="${FORMAT}/package/2006/relationships"><Relationship Id="rId1" Type="${FORMAT}/officeDocument/2006/relationships/officeDocument" Target="word/document.xml"/></Relationships>`,
    '/word/document.xml': `<w:document xmlns:w="${FORMAT}/wordprocessingml/2006/main"><w:body>${paragraphs.join('')}</w:body></w:document>`,
  };
  // A docx is a ZIP of XML parts. These three are enough: the content types, the relationship that
  // points to the document, and the document itself.
  const zip = CFB.utils.cfb_new();
  for (const [name, xml] of Object.entries(parts)) {
    CFB.utils.cfb_add(zip, name, Buffer.from(XML + xml));
  }
  return Buffer.from(CFB.write(zip, { type: 'buffer', fileType: 'zip' }) as Uint8Array);
}

/** The letters that the old Russian code page has from 128 on, in place of "?" where it has none. */
const CODE_PAGE = new TextDecoder('windows-1251').decode(Uint8Array.from({ length: 128 }, (_, i) => 128 + i));

function windows1251(text: string): Buffer {
  const codes = [...text].map((letter) => {
    const code = letter.codePointAt(0)!;
    const place = CODE_PAGE.indexOf(letter);
    // ASCII keeps its code. "А" stands at place 64 of the upper half and becomes 192; a letter
    // that the page lacks becomes 63, the question mark.
    return code < 128 ? code : place < 0 ? 63 : 128 + place;
  });
  return Buffer.from(codes);
}

/** A page for each text; an empty one is like a picture. A protected document opens with nobody's password. */
export function pdf(pages: readonly string[], isProtected = false): Buffer {
  // The font names a glyph for each code from 128 on, by its Unicode number: "А" is /uni0410. From
  // these names a reader gets Cyrillic letters back out of single bytes.
  const letters = [...CODE_PAGE].map((letter) => {
    const code = letter.codePointAt(0)!.toString(16).toUpperCase().padStart(4, '0');
    return `/uni${code}`;
  });
  // An object's number is its place in this list plus one, and the references are written out as
  // numbers. The first four must keep their places; page i is then object 5 + 2i and its drawing 6
  // + 2i.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, i) => `${5 + 2 * i} 0 R`).join(' ')}] >>`,
    `<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /FirstChar 0 /LastChar 255 /Widths [${'500 '.repeat(256)}] /Encoding << /Type /Encoding /Differences [128 ${letters.join(' ')}] >> >>`,
    `<< /Filter /Standard /V 1 /R 2 /O <${'00'.repeat(32)}> /U <${'11'.repeat(32)}> /P -4 >>`,
  ];
  for (const [i, text] of pages.entries()) {
    const lines = text.split('\n').map((line) => {
      // Hex digits need no escaping and keep the file pure ASCII, on which the lengths and offsets
      // below rely.
      const hex = windows1251(line).toString('hex');
      return `<${hex}> Tj 0 -14 Td`;
    });
    // Starts 40 points from the left and 800 from the bottom of the page, and each line then moves
    // 14 down: 800, 786, 772. An empty text shows an empty string, so its page has nothing to
    // extract.
    const drawing = `BT /F1 10 Tf 40 800 Td ${lines.join(' ')} ET`;
    objects.push(
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents ${6 + 2 * i} 0 R /Resources << /Font << /F1 3 0 R >> >> >>`,
      `<< /Length ${drawing.length} >>\nstream\n${drawing}\nendstream`,
    );
  }
  let file = '%PDF-1.4\n';
  // Grows `file` while it collects the table entries. The first object starts at 9, right after
  // the header. An entry must be exactly 20 bytes long, hence the space before the line break.
  const offsets = objects.map((object, i) => {
    const offset = file.length;
    file += `${i + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const id = `<${'22'.repeat(16)}>`;
  // The encryption object is in every file, but only this reference in the trailer makes a reader
  // treat the document as protected.
  const lock = isProtected ? ` /Encrypt 4 0 R /ID [${id} ${id}]` : '';
  // One more than the objects, for the free entry 0 that opens the table.
  const size = objects.length + 1;
  // `file` ends here just where the table will begin, so its length is the position that startxref
  // needs.
  const end = `trailer\n<< /Size ${size} /Root 1 0 R${lock} >>\nstartxref\n${file.length}\n%%EOF\n`;
  return Buffer.from(`${file}xref\n0 ${size}\n0000000000 65535 f \n${offsets.join('')}${end}`);
}

// Importing the module for its functions writes nothing.
if (import.meta.main) {
  const [folder, count = '400'] = process.argv.slice(2);
  // A count that is not a number becomes NaN, which makes an empty list and reports 0 files.
  if (folder) console.log(`${makeArchive(folder, Number(count)).length} files`);
  else console.log('npx node tools/objects/madeUpArchive.ts FOLDER [FILES]');
}
