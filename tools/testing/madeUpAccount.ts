// For tests of the comparison between computers: one service, and computers whose folders lie in memory. Calls can be
// cut off before or after they have done their work, and a program can end in the middle of a comparison.
import { createHash } from 'node:crypto';
import { DatabaseSync } from 'node:sqlite';
import { TABLES } from '../../src/cloud/database.ts';
import {
  deleteProject,
  hadText,
  knowsRevision,
  listProjects,
  readProject,
  saveProject,
} from '../../src/cloud/projects.ts';
import { names, saveName, versionsOf, withSave } from '../../src/core/project/file/versions.ts';
import type { SyncEntry } from '../../src/page/cloud/decide.ts';
import {
  type CloudProjectItem,
  type CloudStore,
  type LocalStore,
  SyncConflictError,
  type SyncReport,
  syncProjects,
} from '../../src/page/cloud/syncProjects.ts';
import { Refusal } from '../../src/server/answer.ts';

const ACCOUNT = 1;

/** A service with one account. `backUp` gives the way back to the present state. */
export function madeUpService(): CloudStore & { backUp: () => () => void } {
  const database = new DatabaseSync(':memory:');
  database.exec(TABLES);
  database.exec(`INSERT INTO accounts (id, email, password) VALUES (${ACCOUNT}, 'anna@firma.example', '')`);
  const answer = async <Result>(run: () => Result): Promise<Result> => {
    try {
      return run();
    } catch (error) {
      throw error instanceof Refusal && error.status === 409 ? new SyncConflictError() : error;
    }
  };
  const tables = ['projects', 'revisions', 'texts'];
  const backUp = () => {
    for (const table of tables) {
      database.exec(`DROP TABLE IF EXISTS old_${table}; CREATE TABLE old_${table} AS SELECT * FROM ${table}`);
    }
    return () => {
      for (const table of tables) {
        database.exec(`DELETE FROM ${table}; INSERT INTO ${table} SELECT * FROM old_${table}`);
      }
    };
  };
  return {
    backUp,
    had: async (id, hash) => hadText(database, ACCOUNT, id, hash).had,
    knows: async (id, rev) => knowsRevision(database, ACCOUNT, id, rev).known,
    list: () => answer(() => listProjects(database, ACCOUNT).items as CloudProjectItem[]),
    read: (id) => answer(() => readProject(database, ACCOUNT, id)),
    save: (id, text, baseRev) => answer(() => saveProject(database, ACCOUNT, { id, text, baseRev })),
    trash: (id, baseRev) => answer(() => deleteProject(database, ACCOUNT, { id, baseRev })),
  };
}

export interface StoredFile {
  text: string;
  modified: number;
}

export const sha256 = (text: string) => createHash('sha256').update(text).digest('hex');
const metaOf = ({ text }: StoredFile) => JSON.parse(text).meta;
const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1);

/** What may happen around each call of a store; throws to cut it off. */
export type Fate = (moment: 'before' | 'after') => Promise<void>;

let saves = 0;

/** A computer with its projects folder and what its browser remembers. */
export class Computer {
  files = new Map<string, StoredFile>();
  /** Further folders on its disk, by their paths. */
  readonly folders = new Map<string, Map<string, StoredFile>>();
  /** What was deleted, under names that no other computer gives. */
  readonly trash = new Map<string, StoredFile>();
  /** Files that its tabs have open, and those that another program has: nothing can be done with these. */
  readonly open = new Set<string>();
  readonly locked = new Set<string>();
  reads = 0;
  /** It has an earlier program, whose texts do not say from which versions they were made. */
  isEarlier = false;
  /** Some of the folder cannot be read now. */
  isPartial = false;
  #dir = 'Kelvora';
  /** What its browser remembers, and what of that had reached the disk. */
  #state = '{}';
  #stateOnDisk = '{}';
  #deleted = new Set<string>();
  #now: () => number;
  #ids = 0;
  #number = 0;
  /** What its windows have saved last, by file. */
  #saved = new Map<string, { text: string; opening: string }>();
  #openings = 0;
  #writes = 0;
  #discarded = 0;
  #name: string;

  constructor(name: string, now: () => number) {
    this.#name = name;
    this.#now = now;
  }

  newId = () => `p-${this.#name}${++this.#ids}`;

  write(path: string, text: string, modified = this.#nextTime()): StoredFile {
    const file = { text, modified };
    this.files.set(path, file);
    return file;
  }

  /** A window changes and saves a project; it has it open since its last save, or opens it now. */
  edit(path: string, text: string): void {
    const before = this.files.get(path)!.text;
    const last = this.#saved.get(path);
    const opening = last?.text === before ? last.opening : `${this.#name}${++this.#openings}`;
    const project = JSON.parse(text);
    project.meta.folder = path.slice(0, path.lastIndexOf('/'));
    const versions = this.isEarlier ? undefined : withSave(versionsOf(before), opening);
    const saved = JSON.stringify({ ...project, savedAt: this.savedAt(), versions });
    this.#saved.set(path, { text: saved, opening });
    this.write(path, saved);
  }

  /** When a window saves, as its text says: no two windows save within the same millisecond. */
  savedAt(): string {
    saves += 1;
    return new Date(Math.floor(this.#now() / 1000) * 1000 + (saves % 1000)).toISOString();
  }

  /** The time of the next write: no two texts are written within the same millisecond. */
  #nextTime(): number {
    this.#writes += 1;
    return this.#now() + this.#writes;
  }

  /** The user takes a text out of the trash. */
  fetch(): StoredFile | undefined {
    const [name, file] = [...this.trash].at(-1) ?? [];
    this.trash.delete(name ?? '');
    return file;
  }

  /** The user deletes a project in the program's list. */
  delete(path: string): void {
    this.#deleted.add(metaOf(this.files.get(path)!).id);
    this.#discard(path);
  }

  /** The user chooses another projects folder. The former one stays on the disk. */
  choose(dir: string): void {
    this.folders.set(this.#dir, this.files);
    this.files = this.folders.get(dir) ?? new Map();
    this.folders.delete(dir);
    this.#dir = dir;
  }

  flush(): void {
    this.#stateOnDisk = this.#state;
  }

  /** Kills the browser. */
  kill(): void {
    this.#state = this.#stateOnDisk;
  }

  /** One comparison; nothing when `fate` ended it. */
  async compare(remote: CloudStore, fate: Fate = async () => {}): Promise<SyncReport | undefined> {
    const dir = this.#dir;
    const agreed = JSON.parse(this.#state);
    const state = new Map<string, SyncEntry>(agreed.dir === dir ? agreed.entries : []);
    const deleted = new Set(this.#deleted);
    const known = new Set(deleted);
    try {
      const report = await syncProjects({
        local: withFate(this.#store(), fate),
        remote: withFate(remote, fate),
        isPartial: this.isPartial,
        mayRefill: false,
        now: this.#now(),
        state,
        keepState: () => {
          this.#state = JSON.stringify({ dir, entries: [...state] });
        },
        deleted,
        isOpen: (file) => this.open.has(file),
        hash: async (text) => sha256(text),
        pathId: async (text) => `f-${sha256(text).slice(0, 24)}`,
        newId: this.newId,
      });
      await fate('before');
      for (const id of known) if (!deleted.has(id)) this.#deleted.delete(id);
      return report;
    } catch {
      return undefined;
    }
  }

  /** Number of the next proposal folder. */
  #nextNumber(): number {
    const present = Array.from(this.files.keys(), (path) => Number(/^\d+/.exec(path) ?? 0));
    this.#number = 1 + Math.max(this.#number, ...present);
    return this.#number;
  }

  #discard(path: string): void {
    this.trash.set(`.trash/${this.#name}${++this.#discarded} ${path}`, this.files.get(path)!);
    this.files.delete(path);
  }

  #mustBe(path: string, modified: number | undefined): void {
    if (this.files.get(path)?.modified !== modified) throw new SyncConflictError();
  }

  #store(): LocalStore {
    const unlocked = (path: string) => {
      if (this.locked.has(path)) throw new Error('файл занят');
    };
    return {
      list: async () =>
        Array.from(this.files, ([file, stored]) => {
          const { id, name } = metaOf(stored);
          return { file, name, modified: stored.modified, save: saveName(stored.text), ...(id && { id }) };
        }),
      read: async (path) => {
        unlocked(path);
        this.reads += 1;
        const found = this.files.get(path);
        if (!found) throw new Error('файл не найден');
        return found;
      },
      save: async (path, text, { baseModified, keepTime, fresh }) => {
        const folder = path.slice(0, path.lastIndexOf('/') + 1);
        const isFree = ![...this.files.keys()].some((other) => other.startsWith(folder));
        const wanted = folder && (isFree || !fresh) ? path : `${this.#nextNumber()}_проект/${nameOf(path)}`;
        unlocked(wanted);
        this.#mustBe(wanted, baseModified);
        const { modified } = this.write(wanted, text, keepTime ? baseModified : undefined);
        return { file: wanted, modified };
      },
      rename: async (path, name) => {
        unlocked(path);
        const renamed = `${path.slice(0, path.lastIndexOf('/') + 1)}${name}`;
        const found = this.files.get(path);
        if (!found || this.files.has(renamed)) throw new Error('файла нет, или имя занято');
        this.files.delete(path);
        this.files.set(renamed, found);
        return { file: renamed, modified: found.modified };
      },
      trash: async (path, baseModified) => {
        unlocked(path);
        this.#mustBe(path, baseModified);
        this.#discard(path);
      },
      hasInTrash: async (id, save) =>
        [...this.trash.values()].some(
          (file) => saveName(file.text) === save || (metaOf(file).id === id && names(file.text, save)),
        ),
    };
  }
}

function withFate<Store extends object>(store: Store, fate: Fate): Store {
  const calls = Object.entries(store).map(([name, run]) => [
    name,
    async (...given: unknown[]) => {
      await fate('before');
      const result = await run(...given);
      await fate('after');
      return result;
    },
  ]);
  return Object.fromEntries(calls);
}
