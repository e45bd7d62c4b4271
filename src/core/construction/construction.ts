// The construction part of a project: whether it has one, and what it costs.
import { memoByRef } from '../memo.ts';
import type { BuildSettings, WorkingChamber } from '../records.ts';
import { numFixed, sumAsWritten, sumOf } from '../text/numbers.ts';
import { type BuildItem, canopyChambers, frameChambers, mergeItems } from './buildItems.ts';
import { designCanopy } from './canopy/canopy.ts';
import { designFrames } from './frames/frames.ts';
import { roomWords } from './roomWords.ts';

/** Whether the canopy goes into the estimate and the proposal. */
export function canopyEnabled(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
): boolean {
  return build?.enabled === true && canopyChambers(chambers).length > 0;
}

/** Whether frames of their own for some rooms go into the estimate and the proposal. */
export function framesEnabled(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
): boolean {
  return build?.enabled === true && frameChambers(chambers).length > 0;
}

export function hasConstruction(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
): boolean {
  return canopyEnabled(chambers, build) || framesEnabled(chambers, build);
}

/**
 * The quantities of the cost lines as lists print them, one decimal each. The steel to put up is the sum of what is
 * delivered, also as it reads.
 */
export function listedQuantities(items: readonly BuildItem[]): string[] {
  const steel = items.filter(({ unit, kind }) => unit === 'т' && kind === 'supply').map(({ qty }) => qty);
  return items.map(({ qty, unit }) => {
    const isAllSteel = unit === 'т' && Math.abs(qty - sumOf(steel)) < 0.005;
    return `${numFixed(isAllSteel ? sumAsWritten(steel, 1) : qty, unit === 'шт' ? 0 : 1)} ${unit}`;
  });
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
