// All that is built over and under the rooms of a project: the canopy, and the frames of rooms with their own roofs.
import { memoByRef } from '../memo.ts';
import type { BuildSettings, WorkingChamber } from '../records.ts';
import { canopyChambers, frameChambers } from './buildItems.ts';
import { type CanopyDesign, designCanopy } from './canopy/canopy.ts';
import { designFrames, type FramesDesign } from './frames/frames.ts';

export interface BuildDesigns {
  /** The canopy; absent where no room stands under one. */
  r?: CanopyDesign;
  /** The frames; absent where no room has a panel roof of its own. */
  pb?: FramesDesign;
}

/** The designs with the settings as given: while the construction part is off, they know no floor under the rooms. */
export const buildDesigns = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings): BuildDesigns => ({
    ...(canopyChambers(chambers).length > 0 && { r: designCanopy(chambers, build) }),
    ...(frameChambers(chambers).length > 0 && { pb: designFrames(chambers, build) }),
  }),
);
