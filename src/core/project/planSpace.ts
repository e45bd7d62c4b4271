// The plan as its editor sees it: what stands in a room's way, what its edges snap to, and where a new room goes.
// All of it is asked on every move of the pointer.
import { memoByRef } from '../memo.ts';
import { buildingAxes, buildingWallM, buildingWallRects } from '../plan/building.ts';
import { holds, hostsOf, type RoomBox } from '../plan/innerRooms.ts';
import { absoluteRects } from '../plan/places.ts';
import {
  neighbourGaps,
  outsideRects,
  overlaps,
  type PlanRect,
  pointInRoom,
  type RectSide,
  rectInside,
  rightOf,
  roundRect,
  topOf,
  widened,
} from '../plan/rects.ts';
import { placeNewRoom, type RoomPlacement } from '../plan/roomLayout.ts';
import {
  closeSmallGaps,
  nearestSnapLine,
  type SnapLine,
  type SnapLines,
  snapLinesOf,
  snapToNeighbour,
} from '../plan/snapping.ts';
import type { PlanPoint, ProjectState, SiteBuilding } from '../records.ts';
import { roundTo } from '../text/numbers.ts';

export interface PlanRoom extends RoomBox {
  id: string;
  name: string;
  /** Id of the room around it. */
  host?: string;
}

export interface ProjectPlan {
  /** Rooms in the order of the list. */
  rooms: readonly PlanRoom[];
  /** The existing building of a reconstruction. */
  building?: SiteBuilding;
}

/** Something that a room cannot pass, as the user is told of it. */
export interface Obstacle extends PlanRect {
  label: string;
}

/** The smallest side that the plan gives to a room, m. */
export const MIN_ROOM_M = 1;

/** An edge nearer than this to a line springs to it. */
const SNAP_PX = 10;
/** Edges that nothing attracts stand on a grid that the eye can still tell apart. */
const GRID_STEPS_M = [0.1, 0.5, 1, 5, 10];
const GRID_MIN_PX = 5;
/** A new room closes gaps up to this one. */
const GAP_PX = 60;

export function planOf({ chambers, site }: Pick<ProjectState, 'chambers' | 'site'>): ProjectPlan {
  return planOnce(chambers, site?.kind === 'reconstruction' ? site.building : undefined);
}

const planOnce = memoByRef((chambers: ProjectState['chambers'], building?: SiteBuilding): ProjectPlan => {
  const rects = absoluteRects(chambers);
  const hosts = hostsOf(chambers);
  const rooms = chambers.map(({ id, name, input }): PlanRoom => {
    const host = hosts.get(id);
    return { ...rects.get(id)!, height: input.room.height, id, name, ...(host && { host }) };
  });
  return { rooms, ...(building && { building }) };
});

export function roomOf({ rooms }: ProjectPlan, id: string | undefined): PlanRoom | undefined {
  return rooms.find((room) => room.id === id);
}

/** The rooms that stand inside this one. */
export function innerRoomsOf({ rooms }: ProjectPlan, id: string): PlanRoom[] {
  return rooms.filter(({ host }) => host === id);
}

/** The hall inside the walls of the building. */
export function hallOf({ length, width }: SiteBuilding): PlanRect {
  return { x: 0, y: 0, length, width };
}

/** The building with its walls, which stand around the hall. */
export function outlineOf(building: SiteBuilding): PlanRect {
  return widened(hallOf(building), buildingWallM(building));
}

// ---------------------------------------------------------------- what stands in the way

/** What stands in the way of a room of the plan; without an id, of a room still to come. */
export function obstaclesFor(plan: ProjectPlan, id?: string): Obstacle[] {
  const host = roomOf(plan, roomOf(plan, id)?.host);
  if (host) return hostInterior(plan, host, id);
  const { building } = plan;
  const walls = building ? buildingWallRects(building).map((r) => ({ ...r, label: 'стену здания' })) : [];
  const others = plan.rooms.filter((room) => id === undefined || (room.id !== id && room.host !== id));
  return [...others.map(labelled), ...walls];
}

/** Obstacles inside a room: its walls, its other inner rooms, and what reaches into it by mistake. */
export function hostInterior({ rooms }: ProjectPlan, host: PlanRoom, except?: string): Obstacle[] {
  const inner = rooms.filter((room) => room !== host && room.id !== except && overlaps(room, host));
  const walls = outsideRects(host).map((r) => ({ ...r, label: `стену «${host.name}»` }));
  return [...inner.map(labelled), ...walls];
}

/** The room at the point that stands in no other one. */
export function topRoomAt({ rooms }: ProjectPlan, p: PlanPoint): PlanRoom | undefined {
  return rooms.find((room) => !room.host && pointInRoom(p, room));
}

/** The room that a new one with this rectangle would stand in. */
export function hostFor({ rooms }: ProjectPlan, r: PlanRect): PlanRoom | undefined {
  return rooms.find((room) => !room.host && rectInside(r, room));
}

/** What a rectangle has come up to, looked for on these sides in their order. */
export function whatStops(r: PlanRect, obstacles: readonly Obstacle[], sides: readonly RectSide[]): string {
  const gaps = neighbourGaps(r, obstacles);
  const side = sides.find((one) => gaps[one] && gaps[one].d < 0.01);
  return side ? gaps[side]!.to.label : 'соседнее помещение';
}

/** The rooms that stand over another room or over a wall of the building, by id. */
export const misplacedRooms = memoByRef(({ rooms, building }: ProjectPlan): ReadonlySet<string> => {
  const walls = building ? buildingWallRects(building) : [];
  const isOver = (room: PlanRoom) =>
    rooms.some(
      (other) =>
        other !== room && room.host !== other.id && other.host !== room.id && overlaps(room, other, OVER_M),
    ) ||
    (!room.host && walls.some((wall) => overlaps(room, wall, OVER_M)));
  return new Set(rooms.filter(isOver).map(({ id }) => id));
});

const OVER_M = 0.01;

function labelled({ x, y, length, width, name }: PlanRoom): Obstacle {
  return { x, y, length, width, label: `«${name}»` };
}

// ---------------------------------------------------------------- snapping; `s` is the scale, px per metre

/** What the edges of a room can spring to: other rooms, both faces of the building's walls, its axes. */
export function snapLinesFor({ rooms, building }: ProjectPlan, id?: string): SnapLines {
  const walls = snapLinesOf(rooms.filter((room) => room.id !== id));
  if (!building) return walls;
  const hall = hallOf(building);
  const faces = snapLinesOf([hall, outlineOf(building)], 'building');
  const axes = buildingAxes(building);
  const axis = (to: number) => (one: { at: number }) => ({ at: one.at, from: 0, to, kind: 'axis' as const });
  return {
    xs: [...walls.xs, ...faces.xs, ...axes.xs.map(axis(hall.width))],
    ys: [...walls.ys, ...faces.ys, ...axes.ys.map(axis(hall.length))],
  };
}

/** One coordinate on the nearest line in reach, which comes with it, else on the grid. */
export function snapValue(v: number, lines: readonly SnapLine[], s: number): { at: number; line?: SnapLine } {
  const { line } = nearestSnapLine([v], lines, SNAP_PX / s);
  return line ? { at: line.at, line } : { at: onGrid(v, s) };
}

/** A rectangle shifted so that its edges lie on lines in reach, and the lines that it took. */
export function snapRect<R extends PlanRect>(
  r: R,
  { xs, ys }: SnapLines,
  s: number,
): { r: R; x?: SnapLine; y?: SnapLine } {
  const x = nearestSnapLine([r.x, rightOf(r)], xs, SNAP_PX / s);
  const y = nearestSnapLine([r.y, topOf(r)], ys, SNAP_PX / s);
  return {
    r: { ...r, x: x.line ? r.x + x.d : onGrid(r.x, s), y: y.line ? r.y + y.d : onGrid(r.y, s) },
    ...(x.line && { x: x.line }),
    ...(y.line && { y: y.line }),
  };
}

function onGrid(v: number, s: number): number {
  return roundTo(v, GRID_STEPS_M.find((step) => s * step >= GRID_MIN_PX) ?? GRID_STEPS_M.at(-1)!);
}

// ---------------------------------------------------------------- where a new room goes

export interface PlacementPreview extends RoomPlacement {
  /** False: there is no place for the room. */
  ok: boolean;
  /** The room it would stand in. */
  host?: string;
}

/** Where a room of this size would stand after a click at the point: up against what is there. */
export function placementPreview(
  plan: ProjectPlan,
  p: PlanPoint,
  { length, width }: Pick<PlanRect, 'length' | 'width'>,
  s: number,
): PlacementPreview {
  const lines = snapLinesFor(plan);
  const snap = (r: PlanRect) => snapRect(r, lines, s).r;
  const flush = (placement: RoomPlacement, obstacles: readonly PlanRect[]): PlacementPreview => {
    const side = Math.min(placement.r.length, placement.r.width);
    const reach = SNAP_PX / s;
    const closed = closeSmallGaps(placement.r, obstacles, Math.max(reach, Math.min(GAP_PX / s, side / 2)));
    const r = roundRect(snapToNeighbour(closed, obstacles, Math.max(reach, side / 4)));
    return { ...placement, r, ok: true };
  };

  const host = topRoomAt(plan, p);
  if (host) {
    const obstacles = hostInterior(plan, host);
    const options = { min: MIN_ROOM_M, snap, inside: host };
    const size = { length: Math.min(length, host.length), width: Math.min(width, host.width) };
    const inner = placeNewRoom(p, size.length, size.width, obstacles, options);
    const placed = inner && flush(inner, obstacles);
    if (placed && fitsInside(placed.r, host)) return { ...placed, host: host.id };
  }

  const obstacles = obstaclesFor(plan);
  const inside = plan.building && hallOf(plan.building);
  const options = { min: MIN_ROOM_M, snap, ...(inside && { inside }) };
  const placed = placeNewRoom(p, length, width, obstacles, options);
  if (placed) return flush(placed, obstacles);
  const r = snap({ x: p.x - length / 2, y: p.y - width / 2, length, width });
  return { r, ok: false, rotated: false, resized: false, under: false };
}

/** Whether a new room of this rectangle would really be one inside the host. */
export function fitsInside(r: PlanRect, host: PlanRoom): boolean {
  return holds(host, { ...r, height: innerHeight(host) });
}

/** The greatest height of a new room inside another one: an office in a workshop leaves air above it. */
export function innerHeight({ height }: Pick<RoomBox, 'height'>): number {
  return height > 3.5 ? 3 : Math.max(2, height - 0.5);
}
