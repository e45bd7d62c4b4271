// What edits have brought about: the warnings that the program shows now and did not show before.
import { buildDesigns } from '../construction/buildDesigns.ts';
import { projectLoads } from '../loads/projectLoads.ts';
import { type CheckItem, collectChecks } from '../project/checks.ts';
import type { EditState } from '../project/editState.ts';
import { isBuilt } from '../project/objectTypes.ts';
import type { WorkingChamber } from '../records.ts';

/** A project with its rooms as they are shown. */
export interface CheckedProject {
  project: EditState;
  rooms: readonly WorkingChamber[];
}

/**
 * The warnings that the project has only after an edit: "Камера 1 · Планировка: стоит на плане поверх «Цех»: …". Prices
 * are not looked at.
 */
export function newChecks(before: CheckedProject, after: CheckedProject): string[] {
  const known = new Set(checksOf(before).map(keyOf));
  return checksOf(after)
    .filter((check) => !known.has(keyOf(check)))
    .map(({ where, text }) => `${where}: ${text}`);
}

function checksOf({ project, rooms }: CheckedProject): readonly CheckItem[] {
  const { build } = project;
  const designs = build && isBuilt(project) ? buildDesigns(rooms, build) : {};
  return collectChecks(rooms, projectLoads(rooms), 0, designs, build);
}

/** A room that is only renamed keeps its warnings. */
function keyOf({ screen, chamberId = '', text }: CheckItem): string {
  return [screen, chamberId, text].join('|');
}
