// What the heating under the floors of new freezers takes from the mains. It hangs on no control panel of a room: the
// ground does not freeze faster while the room is cooled.
import { memoByRef } from '../memo.ts';
import type { BuildSettings, WorkingChamber } from '../records.ts';
import { canopyChambers, frameChambers } from './buildItems.ts';
import { usableBuild } from './buildSettings.ts';
import { floorAreas } from './floorAreas.ts';

/** A cable that keeps the ground under an insulated floor above zero, kW for each m². */
const HEATING_KW_PER_M2 = 0.015;

/** kW by the id of each room whose floor the construction part builds on a heated base. */
export const floorHeatingPower = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings | undefined): ReadonlyMap<string, number> => {
    if (!build?.enabled) return new Map();
    const { heatBelowC } = usableBuild(build);
    const floors = floorAreas([...canopyChambers(chambers), ...frameChambers(chambers)], chambers);
    return new Map(
      floors
        .filter(({ chamber }) => chamber.input.room.tRoom < heatBelowC)
        .map(({ chamber, floor }) => [chamber.id, floor * HEATING_KW_PER_M2]),
    );
  },
);
