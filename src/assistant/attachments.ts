// The files of a question as the vendor's model takes them: pictures, PDF documents and texts.
import type { BetaContentBlockParam } from '@anthropic-ai/sdk/resources/beta/messages';
import {
  type Attachment,
  IMAGE,
  MAX_CHARS,
  MAX_FILES,
  MAX_IMAGE_BYTES,
  MAX_PDF_BYTES,
  MAX_TOTAL_BYTES,
  OFFICE,
  PDF,
  TEXT,
} from '../core/assistant/attachments.ts';
import { textOf } from '../core/plainRecords.ts';
import { fmtSize } from '../core/text/numbers.ts';
import { type ClippedText, clippedPlainText, officeText } from './officeText.ts';

/**
 * Cuts the name for titles and messages only. `extOf` gets the whole attachment, so a long name
 * does not lose its ending.
 */
const MAX_NAME_CHARS = 200;

/**
 * The attached files as parts of a question. Fails with the text for the user at the first file that cannot be used.
 */
export async function attachmentBlocks(attachments: readonly Attachment[]): Promise<BetaContentBlockParam[]> {
  if (attachments.length > MAX_FILES) throw new Error(`Не больше ${MAX_FILES} файлов за раз.`);
  const blocks: BetaContentBlockParam[] = [];
  let total = 0;
  for (const attachment of attachments) {
    const name = (textOf(attachment.name) || 'файл').slice(0, MAX_NAME_CHARS);
    // Node skips characters that are not base64 instead of throwing, so data without a single
    // valid one ends up as the empty file refused below.
    const bytes = Buffer.from(textOf(attachment.data), 'base64');
    if (bytes.length === 0) throw new Error(`«${name}»: пустой файл.`);
    // Counts decoded bytes, not base64 characters. The sum is checked before `blocksOf`, so no
    // file is parsed once the total is over.
    total += bytes.length;
    if (total > MAX_TOTAL_BYTES) {
      throw new Error(`Вложения вместе больше ${fmtSize(MAX_TOTAL_BYTES)}. Отправьте их по частям.`);
    }
    blocks.push(...(await blocksOf(name, extOf(attachment), bytes)));
  }
  return blocks;
}

/** The extension that decides what the file is: that of its name, else that of its type. */
function extOf({ name, type }: Attachment): string {
  // Takes what follows the last dot: `ПЛАН.JPEG` gives `.jpeg`, `a.tar.gz` gives `.gz`. A name
  // that ends in a dot does not match and goes on to the type.
  const ext = /\.[^.]+$/.exec(textOf(name))?.[0].toLowerCase();
  if (ext) return ext;
  const mime = textOf(type).toLowerCase();
  // Where several endings share a type the first is taken, and it leads back to the same media
  // type.
  const image = Object.keys(IMAGE).find((one) => IMAGE[one] === mime);
  if (image) return image;
  if (mime === 'application/pdf') return PDF;
  return mime.startsWith('text/') ? '.txt' : '';
}

async function blocksOf(name: string, ext: string, bytes: Buffer): Promise<BetaContentBlockParam[]> {
  if (Object.hasOwn(IMAGE, ext)) {
    if (bytes.length > MAX_IMAGE_BYTES) {
      throw new Error(`«${name}»: картинка больше ${fmtSize(MAX_IMAGE_BYTES)}.`);
    }
    // The cast only satisfies the SDK's type of literal names. The value is whatever `IMAGE` holds
    // for the ending.
    const mediaType = IMAGE[ext] as 'image/png';
    // A picture block has no title, so the name follows in a text that refers back to it. The
    // order matters, as that text says "above".
    return [
      { type: 'image', source: { type: 'base64', media_type: mediaType, data: bytes.toString('base64') } },
      { type: 'text', text: `(Картинка выше — вложение «${name}».)` },
    ];
  }
  if (ext === PDF) {
    if (bytes.length > MAX_PDF_BYTES) throw new Error(`«${name}»: PDF больше ${fmtSize(MAX_PDF_BYTES)}.`);
    const data = bytes.toString('base64');
    const source = { type: 'base64', media_type: 'application/pdf', data } as const;
    return [{ type: 'document', title: name, source }];
  }
  if (OFFICE.includes(ext)) {
    // The reader's errors do not have to name the file, since the name is put in front here.
    const text = await officeText(bytes, ext).catch((error) => {
      throw new Error(`«${name}»: не удалось прочитать (${error.message}).`);
    });
    return [textBlock(name, text)];
  }
  if (TEXT.includes(ext)) return [textBlock(name, clippedPlainText(bytes))];
  throw new Error(
    `«${name}»: такой формат не читается. Подходят картинки (PNG, JPG, WebP, GIF), PDF, Excel, Word и текстовые файлы.`,
  );
}

function textBlock(name: string, { text, truncated }: ClippedText): BetaContentBlockParam {
  // Text of spaces and line breaks alone is refused, but other text is passed on untrimmed. A
  // clipped one carries a note, so that the model does not take the part for the whole.
  if (text.trim() === '') throw new Error(`«${name}»: в файле нет текста.`);
  return {
    type: 'document',
    title: name,
    ...(truncated && { context: `Файл длинный: показаны первые ${MAX_CHARS} знаков.` }),
    source: { type: 'text', media_type: 'text/plain', data: text },
  };
}
