// How the equipment plan of a proposal lies in its picture: 760 units wide, however wide it is printed, y downwards.

import type { UnitSpot } from '../../core/placement/unitSpots.ts';
import type { WarehousePlan } from '../../core/placement/units.ts';
import { buildingOf, buildingWallM } from '../../core/plan/building.ts';
import type { ChamberRect } from '../../core/plan/places.ts';
import { rectInside, rightOf, roundMm, topOf } from '../../core/plan/rects.ts';
import type { PlanPoint, WorkingChamber } from '../../core/records.ts';
import { isCooled } from '../../core/room/purpose.ts';
import { clamp } from '../../core/text/numbers.ts';
import { boxAroundAll, type ScreenBox } from '../kit/labels.ts';
import { type PlacedBuilding, type PlanScale, unitSpots } from './unitsPlanPicture.ts';
import { roomBox } from './unitsPlanShapes.ts';

const WIDTH = 760;
/** A row of axis bubbles beyond the plan. */
const AXES = 36;
/** A second line of dimensions, for the whole. */
const WHOLE = 22;
/** Around a unit outside, m. */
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
  /** Without what stands out of the plan: labels and chains of dimensions may need more. */
  height: number;
  /** In the order to draw them: existing ones below the others, a room below those that stand in it. */
  rooms: readonly DrawnRoom[];
  /** Where walls of the rooms to build stand, m, in rising order. */
  xs: readonly number[];
  ys: readonly number[];
  /** The rooms to build. */
  plan: ScreenBox;
  building?: PlacedBuilding;
  /** Sizes of the symbols. */
  unit: number;
  coolerLength: number;
  coolerDepth: number;
}

/** Nothing for a project without a room to build. */
export function equipmentPicture(
  chambers: readonly WorkingChamber[],
  { places, plans }: WarehousePlan,
  maxH: number,
): EquipmentPicture | undefined {
  const existing = new Set(chambers.filter(({ input }) => input.existingRoom).map(({ id }) => id));
  const own = places.filter(({ id }) => !existing.has(id));
  if (own.length === 0) return undefined;
  const xs = edges(own.flatMap((rect) => [rect.x, rightOf(rect)]));
  const ys = edges(own.flatMap((rect) => [rect.y, topOf(rect)]));
  const building = buildingOf(chambers, chambers[0]!.id);

  const points: PlanPoint[] = [
    ...places.flatMap((rect) => [rect, { x: rightOf(rect), y: topOf(rect) }]),
    ...plans.flatMap(unitSpots).flatMap(roomAround),
  ];
  if (building) {
    const { b, ox, oy } = building;
    const wallM = buildingWallM(b);
    points.push({ x: ox - wallM, y: oy - wallM }, { x: ox + b.length + wallM, y: oy + b.width + wallM });
  }
  const {
    x: left,
    y: bottom,
    w: length,
    h: width,
  } = boxAroundAll(points.map(({ x, y }) => ({ x, y, w: 0, h: 0 })));

  const axes = building ? AXES : 0;
  const marginLeft = 34 + (ys.length > 2 ? WHOLE : 0);
  const marginTop = 16 + axes;
  const free = {
    w: WIDTH - marginLeft - 12 - axes,
    h: maxH - marginTop - 30 - (xs.length > 2 ? WHOLE : 0),
  };
  const scale = Math.min(free.w / Math.max(1, length), free.h / Math.max(1, width));
  const start = marginLeft + (free.w - length * scale) / 2;
  const x = (metres: number) => start + (metres - left) * scale;
  const y = (metres: number) => marginTop + (bottom + width - metres) * scale;
  const [lowX, lowY] = [x(xs[0]!), y(ys.at(-1)!)];
  return {
    width: WIDTH,
    height: width * scale + maxH - free.h,
    scale,
    x,
    y,
    rooms: drawnRooms(chambers, places, { scale, x, y }),
    xs,
    ys,
    plan: { x: lowX, y: lowY, w: x(xs.at(-1)!) - lowX, h: y(ys[0]!) - lowY },
    ...(building && { building }),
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

function edges(places: readonly number[]): number[] {
  return [...new Set(places.map(roundMm))].sort((a, b) => a - b);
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
