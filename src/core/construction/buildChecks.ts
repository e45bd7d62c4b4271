// What an engineer should look at in the construction part.
import { memoByRef } from '../memo.ts';
import type { BuildSettings, WorkingChamber } from '../records.ts';
import type { Remark } from '../remark.ts';
import { buildDesigns } from './buildDesigns.ts';
import { usableBuild } from './buildSettings.ts';
import { canopyRemarks } from './canopy/canopyChecks.ts';
import { trussLayout } from './canopy/trussLayout.ts';
import { checkColumns } from './columnChecks.ts';
import { frameHeightRemarks } from './frames/frameHeights.ts';
import { frameTitle } from './frames/frames.ts';
import { roofsBesideRemarks } from './frames/roofsBeside.ts';
import { groundRemarks } from './ground/groundLevels.ts';

/** First what stands in the way, then what is too weak, then what is not known of the ground. */
export const buildRemarks = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings): Remark[] => {
    const designs = buildDesigns(chambers, build);
    const { r: canopy, pb } = designs;
    const ground = canopy?.ground ?? pb?.floor.ground;
    if (!ground) return [];
    const settings = usableBuild(build);
    const remarks = [
      ...checkColumns(designs, chambers, settings),
      ...(canopy ? canopyRemarks(trussLayout(chambers, settings), canopy.H, chambers, settings) : []),
      ...(canopy?.remarks ?? []),
      ...(pb?.frames ?? []).flatMap((frame, _, frames) =>
        [
          ...roofsBesideRemarks(frame.chamberId, chambers),
          ...frameHeightRemarks(frame, chambers),
          ...frame.remarks,
        ].map((one) => ({ ...one, text: frameTitle(frame, frames) + one.text })),
      ),
      ...groundRemarks(ground, settings),
    ];
    // How many middle rows there are is worth saying where they are in nobody's way.
    const areInRooms = remarks.some(({ code }) => code === 'columnInRoom');
    const told = remarks.filter(({ code }) => !areInRooms || code !== 'middleColumns');
    // Canopy and frames may have the same doubt.
    return [...new Map(told.map((one) => [one.text, one])).values()];
  },
);
