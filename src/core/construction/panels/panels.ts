// The panels of all rooms of a project, every shared wall and common ceiling once.
import { memoByContent, memoByRef } from '../../memo.ts';
import { type WallOwnership, wallOwnership } from '../../plan/wallOwnership.ts';
import type { BuildSettings, WallId, WorkingChamber } from '../../records.ts';
import { floorBuildUpMm } from '../ground/groundLevels.ts';
import { type CeilingGroup, contourCeilingLayout, contourCeilingOf } from './commonCeilings.ts';
import { type PanelSurface, panelSettings } from './panelCut.ts';
import { panelLayout } from './panelLayout.ts';
import type { PanelLayout } from './panelSpec.ts';

export interface ChamberPanels {
  chamber: WorkingChamber;
  /** Walls that the room does not build, and what neighbours mean for the others. */
  skipped: WallId[];
  shares: WallOwnership['walls'];
  raise: WallOwnership['raise'];
  /** The common ceiling that the room carries. */
  contour?: CeilingGroup;
  /** Name of the room that carries the ceiling over this one. */
  ceilingBy?: string;
  layout: PanelLayout;
}

/** Panels of the rooms to be built, in list order. */
export const warehousePanels = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings | undefined): ChamberPanels[] => {
    const groups = contourCeilingOf(chambers, build);
    return chambers
      .filter(({ input }) => !input.existingRoom)
      .map((chamber): ChamberPanels => {
        const ownership = wallOwnership(chambers, chamber.id);
        const group = groups.find(({ ids }) => ids.includes(chamber.id));
        const carries = group?.ids[0] === chamber.id;
        let ceiling: PanelSurface[] | undefined;
        if (group && build) {
          const { widthMm } = panelSettings(chamber.input);
          ceiling = carries ? contourCeilingLayout(group, chambers, build, widthMm) : [];
        }
        return {
          chamber,
          skipped: ownership.skip,
          shares: ownership.walls,
          raise: ownership.raise,
          ...(group && (carries ? { contour: group } : { ceilingBy: group.names[0]! })),
          layout: layoutOf(chamber.input, ownership, build ? floorBuildUpMm(build, chamber) : 0, ceiling),
        };
      });
  },
);

/** An edit next door rarely changes what a room builds. */
const layoutOf = memoByContent(panelLayout);
