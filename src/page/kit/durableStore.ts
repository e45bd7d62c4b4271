// What has to be on the disk at once. The browser writes its plain storage there up to a minute late: a killed one has
// forgotten what it kept last.
const DATABASE = 'kelvora';
const RECORDS = 'sent';

/** The record kept under a key; nothing when there is none. */
export async function readDurable(key: string): Promise<unknown> {
  return run('readonly', (records) => records.get(key));
}

/** Done when the record is on the disk. */
export async function keepDurable(key: string, record: unknown): Promise<void> {
  await run('readwrite', (records) => records.put(record, key));
}

let opening: Promise<IDBDatabase> | undefined;

async function run(mode: IDBTransactionMode, ask: (records: IDBObjectStore) => IDBRequest): Promise<unknown> {
  opening ??= openDatabase();
  try {
    const transaction = (await opening).transaction(RECORDS, mode, { durability: 'strict' });
    const request = ask(transaction.objectStore(RECORDS));
    return await new Promise((resolve, reject) => {
      transaction.oncomplete = () => resolve(request.result);
      transaction.onabort = () => reject(transaction.error);
    });
  } catch (error) {
    opening = undefined; // a full disk ends it for good
    throw error;
  }
}

function openDatabase(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open(DATABASE, 1);
    request.onupgradeneeded = () => request.result.createObjectStore(RECORDS);
    request.onsuccess = () => {
      // The browser ends it for all windows when one of them fails, and when the user clears its data.
      request.result.onclose = () => {
        opening = undefined;
      };
      resolve(request.result);
    };
    request.onerror = () => reject(request.error);
  });
}
