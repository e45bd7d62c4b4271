// The arithmetic of a drawing that is zoomed and moved in its frame.
import { clamp, TOLERANCE } from '../../core/text/numbers.ts';

/** The drawing is shown moved by x, y pixels and enlarged k times about the frame's top left corner. */
export interface PanZoomView {
  k: number;
  x: number;
  y: number;
}

export const PAN_ZOOM_MIN = 0.5;
export const PAN_ZOOM_MAX = 40;

const PAN_GRID_PX = 24;

/** Zooms so that the drawing's point under `at` stays there; at a limit nothing jumps. */
export function zoomAbout(view: PanZoomView, factor: number, at: { x: number; y: number }): PanZoomView {
  const k = clamp(view.k * factor, PAN_ZOOM_MIN, PAN_ZOOM_MAX);
  const a = k / view.k;
  return { k, x: at.x - (at.x - view.x) * a, y: at.y - (at.y - view.y) * a };
}

/** The zoom rounded down to a step, for what a drawing lays out anew only now and then. */
export function zoomStep(k: number): number {
  return 2 ** (Math.floor(2 * Math.log2(k)) / 2);
}

/** Side of a cell of the background grid: it grows with the drawing, but stays between 12 and 48 pixels. */
export function gridCellPx(k: number): number {
  let cell = PAN_GRID_PX * k;
  while (cell > 48) cell /= 4;
  while (cell < 12) cell *= 4;
  return cell;
}

interface Size {
  width: number;
  height: number;
}

/** How a whole drawing lies in its frame. */
export interface PanZoomFit {
  /** Screen pixels per unit of the drawing. */
  scale: number;
  /** What is left free of the frame, px. */
  left: number;
  top: number;
}

const NOTHING: Size = { width: 0, height: 0 };

/**
 * The whole drawing as large as the frame allows, beside or below what covers its upper corners if it would reach under
 * it: `corner` the left one, `buttons` the right one.
 */
export function fitDrawing(
  frame: Size,
  viewBox: Size,
  corner: Size = NOTHING,
  buttons: Size = NOTHING,
): PanZoomFit {
  const within = (left: number, top: number): PanZoomFit => {
    const scale = Math.min((frame.width - left) / viewBox.width, (frame.height - top) / viewBox.height);
    return { scale: Number.isFinite(scale) && scale > 0 ? scale : 1, left, top };
  };
  const isClear = ({ scale, left, top }: PanZoomFit) => {
    const beside = (frame.width - left - viewBox.width * scale) / 2 + TOLERANCE;
    const above = top + (frame.height - top - viewBox.height * scale) / 2 + TOLERANCE;
    return (
      (left + beside >= corner.width || above >= corner.height) &&
      (beside >= buttons.width || above >= buttons.height)
    );
  };
  const fits = [0, corner.width].flatMap((left) =>
    [0, buttons.height, corner.height].map((top) => within(left, top)),
  );
  return fits.filter(isClear).toSorted((a, b) => b.scale - a.scale)[0] ?? fits[0]!;
}
