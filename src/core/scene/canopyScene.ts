/*
 * Builds the scene of a warehouse that stands under a canopy. The canopy's own elements are used
 * as the model gives them, while equipment, doors, labels and rooms are worked out on the
 * warehouse plan and then turned into the canopy's axes, so everything meets in one system.
 */
import type { CanopyDesign } from '../construction/canopy/canopy.ts';
import { canopyModel, toCanopyElements, toCanopyPoint } from '../construction/canopy/canopyModel.ts';
import { memoByRef } from '../memo.ts';
import type { BuildSettings, WorkingChamber } from '../records.ts';
import { doorElements } from './doorElements.ts';
import type { SceneDescription } from './sceneDescription.ts';
import { sceneLabels } from './sceneLabels.ts';
import { type PlanMap, sceneRooms } from './sceneRooms.ts';
import { warehouseExtraElements } from './warehouseModel.ts';

/** The warehouse under its canopy, in the canopy's own directions. */
export const canopyScene = memoByRef(
  (chambers: readonly WorkingChamber[], canopy: CanopyDesign, build: BuildSettings): SceneDescription => {
    const map: PlanMap = (point) => toCanopyPoint(canopy, build, point);
    // Rooms to be built come as `rooms` below, so of the 'chambers' layer only existing ones stay;
    // otherwise new rooms would appear twice.
    const steel = canopyModel(canopy, build).filter(
      ({ layer, tone }) =>
        layer !== 'grid' && layer !== 'hangers' && (layer !== 'chambers' || tone === 'existing'),
    );
    const content = [...warehouseExtraElements(chambers), ...doorElements(chambers)];
    return {
      els: [...steel, ...toCanopyElements(canopy, build, content)],
      labels: sceneLabels(chambers, map),
      rooms: sceneRooms(chambers, map, build),
      canopy: true,
      ground: canopy.ground.z,
    };
  },
);
