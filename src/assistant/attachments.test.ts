/*
 * Sends made-up attachments through `attachmentBlocks` and checks either the blocks that come out
 * or the text of the refusal. The files are built in memory, from two-byte texts to a workbook, a
 * Word package and a hand-made ZIP, and are encoded in base64 as the function expects them. The
 * first tests cover the choice by extension and the limits, the later ones the text that is read
 * out of each format.
 */
import { deflateRawSync } from 'node:zlib';
import { CFB, utils, write } from '@e965/xlsx';
import { expect, it } from 'vitest';
import { MAX_CHARS } from '../core/assistant/attachments.ts';
import { attachmentBlocks } from './attachments.ts';

const MB = 1024 * 1024;
/**
 * The default `hi` is enough for pictures and PDF too, since their bytes are passed on without
 * being looked into.
 */
const file = (name: string, type = '', bytes: string | Buffer = 'hi') => ({
  name,
  type,
  data: Buffer.from(bytes).toString('base64'),
});

// An ending in the name counts in either case of letters. Only names without one fall back on the
// type, where any `text/…` is read as plain text. A picture gives a second block that carries its
// name.
it.each([
  [file('ПЛАН.JPEG'), ['image', 'text']],
  [file('scan', 'image/png'), ['image', 'text']],
  [file('offer', 'application/pdf'), ['document']],
  [file('NOTES.TXT'), ['document']],
  [file('notes', 'text/x-log'), ['document']],
])('reads $name of type "$type"', async (attachment, kinds) => {
  expect((await attachmentBlocks([attachment])).map(({ type }) => type)).toEqual(kinds);
});

// The `.dwg` with a picture's type shows that the name wins over the type. The sizes are one byte
// over their limits. The three PDFs of 8 MB are each within 20 MB, but the sum goes 8, 16, 24 and
// passes 22 at the third.
it.each([
  [[file('план.dwg', 'image/png')], /^«план\.dwg»: такой формат не читается/],
  [[file('', 'image/png', '')], '«файл»: пустой файл.'],
  [[file('a.txt', '', ' \n ')], '«a.txt»: в файле нет текста.'],
  [[file('a.gif', '', Buffer.alloc(5 * MB + 1))], '«a.gif»: картинка больше 5,0 МБ.'],
  [[file('a.pdf', '', Buffer.alloc(20 * MB + 1))], '«a.pdf»: PDF больше 20,0 МБ.'],
  [
    Array(3).fill(file('a.pdf', '', Buffer.alloc(8 * MB, 'a'))),
    'Вложения вместе больше 22,0 МБ. Отправьте их по частям.',
  ],
  [Array(11).fill(file('a.txt')), 'Не больше 10 файлов за раз.'],
  [[file('a.docx')], /^«a\.docx»: не удалось прочитать \(файл повреждён или другого формата\)\.$/],
])('refuses the rest: %#', async (attachments, message) => {
  await expect(attachmentBlocks(attachments)).rejects.toThrow(message);
});

it('cuts a long text and says so', async () => {
  // The letter takes two bytes in UTF-8, so the test fails if the limit is ever counted in bytes
  // instead of characters.
  const [block] = await attachmentBlocks([file('a.txt', '', 'я'.repeat(MAX_CHARS + 1))]);
  expect(block).toMatchObject({
    context: 'Файл длинный: показаны первые 100000 знаков.',
    source: { data: 'я'.repeat(MAX_CHARS) },
  });
});

it('reads CSV as Excel saves it on a Russian Windows', async () => {
  // One byte for each character, in Windows-1251. The sequence is not valid UTF-8, so decoding it
  // as that would not give these letters.
  const [block] = await attachmentBlocks([
    file('a.csv', '', Buffer.from([0xd6, 0xe5, 0xed, 0xe0, 0x3b, 0x31])),
  ]);
  expect(block).toMatchObject({ source: { data: 'Цена;1' } });
});

it('reads the sheets of a workbook that have something in them', async () => {
  const book = utils.book_new();
  // Months count from 0, so this is 5 January. `UTC` keeps the time zone of the computer from
  // moving the day. The empty row and the empty cell at the end of the first row must leave
  // nothing behind, and the comma in the heading forces the quotes.
  const prices = utils.aoa_to_sheet([['Цена, ₽', ''], [], [new Date(Date.UTC(2026, 0, 5)), 12.5]], {
    UTC: true,
  });
  utils.book_append_sheet(book, prices, 'Цены');
  // A sheet whose one cell is an empty string has to vanish together with its heading.
  utils.book_append_sheet(book, utils.aoa_to_sheet([['']]), 'Пусто');
  utils.book_append_sheet(book, utils.aoa_to_sheet([['ещё']]), 'Итог');
  const [block] = await attachmentBlocks([file('a.xlsx', '', write(book, { type: 'buffer' }))]);
  expect(block).toMatchObject({
    title: 'a.xlsx',
    source: { data: '### Лист «Цены»\n"Цена, ₽"\n05.01.2026,12.5\n\n### Лист «Итог»\nещё' },
  });
});

it('reads the paragraphs of a document', async () => {
  const SCHEMAS = 'http://schemas.openxmlformats.org';
  // A Word document is a ZIP of XML parts. These three are enough here: the relationships lead the
  // reader to `word/document.xml`.
  const zip = CFB.utils.cfb_new();
  const add = (path: string, xml: string) => CFB.utils.cfb_add(zip, path, Buffer.from(xml));
  add('/[Content_Types].xml', `<Types xmlns="${SCHEMAS}/package/2006/content-types"/>`);
  add(
    '/_rels/.rels',
    `<Relationships xmlns="${SCHEMAS}/package/2006/relationships"><Relationship Id="r" Target="word/document.xml"
      Type="${SCHEMAS}/officeDocument/2006/relationships/officeDocument"/></Relationships>`,
  );
  add(
    '/word/document.xml',
    `<w:document xmlns:w="${SCHEMAS}/wordprocessingml/2006/main"><w:body>
      <w:p><w:r><w:t>Камера 12×6 м</w:t></w:r></w:p></w:body></w:document>`,
  );
  const document = Buffer.from(CFB.write(zip, { fileType: 'zip', type: 'buffer' }) as Buffer);
  const [block] = await attachmentBlocks([file('ТЗ.docx', '', document)]);
  expect(block).toMatchObject({ title: 'ТЗ.docx', source: { data: 'Камера 12×6 м\n\n' } });
});

it('gives up a small file that holds gigabytes', async () => {
  const name = '[Content_Types].xml';
  // Zeros shrink to about a thousandth, so the file stays far below the limits on attachments and
  // only unpacking can reveal its size.
  const packed = deflateRawSync(Buffer.alloc(200 * MB));
  const entry = Buffer.alloc(30);
  entry.writeUInt32LE(0x04034b50);
  entry.writeUInt16LE(8, 8); // packed
  entry.writeUInt32LE(packed.length, 18);
  // The header claims 2000 MB, ten times what the packed data really holds.
  entry.writeUInt32LE(2000 * MB, 22);
  entry.writeUInt16LE(name.length, 26);
  // The entry in the directory repeats the fields of the local header from byte 4 on, two bytes
  // further along: 6 + 26 + 14 makes the 46 bytes it needs. The zeros at its end also say that the
  // file starts at offset 0.
  const listed = Buffer.concat([Buffer.from('PK\x01\x02\x14\0'), entry.subarray(4), Buffer.alloc(14)]);
  const end = Buffer.alloc(22);
  end.writeUInt32LE(0x06054b50);
  end.writeUInt16LE(1, 8);
  end.writeUInt16LE(1, 10);
  end.writeUInt32LE(listed.length + name.length, 12);
  // The directory begins right after the header, the name and the packed data, and a reader finds
  // it by this offset.
  end.writeUInt32LE(entry.length + name.length + packed.length, 16);
  const small = Buffer.concat([entry, Buffer.from(name), packed, listed, Buffer.from(name), end]);
  await expect(attachmentBlocks([file('a.xlsx', '', small)])).rejects.toThrow('файл слишком большой');
});
