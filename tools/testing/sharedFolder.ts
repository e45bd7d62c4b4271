// For tests: a program such as those that keep one folder alike on several computers. It brings what has changed late
// and in parts, and sets aside what it would write over.
import type { Computer, StoredFile } from './madeUpAccount.ts';

/** What it has of a file; without a text the file was deleted. */
type Version = Partial<StoredFile>;

export class SharedFolder {
  readonly #files = new Map<string, Version>();
  #asides = 0;
  /** Which versions each computer has. */
  readonly #brought = new Map<Computer, Map<string, Version>>();

  /** Exchanges what has changed on one computer and on the others, at most so many files. */
  exchange(computer: Computer, name: string, most = Number.POSITIVE_INFINITY): number {
    const brought = this.#brought.get(computer) ?? new Map<string, Version>();
    this.#brought.set(computer, brought);
    let exchanged = 0;
    const { files, trash } = computer;
    for (const path of new Set([files, trash, brought, this.#files].flatMap((part) => [...part.keys()]))) {
      if (exchanged >= most) break;
      if (computer.locked.has(path)) continue;
      const own = path.startsWith('.trash/') ? trash : files;
      const [here, there, before] = [own.get(path), this.#files.get(path) ?? {}, brought.get(path) ?? {}];
      const isChangedHere = here?.text !== before.text;
      if (!isChangedHere && there === before) continue;
      exchanged += 1;
      const send = (to: string, file: Version) => {
        this.#files.set(to, file);
        brought.set(to, file);
      };
      if (isChangedHere && (there === before || there.text === undefined)) {
        send(path, { ...here });
        continue;
      }
      if (isChangedHere && here && here.text !== there.text) {
        const aside = path.replace(/(?=\.nivalocalc\.json$)/, `-${name}${++this.#asides}`);
        files.set(aside, here);
        send(aside, { ...here });
      }
      if (there.text === undefined) own.delete(path);
      else own.set(path, there as StoredFile);
      brought.set(path, there);
    }
    return exchanged;
  }
}
