// One room as both of its 3D views show it: its faces with their panels and doors, and the rooms around it, in the
// room's own metres.
import type { PanelLayout } from '../construction/panels/panelSpec.ts';
import { neighboursOf } from '../plan/contacts.ts';
import { hostsOf } from '../plan/innerRooms.ts';
import { type ChamberRect, placeChambers } from '../plan/places.ts';
import { areaOf } from '../plan/rects.ts';
import type { AnyChamber, ChamberInput, Door, SurfaceId, WallId } from '../records.ts';
import { doorsOf } from '../room/doorTypes.ts';
import {
  type Point3,
  pointsOf,
  type RoofGeometry,
  roofGeom,
  roofPlanes,
  wallPolygon,
  wallProfile,
} from '../room/roof.ts';
import { isWall, OUT, WALL_LETTERS, WALLS, wallLen } from '../room/surfaces.ts';
import { roundTo } from '../text/numbers.ts';

export interface ChamberFace {
  id: SurfaceId;
  /** Tells the two slopes of a gable roof apart. */
  key: string;
  label: string;
  /** Direction away from the room, of length 1. */
  normal: Point3;
  c: Point3[];
}

/** The faces of a room: walls, roof and floor. */
export function chamberFaces(geometry: RoofGeometry): ChamberFace[] {
  const { L, W, kind } = geometry;
  const walls = WALLS.map((id): ChamberFace => {
    const { x, y } = OUT[id];
    return { id, key: id, label: WALL_LETTERS[id], normal: [x, y, 0], c: wallPolygon(geometry, id) };
  });
  const planes = roofPlanes(geometry).map((c, i): ChamberFace => {
    const label = kind === 'flat' ? 'Потолок' : 'Кровля';
    return { id: 'ceiling', key: `ceiling${i}`, label, normal: upwardNormal(c), c };
  });
  const c: Point3[] = [
    [0, 0, 0],
    [L, 0, 0],
    [L, W, 0],
    [0, W, 0],
  ];
  return [...walls, ...planes, { id: 'floor', key: 'floor', label: 'Пол', normal: [0, 0, -1], c }];
}

function upwardNormal(c: readonly Point3[]): Point3 {
  const [o, a, , b] = c as [Point3, Point3, Point3, Point3];
  const [ax, ay, az] = [a[0] - o[0], a[1] - o[1], a[2] - o[2]];
  const [bx, by, bz] = [b[0] - o[0], b[1] - o[1], b[2] - o[2]];
  const n: Point3 = [ay * bz - az * by, az * bx - ax * bz, ax * by - ay * bx];
  const length = Math.hypot(...n) * (n[2] < 0 ? -1 : 1) || 1;
  return [n[0] / length, n[1] / length, n[2] / length];
}

// ---------------------------------------------------------------- panels

export type Line3 = [Point3, Point3];

/** Closer to the end of a surface than this there is no joint, m. */
const JOINT_INSET = 0.01;

/** The joints between the panels of one face. */
export function panelJointLines(
  layout: PanelLayout,
  geometry: RoofGeometry,
  id: SurfaceId,
  key: string,
): Line3[] {
  const { L, W, maxH, axis, kind } = geometry;
  // A common ceiling counts from a corner of its own, and a wall over a lower room does not begin at the floor.
  const surfaces = layout.surfaces.filter(
    (surface) => surface.id === id && !surface.contour && !surface.footM,
  );
  if (isWall(id)) {
    const run = wallLen(id, { length: L, width: W });
    const pointAt = pointsOf(geometry, id);
    const ends = surfaces.flatMap(({ startMm, runMm, pieces }) => [
      ...pieces.map(({ offsetMm }) => startMm + offsetMm),
      startMm + runMm,
    ]);
    return jointsWithin(ends, run).map((u): Line3 => {
      const { x, y } = pointAt(u);
      return [
        [x, y, 0],
        [x, y, geometry.h(x, y)],
      ];
    });
  }
  // Both slopes of a gable roof have the same joints.
  const [first] = surfaces;
  if (!first) return [];
  const joints = first.pieces.slice(1).map(({ offsetMm }) => first.startMm + offsetMm);
  const isRoof = id === 'ceiling' && axis !== undefined;
  const alongX = isRoof ? axis === 'y' : id === 'floor' || L >= W;
  const [from, to] = isRoof && kind === 'gable' ? (key === 'ceiling0' ? [0, 0.5] : [0.5, 1]) : [0, 1];
  const heightAt = (x: number, y: number) => (isRoof ? geometry.h(x, y) : id === 'floor' ? 0 : maxH);
  const point = (x: number, y: number): Point3 => [x, y, heightAt(x, y)];
  return jointsWithin(joints, alongX ? L : W).map((at) =>
    alongX ? [point(at, W * from), point(at, W * to)] : [point(L * from, at), point(L * to, at)],
  );
}

/** Joints inside a side of this length, in metres, each once. */
function jointsWithin(placesMm: readonly number[], side: number): number[] {
  const places = [...new Set(placesMm)].map((mm) => mm / 1000);
  return places.filter((at) => at > JOINT_INSET && at < side - JOINT_INSET);
}

// ---------------------------------------------------------------- doors

export interface WallDoor {
  /** Number among the room's own doors; −1, −2 … are those of neighbours. */
  index: number;
  door: Door;
  wall: WallId;
  /** Corners of the door, from the lower one at the start of the wall's run around it. */
  c: Point3[];
  /** Lines between the sections of a gate. */
  sections: Line3[];
}

/** Height of one section of a gate, m. */
const SECTION = 0.55;

/** The doors of the room and those of neighbours that open into it. `moved` stands where it is being dragged. */
export function wallDoors(input: ChamberInput, moved?: { index: number; position: number }): WallDoor[] {
  const geometry = roofGeom(input.room, input.roof);
  const neighbours = (input.sharedDoors ?? []).map((door, i) => ({ door, index: -1 - i }));
  return [...doorsOf(input).map((door, index) => ({ door, index })), ...neighbours].map(({ door, index }) => {
    const wall = door.wall ?? 'wallA';
    const run = wallLen(wall, input.room);
    const width = Math.min(door.width, run);
    const position = (moved?.index === index ? moved.position : door.position) ?? 0.5;
    const from = Math.min(run - width, Math.max(0, position * run - width / 2));
    const profile = wallProfile(geometry, wall, from, from + width);
    const height = Math.min(door.height, ...profile.map(([, z]) => z));
    const pointAt = pointsOf(geometry, wall);
    const point = (u: number, z: number): Point3 => {
      const { x, y } = pointAt(u);
      return [x, y, z];
    };
    const level = (z: number): Line3 => [point(from, z), point(from + width, z)];
    const [foot, top] = [level(0), level(height)];
    const count = door.kind === 'СВ' ? Math.max(2, roundTo(height / SECTION, 1)) : 1;
    const sections = Array.from({ length: count - 1 }, (_, i) => level((height * (i + 1)) / count));
    return { index, door, wall, c: [...foot, top[1], top[0]], sections };
  });
}

// ---------------------------------------------------------------- the rooms around it

export interface RoomAround extends ChamberRect {
  name: string;
  tRoom: number;
  existing: boolean;
}

/** The rooms that touch it, the hall that it stands in and the rooms inside it, the largest first. */
export function roomsAround(chambers: readonly AnyChamber[], id: string): RoomAround[] {
  const hosts = hostsOf(chambers);
  const ids = new Set(neighboursOf(chambers, id).map((contact) => contact.id));
  for (const [inner, host] of hosts) {
    if (inner === id) ids.add(host);
    if (host === id) ids.add(inner);
  }
  return placeChambers(chambers, id)
    .filter((rect) => rect.id !== id && ids.has(rect.id))
    .map((rect) => {
      const { name, input } = chambers.find((chamber) => chamber.id === rect.id)!;
      return { ...rect, name, tRoom: input.room.tRoom, existing: input.existingRoom === true };
    })
    .sort((a, b) => areaOf(b) - areaOf(a));
}
