// One room from above with the letters of its walls, its doors and what lies beside it: tells where each of its
// elevations stands. The drawing is 200 units wide.
import { placeChambers } from '../../../core/plan/places.ts';
import type { PlanRect } from '../../../core/plan/rects.ts';
import { doorsInWalls } from '../../../core/plan/wallOwnership.ts';
import type { WallId, WorkingChamber } from '../../../core/records.ts';
import { isAlongX, OUT, WALL_LETTERS, WALLS, wallLine } from '../../../core/room/surfaces.ts';
import { clamp } from '../../../core/text/numbers.ts';
import { joinAnd, roomQuoted } from '../../../core/text/words.ts';
import { boxAround, boxesOverlap, boxInside, type ScreenBox } from '../boxes.ts';

export const WALL_KEY_WIDTH = 200;
/** Space around the room, for letters and neighbours. */
const MARGIN = 30;
/**
 * The most that a room may take up, in units: 140 is the width of 200 less a margin of 30 on
 * either side.
 */
const ROOM = { w: 140, h: 110 };
/** The room is never drawn thinner. */
const LEAST_SIDE = 18;
/**
 * From a wall to the middle of its letter. The circle ends 13 + 8.5 = 21.5 units from the wall,
 * inside the margin.
 */
const TO_LETTER = 13;
export const LETTER_RADIUS = 8.5;
/**
 * Thickness of a door across its wall, not to scale.
 */
const DOOR_DEPTH = 5;
/** Size of the letters: 7.5 pt where the drawing takes a quarter of a page. */
export const WALL_KEY_FONT = 12.5;

/**
 * Everything is in units of the drawing with y downwards. Boxes are given by their upper left
 * corner, letters and labels by their middle.
 */
export interface WallKey {
  height: number;
  room: ScreenBox;
  neighbours: {
    id: string;
    box: ScreenBox;
    existing: boolean;
    /**
     * Left out where the name finds no free place.
     */
    label?: { x: number; y: number; text: string };
  }[];
  doors: ScreenBox[];
  letters: { wall: WallId; x: number; y: number }[];
  caption: string;
}

/** The scheme of a room and its walls; nothing for a room that is not there. */
export function wallKey(chambers: readonly WorkingChamber[], id: string): WallKey | undefined {
  const byId = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  const chamber = byId.get(id);
  // The first place is taken as that of the room itself, the rest as those of the others.
  const [own, ...others] = placeChambers(chambers, id);
  if (!chamber || !own) return undefined;

  // A side of zero would make the divisions below infinite.
  const [length, width] = [Math.max(0.1, own.length), Math.max(0.1, own.width)];
  const scale = Math.min(ROOM.w / length, ROOM.h / width);
  // Each side has its own scale, so that a narrow room can be widened alone. A room of 30 × 2 m
  // has a scale of 4.67 and would be 9.3 units high; its scaleY is raised to 9, which gives 18.
  // Neighbours and doors use the same pair and stay in line with it.
  const [scaleX, scaleY] = [Math.max(scale, LEAST_SIDE / length), Math.max(scale, LEAST_SIDE / width)];
  const room = {
    x: (WALL_KEY_WIDTH - length * scaleX) / 2,
    y: MARGIN,
    w: length * scaleX,
    h: width * scaleY,
  };
  const height = room.h + 2 * MARGIN;
  // The plan counts y upwards, so the upper edge comes from the far side of the rectangle. Beside
  // a room of 12 × 6 m, a corridor 3 m wide at y = 6 gets y = 30 + 70 − 9 × 11.67 = −5, and is
  // then clipped at the upper edge.
  const boxOf = (r: PlanRect): ScreenBox => ({
    x: room.x + r.x * scaleX,
    y: room.y + room.h - (r.y + r.width) * scaleY,
    w: r.length * scaleX,
    h: r.width * scaleY,
  });
  const letters = WALLS.map((wall) => ({
    wall,
    x: room.x + room.w / 2 + OUT[wall].x * (room.w / 2 + TO_LETTER),
    y: room.y + room.h / 2 - OUT[wall].y * (room.h / 2 + TO_LETTER),
  }));
  // Places that names must keep clear of: the room, and a square of 20 units around each letter.
  const taken = [
    room,
    ...letters.map(({ x, y }) => boxAround(x, y, 2 * LETTER_RADIUS + 3, 2 * LETTER_RADIUS + 3)),
  ];
  const neighbours = others.flatMap((rect) => {
    const box = visiblePart(boxOf(rect), height);
    if (box.w <= 0 || box.h <= 0) return [];
    const { name, input } = byId.get(rect.id)!;
    // A numbered chamber is labelled with its number alone, such as 2 for «Камера 2»; other names
    // are written whole.
    const label = labelIn(box, /^Камера\s+(\d+)$/.exec(name.trim())?.[1] ?? name, taken);
    return [{ id: rect.id, box, existing: input.existingRoom === true, ...(label && { label }) }];
  });
  const doors = doorsInWalls(chambers, chamber);
  return {
    height,
    room,
    neighbours,
    letters,
    doors: doors.map(({ wall = 'wallA', position = 0.5, width: wide }) => {
      // The ends of the wall count y upwards from the lower left corner of the room, hence the
      // minus below. Position is the share of the way from p0 to p1.
      const { p0, p1 } = wallLine(wall, room.w, room.h);
      const x = room.x + p0.x + position * (p1.x - p0.x);
      const y = room.y + room.h - p0.y - position * (p1.y - p0.y);
      return isAlongX(wall)
        ? boxAround(x, y, Math.max(4, wide * scaleX), DOOR_DEPTH)
        : boxAround(x, y, DOOR_DEPTH, Math.max(4, wide * scaleY));
    }),
    caption: [
      `${roomQuoted(chamber.name)}, вид сверху: буквы — стены на развёртках`,
      ...doorsText(doors.map(({ wall = 'wallA' }) => wall)),
      ...(neighbours.some(({ existing }) => !existing) ? ['пунктиром — соседние помещения'] : []),
    ].join('; '),
  };
}

/**
 * Moves each edge into the drawing. A box wholly outside ends up with no width or no height, by
 * which the caller drops it.
 */
function visiblePart({ x, y, w, h }: ScreenBox, height: number): ScreenBox {
  const [left, right] = [clamp(x, 0, WALL_KEY_WIDTH), clamp(x + w, 0, WALL_KEY_WIDTH)];
  const [top, bottom] = [clamp(y, 0, height), clamp(y + h, 0, height)];
  return { x: left, y: top, w: right - left, h: bottom - top };
}

/** The first free place for a name along the longer side. */
function labelIn(box: ScreenBox, text: string, taken: readonly ScreenBox[]) {
  // The width is an estimate: 0.64 × 12.5 = 8 units a character and 3 to spare, so one digit needs
  // 11.
  const [w, h] = [0.64 * WALL_KEY_FONT * text.length + 3, WALL_KEY_FONT];
  // The middle is tried first, then a place nearer to either end.
  for (const part of [0.5, 0.2, 0.8]) {
    const x = box.x + (box.w > box.h ? part : 0.5) * box.w;
    const y = box.y + (box.w > box.h ? 0.5 : part) * box.h;
    const place = boxAround(x, y, w, h);
    if (boxInside(place, box) && !taken.some((other) => boxesOverlap(place, other))) return { x, y, text };
  }
  return undefined;
}

/**
 * Gets one entry for each door, so the noun follows the number of doors and the case of «стена»
 * the number of different walls: two doors in wall А give «двери в стене А».
 */
function doorsText(walls: readonly WallId[]): string[] {
  if (walls.length === 0) return [];
  const letters = [...new Set(walls)].map((wall) => WALL_LETTERS[wall]);
  const where = letters.length > 1 ? 'стенах' : 'стене';
  return [`${walls.length > 1 ? 'двери' : 'дверь'} в ${where} ${joinAnd(letters)} (оранжевым)`];
}
