// Records keep their identity while their content stays, so that what was worked out for them stays known.
import { isEqualRecord } from '../plainRecords.ts';
import type { AnyChamber } from '../records.ts';

/** The new rooms; where one, or only its input, equals that of the list before, the old record stands in. */
export function keepUnchanged<C extends AnyChamber>(next: readonly C[], before: readonly AnyChamber[]): C[] {
  return next.map((chamber, i) => {
    const old = before[i];
    if (!old || !isEqualRecord(chamber.input, old.input)) return chamber;
    const kept = { ...chamber, input: old.input };
    return isEqualRecord(kept, old) ? (old as C) : kept;
  });
}
