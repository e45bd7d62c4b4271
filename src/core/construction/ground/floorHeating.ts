// The floors that stand on a heated base, so that the ground under a freezer does not freeze and rise.
import { memoByRef } from '../../memo.ts';
import type { AnyChamber, BuildSettings, WorkingChamber } from '../../records.ts';
import { usableBuild } from '../buildSettings.ts';
import { type FloorArea, soldFloors } from './floorAreas.ts';

/** A cable that keeps the ground under an insulated floor above zero, kW for each m². */
const HEATING_KW_PER_M2 = 0.015;

/** Whether the base is heated where the construction part builds the floor. */
export function isBaseHeated(
  { input }: AnyChamber,
  { heatBelowC }: Pick<BuildSettings, 'heatBelowC'>,
): boolean {
  return input.room.tRoom < heatBelowC;
}

/** The floors whose heating is sold. */
function heatedFloors(chambers: readonly WorkingChamber[], build: BuildSettings | undefined): FloorArea[] {
  if (!build?.enabled) return [];
  const settings = usableBuild(build);
  return soldFloors(chambers, build).filter(({ chamber }) => isBaseHeated(chamber, settings));
}

/**
 * Power that the heated floors take from the mains, kW by the id of the room. The heating belongs to no control panel
 * of a room: the ground does not freeze faster while the room is cooled.
 */
export const floorHeatingPower = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings | undefined): ReadonlyMap<string, number> =>
    new Map(
      heatedFloors(chambers, build).map(({ chamber, floor }) => [chamber.id, floor * HEATING_KW_PER_M2]),
    ),
);

/** The working list that knows which of its floors are heated. Without any it stays the same. */
export const withHeatedFloors = memoByRef(
  (rooms: readonly WorkingChamber[], build: BuildSettings | undefined): readonly WorkingChamber[] => {
    const heated = heatedFloors(rooms, build).map(({ chamber }) => chamber.id);
    return heated.length > 0 ? marked(rooms, heated.join('\n')) : rooms;
  },
);

/** `ids`: one a line, so that settings that heat the same floors give the same list. */
const marked = memoByRef((rooms: readonly WorkingChamber[], ids: string): readonly WorkingChamber[] => {
  const heated = new Set(ids.split('\n'));
  return rooms.map((room) => (heated.has(room.id) ? withHeatedFloor(room) : room));
});

const withHeatedFloor = memoByRef(
  (room: WorkingChamber): WorkingChamber => ({ ...room, input: { ...room.input, heatedFloor: true } }),
);
