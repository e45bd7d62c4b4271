// What stands in the rooms on the equipment plan of a proposal: coolers with their air, units, pipes and doors.
import type { CoolerSpot } from '../../../core/placement/coolerSpots.ts';
import type { UnitPlan, WarehousePlan } from '../../../core/placement/units.ts';
import { doorPoint } from '../../../core/placement/wallRuns.ts';
import type { ChamberRect } from '../../../core/plan/places.ts';
import { rightOf, topOf } from '../../../core/plan/rects.ts';
import { doorsInWalls, wallOwnership } from '../../../core/plan/wallOwnership.ts';
import type { PlanPoint, WallId, WorkingChamber } from '../../../core/records.ts';
import { isAlongX, OUT, WALLS } from '../../../core/room/surfaces.ts';
import { clamp } from '../../../core/text/numbers.ts';
import { boxAround, overlapArea, type ScreenBox } from '../boxes.ts';
import { chamberNumbers, condenserBox, unitBox } from '../units/unitsPlanShapes.ts';
import type { EquipmentPicture } from './equipmentPicture.ts';

export type Line = readonly [from: PlanPoint, to: PlanPoint];

export interface UnitSign {
  box: ScreenBox;
  isOnRoof: boolean;
}

/** The equipment of one room. */
export interface RoomSigns {
  chamberId: string;
  number: string;
  coolers: readonly { box: ScreenBox; arrows: readonly Line[] }[];
  routes: readonly (readonly PlanPoint[])[];
  unit: UnitSign;
  /**
   * The pipes and the condenser of a unit in the machine room. A condenser on the roof above it has no sign where units
   * stand close.
   */
  machine?: { route: readonly PlanPoint[]; condenser?: UnitSign };
  /** A line to the rooms, from a unit that stands near them. */
  link?: Line;
}

export interface DoorSign {
  chamberId: string;
  wall: WallId;
  widthMm: number;
  box: ScreenBox;
}

/** Arrows show the direction of the air, not all of its way. */
const ARROW_SHARE = 0.42;
const LONGEST_THROW_M = 30;
/** A wall cooler stands a little before the point that stands for it. */
const OFF_WALL = 4;
const DOOR_DEPTH = 5;
/** A unit farther from the rooms has no line to them, m. */
const LINKED_M = 6;

export function equipmentSigns(
  chambers: readonly WorkingChamber[],
  { places, plans }: WarehousePlan,
  picture: EquipmentPicture,
): RoomSigns[] {
  const numbers = chamberNumbers(chambers, plans);
  const own = picture.rooms.filter(({ look }) => look !== 'existing').map(({ chamber }) => chamber.id);
  const rooms = places.filter(({ id }) => own.includes(id));
  const onPicture = ({ x, y }: PlanPoint) => ({ x: picture.x(x), y: picture.y(y) });
  const units = plans.map(({ outdoor }) => unitBox(picture, picture, outdoor));
  const showsRoof = hasRoomOnRoof(picture, plans, units);
  return plans.map((plan, i) => {
    const { chamberId, outdoor, machine } = plan;
    const link = linkOf(plan, rooms);
    return {
      chamberId,
      number: numbers.get(chamberId)!,
      coolers: plan.coolers.map((spot) => coolerSign(spot, plan.throwM, picture)),
      routes: plan.route.map((path) => path.map(onPicture)),
      unit: { box: units[i]!, isOnRoof: outdoor.kind === 'roof' },
      ...(machine && {
        machine: {
          route: machine.route.map(onPicture),
          ...((machine.condenser.kind !== 'roof' || showsRoof) && {
            condenser: {
              box: condenserBox(picture, picture, machine.condenser),
              isOnRoof: machine.condenser.kind === 'roof',
            },
          }),
        },
      }),
      ...(link && { link: [onPicture(link[0]), onPicture(link[1])] }),
    };
  });
}

/** Condensers on the roof of the machine room lie right above their units, where there may be no room for signs. */
function hasRoomOnRoof(
  picture: EquipmentPicture,
  plans: readonly UnitPlan[],
  units: readonly ScreenBox[],
): boolean {
  return plans.every(({ machine }, i) => {
    if (machine?.condenser.kind !== 'roof') return true;
    const box = condenserBox(picture, picture, machine.condenser);
    return units.every((unit, j) => i === j || overlapArea(box, unit) < 0.1 * box.w * box.h);
  });
}

function coolerSign({ wall, mount, ...at }: CoolerSpot, throwM: number, picture: EquipmentPicture) {
  const { coolerLength, coolerDepth, scale } = picture;
  const isOnCeiling = mount === 'ceiling';
  const inward = { x: -OUT[wall].x, y: OUT[wall].y };
  const off = isOnCeiling ? 0 : OFF_WALL;
  const x = picture.x(at.x) + off * inward.x;
  const y = picture.y(at.y) + off * inward.y;
  const [w, h] = isAlongX(wall) ? [coolerLength, coolerDepth] : [coolerDepth, coolerLength];
  const start = coolerDepth / 2 + 3;
  const end = Math.max(start, Math.min(throwM, LONGEST_THROW_M) * scale * ARROW_SHARE);
  const point = (away: number) => ({ x: x + away * inward.x, y: y + away * inward.y });
  const arrows = (isOnCeiling ? [1, -1] : [1]).map((side): Line => [point(side * start), point(side * end)]);
  return { box: boxAround(x, y, w, h), arrows };
}

/** The line from the nearest point of the rooms to a unit outside. */
function linkOf({ outdoor, machine }: UnitPlan, rooms: readonly ChamberRect[]): Line | undefined {
  if (machine || outdoor.kind === 'roof') return undefined;
  const distance = (p: PlanPoint) => Math.hypot(p.x - outdoor.x, p.y - outdoor.y);
  const [nearest] = rooms
    .map((rect) => ({
      x: clamp(outdoor.x, rect.x, rightOf(rect)),
      y: clamp(outdoor.y, rect.y, topOf(rect)),
    }))
    .filter((point) => distance(point) >= 0.05)
    .sort((a, b) => distance(a) - distance(b));
  return nearest && distance(nearest) < LINKED_M ? [nearest, outdoor] : undefined;
}

export function unitBoxes({ unit, machine }: RoomSigns): ScreenBox[] {
  return [unit, machine?.condenser].flatMap((sign) => sign?.box ?? []);
}

/** The doors of the rooms to build, each across its wall. */
export function doorSigns(
  chambers: readonly WorkingChamber[],
  picture: EquipmentPicture,
  places: readonly ChamberRect[],
): DoorSign[] {
  return picture.rooms.flatMap(({ chamber, look }) => {
    if (look === 'existing') return [];
    const rect = places.find(({ id }) => id === chamber.id)!;
    return doorsInWalls(chambers, chamber).map((door) => {
      const { wall = 'wallA', width } = door;
      const at = doorPoint(rect, door);
      const length = width * picture.scale;
      const [w, h] = isAlongX(wall) ? [length, DOOR_DEPTH] : [DOOR_DEPTH, length];
      const box = boxAround(picture.x(at.x), picture.y(at.y), w, h);
      return { chamberId: chamber.id, wall, widthMm: 1000 * width, box };
    });
  });
}

/** Half the width of a wall's line. */
const HALF_WALL = 0.8;

/** The borders between rooms whose partition is left out: they are one room there. */
export function openBorders(
  chambers: readonly WorkingChamber[],
  { x, y }: EquipmentPicture,
  places: readonly ChamberRect[],
): Line[] {
  return places.flatMap((rect) => {
    const { walls } = wallOwnership(chambers, rect.id);
    return WALLS.flatMap((wall) => {
      // Both rooms know of the border.
      const open = (walls[wall]?.taken ?? []).filter(({ off, chamberId }) => off && rect.id < chamberId);
      return open.map(({ a0, a1 }): Line => {
        if (isAlongX(wall)) {
          const at = y(wall === 'wallB' ? rect.y : topOf(rect));
          return [
            { x: x(rect.x + a0) + HALF_WALL, y: at },
            { x: x(rect.x + a1) - HALF_WALL, y: at },
          ];
        }
        const at = x(wall === 'wallA' ? rect.x : rightOf(rect));
        return [
          { x: at, y: y(rect.y + a0) - HALF_WALL },
          { x: at, y: y(rect.y + a1) + HALF_WALL },
        ];
      });
    });
  });
}
