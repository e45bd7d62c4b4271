// The six surfaces of a room: their names, and the walls as they run around it.
//
// A room has its origin at the corner of walls A and B; x runs along its length, y along its width. Walls A
// and C stand across x (C at the larger x), walls B and D across y (D at the larger y).
import type { PlanPoint, RoomInput, Surface, SurfaceId, WallId } from '../records.ts';
import { lowerFirst } from '../text/words.ts';

/** Every pass over the walls of a room takes them in this order. */
export const WALLS = ['wallA', 'wallB', 'wallC', 'wallD'] as const satisfies readonly WallId[];

/** The surfaces in the order in which a room holds them. */
export const SURFACE_IDS: readonly SurfaceId[] = [...WALLS, 'ceiling', 'floor'];

export const OPPOSITE: Readonly<Record<WallId, WallId>> = {
  wallA: 'wallC',
  wallB: 'wallD',
  wallC: 'wallA',
  wallD: 'wallB',
};

/** Direction away from the room, of length 1. */
export const OUT: Readonly<Record<WallId, PlanPoint>> = {
  wallA: { x: -1, y: 0 },
  wallB: { x: 0, y: -1 },
  wallC: { x: 1, y: 0 },
  wallD: { x: 0, y: 1 },
};

export const WALL_LETTERS: Readonly<Record<WallId, string>> = {
  wallA: 'А',
  wallB: 'Б',
  wallC: 'В',
  wallD: 'Г',
};

export const SURFACE_TITLES: Readonly<Record<SurfaceId, string>> = {
  wallA: 'Стена А',
  wallB: 'Стена Б',
  wallC: 'Стена В',
  wallD: 'Стена Г',
  ceiling: 'Потолок',
  floor: 'Пол',
};

/** "стена А", "потолок": as it stands within a sentence. */
export function surfaceText(id: SurfaceId): string {
  return lowerFirst(SURFACE_TITLES[id]);
}

/** The titles with the size of the room that gives the wall its length. */
export const SURFACE_LABELS: Readonly<Record<SurfaceId, string>> = {
  wallA: 'Стена А (ширина)',
  wallB: 'Стена Б (длина)',
  wallC: 'Стена В (ширина)',
  wallD: 'Стена Г (длина)',
  ceiling: 'Потолок',
  floor: 'Пол',
};

/** Whether the wall runs along the room's length. */
export function isAlongX(wall: WallId): boolean {
  return wall === 'wallB' || wall === 'wallD';
}

export function wallLen(wall: WallId, room: Pick<RoomInput, 'length' | 'width'>): number {
  return isAlongX(wall) ? room.length : room.width;
}

/** A wall in the plan of its room, from where its run starts to where it ends. */
export interface WallLine {
  p0: PlanPoint;
  p1: PlanPoint;
  length: number;
}

/** The wall of a room of `length` × `width`. */
export function wallLine(wall: WallId, length: number, width: number): WallLine {
  const corners = {
    wallA: [0, width, 0, 0],
    wallB: [0, 0, length, 0],
    wallC: [length, 0, length, width],
    wallD: [length, width, 0, width],
  } as const;
  const [x0, y0, x1, y1] = corners[wall];
  return { p0: { x: x0, y: y0 }, p1: { x: x1, y: y1 }, length: wallLen(wall, { length, width }) };
}

export function isWall(id: SurfaceId): id is WallId {
  return id !== 'ceiling' && id !== 'floor';
}

export function surfaceOf<One extends Surface>(
  { surfaces }: { surfaces: readonly One[] },
  id: SurfaceId,
): One | undefined {
  return surfaces.find((surface) => surface.id === id);
}

// Two directions run along a wall. Doors, coolers and profiles follow the run around the room, A from the
// larger y down, then B, C and D; links, parts and contacts count metres from the end nearer the origin. On
// walls A and D the two are opposite. Only these two functions convert.

/** Metres from the wall's end nearer the origin of a position 0 … 1 along the run. */
export function alongOf(wall: WallId, position: number, length: number): number {
  return (runsBack(wall) ? 1 - position : position) * length;
}

/** The position 0 … 1 along the run of a point so many metres from the wall's end nearer the origin. */
export function posOf(wall: WallId, along: number, length: number): number {
  if (!(length > 0)) return 0.5;
  return runsBack(wall) ? 1 - along / length : along / length;
}

function runsBack(wall: WallId): boolean {
  return wall === 'wallA' || wall === 'wallD';
}
