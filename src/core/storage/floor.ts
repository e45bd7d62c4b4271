// The floor of a room as its rows see it: they run along x, whatever their direction in the room.
import type { ChamberInput, Door, WallId } from '../records.ts';
import { doorAlong, overlap } from '../room/doorSides.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { TOLERANCE } from '../text/numbers.ts';
import type { StorageAisle } from './storageLayout.ts';

export type Axis = 'x' | 'y';

export interface Floor {
  /** Direction of the rows in the room. */
  along: Axis;
  length: number;
  width: number;
  /** Doors into the room, the first own one first. */
  doors: Doorway[];
  boxes: Box[];
}

/** A room inside this one, and its doors into it. */
export interface Box extends StorageAisle {
  doors: Doorway[];
}

/** The middle of a doorway on its wall, and the way from there to the goods. */
export interface Doorway {
  x: number;
  y: number;
  toX: -1 | 0 | 1;
  toY: -1 | 0 | 1;
  /** Half its width. */
  half: number;
}

/** Every door into the room once, the own ones first. */
export function doorsInto(input: ChamberInput): Door[] {
  const own = doorsOf(input);
  const others = (input.sharedDoors ?? []).filter((door) => !own.some((one) => overlap(input, one, door)));
  return [...own, ...others];
}

/** The floor of a room whose rows run along x there, too. */
export function floorOf(input: ChamberInput): Floor {
  const { length, width } = input.room;
  const boxes = (input.innerRooms ?? []).map((box): Box => {
    const size = { l: box.length, w: box.width };
    const doors = box.doors.map((door) => {
      const { x, y, toX, toY, half } = doorway(door.wall, door.along, door.width, size);
      return { x: box.x + x, y: box.y + y, toX: -toX, toY: -toY, half } as Doorway;
    });
    return { x: box.x, y: box.y, ...size, doors };
  });
  const doors = doorsInto(input).map((door) =>
    doorway(door.wall ?? 'wallA', doorAlong(input, door), door.width, { l: length, w: width }),
  );
  return { along: 'x', length, width, doors, boxes };
}

export function turnedFloor({ along, length, width, doors, boxes }: Floor): Floor {
  return {
    along: along === 'x' ? 'y' : 'x',
    length: width,
    width: length,
    doors: doors.map(turnedDoor),
    boxes: boxes.map((box) => ({ ...turned(box), doors: box.doors.map(turnedDoor) })),
  };
}

/** The floor of a room with other sides: its doors keep their shares of the walls. */
export function resized(floor: Floor, length: number, width: number): Floor {
  const doors = floor.doors.map((door) => ({
    ...door,
    x: (door.x * length) / floor.length,
    y: (door.y * width) / floor.width,
  }));
  return { ...floor, length, width, doors };
}

/** The same piece of floor for rows in the other direction. */
export function turned<R extends StorageAisle>(rect: R): R {
  return { ...rect, x: rect.y, y: rect.x, l: rect.w, w: rect.l };
}

function turnedDoor({ x, y, toX, toY, half }: Doorway): Doorway {
  return { x: y, y: x, toX: toY, toY: toX, half };
}

function doorway(wall: WallId, along: number, width: number, { l, w }: { l: number; w: number }): Doorway {
  const half = width / 2;
  switch (wall) {
    case 'wallA':
      return { x: 0, y: along, toX: 1, toY: 0, half };
    case 'wallB':
      return { x: along, y: 0, toX: 0, toY: 1, half };
    case 'wallC':
      return { x: l, y: along, toX: -1, toY: 0, half };
    case 'wallD':
      return { x: along, y: w, toX: 0, toY: -1, half };
  }
}

/** Whether two pieces of floor have more in common than an edge, or than a strip of this width. */
export function meet(a: StorageAisle, b: StorageAisle, least = TOLERANCE): boolean {
  return stretchesMeet(a.x, a.l, b.x, b.l, least) && stretchesMeet(a.y, a.w, b.y, b.w, least);
}

/** The same of two stretches in one direction, each from its beginning on. */
export function stretchesMeet(
  a: number,
  lengthA: number,
  b: number,
  lengthB: number,
  least = TOLERANCE,
): boolean {
  return Math.min(a + lengthA, b + lengthB) - Math.max(a, b) > least;
}

export function widened({ x, y, l, w }: StorageAisle, by: number): StorageAisle {
  return { x: x - by, y: y - by, l: l + 2 * by, w: w + 2 * by };
}
