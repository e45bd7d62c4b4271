// What a turn of the wheel and a press mean, the same in every drawing.

/** One press of a zoom button. */
export const ZOOM_STEP = 1.25;

/** A press becomes a drag once the pointer is further than this from where it began, as the crow flies. */
export const DRAG_THRESHOLD_PX = 3;

/** Two presses closer in time than this are a double press. */
const DOUBLE_PRESS_MS = 400;

/** Pixels of a wheel turn that is given in pixels, lines or pages. */
const WHEEL_UNIT_PX = [1, 33, 400];

/** A notch of a wheel turns further than two fingers on a touchpad between two events. */
const LARGEST_PINCH_PX = 50;

type Turn = Pick<WheelEvent, 'deltaY' | 'deltaMode'> & Partial<Pick<WheelEvent, 'ctrlKey'>>;

/** Zoom by one event of the wheel; scrolling down makes the drawing smaller. */
export function wheelZoomFactor({ deltaY, deltaMode, ctrlKey }: Turn): number {
  // Browsers report a pinch as a turn with Ctrl, a hundred times the logarithm of what the fingers did.
  if (ctrlKey && deltaMode === 0 && Math.abs(deltaY) < LARGEST_PINCH_PX) return Math.exp(-deltaY / 100);
  return Math.exp(-0.0015 * deltaY * (WHEEL_UNIT_PX[deltaMode] ?? 1));
}

/**
 * Whether this press completes a double one. `last` keeps the time of the first and starts at 0: `useRef(0)`.
 * A third quick press is a first one again.
 */
export function isDoubleClick(last: { current: number }, now = Date.now()): boolean {
  const double = now - last.current < DOUBLE_PRESS_MS;
  last.current = double ? 0 : now;
  return double;
}

/** The pointer in the frame's own pixels, also while the whole page is scaled. */
export function pointIn(frame: HTMLElement, { clientX, clientY }: { clientX: number; clientY: number }) {
  const { left, top, width } = frame.getBoundingClientRect();
  const scale = frame.offsetWidth / width || 1;
  return { x: (clientX - left) * scale, y: (clientY - top) * scale };
}

export function isDrag(start: { x: number; y: number }, now: { x: number; y: number }): boolean {
  return Math.hypot(now.x - start.x, now.y - start.y) > DRAG_THRESHOLD_PX;
}
