// Data packs as the browser keeps them, in a database of its own: they are too large for its plain storage.
import type { PackName } from '../../core/data/dataPacks.ts';
import { readText, writeText } from '../kit/browserStorage.ts';

export interface DataPackRecord {
  name: string;
  version: string;
  /** The day of its table, ms. */
  made: number;
  /** The public key that vouched for it. */
  key: string;
  /** The text as it came, letter by letter. */
  text: string;
}

export interface PackStore {
  all: () => Promise<DataPackRecord[]>;
  /** Stores a pack in place of the one of the same name. */
  put: (pack: DataPackRecord) => Promise<void>;
  remove: (name: string) => Promise<void>;
  clear: () => Promise<void>;
}

/** Versions of the packs in force as long as the page is open; the other tables are the built-in ones. */
export const appliedPackVersions = new Map<PackName, string>();

/** Tells the start whether it has to wait for the database. */
const HAS_PACKS_KEY = 'nivalo-calc:data-packs';

export function hasPacks(): boolean {
  return readText(HAS_PACKS_KEY) !== '';
}

let store: PackStore | undefined;

export function packStore(): PackStore {
  store ??= typeof indexedDB === 'undefined' ? inMemory() : inDatabase();
  return store;
}

/** Removes all packs: the built-in tables come back at the next start. */
export async function resetDataPacks(): Promise<void> {
  await packStore().clear();
}

function inDatabase(): PackStore {
  const run = async <Result>(
    mode: IDBTransactionMode,
    ask: (packs: IDBObjectStore) => IDBRequest<Result>,
  ): Promise<Result> => {
    const opening = indexedDB.open('kelvora-data', 1);
    opening.onupgradeneeded = () => opening.result.createObjectStore('packs', { keyPath: 'name' });
    const database = await resultOf(opening);
    try {
      const transaction = database.transaction('packs', mode);
      const done = new Promise<void>((resolve, reject) => {
        transaction.oncomplete = () => resolve();
        transaction.onabort = () => reject(transaction.error);
      });
      const [result] = await Promise.all([resultOf(ask(transaction.objectStore('packs'))), done]);
      return result;
    } finally {
      database.close();
    }
  };
  return {
    async all() {
      const packs = await run('readonly', (stored) => stored.getAll());
      writeText(HAS_PACKS_KEY, packs.length > 0 ? 'yes' : '');
      return packs;
    },
    async put(pack) {
      await run('readwrite', (stored) => stored.put(pack));
      writeText(HAS_PACKS_KEY, 'yes');
    },
    async remove(name) {
      await run('readwrite', (stored) => stored.delete(name));
    },
    async clear() {
      await run('readwrite', (stored) => stored.clear());
      writeText(HAS_PACKS_KEY, '');
    },
  };
}

function resultOf<Result>(request: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

function inMemory(): PackStore {
  const packs = new Map<string, DataPackRecord>();
  return {
    all: async () => [...packs.values()],
    put: async (pack) => void packs.set(pack.name, pack),
    remove: async (name) => void packs.delete(name),
    clear: async () => packs.clear(),
  };
}
