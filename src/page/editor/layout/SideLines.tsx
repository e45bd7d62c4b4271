/*
 * Turns the chosen sides of a screen box into SVG lines, with y growing downwards, so bottom lies
 * at y + h.
 */
import type { RectSide, Segment } from '../../../core/plan/rects.ts';
import type { ScreenBox } from '../../drawings/boxes.ts';

/** Some sides of a box, each as a line. */
export function SideLines({ box, sides }: { box: ScreenBox; sides: readonly RectSide[] }) {
  const { x, y, w, h } = box;
  const lines: Readonly<Record<RectSide, Segment>> = {
    left: { x1: x, y1: y, x2: x, y2: y + h },
    right: { x1: x + w, y1: y, x2: x + w, y2: y + h },
    top: { x1: x, y1: y, x2: x + w, y2: y },
    bottom: { x1: x, y1: y + h, x2: x + w, y2: y + h },
  };
  // The side is also the key, so sides should hold no duplicates.
  return sides.map((side) => <line key={side} {...lines[side]} />);
}
