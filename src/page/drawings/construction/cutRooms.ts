// The rooms under a canopy as a section cuts them, from left to right.
import { type FloorLayer, floorInsideM, floorLayers } from '../../../core/construction/floorLayers.ts';
import type { CanopyRoom, CanopyView } from './canopyView.ts';

export interface RoomCut {
  room: CanopyRoom;
  /** The outline, and between the walls. */
  from: number;
  to: number;
  inside: readonly [from: number, to: number];
  /** No other room stands there. */
  isOuter: readonly [left: boolean, right: boolean];
  layers: FloorLayer[];
  /** Levels: where the wall panels stand, and where the ceiling lies on them. */
  foot: number;
  wallTop: number;
}

/** Rooms with less between them share their wall. */
const SHARED_M = 0.3 + 1e-9;

/** `across`: the section runs across the canopy, at a place along it; otherwise the other way round. */
export function roomCuts({ rooms, build }: CanopyView, across: boolean, at: number): RoomCut[] {
  const cut = rooms
    .map((room) => {
      const { x, y, l, w } = room;
      const [start, length, depth, depthLength] = across ? [y, w, x, l] : [x, l, y, w];
      return { room, from: start, to: start + length, isCut: at > depth && at < depth + depthLength };
    })
    .filter(({ isCut }) => isCut)
    .sort((a, b) => a.from - b.from);
  return cut.map(({ room, from, to }, i) => {
    const isOuter = [
      !cut.some((other, k) => k !== i && Math.abs(other.to - from) <= SHARED_M),
      !cut.some((other, k) => k !== i && Math.abs(other.from - to) <= SHARED_M),
    ] as const;
    const { floorMm, heated, ceilMm, wallMm } = room.panels;
    const layers = floorLayers(build, floorMm, heated);
    return {
      room,
      from,
      to,
      isOuter,
      layers,
      inside: [from + wallMm / 1000, to - wallMm / 1000],
      foot: -floorInsideM(layers),
      wallTop: room.h - ceilMm / 1000,
    };
  });
}
