// The object from one of its four sides, or cut along a line: what is seen where, in metres. `u` runs to the right of
// the picture, `d` away from the viewer.
import type { UnitSpot } from '../../../core/placement/unitSpots.ts';
import { planWarehouse } from '../../../core/placement/units.ts';
import { doorPoint } from '../../../core/placement/wallRuns.ts';
import { buildingAxes, buildingOf, buildingWallM } from '../../../core/plan/building.ts';
import type { ChamberRect } from '../../../core/plan/places.ts';
import { rightOf, topOf } from '../../../core/plan/rects.ts';
import type { PlanPoint, SiteBuilding, SurfaceId, WallId, WorkingChamber } from '../../../core/records.ts';
import { doorsOf, isOpening } from '../../../core/room/doorTypes.ts';
import { roofGeom } from '../../../core/room/roof.ts';
import { isAlongX, surfaceOf } from '../../../core/room/surfaces.ts';
import { roofOver } from '../../../core/scene/roofOver.ts';
import { clamp, numDisplay, sumOf, TOLERANCE } from '../../../core/text/numbers.ts';
import { doorName } from '../units/unitsPlanShapes.ts';

/** A cut along x is seen from wall B, one along y from wall C; without a place it goes through the open room. */
export type ElevationMode = { kind: 'facade'; side: WallId } | { kind: 'cut'; axis: 'x' | 'y'; at?: number };

export interface FacadeAxes {
  /** Place of a point of the plan in the view. */
  toView: (point: PlanPoint) => { u: number; d: number };
  toPlan: (u: number, d: number) => PlanPoint;
}

/** Facades Г and А are seen from behind the plan: there `u` runs against its axis. */
export function facadeAxes(side: WallId): FacadeAxes {
  switch (side) {
    case 'wallB':
      return { toView: ({ x, y }) => ({ u: x, d: y }), toPlan: (u, d) => ({ x: u, y: d }) };
    case 'wallD':
      return { toView: ({ x, y }) => ({ u: 0 - x, d: 0 - y }), toPlan: (u, d) => ({ x: -u, y: -d }) };
    case 'wallC':
      return { toView: ({ x, y }) => ({ u: y, d: 0 - x }), toPlan: (u, d) => ({ x: -d, y: u }) };
    default:
      return { toView: ({ x, y }) => ({ u: 0 - y, d: x }), toPlan: (u, d) => ({ x: d, y: -u }) };
  }
}

export interface ElevationRoom {
  chamber: WorkingChamber;
  u0: number;
  u1: number;
  /** Depth of its nearest and of its farthest wall. */
  near: number;
  far: number;
  /** In a cut: whether the line goes through the room, or the room stands beyond it. */
  state: 'seen' | 'cut' | 'beyond';
  /** Line under the ceiling or the roof, from `u0` to `u1`. */
  profile: ViewPoint[];
  ceilingM: number;
  wallM: number;
  doors: ElevationDoor[];
}

export type ViewPoint = [u: number, z: number];

export interface ElevationDoor {
  name: string;
  u: number;
  width: number;
  height: number;
  isOpening: boolean;
}

/** A condensing unit or a remote condenser. */
export interface ElevationUnit {
  key: string;
  mark: 'ККБ' | 'КД';
  u: number;
  /** What it stands on. */
  z: number;
  d: number;
}

export interface Elevation {
  side: WallId;
  rooms: ElevationRoom[];
  units: ElevationUnit[];
  building?: { b: SiteBuilding; u0: number; u1: number; wallM: number; axes: { label: string; u: number }[] };
}

/** Steps in which the line under a pitched roof is drawn. */
const PROFILE_STEPS = 24;

export function elevation(
  chambers: readonly WorkingChamber[],
  mode: ElevationMode,
  activeId: string,
): Elevation {
  const { places, plans } = planWarehouse(chambers);
  const side = sideOf(mode);
  const axes = facadeAxes(side);
  const cutAt =
    mode.kind === 'cut' ? cutDepth(axes, mode.at ?? cutThrough(places, activeId, mode.axis)) : undefined;
  const rooms = places.flatMap((rect): ElevationRoom[] => {
    const chamber = chambers.find(({ id }) => id === rect.id)!;
    const [a, b] = [axes.toView(rect), axes.toView({ x: rightOf(rect), y: topOf(rect) })];
    const [u0, u1, near, far] = [
      Math.min(a.u, b.u),
      Math.max(a.u, b.u),
      Math.min(a.d, b.d),
      Math.max(a.d, b.d),
    ];
    if (cutAt !== undefined && far <= cutAt + TOLERANCE) return [];
    const state = cutAt === undefined ? 'seen' : near < cutAt - TOLERANCE ? 'cut' : 'beyond';
    const depths = state === 'cut' ? [cutAt!] : [near, (near + far) / 2, far];
    return [
      {
        chamber,
        u0,
        u1,
        near,
        far,
        state,
        profile: profileOf(chamber, rect, axes, [u0, u1], depths),
        ceilingM: wallThicknessM(chamber, 'ceiling'),
        wallM: wallThicknessM(chamber, 'wallA'),
        doors: state === 'cut' ? [] : doorsOn(chamber, rect, side, axes),
      },
    ];
  });
  const units = plans.flatMap(({ chamberId, outdoor, machine }): ElevationUnit[] => {
    const unit = (mark: ElevationUnit['mark'], spot: UnitSpot): ElevationUnit[] => {
      const { u, d } = axes.toView(spot);
      if (cutAt !== undefined && d < cutAt) return [];
      const under = spot.kind === 'roof' ? roofOver(chambers, places, spot) : undefined;
      const z = under ? under.height + wallThicknessM(under.chamber, 'ceiling') : 0;
      return [{ key: `${mark} ${chamberId}`, mark, u, z, d }];
    };
    return machine ? unit('КД', machine.condenser) : unit('ККБ', outdoor);
  });
  const building = buildingIn(chambers, axes, side);
  return { side, rooms, units, ...(building && { building }) };
}

/** The facade whose way of looking a picture has. */
function sideOf(mode: ElevationMode): WallId {
  if (mode.kind === 'facade') return mode.side;
  return mode.axis === 'x' ? 'wallB' : 'wallC';
}

/** Where the line of a cut can lie: `y` for one along x, `x` for one along y. */
export function cutRange(places: readonly ChamberRect[], axis: 'x' | 'y'): [from: number, to: number] {
  const ends = places.flatMap((rect) => (axis === 'x' ? [rect.y, topOf(rect)] : [rect.x, rightOf(rect)]));
  return [Math.min(...ends) + CUT_INSET, Math.max(...ends) - CUT_INSET];
}

const CUT_INSET = 0.05;

/** The middle of the open room, across the line. */
export function cutThrough(places: readonly ChamberRect[], activeId: string, axis: 'x' | 'y'): number {
  const rect = places.find(({ id }) => id === activeId) ?? places[0];
  if (!rect) return 0;
  return axis === 'x' ? rect.y + rect.width / 2 : rect.x + rect.length / 2;
}

/** How deep the line of a cut lies: only one coordinate of the plan tells it. */
function cutDepth({ toView }: FacadeAxes, at: number): number {
  return toView({ x: at, y: at }).d;
}

/** The line under the ceiling; of a room that is seen from outside the highest of what lies behind each other. */
function profileOf(
  { input }: WorkingChamber,
  rect: ChamberRect,
  { toPlan }: FacadeAxes,
  [u0, u1]: readonly [number, number],
  depths: readonly number[],
): ViewPoint[] {
  const geometry = roofGeom(input.room, input.roof);
  const steps = geometry.kind === 'flat' ? 1 : PROFILE_STEPS;
  return Array.from({ length: steps + 1 }, (_, i) => {
    const u = u0 + ((u1 - u0) * i) / steps;
    const heights = depths.map((d) => {
      const { x, y } = toPlan(u, d);
      return geometry.h(x - rect.x, y - rect.y);
    });
    return [u, Math.max(...heights)];
  });
}

function doorsOn(
  { input }: WorkingChamber,
  rect: ChamberRect,
  side: WallId,
  { toView }: FacadeAxes,
): ElevationDoor[] {
  return doorsOf(input).flatMap((door, i): ElevationDoor[] => {
    if ((door.wall ?? 'wallA') !== side) return [];
    const { width, height } = door;
    return [
      {
        name: doorName(door, i),
        u: toView(doorPoint(rect, door)).u,
        width,
        height,
        isOpening: isOpening(door),
      },
    ];
  });
}

function buildingIn(
  chambers: readonly WorkingChamber[],
  { toView }: FacadeAxes,
  side: WallId,
): Elevation['building'] {
  const placed = buildingOf(chambers, chambers[0]?.id ?? '');
  if (!placed) return undefined;
  const { b, ox, oy } = placed;
  const ends = [toView({ x: ox, y: oy }).u, toView({ x: ox + b.length, y: oy + b.width }).u];
  const { xs, ys } = buildingAxes(b);
  const alongX = isAlongX(side);
  return {
    b,
    u0: Math.min(...ends),
    u1: Math.max(...ends),
    wallM: buildingWallM(b),
    axes: (alongX ? xs : ys).map(({ at, label }) => ({ label, u: toView({ x: ox + at, y: oy + at }).u })),
  };
}

/** Thickness of all layers of a surface, within what can still be drawn. */
export function wallThicknessM({ input }: WorkingChamber, id: SurfaceId): number {
  const surface = surfaceOf(input, id);
  if (!surface) return 0.1;
  const mm = sumOf(surface.layers.map(({ thicknessMm }) => thicknessMm));
  return clamp(mm / 1000, 0.05, 0.4);
}

/** A level as the drawing writes it: "4,0", "4,25". */
export function formatLevel(value: number): string {
  return numDisplay(value, Number.isInteger(value) ? 1 : 2);
}
