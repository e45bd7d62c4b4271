// The dimensions of the plan: of the open room, of the free space around it, and of the building.
import { neighbourGaps, type PlanRect, rightOf, topOf } from '../../../core/plan/rects.ts';
import {
  BUILDING_SIZE_RANGE,
  formatMeters,
  moveRoomTo,
  type PlanEdit,
  setBuilding,
  setRoomSize,
} from '../../../core/project/edits/planEdits.ts';
import {
  type Obstacle,
  obstaclesFor,
  type PlanRoom,
  type ProjectPlan,
} from '../../../core/project/planSpace.ts';
import type { PlanPoint, ProjectState } from '../../../core/records.ts';
import { inRange } from '../../../core/text/numbers.ts';
import { boxAround, type ScreenBox } from '../../drawings/boxes.ts';
import { textWidth } from '../../kit/textWidth.ts';
import { boxOf, type Projection, toPicture } from './projection.ts';

/** A number of the plan that can be typed where it stands. */
export interface ExactEntry {
  title: string;
  value: number;
  edit: (project: ProjectState, value: number) => PlanEdit;
}

/** A line between two points of the picture with its length beside it. */
export interface Dimension {
  key: string;
  a: PlanPoint;
  b: PlanPoint;
  text: string;
  /** The box of the text; that of an upright line is read from below. */
  box: ScreenBox;
  isUpright: boolean;
  tone: 'plain' | 'gap' | 'frame';
  entry?: ExactEntry;
}

export const DIMENSION_FONT = 11;
const TEXT_HEIGHT = 15;
/** Distance from the line to the middle of its text. */
const TEXT_OFF_PX = 9;
/** How far inside the room its own dimensions stand. */
const INSIDE_PX = 13;
const SMALLEST_ROOM = { sizes: { w: 80, h: 56 }, gaps: 24 };
const SMALLEST_GAP = { m: 0.02, px: 6 };
/** A dimension keeps other texts this far off its line. */
const LINE_BAND_PX = 6;

interface DimensionOptions {
  tone?: Dimension['tone'];
  /** The text below a level line, or to the right of an upright one. */
  otherSide?: boolean;
  entry?: ExactEntry;
}

export function dimension(
  key: string,
  a: PlanPoint,
  b: PlanPoint,
  value: number,
  { tone = 'plain', otherSide = false, entry }: DimensionOptions = {},
): Dimension {
  const text = formatMeters(value);
  const isUpright = Math.abs(a.x - b.x) < 0.5;
  const off = otherSide ? TEXT_OFF_PX : -TEXT_OFF_PX;
  const middle = { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 };
  const width = textWidth(text, DIMENSION_FONT, 600) + 8;
  const box = isUpright
    ? boxAround(middle.x + off, middle.y, TEXT_HEIGHT, width)
    : boxAround(middle.x, middle.y + off, width, TEXT_HEIGHT);
  return { key, a, b, text, box, isUpright, tone, ...(entry && { entry }) };
}

/** The mark at the end of a dimension: 7 px, at 45°. */
export function tick({ x, y }: PlanPoint): string {
  return `M${x - 2.5} ${y + 2.5}l5 -5`;
}

/** What other texts must keep clear of: the number and a band along the line. */
export function takenBy({ a, b, box }: Dimension): ScreenBox[] {
  const middle = { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 };
  const along = (from: number, to: number) => Math.max(Math.abs(to - from), LINE_BAND_PX);
  return [box, boxAround(middle.x, middle.y, along(a.x, b.x), along(a.y, b.y))];
}

/** The sizes of a room shown at `r`, and the free space up to what stands next to it on each side. */
export function roomDimensions(
  plan: ProjectPlan,
  room: PlanRoom,
  r: PlanRect,
  projection: Projection,
): Dimension[] {
  const { x, y, w, h } = boxOf(projection, r);
  const { id } = room;
  const name = `«${room.name}»`;
  const dimensions: Dimension[] = [];
  if (w >= SMALLEST_ROOM.sizes.w && h >= SMALLEST_ROOM.sizes.h) {
    const bottom = y + h - INSIDE_PX;
    const left = x + INSIDE_PX;
    dimensions.push(
      dimension('length', { x, y: bottom }, { x: x + w, y: bottom }, r.length, {
        entry: {
          title: `Длина ${name}, м`,
          value: r.length,
          edit: (project, value) => setRoomSize(project, id, 'x', value),
        },
      }),
      dimension('width', { x: left, y: y + h }, { x: left, y }, r.width, {
        otherSide: true,
        entry: {
          title: `Ширина ${name}, м`,
          value: r.width,
          edit: (project, value) => setRoomSize(project, id, 'y', value),
        },
      }),
    );
  }
  if (Math.min(w, h) >= SMALLEST_ROOM.gaps) {
    dimensions.push(...gapDimensions(id, r, obstaclesFor(plan, id), projection));
  }
  return dimensions;
}

function gapDimensions(
  id: string,
  r: PlanRect,
  obstacles: readonly Obstacle[],
  projection: Projection,
): Dimension[] {
  const { left, right, bottom, top } = neighbourGaps(r, obstacles);
  const gap = (
    key: string,
    found: { d: number; to: Obstacle } | undefined,
    faces: (to: Obstacle) => [PlanPoint, PlanPoint],
    placeFor: (to: Obstacle, value: number) => Partial<PlanPoint>,
  ): Dimension[] => {
    if (!found || found.d < SMALLEST_GAP.m || found.d * projection.s < SMALLEST_GAP.px) return [];
    const { d, to } = found;
    const [a, b] = faces(to);
    const edit = (project: ProjectState, value: number) => {
      const { x, y } = { x: r.x, y: r.y, ...placeFor(to, value) };
      return moveRoomTo(project, id, x, y);
    };
    const title = `Расстояние до ${to.label.replace(/^стену/, 'стены')}, м`;
    const entry = { title, value: d, edit };
    return [dimension(key, toPicture(projection, a), toPicture(projection, b), d, { tone: 'gap', entry })];
  };
  // In the middle of what both have in common.
  const yOf = (to: PlanRect) => (Math.max(r.y, to.y) + Math.min(topOf(r), topOf(to))) / 2;
  const xOf = (to: PlanRect) => (Math.max(r.x, to.x) + Math.min(rightOf(r), rightOf(to))) / 2;
  return [
    ...gap(
      'left',
      left,
      (to) => [
        { x: rightOf(to), y: yOf(to) },
        { x: r.x, y: yOf(to) },
      ],
      (to, value) => ({ x: rightOf(to) + value }),
    ),
    ...gap(
      'right',
      right,
      (to) => [
        { x: rightOf(r), y: yOf(to) },
        { x: to.x, y: yOf(to) },
      ],
      (to, value) => ({ x: to.x - value - r.length }),
    ),
    ...gap(
      'bottom',
      bottom,
      (to) => [
        { x: xOf(to), y: topOf(to) },
        { x: xOf(to), y: r.y },
      ],
      (to, value) => ({ y: topOf(to) + value }),
    ),
    ...gap(
      'top',
      top,
      (to) => [
        { x: xOf(to), y: topOf(r) },
        { x: xOf(to), y: to.y },
      ],
      (to, value) => ({ y: to.y - value - r.width }),
    ),
  ];
}

/** The whole length and width of the hall, above and to the left of it. */
export function buildingDimensions(hall: ScreenBox, at: PlanPoint, size: PlanRect): Dimension[] {
  const right = hall.x + hall.w;
  const low = hall.y + hall.h;
  const sizeEntry = (title: string, key: 'length' | 'width'): ExactEntry => ({
    title,
    value: size[key],
    edit: (project, value) =>
      inRange(value, BUILDING_SIZE_RANGE) ? setBuilding(project, { [key]: value }) : { project },
  });
  return [
    dimension('building length', { x: hall.x, y: at.y }, { x: right, y: at.y }, size.length, {
      entry: sizeEntry('Длина здания, м', 'length'),
    }),
    dimension('building width', { x: at.x, y: low }, { x: at.x, y: hall.y }, size.width, {
      entry: sizeEntry('Ширина здания, м', 'width'),
    }),
  ];
}
