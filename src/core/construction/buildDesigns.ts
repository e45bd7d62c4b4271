// All that is built over and under the rooms of a project: the canopy, and the frames of rooms with their own roofs.
import { memoByRef } from '../memo.ts';
import type { BuildSettings, WorkingChamber } from '../records.ts';
import { canopyChambers, frameChambers } from './buildItems.ts';
import { type CanopyDesign, designCanopy } from './canopy.ts';
import { designFrames, type FramesDesign } from './frames.ts';

export interface BuildDesigns {
  /** Only where a room stands under it. */
  r?: CanopyDesign;
  /** Only where a room has a panel roof of its own. */
  pb?: FramesDesign;
}

/** With the settings as given: while the construction part is off, they know no floor under the rooms. */
export const buildDesigns = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings): BuildDesigns => ({
    ...(canopyChambers(chambers).length > 0 && { r: designCanopy(chambers, build) }),
    ...(frameChambers(chambers).length > 0 && { pb: designFrames(chambers, build) }),
  }),
);

/** Those about the common ground come from both. */
export function buildWarnings({ r, pb }: BuildDesigns): string[] {
  return [...new Set([...(r?.warnings ?? []), ...(pb?.warnings ?? [])])];
}
