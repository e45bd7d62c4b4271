// The axes of a building in a drawing: where each line lies, and which of them have room for a bubble.
import type { Axis } from '../../core/plan/building.ts';
import { spacedTicks } from './labels/labels.ts';

export interface AxisMark extends Axis {
  /** Place of the bubble along its row. */
  place: number;
  /** False: others stand too close for one more bubble. */
  hasBubble: boolean;
}

/** The marks of a row of axes. `px`: units of the drawing that make a pixel of the screen. */
export function axisMarks(
  axes: readonly Axis[],
  placeOf: (at: number) => number,
  bubbleRadius: number,
  px = 1,
): AxisMark[] {
  const places = axes.map(({ at }) => placeOf(at));
  const drawn = spacedTicks(places, 2 * bubbleRadius * px, 3 * px);
  return axes.map((axis, i) => ({ ...axis, place: places[i]!, hasBubble: drawn[i]! }));
}
