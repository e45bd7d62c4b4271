// What the picture of the plan draws on the room in hand: handles at its corners, and the letters of its walls.
import { WALL_LETTERS } from '../../../core/room/surfaces.ts';
import { boxAround, type ScreenBox } from '../../drawings/boxes.ts';
import { firstFreeOption } from '../../drawings/labels/labels.ts';
import { type Dimension, takenBy } from './dimensions.ts';
import { WALL_OF_SIDE } from './hitTest.ts';

const HANDLE_PX = 8;
const LETTER_PX = 15;
const SHORTEST_LETTERED_PX = 34;
/**
 * Least side of a room with its letters inside. In a smaller one they stand outside, so that its name keeps its place.
 */
const LETTERS_ON_WALLS_PX = 110;

/** The handles at the corners of a room. */
export function cornersOf({ x, y, w, h }: ScreenBox): ScreenBox[] {
  return [x, x + w].flatMap((cx) => [y, y + h].map((cy) => boxAround(cx, cy, HANDLE_PX, HANDLE_PX)));
}

/** The letters of the walls, each in the middle of its wall or a little beside it. */
export function wallLetters({ x, y, w, h }: ScreenBox, dimensions: readonly Dimension[]) {
  const out = Math.min(w, h) < LETTERS_ON_WALLS_PX ? LETTER_PX / 2 + 1 : 0;
  const sides = [
    { side: 'left', x: x - out, y: y + h / 2, along: h, isUpright: true },
    { side: 'right', x: x + w + out, y: y + h / 2, along: h, isUpright: true },
    { side: 'bottom', x: x + w / 2, y: y + h + out, along: w, isUpright: false },
    { side: 'top', x: x + w / 2, y: y - out, along: w, isUpright: false },
  ] as const;
  const requests = sides
    .filter(({ along }) => along >= SHORTEST_LETTERED_PX)
    .map(({ side, isUpright, ...at }) => ({
      key: side,
      priority: 0,
      options: [0, -1, 1].map((step) => ({
        box: isUpright
          ? boxAround(at.x, at.y + 22 * step, LETTER_PX, LETTER_PX)
          : boxAround(at.x + 26 * step, at.y, LETTER_PX, LETTER_PX),
        data: WALL_LETTERS[WALL_OF_SIDE[side]],
      })),
    }));
  return [...firstFreeOption(requests, dimensions.flatMap(takenBy)).values()];
}
