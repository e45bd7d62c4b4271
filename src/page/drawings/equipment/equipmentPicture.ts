// How the equipment plan of a proposal lies in its picture: 760 units wide, however wide it is printed, y downwards.
import type { UnitSpot } from '../../../core/placement/unitSpots.ts';
import { columnsOnPlan, type WarehousePlan } from '../../../core/placement/units.ts';
import { buildingOf } from '../../../core/plan/building.ts';
import type { ChamberRect } from '../../../core/plan/places.ts';
import { overlaps, type PlanRect, rectInside, rightOf, topOf } from '../../../core/plan/rects.ts';
import type { PlanPoint, WorkingChamber } from '../../../core/records.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import { clamp } from '../../../core/text/numbers.ts';
import { boxAroundAll, boxAroundPoints, type ScreenBox } from '../boxes.ts';
import { type PlacedBuilding, type PlanScale, unitSpots } from '../units/unitsPlanPicture.ts';
import { columnBox, roomBox } from '../units/unitsPlanShapes.ts';
import { type MeasuredWalls, measuredWalls, type PlanSide } from './equipmentWalls.ts';
import { shownHall } from './shownHall.ts';

const WIDTH = 760;
/** Height of a row of axis bubbles beyond the plan. */
const AXES = 36;
/** Height of a further line of dimensions. */
const NEXT_LINE = 22;
/** Space around a unit outside, m. */
const UNIT_ROOM_M = 0.8;

export interface DrawnRoom {
  chamber: WorkingChamber;
  box: ScreenBox;
  look: 'cold' | 'warm' | 'existing';
  /** The rooms that stand inside it. */
  inner: readonly ScreenBox[];
}

export interface EquipmentPicture extends PlanScale {
  width: number;
  /** Height without what stands out of the plan: labels and chains of dimensions may need more. */
  height: number;
  /** Rooms in the order to draw them: existing ones below the others, a room below those that stand in it. */
  rooms: readonly DrawnRoom[];
  walls: MeasuredWalls;
  /** The box around the rooms to build. */
  plan: ScreenBox;
  building?: PlacedBuilding;
  /** What is shown of the building, m. */
  hall?: PlanRect;
  /** The columns in the rooms and in what is shown of the building. */
  columns: readonly ScreenBox[];
  /** Sizes of the symbols. */
  unit: number;
  coolerLength: number;
  coolerDepth: number;
}

/** Where everything on the plan of the equipment lies; nothing for a project without a room to build. */
export function equipmentPicture(
  chambers: readonly WorkingChamber[],
  { places, plans }: WarehousePlan,
  maxH: number,
): EquipmentPicture | undefined {
  const existing = new Set(chambers.filter(({ input }) => input.existingRoom).map(({ id }) => id));
  const own = places.filter(({ id }) => !existing.has(id));
  if (own.length === 0) return undefined;
  const walls = measuredWalls(own);
  const building = buildingOf(chambers, chambers[0]!.id);

  const points: PlanPoint[] = [
    ...places.flatMap((rect) => [rect, { x: rightOf(rect), y: topOf(rect) }]),
    ...plans.flatMap(unitSpots).flatMap(roomAround),
  ];
  const hall = building && shownHall(building, places);
  if (hall) points.push(hall, { x: rightOf(hall), y: topOf(hall) });
  const { x: left, y: bottom, w: length, h: width } = boxAroundPoints(points);

  const axes = building ? AXES : 0;
  const lines = (side: PlanSide, more: number) => NEXT_LINE * (walls[side].length - more);
  const marginLeft = 34 + lines('left', 1);
  const marginTop = 16 + axes + lines('above', 0);
  const free = {
    w: WIDTH - marginLeft - 12 - axes - lines('right', 0),
    h: maxH - marginTop - 30 - lines('below', 1),
  };
  const scale = Math.min(free.w / Math.max(1, length), free.h / Math.max(1, width));
  const start = marginLeft + (free.w - length * scale) / 2;
  const x = (metres: number) => start + (metres - left) * scale;
  const y = (metres: number) => marginTop + (bottom + width - metres) * scale;
  const rooms = drawnRooms(chambers, places, { scale, x, y });
  return {
    width: WIDTH,
    height: width * scale + maxH - free.h,
    scale,
    x,
    y,
    rooms,
    walls,
    plan: boxAroundAll(rooms.filter(({ look }) => look !== 'existing').map(({ box }) => box)),
    ...(building && { building }),
    ...(hall && { hall }),
    columns: columnsOnPlan(chambers)
      .filter((column) => [...places, ...(hall ? [hall] : [])].some((shown) => overlaps(column, shown)))
      .map((column) => columnBox({ scale, x, y }, column)),
    // Units stand 1.8 m apart: their signs may not touch either.
    unit: Math.max(5, Math.min(clamp(1.15 * scale, 15, 26), 1.8 * scale - 1.5)),
    coolerLength: clamp(1.5 * scale, 14, 44),
    coolerDepth: clamp(0.62 * scale, 7, 16),
  };
}

function roomAround({ x, y }: UnitSpot): PlanPoint[] {
  return [
    { x: x - UNIT_ROOM_M, y: y - UNIT_ROOM_M },
    { x: x + UNIT_ROOM_M, y: y + UNIT_ROOM_M },
  ];
}

function drawnRooms(
  chambers: readonly WorkingChamber[],
  places: readonly ChamberRect[],
  scale: PlanScale,
): DrawnRoom[] {
  const rooms = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  const isInside = (a: ChamberRect, b: ChamberRect) => a !== b && rectInside(a, b);
  return places
    .map((rect): DrawnRoom & { level: number } => {
      const chamber = rooms.get(rect.id)!;
      const { input } = chamber;
      const hosts = places.filter((other) => isInside(rect, other)).length;
      return {
        chamber,
        box: roomBox(scale, rect),
        look: input.existingRoom ? 'existing' : isCooled(input) ? 'cold' : 'warm',
        inner: places.filter((other) => isInside(other, rect)).map((other) => roomBox(scale, other)),
        level: 2 * hosts + (input.existingRoom ? 0 : 1),
      };
    })
    .sort((a, b) => a.level - b.level);
}
