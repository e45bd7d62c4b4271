// What a failure of the file system means for the user.
import { basename } from 'node:path';

// Windows refuses an open file as it refuses a foreign one.
const REFUSED =
  process.platform === 'win32'
    ? 'Файл «<name>» открыт в другой программе или защищён от записи. Закройте его там и повторите.'
    : 'Нет права изменять «<name>».';

// Windows has no word of its own for files of OneDrive and network drives that cannot be fetched.
const AWAY =
  'Файл «<name>» сейчас не прочитать и не записать: диск или облачная папка не отвечает. Повторите позже.';

/** Sentences by the system's own codes. */
const SENTENCES: Record<string, string> = {
  EBUSY: 'Файл «<name>» открыт в другой программе. Закройте его там и повторите.',
  EPERM: REFUSED,
  EACCES: REFUSED,
  ENOSPC: 'На диске нет места. Освободите его и повторите.',
  EROFS: 'Диск защищён от записи.',
  ENOENT: 'Нет файла или папки «<name>».',
  UNKNOWN: AWAY,
  EIO: AWAY,
};

/** A sentence in place of the system's own message, or nothing when the failure is not the system's. */
export function systemSentence(error: unknown): string | undefined {
  const { code, path, dest } = (error ?? {}) as NodeJS.ErrnoException & { dest?: string };
  const sentence = typeof code === 'string' && Object.hasOwn(SENTENCES, code) ? SENTENCES[code] : undefined;
  // A file is written beside its target under a passing name, which the user does not know.
  const name = basename(dest ?? path ?? '').replace(/^\.(.+)\.\d+\.tmp$/, '$1');
  // A write into an open file fails without its path.
  return name === '' && sentence?.includes('<name>') ? undefined : sentence?.replace('<name>', () => name);
}
