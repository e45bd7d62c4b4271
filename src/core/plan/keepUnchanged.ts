// Records keep their identity while their content stays, so that what was worked out for them stays known.
import type { AnyChamber } from '../records.ts';

/** The new rooms; where one, or only its input, equals that of the list before, the old record stands in. */
export function keepUnchanged<C extends AnyChamber>(next: readonly C[], before: readonly AnyChamber[]): C[] {
  return next.map((chamber, i) => {
    const old = before[i];
    if (!old || !isEqual(chamber.input, old.input)) return chamber;
    const kept = { ...chamber, input: old.input };
    return isEqual(kept, old) ? (old as C) : kept;
  });
}

/** Compares plain records by content. */
function isEqual(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false;
  if (Array.isArray(a) !== Array.isArray(b)) return false;
  const keys = Object.keys(a);
  return (
    keys.length === Object.keys(b).length &&
    keys.every(
      (name) =>
        Object.hasOwn(b, name) &&
        isEqual((a as Record<string, unknown>)[name], (b as Record<string, unknown>)[name]),
    )
  );
}
