// Which versions of project files this window has sent. The browser writes its storage to the disk up to a minute
// late, and with it the draft; this small record is there at once. After a killed window it tells an outdated
// draft from edits that lie nowhere else.
import { isRecord } from '../../core/plainRecords.ts';
import { randomId } from '../kit/ids.ts';

const STORE = 'sent';
const KEPT = 20;

export interface SentSaves {
  /** Marks the drafts of this window. */
  windowId: string;
  /** Notes the `savedAt` of a save; not waited for. */
  note: (savedAt: string) => void;
  /** What the window of a draft had sent before it ended. */
  before: (draftWindow: string) => Promise<readonly string[]>;
}

export function sentSaves(): SentSaves {
  const windowId = randomId('w-');
  const opening = openDatabase();
  const earlier = opening.then(read).catch(() => undefined);
  let sent: string[] = [];
  return {
    windowId,
    note(savedAt) {
      sent = [...sent, savedAt].slice(-KEPT);
      const record = { windowId, sent };
      // Not before the record of the last window was read.
      earlier.then(async () => write(await opening, record)).catch(() => {}); // the user is asked then
    },
    async before(draftWindow) {
      const record = await earlier;
      if (!isRecord(record) || record.windowId !== draftWindow || !Array.isArray(record.sent)) return [];
      return record.sent;
    },
  };
}

function openDatabase(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open('kelvora', 1);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE);
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

function read(database: IDBDatabase): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const request = database.transaction(STORE).objectStore(STORE).get(STORE);
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

function write(database: IDBDatabase, record: unknown): void {
  database.transaction(STORE, 'readwrite', { durability: 'strict' }).objectStore(STORE).put(record, STORE);
}
