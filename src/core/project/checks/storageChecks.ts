// Stored goods that have no place or that nobody gets at, among the checks of the project.
import { memoByRef } from '../../memo.ts';
import type { WorkingChamber } from '../../records.ts';
import { isFault } from '../../remark.ts';
import { storageLayout } from '../../storage/storage.ts';
import { upperFirst } from '../../text/words.ts';
import { type CheckItem, listed } from './checkItem.ts';

export const storageChecks = memoByRef((rooms: readonly WorkingChamber[]): CheckItem[] =>
  rooms
    .filter(({ input }) => !input.existingRoom)
    .flatMap((room) =>
      (storageLayout(room.input)?.remarks ?? [])
        .filter(isFault)
        .map((one) => listed({ ...one, text: `${upperFirst(one.text)}.` }, room)),
    ),
);
