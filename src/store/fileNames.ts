// Names of files and folders made from what people type. Folders are shared between computers, so that a name
// must suit every system, whichever one this is.
import { Refusal } from '../server/answer.ts';

/** Ending of a project file, found in any letter case. */
export const EXT = '.nivalocalc.json';

const PHOTO_EXT = /\.(jpe?g|png|webp|hei[cf])$/i;

/** Characters that some system refuses in a file name. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are refused, too.
const FORBIDDEN = /[\\/:*?<>|"\u0000-\u001f]+/g;

/** Windows keeps these names for devices, whatever ending follows them. */
const DEVICE = /^(con|prn|aux|nul|com[0-9¹²³]|lpt[0-9¹²³]|conin\$|conout\$)(?=\s*(\.|$))/i;

/** File name of a project, with its ending. Cleaning a clean name changes nothing. */
export function safeFile(name: string): string {
  const base = cleanBase(name);
  if (base === '') throw new Error('пустое имя файла');
  return base + EXT;
}

/** A project's name on the disk, without the ending; "" when nothing usable is left. */
export function cleanBase(name: string): string {
  const text = withoutEnding(name, EXT)
    .replace(FORBIDDEN, ' ')
    .replace(/\s+/g, ' ')
    .replace(/^[. ]+/, '');
  return cut(text.trimEnd().replace(DEVICE, '_$1'), 100).replace(/[. ]+$/, '');
}

/** Whether a folder name may stand in a project's path: hidden folders and the way upwards may not. */
export function isFolderPart(name: string): boolean {
  return !name.startsWith('.') && name.search(FORBIDDEN) === -1;
}

/** The part of a proposal folder's name that names the object; "" when nothing usable is left. */
export function safeFolderPart(name: string): string {
  const text = name.replace(FORBIDDEN, ' ').replace(/\s+/g, ' ').trim().replace(DEVICE, '_$1');
  let part = cut(text, 80);
  // Words stay whole unless that would leave too little of the name.
  const lastBlank = part.lastIndexOf(' ');
  if (text.length > 80 && text[80] !== ' ' && lastBlank >= 20) part = part.slice(0, lastBlank);
  return part.replace(/[. ]+$/, '');
}

/** Name of a file for a proposal folder, with `ending`. */
export function safeName(file: string, ending: string): string {
  const part = safeFolderPart(withoutEnding(file, ending));
  if (part === '') throw new Refusal(400, 'пустое имя файла');
  return part + ending;
}

export function safePhotoName(name: string): string {
  const text = name
    .replace(FORBIDDEN, ' ')
    .replace(/^[. ]+/, '')
    .trim();
  const ending = PHOTO_EXT.exec(text)?.[0];
  if (ending === undefined) throw new Refusal(400, 'имя фото: .jpg, .png, .webp или .heic');
  return cut(text.slice(0, -ending.length), 120 - ending.length) + ending;
}

export function withoutEnding(name: string, ending: string): string {
  return name.toLowerCase().endsWith(ending) ? name.slice(0, name.length - ending.length) : name;
}

/** A moment as part of a file name, in UTC: 2025-02-10T09-05-07-123Z. */
export function stampOf(time: number): string {
  return new Date(time).toISOString().replace(/[:.]/g, '-');
}

/** The first `length` units of a text, without half a character at the end. */
export function cut(text: string, length: number): string {
  return text.slice(0, length).replace(/[\uD800-\uDBFF]$/, '');
}
