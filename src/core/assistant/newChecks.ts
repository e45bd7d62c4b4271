// What edits have brought about: the remarks that the program has now and did not have before.
import { type CheckedProject, collectChecks, whereOf } from '../project/checks/checks.ts';
import type { Remark, RemarkCode } from '../remark.ts';

export interface NewRemark {
  code: RemarkCode;
  /** "Камера 1 · Планировка" */
  where: string;
  text: string;
}

/** The remarks that the project has only after an edit. Prices are not looked at. */
export function newChecks(before: CheckedProject, after: CheckedProject): NewRemark[] {
  const known = new Set(collectChecks(before, 0).map(keyOf));
  return collectChecks(after, 0)
    .filter((one) => !known.has(keyOf(one)))
    .map((one) => ({ code: one.code, where: whereOf(one, after.chambers), text: one.text }));
}

/** A room that is only renamed keeps its remarks. */
function keyOf({ code, chamberId = '', text }: Remark): string {
  return [code, chamberId, text].join('|');
}
