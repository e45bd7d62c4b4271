import { designCanopy } from '../construction/canopy/canopy.ts';
import { canopyEnabled } from '../construction/construction.ts';
import type { BuildSettings, WorkingChamber } from '../records.ts';
import { canopyScene } from './canopyScene.ts';
import type { SceneDescription } from './sceneDescription.ts';
import { warehouseScene } from './warehouseScene.ts';

/** What the lit picture of the whole object shows: the warehouse, under its canopy where it has one. */
export function objectScene(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
): SceneDescription {
  return build && canopyEnabled(chambers, build)
    ? canopyScene(chambers, designCanopy(chambers, build), build)
    : warehouseScene(chambers);
}
