// The buildings with frames of their own, with what their drawings are made of.
import { frameChambers } from '../../../../core/construction/buildItems.ts';
import type { FrameDesign } from '../../../../core/construction/frames/frame.ts';
import { designFrames } from '../../../../core/construction/frames/frames.ts';
import type { PanelLayout } from '../../../../core/construction/panels/panelSpec.ts';
import { warehousePanels } from '../../../../core/construction/panels/panels.ts';
import { type RoofKitItem, roofFasteners } from '../../../../core/construction/panels/roofKit.ts';
import { buildingsBeside, type OldBuilding } from '../../../../core/construction/steel/oldBuildings.ts';
import type { BuildSettings, WorkingChamber } from '../../../../core/records.ts';

export interface FrameSet {
  frame: FrameDesign;
  chamber: WorkingChamber;
  layout: PanelLayout;
  kit: RoofKitItem[];
  /** What stands beside it, in the room's own plan. */
  buildings: OldBuilding[];
}

export function frameSets(chambers: readonly WorkingChamber[], build: BuildSettings): FrameSet[] {
  if (frameChambers(chambers).length === 0) return [];
  const panels = warehousePanels(chambers, build);
  return designFrames(chambers, build).frames.flatMap((frame) => {
    const entry = panels.find(({ chamber }) => chamber.id === frame.chamberId);
    if (!entry) return [];
    const { chamber, layout } = entry;
    const kit = roofFasteners(layout.surfaces, frame.purlinAt.length);
    return [{ frame, chamber, layout, kit, buildings: buildingsBeside(chamber, chambers) }];
  });
}
