// What stands where a room or the way through one of its doors is: the walls, trusses and columns of the old building,
// and other rooms.
import { memoByRef } from '../../memo.ts';
import { DOOR_WAY, doorwayOf, leadsInto, MEETING_M, type WaySize } from '../../placement/doorway.ts';
import { wallSeg } from '../../placement/wallRuns.ts';
import { buildingWallM, buildingWallRects, columnRects, columnsInside } from '../../plan/building.ts';
import { BUILDING_TOL } from '../../plan/buildingSides.ts';
import { outsideRects, overlaps, type PlanRect, TINY } from '../../plan/rects.ts';
import { isInLeftOut } from '../../plan/wallOwnership.ts';
import type { Chamber, Door, SiteBuilding } from '../../records.ts';
import { inRoom, type Remark, remark } from '../../remark.ts';
import { doorsOf } from '../../room/doorTypes.ts';
import { isCooled } from '../../room/purpose.ts';
import { numFixed, TOLERANCE } from '../../text/numbers.ts';
import { hallOf, type PlanRoom, type ProjectPlan } from '../planSpace.ts';

/** Space for hanging and mounting the ceiling under the trusses of the building, m. */
const UNDER_TRUSS_M = 0.3;
/** A door leads into a room this near behind it, m. */
const AT_WALL_M = 0.05;

export const planFaults = memoByRef((plan: ProjectPlan, chambers: readonly Chamber[]): Remark[] => {
  const machineRooms = plan.rooms.filter((_, i) => chambers[i]!.input.machineRoom);
  return chambers.flatMap((chamber, i) => {
    const room = plan.rooms[i]!;
    const doors = doorsOf(chamber.input);
    const given = {
      isOld: chamber.input.existingRoom === true,
      noWay: isCooled(chamber.input) ? machineRooms : [],
    };
    return inRoom(room.id, [
      ...(plan.building ? hallFaults(room, chamber, plan.building) : []),
      ...doors.flatMap((door, at) =>
        isInLeftOut(chambers, chamber, door)
          ? []
          : doorFaults(door, doors.length > 1 ? ` ${at + 1}` : '', room, plan, given),
      ),
    ]);
  });
});

/** What keeps a room from standing in the old building as it is drawn. */
function hallFaults(room: PlanRoom, { input }: Chamber, building: SiteBuilding): Remark[] {
  const isOnWall = buildingWallRects(building).some((wall) => overlaps(room, wall));
  const isInHall = !input.existingRoom && overlaps(room, hallOf(building));
  const highest = building.height - UNDER_TRUSS_M;
  const columns = isInHall ? columnsInside(room, building).length : 0;
  return [
    isOnWall &&
      remark('roomOnOldWall', 'Стоит поверх стены здания — передвиньте помещение или измените его размеры.'),
    isInHall &&
      room.height > highest + TOLERANCE &&
      remark(
        'roomOverOldTrusses',
        `Камера выше низа ферм здания (минус 0,3 м на подвес и монтаж): ${numFixed(highest, 1)} м.`,
      ),
    columns > 0 &&
      remark(
        'oldColumnsInRoom',
        `Внутри камеры колонн: ${columns}. Их нужно утеплить (обшить панелями) или сдвинуть камеру между осями.`,
      ),
  ].filter((one) => one !== false);
}

/**
 * What bars the way through a door, outside the room or inside it. `number`: of the door, where there are several;
 * `noWay`: rooms into which it must not lead; `isOld`: its room stands as the building does, drawn only roughly.
 */
function doorFaults(
  door: Door,
  number: string,
  room: PlanRoom,
  { rooms, building }: ProjectPlan,
  { noWay, isOld }: { noWay: readonly PlanRoom[]; isOld: boolean },
): Remark[] {
  const run = wallSeg(room, door.wall ?? 'wallA');
  const isInWay = (size: WaySize, thing: PlanRect) => overlaps(doorwayOf(door, run, size), thing, MEETING_M);
  const isWithin = (m: number, thing: PlanRect) => isInWay({ side: 0, outside: m, inside: m }, thing);
  const host = rooms.find(({ id }) => id === room.host);
  const others: (PlanRect & Pick<PlanRoom, 'name' | 'host'>)[] = [
    ...rooms.filter((other) => other !== room && other !== host),
    ...(host ? outsideRects(host).map((wall) => ({ ...wall, name: host.name })) : []),
  ].filter((other) => isInWay(DOOR_WAY.wall, other));
  // A room at the wall of the building has its doors through both walls.
  const walls = building ? buildingWallRects(building).filter((wall) => isInWay(DOOR_WAY.wall, wall)) : [];
  const isThrough = walls.some((wall) => isWithin(BUILDING_TOL + MEETING_M + TINY, wall));
  const atWallM = isThrough ? buildingWallM(building!) + BUILDING_TOL : AT_WALL_M;
  const isAtWall = (other: PlanRect) => isWithin(atWallM + MEETING_M, other);
  const apart = others.find((other) => !isAtWall(other));
  // A door leads on into what lies behind all of it, outside the room.
  const beside = others.find(
    (other) => isAtWall(other) && (other.host === room.id || !leadsInto(door, run, other)),
  );
  const wallName = apart ? `«${apart.name}»` : walls.length > 0 && !isThrough && !isOld && 'здания';
  const wrong = noWay.find((other) => isAtWall(other) && leadsInto(door, run, other));
  const isBarred = building && columnRects(building).some((column) => isInWay(DOOR_WAY.oldColumn, column));
  return [
    isBarred &&
      remark('doorAtOldColumn', `Перед дверью${number} стоит колонна здания — сдвиньте дверь или помещение.`),
    wallName &&
      remark(
        'doorNearWall',
        `Перед дверью${number} меньше 1 м до стены ${wallName} — сдвиньте дверь или помещение.`,
      ),
    wrong &&
      remark('doorToMachineRoom', `Дверь${number} ведёт в «${wrong.name}» — перенесите её на другую стену.`),
    beside &&
      remark('doorAtWall', `Дверь${number} попадает на стену «${beside.name}» — сдвиньте её вдоль стены.`),
  ].filter((one) => typeof one === 'object');
}
