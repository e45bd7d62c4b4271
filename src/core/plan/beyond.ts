// What lies beyond a surface, as the plan writes it.
import type {
  AnyChamber,
  ChamberInput,
  ClimateInput,
  Layer,
  ManualBeyond,
  PlannedSurface,
  SharedDoor,
  Surface,
  SurfacePart,
  WallId,
} from '../records.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { posOf, wallLen } from '../room/surfaces.ts';
import { roundMm } from './rects.ts';

/** Makes a surface face the street; `followClimate` then warms the ceiling's side. */
export function faceStreet(surface: Surface, climate: ClimateInput): void {
  surface.adjacency = 'outdoor';
  surface.tOutside = climate.tOutside;
  delete surface.adjacentName;
}

/** What a surface says of the thing beyond it, as a record of its own. */
export function beyondOf({ adjacency = 'outdoor', tOutside, adjacentName }: Surface): ManualBeyond {
  return { adjacency, tOutside, ...(adjacentName && { adjacentName }) };
}

/** A surface that faced the room around its own faces the street again. */
export function leaveHost(surface: PlannedSurface, climate: ClimateInput): void {
  if (!surface.inHost) return;
  delete surface.inHost;
  delete surface.rhOutside;
  faceStreet(surface, climate);
}

/** The part of a wall that a neighbour covers over a stretch. A lower neighbour leaves the wall above it free. */
export function partBeyond(
  neighbour: AnyChamber,
  stretch: { a0: number; a1: number },
  wall: { length: number; height: number },
): SurfacePart {
  const { tRoom, rhRoom, height } = neighbour.input.room;
  const lenShare = wall.length > 0 ? Math.min(1, (stretch.a1 - stretch.a0) / wall.length) : 0;
  return {
    chamberId: neighbour.id,
    name: neighbour.name,
    tOutside: tRoom,
    rhOutside: rhRoom,
    a0: stretch.a0,
    a1: stretch.a1,
    lenShare,
    share: lenShare * heightShare(height, wall.height),
  };
}

/** The share of a wall's height that something of its own height covers. */
export function heightShare(height: number, wallHeight: number): number {
  return Math.min(1, height / Math.max(wallHeight, 1e-6));
}

export function copyLayers(layers: readonly Layer[]): Layer[] {
  return layers.map((layer) => ({ ...layer }));
}

/** Metres that two stretches of one wall have in common, 0 when they are apart. */
export function commonStretch(a: { a0: number; a1: number }, b: { a0: number; a1: number }): number {
  return Math.max(0, Math.min(a.a1, b.a1) - Math.max(a.a0, b.a0));
}

/**
 * One of a room's own doors as the room beyond it sees it: on its wall there, so many metres from that
 * wall's end nearer the origin.
 */
export function seenFrom(
  beyond: ChamberInput,
  place: { wall: WallId; along: number },
  owner: AnyChamber,
  fromIndex: number,
): SharedDoor {
  const position = posOf(place.wall, place.along, wallLen(place.wall, beyond.room));
  return {
    ...doorsOf(owner.input)[fromIndex]!,
    wall: place.wall,
    position: roundMm(Math.min(1, Math.max(0, position))),
    tBeyond: owner.input.room.tRoom,
    rhBeyond: owner.input.room.rhRoom,
    fromId: owner.id,
    fromName: owner.name,
    fromIndex,
  };
}
