// What the pointer does to the plan between press and release. A gesture is a value: the press makes it, every
// move gives a new one with new rectangles, and the release turns it into one edit of the project.
import { buildingWallM } from '../../../core/plan/building.ts';
import {
  clampMove,
  isFreeRect,
  type PlanRect,
  pointInRoom,
  pointInRooms,
  type RectSide,
  rightOf,
  type Segment,
  TOUCH,
  topOf,
} from '../../../core/plan/rects.ts';
import { buildingEdgeLimits, dragEdges, type EdgeTargets } from '../../../core/plan/resizing.ts';
import type { RoomKind } from '../../../core/plan/roomOperations.ts';
import { type SnapLine, snapLinesOf } from '../../../core/plan/snapping.ts';
import {
  addRoomAt,
  type BuildingFrame,
  commitBuildingFrame,
  commitRect,
  formatSize,
  NO_PLACE,
  type PlanEdit,
} from '../../../core/project/edits/planEdits.ts';
import {
  hostInterior,
  MIN_ROOM_M,
  type Obstacle,
  obstaclesFor,
  type PlanRoom,
  type ProjectPlan,
  placementPreview,
  roomOf,
  snapLinesFor,
  snapRect,
  snapValue,
  topRoomAt,
} from '../../../core/project/planSpace.ts';
import type { PlanPoint, ProjectState } from '../../../core/records.ts';
import { clamp } from '../../../core/text/numbers.ts';
import type { PlanHit } from './hitTest.ts';

export interface DrawGesture {
  kind: 'draw';
  room: RoomKind;
  /** Where the pointer went down, and the corner that it stands for. */
  at: PlanPoint;
  p0: PlanPoint;
  r: PlanRect;
  /** The lines of the plan that its edges lie on. */
  guides: Segment[];
  moved: boolean;
  /** The gesture began on something solid: nothing is drawn. */
  blocked: boolean;
  /** Id of the room it began in. */
  host?: string;
}

export interface MoveGesture {
  kind: 'move';
  id: string;
  p0: PlanPoint;
  /** Where the room stood, and where it is shown. */
  r0: PlanRect;
  r: PlanRect;
  guides: Segment[];
  moved: boolean;
}

export interface ResizeGesture extends Omit<MoveGesture, 'kind'> {
  kind: 'resize';
  sides: readonly RectSide[];
}

export interface BuildingGesture {
  kind: 'building';
  sides: readonly RectSide[];
  p0: PlanPoint;
  frame: BuildingFrame;
  moved: boolean;
}

/** A gesture on the plan itself. Moving the view is no business of the project. */
export type PlanGesture = DrawGesture | MoveGesture | ResizeGesture | BuildingGesture;

/** A press becomes a gesture beyond this distance as the crow flies. */
const MOVE_PX = 4;
/** A frame no larger than this either way was meant as a click. */
const CLICK_PX = 10;
/** The shortest building that can be dragged, m. */
const MIN_BUILDING_M = 3;

/** A new frame begins with sides that are just too long for a mere touch of its neighbours, m. */
const SPECK_M = 4 * TOUCH;

// `s` is the scale of the plan, px per metre.

export function pressToDraw(plan: ProjectPlan, room: RoomKind, at: PlanPoint, s: number): DrawGesture {
  const { xs, ys } = snapLinesFor(plan);
  const p0 = { x: snapValue(at.x, xs, s).at, y: snapValue(at.y, ys, s).at };
  const r = { ...p0, length: 0, width: 0 };
  return {
    kind: 'draw',
    room,
    at,
    p0,
    r,
    guides: [],
    moved: false,
    blocked: pointInRooms(p0, groundAt(plan, p0).obstacles),
  };
}

/** The gesture that a press on something begins. */
export function pressOn(plan: ProjectPlan, hit: PlanHit, p0: PlanPoint): PlanGesture | undefined {
  if (hit.kind === 'bedge') {
    const { building } = plan;
    if (!building) return undefined;
    const frame = { x0: 0, y0: 0, length: building.length, width: building.width };
    return { kind: 'building', sides: hit.sides, p0, frame, moved: false };
  }
  const room = roomOf(plan, hit.id);
  if (!room) return undefined;
  const r0: PlanRect = { x: room.x, y: room.y, length: room.length, width: room.width };
  const shown = { id: hit.id, p0, r0, r: r0, guides: [], moved: false };
  return hit.kind === 'edge' ? { kind: 'resize', sides: hit.sides, ...shown } : { kind: 'move', ...shown };
}

/** The gesture with the pointer at p. */
export function drag<G extends PlanGesture>(gesture: G, plan: ProjectPlan, p: PlanPoint, s: number): G;
export function drag(gesture: PlanGesture, plan: ProjectPlan, p: PlanPoint, s: number): PlanGesture {
  const start = gesture.kind === 'draw' ? gesture.at : gesture.p0;
  if (!gesture.moved && Math.hypot(p.x - start.x, p.y - start.y) * s <= MOVE_PX) return gesture;
  const moved = { ...gesture, moved: true };
  switch (moved.kind) {
    case 'draw':
      return drawn(moved, plan, p, s);
    case 'move':
      return shifted(moved, plan, p, s);
    case 'resize':
      return resized(moved, plan, p, s);
    case 'building':
      return { ...moved, frame: buildingFrame(moved, plan, p, s) };
  }
}

/** A press opens the room, whatever stands inside it; if nothing has moved, that is what was meant. */
export function clickedInside(
  gesture: PlanGesture,
  { rooms }: ProjectPlan,
  p: PlanPoint,
): PlanRoom | undefined {
  if (gesture.moved || !('id' in gesture)) return undefined;
  return rooms.find((room) => room.host === gesture.id && pointInRoom(p, room));
}

/** What a release does: an edit of the project, or only a word to the user. */
export type Release = { edit: (project: ProjectState) => PlanEdit } | { message: string } | undefined;

/**
 * What the release of a gesture does. `p` is the pointer, unknown when the browser has taken it away; `sizeAt` gives
 * the size of a new room that a click puts there.
 */
export function release(
  gesture: PlanGesture,
  plan: ProjectPlan,
  p: PlanPoint | undefined,
  s: number,
  sizeAt: (p: PlanPoint) => Pick<PlanRect, 'length' | 'width'>,
): Release {
  if (gesture.kind === 'draw') return releaseFrame(gesture, plan, p, s, sizeAt(gesture.at));
  if (!gesture.moved) return undefined;
  if (gesture.kind === 'building') return { edit: (project) => commitBuildingFrame(project, gesture.frame) };
  return { edit: (project) => commitRect(project, gesture.id, gesture.r) };
}

function releaseFrame(
  { room, at, r, moved, blocked, host }: DrawGesture,
  plan: ProjectPlan,
  p: PlanPoint | undefined,
  s: number,
  size: Pick<PlanRect, 'length' | 'width'>,
): Release {
  const isClick = !p || Math.max(Math.abs(p.x - at.x), Math.abs(p.y - at.y)) * s <= CLICK_PX;
  if (moved && !isClick) {
    if (blocked) return { message: 'Рамка начата внутри помещения — начните её в свободном месте плана.' };
    if (r.length >= MIN_ROOM_M - 1e-9 && r.width >= MIN_ROOM_M - 1e-9) {
      return { edit: (project) => addRoomAt(project, room, r, host) };
    }
    return {
      message: `Помещение меньше 1 м — растяните побольше или просто щёлкните, чтобы поставить ${formatSize(size)}.`,
    };
  }
  const preview = placementPreview(plan, at, size, s);
  if (!preview.ok) return { message: NO_PLACE };
  return { edit: (project) => addRoomAt(project, room, preview.r, preview.host) };
}

function shifted(gesture: MoveGesture, plan: ProjectPlan, p: PlanPoint, s: number): MoveGesture {
  const { id, p0, r0 } = gesture;
  // Measured from the press, not from the last move: small errors must not add up.
  const wanted = { ...r0, x: r0.x + p.x - p0.x, y: r0.y + p.y - p0.y };
  const snapped = snapRect(wanted, snapLinesFor(plan, id), s);
  const obstacles = obstaclesFor(plan, id);
  // A free place behind a neighbour is reached by a jump over it.
  const r =
    [snapped.r, wanted].find((one) => isFreeRect(one, obstacles)) ??
    clampMove(gesture.r, snapped.r.x - gesture.r.x, snapped.r.y - gesture.r.y, obstacles);
  return { ...gesture, r, guides: guidesOf(r, snapped) };
}

function resized(gesture: ResizeGesture, plan: ProjectPlan, p: PlanPoint, s: number): ResizeGesture {
  const { id, sides, p0, r0 } = gesture;
  const lines = snapLinesFor(plan, id);
  const edges = { left: r0.x, right: rightOf(r0), bottom: r0.y, top: topOf(r0) };
  const targets: EdgeTargets = {};
  const used: Partial<Record<'x' | 'y', SnapLine>> = {};
  for (const side of sides) {
    const isUpright = side === 'left' || side === 'right';
    const { at, line } = isUpright
      ? snapValue(edges[side] + p.x - p0.x, lines.xs, s)
      : snapValue(edges[side] + p.y - p0.y, lines.ys, s);
    targets[side] = at;
    if (line) used[isUpright ? 'x' : 'y'] = line;
  }
  const r = dragEdges(r0, targets, obstaclesFor(plan, id), MIN_ROOM_M);
  return { ...gesture, r, guides: guidesOf(r, used) };
}

function drawn(gesture: DrawGesture, plan: ProjectPlan, p: PlanPoint, s: number): DrawGesture {
  const { host: _, ...rest } = gesture;
  const { p0 } = gesture;
  const lines = snapLinesFor(plan);
  const x = snapValue(p.x, lines.xs, s);
  const y = snapValue(p.y, lines.ys, s);
  const [toRight, toTop] = [x.at >= p0.x, y.at >= p0.y];
  // A frame that begins on a wall belongs to the side of the wall that it is drawn to.
  const speck = {
    x: toRight ? p0.x : p0.x - SPECK_M,
    y: toTop ? p0.y : p0.y - SPECK_M,
    length: SPECK_M,
    width: SPECK_M,
  };
  const { host, obstacles } = groundAt(plan, { x: speck.x + SPECK_M / 2, y: speck.y + SPECK_M / 2 });
  if (!isFreeRect(speck, obstacles)) return { ...rest, blocked: true };
  const targets = { [toRight ? 'right' : 'left']: x.at, [toTop ? 'top' : 'bottom']: y.at };
  const r = dragEdges(speck, targets, obstacles, 0);
  const guides = guidesOf(r, { ...(x.line && { x: x.line }), ...(y.line && { y: y.line }) });
  return { ...rest, r, guides, blocked: false, ...(host && { host: host.id }) };
}

/** Where a frame that begins here belongs, and what it cannot pass. */
function groundAt(plan: ProjectPlan, p: PlanPoint): { host?: PlanRoom; obstacles: Obstacle[] } {
  const host = topRoomAt(plan, p);
  return host ? { host, obstacles: hostInterior(plan, host) } : { obstacles: obstaclesFor(plan) };
}

function buildingFrame(gesture: BuildingGesture, plan: ProjectPlan, p: PlanPoint, s: number): BuildingFrame {
  const building = plan.building!;
  const { length, width } = building;
  const { xs, ys } = snapLinesOf(plan.rooms);
  const [dx, dy] = [p.x - gesture.p0.x, p.y - gesture.p0.y];
  const frame = { x0: 0, y0: 0, length, width };
  const limited = (side: RectSide, v: number, lines: readonly SnapLine[]) => {
    // The second wall of a corner is as long as the first one has made it.
    const outline = { length: frame.length, width: frame.width, t: buildingWallM(building) };
    const rooms = plan.rooms.map((room) => ({ ...room, x: room.x - frame.x0 }));
    return clamp(snapValue(v, lines, s).at, ...buildingEdgeLimits(outline, side, rooms, MIN_BUILDING_M));
  };
  for (const side of gesture.sides) {
    if (side === 'right') frame.length = limited(side, length + dx, xs);
    if (side === 'top') frame.width = limited(side, width + dy, ys);
    if (side === 'left') {
      frame.x0 = limited(side, dx, xs);
      frame.length = length - frame.x0;
    }
    if (side === 'bottom') {
      frame.y0 = limited(side, dy, ys);
      frame.width = width - frame.y0;
    }
  }
  return frame;
}

/** The lines that edges have sprung to and really lie on, drawn past both. Column axes are drawn already. */
function guidesOf(r: PlanRect, { x, y }: { x?: SnapLine; y?: SnapLine }): Segment[] {
  const holds = (line: SnapLine | undefined, edges: readonly number[]): line is SnapLine =>
    line !== undefined && line.kind !== 'axis' && edges.some((edge) => Math.abs(edge - line.at) < 1e-6);
  const guides: Segment[] = [];
  if (holds(x, [r.x, rightOf(r)])) {
    guides.push({ x1: x.at, x2: x.at, y1: Math.min(x.from, r.y), y2: Math.max(x.to, topOf(r)) });
  }
  if (holds(y, [r.y, topOf(r)])) {
    guides.push({ y1: y.at, y2: y.at, x1: Math.min(y.from, r.x), x2: Math.max(y.to, rightOf(r)) });
  }
  return guides;
}
