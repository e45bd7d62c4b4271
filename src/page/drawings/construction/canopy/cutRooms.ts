// The rooms under a canopy as a section cuts them, from left to right.
import type { RectOnGrid } from '../../../../core/construction/canopy/canopyDrawing.ts';
import { groundRects } from '../../../../core/construction/canopy/canopyGeometry.ts';
import {
  type FloorLayer,
  floorInsideM,
  floorLayers,
} from '../../../../core/construction/ground/floorLayers.ts';
import type { CanopyRoom, CanopyView } from './canopyView.ts';

/** What stands at a side of a room: panels, an old wall, or nothing. */
export type CutSide = 'panels' | 'old' | 'open';

export interface RoomCut {
  room: CanopyRoom;
  /** The outline, between the walls, and as far as the floor reaches. */
  from: number;
  to: number;
  /** How far it reaches before and behind the section. */
  depth: readonly [from: number, to: number];
  inside: readonly [from: number, to: number];
  floor: readonly [from: number, to: number];
  sides: readonly [left: CutSide, right: CutSide];
  /** No other room stands there. */
  isOuter: readonly [left: boolean, right: boolean];
  layers: FloorLayer[];
  /** Levels: where the wall panels stand, and where the ceiling lies on them. */
  foot: number;
  wallTop: number;
  boxes: BoxCut[];
}

/** A box inside a cut room; it stands on the floor there. */
export type BoxCut = Pick<RoomCut, 'room' | 'from' | 'to' | 'inside' | 'wallTop'>;

/** Rooms with less between them share their wall. */
const SHARED_M = 0.3 + 1e-9;

/** Least distance from a section to the face of a wall along it. */
const BESIDE_WALL_M = 0.2;

/** Where section 1-1 runs, along the canopy: through its middle bay, or beside the wall that stands there. */
export function crossCutAt(view: CanopyView): number {
  const [from, to] = view.bay(Math.floor(view.canopy.bays / 2));
  return clearOfWalls(view, true, (from + to) / 2);
}

/** Where section 2-2 cuts the rooms, across the canopy: under the middle of its first span, or beside a wall there. */
export function longCutAt(view: CanopyView): number {
  return clearOfWalls(view, false, view.truss.middle);
}

/**
 * The place nearest to the wanted one where a section runs through rooms, and inside no wall. `across`: it runs across
 * the canopy, at a place along it.
 */
function clearOfWalls({ rooms }: CanopyView, across: boolean, wanted: number): number {
  const depths = rooms.map(({ x, y, l, w, panels }) => {
    const [from, length] = across ? [x, l] : [y, w];
    const wall = panels.wallMm / 1000 + BESIDE_WALL_M;
    return {
      before: from - BESIDE_WALL_M,
      from: from + wall,
      to: from + length - wall,
      behind: from + length + BESIDE_WALL_M,
    };
  });
  const isInside = (at: number) => depths.some(({ from, to }) => at >= from && at <= to);
  const isClear = (at: number) =>
    depths.every(({ before, from, to, behind }) => at <= before || at >= behind || (at >= from && at <= to));
  const places = [wanted, ...depths.flatMap(({ before, from, to, behind }) => [before, from, to, behind])];
  const free = places.filter((at) => isInside(at) && isClear(at));
  return free.sort((a, b) => Math.abs(a - wanted) - Math.abs(b - wanted))[0] ?? wanted;
}

/**
 * The rooms that a section cuts. `across`: it runs across the canopy, at a place along it; otherwise the other way
 * round.
 */
export function roomCuts(
  { canopy, rooms, boxes, build }: CanopyView,
  across: boolean,
  at: number,
): RoomCut[] {
  const cutOf = ({ x, y, l, w }: RectOnGrid) => {
    const [from, length, depth, depthLength] = across ? [y, w, x, l] : [x, l, y, w];
    return {
      from,
      to: from + length,
      depth: [depth, depth + depthLength] as const,
      isCut: at > depth && at < depth + depthLength,
    };
  };
  // Rooms beside the canopy are not drawn, but no plinth stands between them and it.
  const all = groundRects(canopy)
    .map((rect, i) => ({ ...cutOf(rect), room: rooms[i] }))
    .filter(({ isCut }) => isCut)
    .sort((a, b) => a.from - b.from);
  const cutBoxes = boxes.flatMap((room): BoxCut[] => {
    const { from, to, isCut } = cutOf(room);
    const wall = room.panels.wallMm / 1000;
    const inside = [from + wall, to - wall] as const;
    return isCut ? [{ room, from, to, inside, wallTop: room.h - room.panels.ceilMm / 1000 }] : [];
  });
  return all.flatMap(({ room, from, to, depth }) => {
    if (!room) return [];
    const isOuter = [
      !all.some((other) => other.room !== room && Math.abs(other.to - from) <= SHARED_M),
      !all.some((other) => other.room !== room && Math.abs(other.from - to) <= SHARED_M),
    ] as const;
    const { floorMm, heated, ceilMm, wallMm } = room.panels;
    const layers = floorLayers(build, floorMm, heated);
    const wall = wallMm / 1000;
    const gaps = room.gaps.map((gap) => ({ ...cutOf(gap), isOld: gap.isOld })).filter(({ isCut }) => isCut);
    const sides = [from, to - wall].map((start): CutSide => {
      const gap = gaps.find((one) => Math.abs(one.from - start) < 1e-6);
      return gap ? (gap.isOld ? 'old' : 'open') : 'panels';
    }) as [CutSide, CutSide];
    return {
      room,
      from,
      to,
      depth,
      isOuter,
      layers,
      sides,
      inside: [from + wall, to - wall],
      floor: [from + (sides[0] === 'panels' ? wall : 0), to - (sides[1] === 'panels' ? wall : 0)],
      foot: -floorInsideM(layers),
      wallTop: room.h - ceilMm / 1000,
      boxes: cutBoxes.filter((box) => (box.from + box.to) / 2 > from && (box.from + box.to) / 2 < to),
    };
  });
}
