// What edits have brought about: the warnings that the program shows now and did not show before.
import type { CheckItem } from '../project/checks/checkItem.ts';
import { type CheckedProject, collectChecks } from '../project/checks/checks.ts';

/**
 * The warnings that the project has only after an edit: "Камера 1 · Планировка: стоит на плане поверх «Цех»: …". Prices
 * are not looked at.
 */
export function newChecks(before: CheckedProject, after: CheckedProject): string[] {
  const known = new Set(collectChecks(before, 0).map(keyOf));
  return collectChecks(after, 0)
    .filter((check) => !known.has(keyOf(check)))
    .map(({ where, text }) => `${where}: ${text}`);
}

/** A room that is only renamed keeps its warnings. */
function keyOf({ screen, chamberId = '', text }: CheckItem): string {
  return [screen, chamberId, text].join('|');
}
