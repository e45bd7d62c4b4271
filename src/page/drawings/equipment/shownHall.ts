// How much of an existing building the equipment plan shows: a hall many times as large as the rooms in it would leave
// them too small to be read.
import { type Axis, buildingAxes, buildingWallM } from '../../../core/plan/building.ts';
import { type PlanRect, rightOf, topOf } from '../../../core/plan/rects.ts';
import type { PlacedBuilding } from '../units/unitsPlanPicture.ts';

/** Least distance from a room to the axis behind which the hall is cut, and from that axis to the cut, m. */
const TO_AXIS = 1;
const BEYOND_AXIS = 1.5;
/** A cut that would leave more of the length is not worth it. */
const MOST_LEFT = 0.7;

/** The part of the hall with its walls, on the plan; an end that is cut off has no wall. */
export function shownHall({ b, ox, oy }: PlacedBuilding, rooms: readonly PlanRect[]): PlanRect {
  const wallM = buildingWallM(b);
  const { xs, ys } = buildingAxes(b);
  const starts = { x: rooms.map(({ x }) => x - ox), y: rooms.map(({ y }) => y - oy) };
  const ends = { x: rooms.map((rect) => rightOf(rect) - ox), y: rooms.map((rect) => topOf(rect) - oy) };
  const [left, right] = shownSpan(xs, wallM, Math.min(...starts.x), Math.max(...ends.x));
  const [bottom, top] = shownSpan(ys, wallM, Math.min(...starts.y), Math.max(...ends.y));
  return { x: ox + left, y: oy + bottom, length: right - left, width: top - bottom };
}

/** The axes that the part shows. */
export function axesWithin(axes: readonly Axis[], origin: number, from: number, length: number): Axis[] {
  return axes.filter(({ at }) => origin + at > from && origin + at < from + length);
}

function shownSpan(axes: readonly Axis[], wallM: number, from: number, to: number): [number, number] {
  const inner = axes.slice(1, -1).map(({ at }) => at);
  const total = axes.at(-1)!.at;
  const before = inner.findLast((at) => at <= from - TO_AXIS);
  const behind = inner.find((at) => at >= to + TO_AXIS);
  const start = before === undefined ? -wallM : before - BEYOND_AXIS;
  const end = behind === undefined ? total + wallM : behind + BEYOND_AXIS;
  return end - start > MOST_LEFT * total ? [-wallM, total + wallM] : [start, end];
}
