// Files that go with a question to the assistant: what is accepted and how much. The page looks before it sends,
// the service once more.

/** A file as it is sent; `data` is base64. */
export interface Attachment {
  name: string;
  /** MIME type, "" where the browser knows none. */
  type: string;
  data: string;
}

const MB = 1024 * 1024;

export const MAX_FILES = 10;
/** Size of all files of one question. */
export const MAX_TOTAL_BYTES = 22 * MB;
export const MAX_IMAGE_BYTES = 5 * MB;
export const MAX_PDF_BYTES = 20 * MB;
/** Characters in the text of one file. */
export const MAX_CHARS = 100_000;

/** Media types of the pictures that the model sees. */
export const IMAGE: Readonly<Record<string, string>> = {
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
};
export const PDF = '.pdf';
export const OFFICE: readonly string[] = ['.xlsx', '.xls', '.docx'];
export const TEXT: readonly string[] = [
  '.txt',
  '.csv',
  '.tsv',
  '.md',
  '.json',
  '.xml',
  '.log',
  '.html',
  '.htm',
  '.ini',
  '.yaml',
  '.yml',
];
/** Extensions of everything that can be read, in the order in which a file dialog gets them. */
export const ACCEPT: readonly string[] = [...Object.keys(IMAGE), PDF, ...OFFICE, ...TEXT];

/** Every API key of the vendor begins with this. */
export const KEY_PREFIX = 'sk-ant-';
/** Least number of characters in a key behind the prefix. */
export const KEY_MIN_CHARS = 20;
