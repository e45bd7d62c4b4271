import { say } from './notice.ts';

/** Time for which the browser may still be reading the file, ms. */
const READ_MS = 1000;

/**
 * Puts a text or the bytes of a document as a file among the user's downloads, and says so: the window has no list of
 * them.
 */
export function downloadFile(name: string, content: string | ArrayBuffer, type: string): void {
  const address = URL.createObjectURL(new Blob([content], { type }));
  const link = document.createElement('a');
  link.href = address;
  link.download = name;
  link.click();
  say(`«${name}» — в папке «Загрузки».`);
  setTimeout(() => URL.revokeObjectURL(address), READ_MS);
}
