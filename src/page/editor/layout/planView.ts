// The piece of plan that a window shows.

export interface PlanView {
  /** Pixels per metre. */
  s: number;
  /** The plan's point in the middle of the window; y grows upwards. */
  cx: number;
  cy: number;
}

export interface PlanBox {
  x0: number;
  y0: number;
  x1: number;
  y1: number;
}

/** What lies over the edges of the window, px. */
export interface ViewMargins {
  l: number;
  r: number;
  t: number;
  b: number;
}

/** Shows the whole box in the middle of what the margins leave free. */
export function zoomToFit(
  box: PlanBox,
  viewWidth: number,
  viewHeight: number,
  margins: ViewMargins,
  minWidth = 30,
  minHeight = 16,
  minScale = 0.5,
  maxScale = 400,
): PlanView {
  const { l, r, t, b } = margins;
  const usable = { width: Math.max(40, viewWidth - l - r), height: Math.max(40, viewHeight - t - b) };
  const fitting = Math.min(
    usable.width / Math.max(minWidth, box.x1 - box.x0),
    usable.height / Math.max(minHeight, box.y1 - box.y0),
  );
  const s = Math.min(maxScale, Math.max(minScale, fitting));
  return { s, cx: (box.x0 + box.x1) / 2 - (l - r) / (2 * s), cy: (box.y0 + box.y1) / 2 - (b - t) / (2 * s) };
}
