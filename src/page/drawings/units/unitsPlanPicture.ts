// Where the plan of units lies in its picture. The plan has metres and y upwards, the picture units of its own and
// y downwards; a unit is a pixel where the picture is shown 640 pixels wide.
import type { UnitSpot } from '../../../core/placement/unitSpots.ts';
import type { UnitPlan, WarehousePlan } from '../../../core/placement/units.ts';
import { buildingAxes } from '../../../core/plan/building.ts';
import { rightOf, topOf } from '../../../core/plan/rects.ts';
import type { PlanPoint, SiteBuilding } from '../../../core/records.ts';
import { type AxisMark, axisMarks } from '../axisMarks.ts';

/** The existing building, its corner counted from that of the first room. */
export interface PlacedBuilding {
  b: SiteBuilding;
  ox: number;
  oy: number;
}

/** Where metres of the plan lie in a picture. */
export interface PlanScale {
  /** Units per metre. */
  scale: number;
  x: (metres: number) => number;
  y: (metres: number) => number;
}

export interface UnitsPlanPicture extends PlanScale {
  width: number;
  height: number;
  /** The plan's point at a point of the picture. */
  planPoint: (at: PlanPoint) => PlanPoint;
  /** The upper and the right edge of everything that stands on the plan. */
  top: number;
  right: number;
}

const WIDTH = 640;
const LEAST_HEIGHT = 220;
/** Space left free around everything on the plan, m. */
const MARGIN_M = 2.5;
/** Least margin above and below the plan: names of units stand there, also where the picture is shown small. */
const LEAST_MARGIN = 38;
/** The walls of the building with what leans on them, m. */
const BUILDING_EDGE_M = 0.3;
export const BUBBLE_RADIUS = 8;
/** Distance from the plan to the bubbles of its axes. */
const AXIS_OFFSET = 18;
const AXIS_BAND = AXIS_OFFSET + 2 * BUBBLE_RADIUS + 4;

/** What the picture has to show, in metres of the plan, and whether with the axes of a building. */
export interface PlanExtent {
  left: number;
  right: number;
  bottom: number;
  top: number;
  withAxes: boolean;
}

export function planExtent({ places, plans }: WarehousePlan, building?: PlacedBuilding): PlanExtent {
  const points: PlanPoint[] = [
    ...places.flatMap((rect) => [rect, { x: rightOf(rect), y: topOf(rect) }]),
    ...plans.flatMap((plan) => [...plan.coolers, ...unitSpots(plan)]),
  ];
  if (building) {
    const { b, ox, oy } = building;
    points.push(
      { x: ox - BUILDING_EDGE_M, y: oy - BUILDING_EDGE_M },
      { x: ox + b.length + BUILDING_EDGE_M, y: oy + b.width + BUILDING_EDGE_M },
    );
  }
  const xs = points.map(({ x }) => x);
  const ys = points.map(({ y }) => y);
  return {
    left: Math.min(...xs),
    right: Math.max(...xs),
    bottom: Math.min(...ys),
    top: Math.max(...ys),
    withAxes: building !== undefined,
  };
}

export function unitsPlanPicture({ left, right, bottom, top, withAxes }: PlanExtent): UnitsPlanPicture {
  const band = withAxes ? AXIS_BAND : 0;
  const scale = (WIDTH - band) / (right - left + 2 * MARGIN_M);
  const margin = Math.max(MARGIN_M * scale, LEAST_MARGIN);
  const needed = (top - bottom) * scale + 2 * margin + band;
  const height = Math.max(LEAST_HEIGHT, needed);
  const ground = height - (height - needed) / 2;
  const x = (metres: number) => (metres - left + MARGIN_M) * scale;
  const y = (metres: number) => ground - margin - (metres - bottom) * scale;
  return {
    width: WIDTH,
    height,
    scale,
    x,
    y,
    planPoint: (at) => ({
      x: at.x / scale + left - MARGIN_M,
      y: (ground - margin - at.y) / scale + bottom,
    }),
    top: y(top),
    right: x(right),
  };
}

/** Where the unit of a room stands, and its condenser where that is apart from it. */
export function unitSpots({ outdoor, machine }: UnitPlan): UnitSpot[] {
  return machine ? [outdoor, machine.condenser] : [outdoor];
}

/** Sizes of what is drawn larger than it is, so that it can be seen on the plan of a large warehouse. */
export interface SymbolSizes {
  /** Side of a condensing unit and of a remote condenser. */
  unit: number;
  coolerLength: number;
  coolerDepth: number;
  doorDepth: number;
  /** Units that make a pixel of the screen. */
  px: number;
}

export function symbolSizes({ scale }: UnitsPlanPicture, px: number): SymbolSizes {
  /**
   * A size of at least so many pixels, but never more than so many metres: blocks must not cover each other or their
   * room.
   */
  const seen = (pixels: number, metres: number, most: number) =>
    Math.min(Math.max(pixels * px, metres * scale), most * scale);
  return {
    unit: seen(16, 1.2, 1.7),
    coolerLength: seen(22, 1.6, 5),
    coolerDepth: seen(7, 0.6, 1.6),
    doorDepth: seen(8, 0.35, 2),
    px,
  };
}

export interface BuildingAxes {
  /** Numbered, upright lines; `row` is the height of their bubbles. */
  xs: AxisMark[];
  row: number;
  /** Lettered, level lines; `column` is where their bubbles stand. */
  ys: AxisMark[];
  column: number;
}

export function axesOf(
  { b, ox, oy }: PlacedBuilding,
  picture: UnitsPlanPicture,
  { unit, px }: SymbolSizes,
): BuildingAxes {
  const { xs, ys } = buildingAxes(b);
  const offset = unit / 2 + AXIS_OFFSET + BUBBLE_RADIUS;
  return {
    xs: axisMarks(xs, (at) => picture.x(ox + at), BUBBLE_RADIUS, px),
    row: picture.top - offset,
    ys: axisMarks(ys, (at) => picture.y(oy + at), BUBBLE_RADIUS, px),
    column: picture.right + offset,
  };
}
