// How the pointer and the wheel move the camera of a lit picture.
import { normCam } from '../../../core/proposal/view3d.ts';
import type { ViewCamera } from '../../../core/records.ts';
import { clamp } from '../../../core/text/numbers.ts';

export interface OrbitRules {
  /** Degrees for a pixel. */
  perPixel: { az: number; el: number };
  zoom: readonly [least: number, greatest: number];
  /** Keeps a camera within its limits. */
  tidy: (cam: ViewCamera) => ViewCamera;
}

/** Camera of the whole object, which the proposal stores. */
export const OBJECT_ORBIT: OrbitRules = { perPixel: { az: 0.3, el: 0.25 }, zoom: [0.5, 4], tidy: normCam };

export function orbit(from: ViewCamera, dx: number, dy: number, { perPixel, tidy }: OrbitRules): ViewCamera {
  return tidy({ ...from, az: from.az - perPixel.az * dx, el: from.el + perPixel.el * dy });
}

/** Shifts the camera by shares of the frame, to the right and up. */
export function shift(from: ViewCamera, dx: number, dy: number, { tidy }: OrbitRules): ViewCamera {
  return tidy({ ...from, panX: (from.panX ?? 0) + dx, panY: (from.panY ?? 0) + dy });
}

/** Zooms about a point in shares of the frame from its middle, to the right and up; at a limit nothing moves. */
export function zoomAt(
  from: ViewCamera,
  factor: number,
  at: { x: number; y: number },
  { zoom: [least, greatest], tidy }: OrbitRules,
): ViewCamera {
  const { zoom = 1, panX = 0, panY = 0 } = from;
  const next = clamp(zoom * factor, least, greatest);
  const r = next / zoom;
  return tidy({ ...from, zoom: next, panX: at.x - (at.x - panX) * r, panY: at.y - (at.y - panY) * r });
}

export function isSameCamera(a: ViewCamera | undefined, b: ViewCamera | undefined): boolean {
  return JSON.stringify(a && normCam(a)) === JSON.stringify(b && normCam(b));
}
