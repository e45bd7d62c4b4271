// Files for the next question: read, large pictures made smaller, and refused when there is too much of them.
import { ACCEPT, MAX_FILES, MAX_TOTAL_BYTES } from '../../core/assistant/attachments.ts';
import { fmtSize, sumOf } from '../../core/text/numbers.ts';
import { dataUrlOf } from '../kit/dataUrl.ts';
import { randomId } from '../kit/ids.ts';
import { errorText } from '../kit/useRequest.ts';
import { changeDraft, draftNow, type PendingAttachment } from './draft.ts';

/** Kinds of files that the file dialog shows. */
export const ATTACH_ACCEPT = [...ACCEPT, 'image/*'].join(',');

const MAX_IMAGE_SIDE = 2000;
/** Most bytes of a picture that is sent as it is, when its sides are no longer than that either. */
const IMAGE_KEEP_BYTES = 1.5 * 1024 * 1024;
const SHRINKABLE = ['image/png', 'image/jpeg', 'image/webp'];
const JPEG_QUALITY = 0.88;

/** Puts files to the question that is being written: all of them or, with the reason as the answer, none. */
export async function addFiles(files: readonly File[]): Promise<string | undefined> {
  if (files.length === 0) return undefined;
  // What is sent as it is need not be read to be too much.
  const unchanged = files.filter(({ type }) => !SHRINKABLE.includes(type));
  const refusal = tooMuch([...draftNow().files, ...unchanged], draftNow().files.length + files.length);
  if (refusal) return refusal;
  try {
    const added = await Promise.all(files.map(readAttachment));
    const all = [...draftNow().files, ...added];
    const excess = tooMuch(all, all.length);
    if (!excess) changeDraft({ files: all });
    return excess;
  } catch (error) {
    return `Не удалось прочитать файл: ${errorText(error)}`;
  }
}

function tooMuch(files: readonly { size: number }[], count: number): string | undefined {
  if (count > MAX_FILES) return `Не больше ${MAX_FILES} файлов за раз.`;
  const bytes = sumOf(files.map(({ size }) => size));
  return bytes > MAX_TOTAL_BYTES ? `Вложения вместе больше ${fmtSize(MAX_TOTAL_BYTES)}.` : undefined;
}

export async function readAttachment(file: File): Promise<PendingAttachment> {
  const smaller = await downscaleImage(file);
  const { size, type } = smaller ?? file;
  const url = await dataUrlOf(smaller ?? file);
  const name = nameOf(file);
  return {
    id: randomId(''),
    name: smaller ? `${name.replace(/\.(png|webp|jpe?g)$/i, '')}.jpg` : name,
    type,
    size,
    data: url.slice(url.indexOf(',') + 1),
    ...(type.startsWith('image/') && { preview: url }),
  };
}

/** The name of a file. Pasted screenshots all have the same one, or none. */
function nameOf({ name }: File): string {
  if (name !== '' && name !== 'image.png') return name;
  return `Скриншот ${new Date().toLocaleTimeString('ru-RU').replaceAll(':', '-')}.png`;
}

/** A large picture drawn smaller as JPEG; nothing when the file is to be sent as it is. */
export async function downscaleImage(file: File): Promise<Blob | undefined> {
  if (!SHRINKABLE.includes(file.type)) return undefined;
  try {
    // Decoded, turned as the camera was held and encoded beside the page: a photo must not make it stand still.
    const picture = await createImageBitmap(file);
    const { width, height } = picture;
    const scale = Math.min(1, MAX_IMAGE_SIDE / Math.max(width, height));
    if (scale === 1 && file.size <= IMAGE_KEEP_BYTES) return undefined;
    const canvas = new OffscreenCanvas(Math.round(width * scale), Math.round(height * scale));
    const brush = canvas.getContext('2d')!;
    brush.fillStyle = '#fff';
    brush.fillRect(0, 0, canvas.width, canvas.height);
    brush.imageSmoothingQuality = 'high';
    brush.drawImage(picture, 0, 0, canvas.width, canvas.height);
    picture.close();
    return await canvas.convertToBlob({ type: 'image/jpeg', quality: JPEG_QUALITY });
  } catch {
    return undefined; // the service says what it thinks of it
  }
}
