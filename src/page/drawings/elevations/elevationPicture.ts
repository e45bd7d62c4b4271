// An elevation in its picture: where its metres lie, what hides what, and where its texts have room.
import { numDisplay, roundTo, TOLERANCE } from '../../../core/text/numbers.ts';
import { fitName, textWidth } from '../../kit/textWidth.ts';
import { boxAround, boxesOverlap, type ScreenBox, widenedBox } from '../boxes.ts';
import { firstFreeOption, type LabelSpot, type OptionRequest, spacedTicks } from '../labels/labels.ts';
import { numberInName } from '../units/unitsPlanShapes.ts';
import type { Elevation, ElevationRoom, ElevationUnit, ViewPoint } from './elevations.ts';

/** Space around the drawing; below it the axes of a building need more. */
const MARGIN = { left: 40, right: 108, top: 24, bottom: 64, bottomWithAxes: 92 };
const LARGEST = { width: 1000, height: 560, scale: 40 };
/** Space beside the drawing and above it, m. */
const BESIDE_M = 0.5;
const ABOVE_M = 0.4;
export const UNIT_SIZE = { width: 1.2, height: 1 };

export interface ElevationPicture {
  width: number;
  height: number;
  /** Units per metre. */
  scale: number;
  x: (u: number) => number;
  y: (z: number) => number;
  /** The right end of the drawing, before the marks of its levels. */
  right: number;
}

export function elevationPicture({ rooms, units, building }: Elevation): ElevationPicture {
  const us = [
    ...rooms.flatMap(({ u0, u1 }) => [u0, u1]),
    ...units.flatMap(({ u }) => [u - UNIT_SIZE.width / 2, u + UNIT_SIZE.width / 2]),
    ...(building ? [building.u0 - building.wallM, building.u1 + building.wallM] : []),
  ];
  const [left, right] = [Math.min(...us) - BESIDE_M, Math.max(...us) + BESIDE_M];
  const tops = [
    ...rooms.map((room) => topOf(room) + room.ceilingM),
    ...units.map(({ z }) => z + UNIT_SIZE.height),
    ...(building ? [building.b.height + 0.3] : []),
  ];
  const top = Math.max(1, ...tops) + ABOVE_M;
  const bottom = building ? MARGIN.bottomWithAxes : MARGIN.bottom;
  const beside = MARGIN.left + MARGIN.right;
  const scale = Math.min(
    LARGEST.scale,
    (LARGEST.width - beside) / Math.max(1, right - left),
    (LARGEST.height - MARGIN.top - bottom) / top,
  );
  const x = (u: number) => MARGIN.left + (u - left) * scale;
  return {
    width: beside + (right - left) * scale,
    height: MARGIN.top + bottom + top * scale,
    scale,
    x,
    y: (z) => MARGIN.top + (top - z) * scale,
    right: x(right),
  };
}

/** What is drawn one over the other. A cut room shows its inside where its far wall stands, and its walls last. */
export type ElevationPart =
  { kind: 'room' | 'inside' | 'walls'; room: ElevationRoom } | { kind: 'unit'; unit: ElevationUnit };

/** The parts to draw, the farthest first. */
export function partsInOrder({ rooms, units }: Elevation): ElevationPart[] {
  const backToFront = rooms.toSorted((a, b) => (isBefore(a, b) ? 1 : isBefore(b, a) ? -1 : 0));
  const parts: ElevationPart[] = [];
  const waiting = units.toSorted((a, b) => b.d - a.d);
  for (const room of backToFront) {
    while (waiting[0] && waiting[0].d >= depthOf(room)) parts.push({ kind: 'unit', unit: waiting.shift()! });
    parts.push({ kind: room.state === 'cut' ? 'inside' : 'room', room });
  }
  return [
    ...parts,
    ...waiting.map((unit): ElevationPart => ({ kind: 'unit', unit })),
    ...rooms.filter(({ state }) => state === 'cut').map((room): ElevationPart => ({ kind: 'walls', room })),
  ];
}

/** Whether a room is drawn over another one. */
function isBefore(a: ElevationRoom, b: ElevationRoom): boolean {
  const [from, to] = [depthOf(a), depthOf(b)];
  if (Math.abs(from - to) > TOLERANCE) return from < to;
  // The far wall of a cut room hides what stands behind it; and a hall is drawn before the rooms in it.
  if (a.state !== b.state) return a.state === 'cut';
  return a.u1 - a.u0 < b.u1 - b.u0;
}

function depthOf({ state, near, far }: ElevationRoom): number {
  return state === 'cut' ? far : near;
}

/** The highest point of a room. */
export function topOf({ profile }: ElevationRoom): number {
  return Math.max(...profile.map(([, z]) => z));
}

/** The height of a profile over a point. */
function heightAt(profile: readonly ViewPoint[], u: number): number {
  const next = Math.max(
    1,
    profile.findIndex(([at]) => at >= u),
  );
  const [[u0, z0], [u1, z1]] = [profile[next - 1]!, profile[next]!];
  return u1 === u0 ? z0 : z0 + ((z1 - z0) * (u - u0)) / (u1 - u0);
}

// ---------------------------------------------------------------- texts

export interface LevelMark {
  z: number;
  y: number;
  /** How far its text stands from the drawing: beside one that is too close. Without it there is room for none. */
  aside?: number;
}

const TEXT_HEIGHT = 13;
const TEXT_WIDTH = 44;

/** The ground and the top of every room; `px` units make a pixel of the screen. */
export function levelMarks({ rooms }: Elevation, { y }: ElevationPicture, px: number): LevelMark[] {
  const levels = [...new Set([0, ...rooms.map((room) => roundTo(topOf(room), 0.01))])].sort((a, b) => a - b);
  const spaced = (some: readonly number[]) =>
    some.filter((_, i) => spacedTicks(some.map(y), TEXT_HEIGHT * px, 0)[i]);
  const first = spaced(levels);
  const second = spaced(levels.filter((z) => !first.includes(z)));
  return levels.map((z) => ({
    z,
    y: y(z),
    ...(first.includes(z) ? { aside: 0 } : second.includes(z) && { aside: TEXT_WIDTH }),
  }));
}

export interface ElevationText {
  x: number;
  y: number;
  name: string;
  /** The line under the name; door marks have none. */
  temperature?: string;
}

/** Names need a room of this size on the screen, px. */
const LEAST_ROOM = { width: 40, height: 26 };
const NAME_HEIGHT = 30;

/** Names and temperatures of the rooms, and the marks of the doors, where nothing nearer covers them. */
export function elevationTexts(
  { rooms, units, building }: Elevation,
  { x, y, scale }: ElevationPicture,
  px: number,
): Map<string, ElevationText> {
  /** Whether something drawn over the room covers a part of this box. */
  const isCovered = (room: ElevationRoom, box: ScreenBox) =>
    rooms.some((other) => other !== room && isBefore(other, room) && boxesOverlap(box, boxOf(other))) ||
    units.some((unit) => unit.d < depthOf(room) && boxesOverlap(box, unitBox(unit)));
  const unitBox = ({ u, z }: ElevationUnit) =>
    boxAround(x(u), y(z + UNIT_SIZE.height / 2), UNIT_SIZE.width * scale, UNIT_SIZE.height * scale);
  const boxOf = ({ u0, u1, profile }: ElevationRoom): ScreenBox => {
    const top = Math.max(...profile.map(([, z]) => z));
    return { x: x(u0), y: y(top), w: (u1 - u0) * scale, h: top * scale };
  };

  const requests = rooms.flatMap((room): OptionRequest<ElevationText>[] => {
    const { chamber, u0, u1, profile, doors } = room;
    const { id, name, input } = chamber;
    const free = (options: LabelSpot<ElevationText>[]) => options.filter(({ box }) => !isCovered(room, box));
    const marks = doors.map((door): OptionRequest<ElevationText> => {
      const at = { x: x(door.u), y: y(door.height) - 10 * px };
      const box = boxAround(at.x, at.y, textWidth(door.name, 11) * px, TEXT_HEIGHT * px);
      const options = free([{ box, data: { ...at, name: door.name } }]);
      return { key: `${id} ${door.name}`, priority: 2, pad: 0, options };
    });
    const width = ((u1 - u0) * scale) / px;
    const temperature = `${numDisplay(input.room.tRoom, 1)} °C`;
    const isWhole = textWidth(name, 12, 600) <= width - 6;
    const text = isWhole ? name : (numberInName(name) ?? fitName(name, width - 6, 12, 600));
    if (width < LEAST_ROOM.width || !text) return marks;
    const size = Math.max(textWidth(text, 12, 600), textWidth(temperature, 11));
    const options = NAME_PLACES.flatMap(([across, up]) => {
      const u = u0 + (u1 - u0) * across;
      const height = heightAt(profile, u);
      if ((height * scale) / px < LEAST_ROOM.height) return [];
      const at = { x: x(u), y: y(height * up) };
      return [
        { box: boxAround(at.x, at.y, size * px, NAME_HEIGHT * px), data: { ...at, name: text, temperature } },
      ];
    });
    const doorBoxes = doors.map(({ u, width, height }) => ({
      x: x(u - width / 2),
      y: y(height),
      w: width * scale,
      h: height * scale,
    }));
    const isOnDoor = ({ box }: LabelSpot<ElevationText>) => doorBoxes.some((door) => boxesOverlap(box, door));
    const places = free(options).toSorted((a, b) => Number(isOnDoor(a)) - Number(isOnDoor(b)));
    const inside = widenedBox(boxOf(room), 2 * px);
    return [...marks, { key: id, priority: 1, pad: 0, inside, options: places }];
  });
  const caption = building && { x: x(building.u0), y: y(building.b.height), w: 200 * px, h: 20 * px };
  return new Map(
    [...firstFreeOption(requests, caption ? [caption] : [])].map(([key, { data }]) => [key, data]),
  );
}

/** Shares of a room's width and height: the middle is best, but for a door there. */
const NAME_PLACES = [
  [0.5, 0.5],
  [0.5, 0.75],
  [0.25, 0.5],
  [0.75, 0.5],
  [0.25, 0.75],
  [0.75, 0.75],
] as const;
