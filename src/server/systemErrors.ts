// What a failure of the file system means for the user.
import { basename } from 'node:path';

/** Sentences by the system's own codes; `name` is that of the file or folder. */
const SENTENCES: Record<string, (name: string) => string> = {
  EBUSY: (name) => `Файл «${name}» открыт в другой программе. Закройте его там и повторите.`,
  // Windows refuses an open file as it refuses a foreign one.
  EPERM: process.platform === 'win32' ? openOrForeign : foreign,
  EACCES: process.platform === 'win32' ? openOrForeign : foreign,
  ENOSPC: () => 'На диске нет места. Освободите его и повторите.',
  EROFS: () => 'Диск защищён от записи.',
  ENOENT: (name) => `Нет файла или папки «${name}».`,
};

function openOrForeign(name: string): string {
  return `Файл «${name}» открыт в другой программе или защищён от записи. Закройте его там и повторите.`;
}

function foreign(name: string): string {
  return `Нет права изменять «${name}».`;
}

/** A sentence in place of the system's own message, or nothing when the failure is not the system's. */
export function systemSentence(error: unknown): string | undefined {
  const { code, path, dest } = (error ?? {}) as NodeJS.ErrnoException & { dest?: string };
  const sentence = typeof code === 'string' && Object.hasOwn(SENTENCES, code) ? SENTENCES[code] : undefined;
  // A file is written beside its target under a passing name, which the user does not know.
  const name = basename(dest ?? path ?? '').replace(/^\.(.+)\.\d+\.tmp$/, '$1');
  return name === '' ? undefined : sentence?.(name);
}
