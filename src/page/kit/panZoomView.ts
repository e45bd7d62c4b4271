// The arithmetic of a drawing that is zoomed and moved in its frame.

/** The drawing is shown moved by x, y pixels and enlarged k times about the frame's top left corner. */
export interface PanZoomView {
  k: number;
  x: number;
  y: number;
}

export const PAN_ZOOM_MIN = 0.5;
export const PAN_ZOOM_MAX = 40;
export const WHOLE_VIEW: PanZoomView = { k: 1, x: 0, y: 0 };

const PAN_GRID_PX = 24;

/** Zooms so that the drawing's point under `at` stays there; at a limit nothing jumps. */
export function zoomAbout(view: PanZoomView, factor: number, at: { x: number; y: number }): PanZoomView {
  const k = Math.min(PAN_ZOOM_MAX, Math.max(PAN_ZOOM_MIN, view.k * factor));
  const a = k / view.k;
  return { k, x: at.x - (at.x - view.x) * a, y: at.y - (at.y - view.y) * a };
}

/** Side of a cell of the background grid: it grows with the drawing, but stays between 12 and 48 pixels. */
export function gridCellPx(k: number): number {
  let cell = PAN_GRID_PX * k;
  while (cell > 48) cell /= 4;
  while (cell < 12) cell *= 4;
  return cell;
}

/** Screen pixels per unit of a drawing that is fitted whole into a box. */
export function fitFactor(
  box: { width: number; height: number },
  viewBox: { width: number; height: number },
) {
  const fit = Math.min(box.width / viewBox.width, box.height / viewBox.height);
  return Number.isFinite(fit) && fit > 0 ? fit : 1;
}
