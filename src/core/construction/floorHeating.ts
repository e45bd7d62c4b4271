// Which floors stand on a heated base, so that the ground under a freezer does not freeze and rise.
import { memoByRef } from '../memo.ts';
import { sharePlan } from '../placement/units.ts';
import type { AnyChamber, BuildSettings, WorkingChamber } from '../records.ts';
import { canopyChambers, frameChambers } from './buildItems.ts';
import { usableBuild } from './buildSettings.ts';
import { roomsBuiltWith } from './floorAreas.ts';

/** Whether the base is heated where the construction part builds the floor. */
export function isBaseHeated(
  { input }: AnyChamber,
  { heatBelowC }: Pick<BuildSettings, 'heatBelowC'>,
): boolean {
  return input.room.tRoom < heatBelowC;
}

/** The working list that knows which of its floors the construction part heats. Without any it stays the same. */
export const withHeatedFloors = memoByRef(
  (rooms: readonly WorkingChamber[], build: BuildSettings | undefined): readonly WorkingChamber[] => {
    if (!build?.enabled) return rooms;
    const settings = usableBuild(build);
    const built = roomsBuiltWith([...canopyChambers(rooms), ...frameChambers(rooms)], rooms);
    const heated = built.filter((room) => isBaseHeated(room, settings)).map(({ id }) => id);
    return heated.length > 0 ? marked(rooms, heated.join('\n')) : rooms;
  },
);

/** `ids`: one a line, so that settings that heat the same floors give the same list. */
const marked = memoByRef((rooms: readonly WorkingChamber[], ids: string): readonly WorkingChamber[] => {
  const heated = new Set(ids.split('\n'));
  const list = rooms.map((room) => (heated.has(room.id) ? withHeatedFloor(room) : room));
  sharePlan(list, rooms);
  return list;
});

const withHeatedFloor = memoByRef(
  (room: WorkingChamber): WorkingChamber => ({ ...room, input: { ...room.input, heatedFloor: true } }),
);
