// Which versions of project files this window has sent. After a killed window it tells an outdated draft, which the
// browser had not written to the disk yet, from edits that lie nowhere else.
import { isRecord } from '../../core/plainRecords.ts';
import { keepDurable, readDurable } from '../kit/durableStore.ts';
import { randomId } from '../kit/ids.ts';
import { PLACES, placeKey } from '../kit/windowPlaces.ts';

const KEY = 'sent';
const KEPT = 20;

export interface SentSaves {
  /** Marks the drafts of this window. */
  windowId: string;
  /** Notes the `savedAt` of a save; not waited for. */
  note: (savedAt: string) => void;
  /** What the window of a draft had sent before it ended. */
  before: (draftWindow: string) => Promise<readonly string[]>;
}

/** The saves that this window has sent. `place`: that of the window in its browser. */
export function sentSaves(place: number): SentSaves {
  const windowId = randomId('w-');
  const recordIn = (one: number) => readDurable(placeKey(KEY, one)).catch(() => undefined);
  const earlier = recordIn(place);
  let sent: string[] = [];
  return {
    windowId,
    note(savedAt) {
      sent = [...sent, savedAt].slice(-KEPT);
      const record = { windowId, sent };
      // Written only after the record of the last window was read.
      earlier.then(() => keepDurable(placeKey(KEY, place), record)).catch(() => {}); // the user is asked then
    },
    async before(draftWindow) {
      const records = [await earlier, ...(await Promise.all(PLACES.map(recordIn)))];
      const record = records.filter(isRecord).find(({ windowId: id }) => id === draftWindow);
      return Array.isArray(record?.sent) ? record.sent : [];
    },
  };
}
