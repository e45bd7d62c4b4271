// The canopy in its own directions, for model and drawings: x along it from truss to truss, y across it, z up from
// the finished floor; metres from the first column. On the plan it may run along y: everything is turned first.
import { axisLabel } from '../../plan/building.ts';
import { roundMm } from '../../plan/rects.ts';
import type { BuildSettings, PlanPoint } from '../../records.ts';
import { clamp } from '../../text/numbers.ts';
import { usableBuild } from '../buildSettings.ts';
import type { HangerLine } from '../panels/hangers.ts';
import type { CanopyDesign } from './canopy.ts';
import type { RectOnGrid, RoomOnGrid } from './canopyDrawing.ts';
import { columnPlaces } from './middleColumns.ts';
import { trussBars, trussLine } from './trussBars.ts';

export interface CanopyAxis {
  name: string;
  at: number;
}

/** The trusses stand on the x axes, the columns where they cross the y axes. */
export function canopyAxes({ L, B, bays, trussAt, spans, rows }: CanopyDesign): {
  x: CanopyAxis[];
  y: CanopyAxis[];
} {
  return {
    x: Array.from({ length: bays + 1 }, (_, i) => ({
      name: String(i + 1),
      at: trussAt?.[i] ?? (L * i) / bays,
    })),
    y: columnPlaces(rows, spans, B).map((at, i) => ({ name: axisLabel(i), at })),
  };
}

/** A point of the plan, counted from the corner of the columns as the rooms of the design are. */
export function toCanopyAxes({ plan, B }: CanopyDesign, x: number, y: number): PlanPoint {
  return plan.alongX ? { x, y } : { x: y, y: B - x };
}

/** The rooms under the canopy, or the boxes inside them. */
export function canopyPlanRects(
  canopy: CanopyDesign,
  which: 'chambers' | 'boxes' = 'chambers',
): RoomOnGrid[] {
  return canopy.plan[which].map((room) => ({
    ...turned(canopy, room),
    gaps: room.gaps.map((gap) => turned(canopy, gap)),
  }));
}

/** The buildings beside the canopy. */
export function canopyNeighbours(canopy: CanopyDesign): CanopyDesign['plan']['buildings'] {
  return canopy.plan.buildings.map((building) => turned(canopy, building));
}

function turned<R extends RectOnGrid>({ plan, B }: CanopyDesign, rect: R): R {
  if (plan.alongX) return rect;
  return { ...rect, x: rect.y, y: B - rect.x - rect.l, l: rect.w, w: rect.l };
}

/**
 * Places of the rooms under the canopy, then of those beside them. Where two stand together no wall is an outer
 * one.
 */
export function groundRects(canopy: CanopyDesign): RectOnGrid[] {
  return [...canopyPlanRects(canopy), ...canopy.plan.beside.map((rect) => turned(canopy, rect))];
}

export function canopyHangerLines(canopy: CanopyDesign): HangerLine[] {
  return canopy.design.hangers.map((line) => {
    const from = toCanopyAxes(canopy, line.x1, line.y1);
    const to = toCanopyAxes(canopy, line.x2, line.y2);
    return { ...line, x1: from.x, y1: from.y, x2: to.x, y2: to.y };
  });
}

/** The top of the ceiling that a line of hangers carries. */
export function hungCeilingAt(canopy: CanopyDesign, { x1, y1, x2, y2 }: HangerLine): number {
  const [x, y] = [(x1 + x2) / 2, (y1 + y2) / 2];
  const inside = (at: number, from: number, length: number) =>
    at >= from - 1e-6 && at <= from + length + 1e-6;
  const room = canopyPlanRects(canopy).find((r) => inside(x, r.x, r.l) && inside(y, r.y, r.w));
  return room?.h ?? canopy.chambersTop;
}

/** Height of the trusses' top chord, also on the consoles beyond the outer columns. */
export function roofLineAt(canopy: CanopyDesign, build: BuildSettings, y: number): number {
  const { span, depthAt } = trussLine(canopy, build);
  const index = clamp(Math.floor(y / span - 1e-9), 0, canopy.spans - 1);
  return canopy.H + depthAt(y - index * span);
}

/** Height from the line of the top chord to the roof on the purlins. */
export function purlinOffset({ design: { purlin, truss } }: CanopyDesign): number {
  return (purlin.h + truss.top.h / 2) / 1000;
}

/** The highest line of the roof, which lies on its purlins: its ridge, or its upper edge. */
export function roofTopM(canopy: CanopyDesign): number {
  return canopy.ridge + purlinOffset(canopy);
}

/** Distance from the columns to the lowest purlin of a span that begins under the high end of another. */
const LOW_EDGE_M = 0.1;

/** Where the purlins lie across the canopy, in rising order. */
export function canopyPurlins(canopy: CanopyDesign, build: BuildSettings): number[] {
  const { top, span, consoleM } = trussBars(canopy, build);
  const isGable = usableBuild(build).roof === 'gable';
  const onTrusses = Array.from({ length: canopy.spans }, (_, k) => {
    const places = top.map(({ u }) => roundMm(k * span + u));
    if (k === 0) return places;
    // Spans share the purlin in a valley. Under a single slope the next one begins low, beside the high end.
    return isGable ? places.slice(1) : [roundMm(places[0]! + LOW_EDGE_M), ...places.slice(1)];
  }).flat();
  // A longer console carries one at its end.
  if (consoleM <= 0.3) return onTrusses;
  return [roundMm(0.1 - consoleM), ...onTrusses, roundMm(canopy.B + consoleM - 0.1)];
}

/** The bays that are braced in the roof: the first and the last. */
export function bracedBays({ bays }: CanopyDesign): number[] {
  return bays > 1 ? [0, bays - 1] : [0];
}

/** A plane of the roof: where it begins and ends across the canopy, and the height of the top chord there. */
export interface RoofPlane {
  from: number;
  to: number;
  zFrom: number;
  zTo: number;
}

/** The planes of the roof without its overhang beyond the columns. Under a single slope every span starts low again. */
export function canopyRoofPlanes(canopy: CanopyDesign, build: BuildSettings): RoofPlane[] {
  const { span, middle, depthAt } = trussLine(canopy, build);
  const ends = usableBuild(build).roof === 'gable' ? [0, middle, span] : [0, span];
  return Array.from({ length: canopy.spans }, (_, k) =>
    ends.slice(1).map((to, i): RoofPlane => {
      const from = ends[i]!;
      return {
        from: k * span + from,
        to: k * span + to,
        zFrom: canopy.H + depthAt(from),
        zTo: canopy.H + depthAt(to),
      };
    }),
  ).flat();
}

export type OutlineSide = 'y-' | 'y+' | 'x-' | 'x+';
/** The sides of an outline in the order in which they are walked. */
const SIDES: readonly OutlineSide[] = ['y-', 'y+', 'x-', 'x+'];

/** A piece of a room's outline that faces no neighbour. */
export interface OuterWall {
  /** Place of the room in the list. */
  chamber: number;
  a: PlanPoint;
  b: PlanPoint;
  side: OutlineSide;
}

/** Neighbours with at most this much between them share their walls. */
const SHARED_M = 0.3 + 1e-9;
const SHORTEST_M = 0.05 + 1e-9;

export function outerWallOutline(rects: readonly RectOnGrid[]): OuterWall[] {
  return rects.flatMap((rect, chamber) =>
    SIDES.flatMap((side) => {
      const { at, from, to, isAlongX } = sideOf(rect, side);
      const point = (along: number) => (isAlongX ? { x: along, y: at } : { x: at, y: along });
      return freeStretches(from, to, coversOf(rects, chamber, side)).map(([a, b]) => ({
        chamber,
        side,
        a: point(a),
        b: point(b),
      }));
    }),
  );
}

/** Whether another room stands at that side, if only at a part of it. */
export function hasNeighbourAt(rects: readonly RectOnGrid[], chamber: number, side: OutlineSide): boolean {
  const { from, to } = sideOf(rects[chamber]!, side);
  return coversOf(rects, chamber, side).some(([a, b]) => Math.min(b, to) - Math.max(a, from) > 1e-9);
}

type Stretch = readonly [from: number, to: number];

/** What the neighbours at a side take of the line along it. */
function coversOf(rects: readonly RectOnGrid[], chamber: number, side: OutlineSide): Stretch[] {
  const { at } = sideOf(rects[chamber]!, side);
  return rects.flatMap((other, i) => {
    const facing = sideOf(other, OPPOSITE[side]);
    return i !== chamber && Math.abs(facing.at - at) <= SHARED_M ? [[facing.from, facing.to] as const] : [];
  });
}

const OPPOSITE: Readonly<Record<OutlineSide, OutlineSide>> = {
  'y-': 'y+',
  'y+': 'y-',
  'x-': 'x+',
  'x+': 'x-',
};

function sideOf({ x, y, l, w }: RectOnGrid, side: OutlineSide) {
  const isAlongX = side === 'y-' || side === 'y+';
  const at = { 'y-': y, 'y+': y + w, 'x-': x, 'x+': x + l }[side];
  return isAlongX ? { at, from: x, to: x + l, isAlongX } : { at, from: y, to: y + w, isAlongX };
}

function freeStretches(from: number, to: number, covers: readonly Stretch[]): Stretch[] {
  const free: Stretch[] = [];
  let at = from;
  for (const [a, b] of [...covers].sort((one, other) => one[0] - other[0])) {
    if (a - at > SHORTEST_M) free.push([at, Math.min(a, to)]);
    at = Math.max(at, b);
  }
  if (to - at > SHORTEST_M) free.push([at, to]);
  return free.filter(([a, b]) => b - a > SHORTEST_M);
}
