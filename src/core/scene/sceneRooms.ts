// The rooms to be built as the lit picture shows them: floors, walls with the joints of their panels, roofs. Shared
// walls, raised parts and common ceilings stand as the panels are cut.
import type { PanelSurface } from '../construction/panels/panelCut.ts';
import type { ChamberPanels } from '../construction/panels/panels.ts';
import { warehousePanels } from '../construction/panels/panels.ts';
import { planWarehouse } from '../placement/units.ts';
import type { RaisedSpan } from '../plan/wallOwnership.ts';
import type { BuildSettings, WallId, WorkingChamber } from '../records.ts';
import {
  hasPanelRoof,
  type Point3,
  pointsOf,
  type RoofGeometry,
  roofGeom,
  roofPlanes,
  wallProfile,
} from '../room/roof.ts';
import { isWall, OUT, wallLen } from '../room/surfaces.ts';
import { roundTo } from '../text/numbers.ts';
import type { Line3 } from './roomModel.ts';

export interface SceneRoom {
  id: string;
  tone: 'frozen' | 'chilled';
  /** Opposite corners of the floor. */
  floor: [Point3, Point3];
  walls: SceneWall[];
  roof: SceneRoof[];
}

export interface SceneWall {
  /** Outline along the floor, then back along the top. */
  pts: Point3[];
  /** Direction into the room, of length 1. */
  n: Point3;
  seams: Line3[];
  /** Line of the top, in the direction of the wall's run. */
  top: Point3[];
}

export interface SceneRoof {
  pts: Point3[];
  seams: Line3[];
  /** A pitched roof of its own, not a ceiling. */
  slope: boolean;
}

/** Takes a point of the plan to where the picture has it. */
export type PlanMap = (point: Point3) => Point3;

export const onPlan: PlanMap = (point) => point;

/** Shorter pieces of a wall are not drawn, and no joint is drawn so near the end of one, m. */
const SHORTEST = 0.05;
/** Joints end before the floor and the top, m. */
const JOINT_INSET = 0.02;
/** A step in the top of a wall, m. */
const STEP = 0.001;

export function sceneRooms(
  chambers: readonly WorkingChamber[],
  map: PlanMap = onPlan,
  build?: BuildSettings,
): SceneRoom[] {
  const panels = new Map(warehousePanels(chambers, build).map((one) => [one.chamber.id, one]));
  return planWarehouse(chambers).places.flatMap((rect): SceneRoom[] => {
    const own = panels.get(rect.id);
    if (!own) return [];
    const { room, roof } = own.chamber.input;
    const geometry = roofGeom(room, roof);
    const inRoom: PlanMap = ([x, y, z]) => map([rect.x + x, rect.y + y, z]);
    return [
      {
        id: rect.id,
        tone: room.tRoom < 0 ? 'frozen' : 'chilled',
        floor: [inRoom([0, 0, 0]), inRoom([rect.length, rect.width, 0])],
        walls: own.layout.surfaces.flatMap((surface) => wallOf(surface, own, geometry, inRoom)),
        roof: roofsOf(own, geometry, inRoom, map),
      },
    ];
  });
}

function wallOf(
  { id, startMm, runMm, pieces, footM = 0 }: PanelSurface,
  { raise }: ChamberPanels,
  geometry: RoofGeometry,
  inRoom: PlanMap,
): SceneWall[] {
  if (!isWall(id)) return [];
  const run = wallLen(id, { length: geometry.L, width: geometry.W });
  const start = Math.max(0, startMm / 1000);
  const end = Math.min(run, (startMm + runMm) / 1000);
  if (end - start < SHORTEST) return [];

  const raised = raisedAlong(raise[id] ?? [], id, run);
  const pointAt = pointsOf(geometry, id);
  const heightAt = (u: number) => {
    const { x, y } = pointAt(u);
    const heights = raised.filter(({ from, to }) => u >= from - 1e-6 && u <= to + 1e-6).map(({ hM }) => hM);
    return Math.max(geometry.h(x, y), ...heights);
  };
  const point = (u: number, z: number): Point3 => {
    const { x, y } = pointAt(u);
    return inRoom([x, y, z]);
  };
  const places = [
    ...wallProfile(geometry, id, start, end).map(([u]) => u),
    ...raised.flatMap(({ from, to }) => [from - STEP, from + STEP, to - STEP, to + STEP]),
  ]
    .filter((u) => u >= start - 1e-9 && u <= end + 1e-9)
    .map((u) => roundTo(u, 0.0001));
  const top = [...new Set(places)].sort((a, b) => a - b).map((u) => point(u, heightAt(u)));
  const [origin, inward] = [inRoom([0, 0, 0]), inRoom([-OUT[id].x, -OUT[id].y, 0])];
  const seams = pieces
    .slice(1)
    .map(({ offsetMm }) => (startMm + offsetMm) / 1000)
    .filter((u) => u > start + SHORTEST && u < end - SHORTEST)
    .map((u): Line3 => [point(u, footM + JOINT_INSET), point(u, heightAt(u) - JOINT_INSET)]);
  return [
    {
      pts: [point(start, footM), point(end, footM), ...top.toReversed()],
      n: [inward[0] - origin[0], inward[1] - origin[1], 0],
      seams,
      top,
    },
  ];
}

/** Raised parts count from the wall's end nearer the room's origin; the runs of walls A and D begin at the other. */
function raisedAlong(spans: readonly RaisedSpan[], wall: WallId, run: number) {
  const isReversed = wall === 'wallA' || wall === 'wallD';
  return spans.map(({ a0, a1, hM }) =>
    isReversed ? { from: run - a1, to: run - a0, hM } : { from: a0, to: a1, hM },
  );
}

function roofsOf(
  { chamber, layout }: ChamberPanels,
  geometry: RoofGeometry,
  inRoom: PlanMap,
  map: PlanMap,
): SceneRoof[] {
  const ceilings = layout.surfaces.filter(({ id }) => id === 'ceiling');
  const [first] = ceilings;
  if (!first) return [];
  if (first.contour) return ceilings.map((ceiling) => commonCeiling(ceiling, geometry.low, map));
  if (hasPanelRoof(chamber.input)) {
    return roofPlanes(geometry).map((plane) => ({ pts: plane.map(inRoom), seams: [], slope: true }));
  }
  const { L, W, low } = geometry;
  const side = Math.max(L, W);
  const across = (at: number): Line3 =>
    L >= W ? [inRoom([at, 0, low]), inRoom([at, W, low])] : [inRoom([0, at, low]), inRoom([L, at, low])];
  const joints = first.pieces.slice(1).map(({ offsetMm }) => (first.startMm + offsetMm) / 1000);
  return [
    {
      pts: rectangle(0, 0, L, W, low).map(inRoom),
      seams: joints.filter((at) => at > SHORTEST && at < side - SHORTEST).map(across),
      slope: false,
    },
  ];
}

/** One row of a ceiling that several rooms share; it lies on the plan, not in a room. */
function commonCeiling({ contour, pieces }: PanelSurface, height: number, map: PlanMap): SceneRoof {
  const { x, y, l, w, alongX } = contour!;
  const joint = (at: number): Line3 =>
    alongX
      ? [map([x, y + at, height]), map([x + l, y + at, height])]
      : [map([x + at, y, height]), map([x + at, y + w, height])];
  const edge: Line3 = [map([x, y, height]), alongX ? map([x, y + w, height]) : map([x + l, y, height])];
  return {
    pts: rectangle(x, y, x + l, y + w, height).map(map),
    seams: [...pieces.slice(1).map(({ offsetMm }) => joint(offsetMm / 1000)), edge],
    slope: false,
  };
}

function rectangle(x0: number, y0: number, x1: number, y1: number, z: number): Point3[] {
  return [
    [x0, y0, z],
    [x1, y0, z],
    [x1, y1, z],
    [x0, y1, z],
  ];
}
