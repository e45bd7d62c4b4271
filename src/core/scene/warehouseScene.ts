import { memoByRef } from '../memo.ts';
import type { WorkingChamber } from '../records.ts';
import { doorElements } from './doorElements.ts';
import type { SceneDescription } from './sceneDescription.ts';
import { sceneLabels } from './sceneLabels.ts';
import { sceneRooms } from './sceneRooms.ts';
import { warehouseExtraElements } from './warehouseModel.ts';

/** The warehouse without a canopy. */
export const warehouseScene = memoByRef(
  (chambers: readonly WorkingChamber[]): SceneDescription => ({
    els: [...warehouseExtraElements(chambers), ...doorElements(chambers)],
    labels: sceneLabels(chambers),
    rooms: sceneRooms(chambers),
    canopy: false,
  }),
);
