import type { ModelElement } from '../plan/modelElement.ts';
import type { SceneLabel } from './sceneLabels.ts';
import type { SceneRoom } from './sceneRooms.ts';

/** All that a lit picture of the object shows, in metres; z is 0 on the rooms' floor. */
export interface SceneDescription {
  /** Equipment, goods, doors, existing rooms, and the canopy. */
  els: ModelElement[];
  /** One label for each room. */
  labels: SceneLabel[];
  rooms: SceneRoom[];
  canopy: boolean;
  /** Level of the ground; only under a canopy. */
  ground?: number;
}
