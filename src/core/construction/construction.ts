// The construction part of a project: whether it has one, and what it costs.
import { memoByRef } from '../memo.ts';
import type { BuildSettings, WorkingChamber } from '../records.ts';
import { isCooled } from '../room/purpose.ts';
import { roomsForChambers } from '../text/words.ts';
import { type BuildItem, canopyChambers, frameChambers, mergeItems } from './buildItems.ts';
import { designCanopy } from './canopy.ts';
import { designFrames } from './frames.ts';

/** Whether the canopy goes into the estimate and the proposal. */
export function canopyEnabled(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
): boolean {
  return build?.enabled === true && canopyChambers(chambers).length > 0;
}

export function hasConstruction(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
): boolean {
  return canopyEnabled(chambers, build) || (build?.enabled === true && frameChambers(chambers).length > 0);
}

/** Puts the texts of the construction part in the words of the object: without cold it has no chambers. */
export function roomWords(chambers: readonly WorkingChamber[]): (text: string) => string {
  return chambers.some(({ input }) => isCooled(input)) ? (text) => text : roomsForChambers;
}

/** Which new rooms have their floors in the price. */
export type FloorsBuilt = 'none' | 'some' | 'all';

export function floorsBuilt(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
): FloorsBuilt {
  if (!hasConstruction(chambers, build)) return 'none';
  const built = new Set([...canopyChambers(chambers), ...frameChambers(chambers)].map(({ id }) => id));
  const isAll = chambers.every(
    ({ id, input }) => input.existingRoom || built.has(id) || built.has(input.inside?.id ?? ''),
  );
  return isAll ? 'all' : 'some';
}

/** The cost lines of canopy and frames. Hangers in an existing building have theirs in every project. */
export const constructionItems = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings | undefined): BuildItem[] => {
    if (!build?.enabled) return [];
    const items = mergeItems(
      canopyEnabled(chambers, build) ? designCanopy(chambers, build).items : [],
      designFrames(chambers, build).items, // none without such rooms
    );
    const say = roomWords(chambers);
    return items.map((item) => ({ ...item, title: say(item.title), spec: say(item.spec) }));
  },
);
