// From where the proposal's title sheet shows the warehouse.
import type { KpState, KpView3d, ViewCamera } from '../records.ts';
import { clamp, num, roundTo } from '../text/numbers.ts';

/** The camera within its limits, rounded, without values that equal their defaults. */
export function normCam({ az, el, zoom = 1, panX = 0, panY = 0, near }: ViewCamera): ViewCamera {
  const turned = roundTo(((az % 360) + 360) % 360, 0.1);
  const cam: ViewCamera = { az: turned === 360 ? 0 : turned, el: roundTo(clamp(el, 3, 89), 0.1) };
  const scale = roundTo(clamp(zoom, 0.5, 4), 0.01);
  const shift = { panX: roundTo(clamp(panX, -1, 1), 0.001), panY: roundTo(clamp(panY, -1, 1), 0.001) };
  if (near) cam.near = true;
  if (scale !== 1) cam.zoom = scale;
  if (shift.panX !== 0) cam.panX = shift.panX;
  if (shift.panY !== 0) cam.panY = shift.panY;
  return cam;
}

/** The camera in words: "поворот 30°, наклон 35,5°, ×1,25". */
export function camText(cam: ViewCamera | undefined): string {
  if (!cam) return 'авто (со стороны агрегатов)';
  const { az, el, zoom = 1, panX, panY } = cam;
  return [
    `поворот ${num(az, 2)}°`,
    `наклон ${num(el, 2)}°`,
    ...(zoom === 1 ? [] : [`×${num(zoom, 2)}`]),
    ...(panX || panY ? ['со сдвигом'] : []),
  ].join(', ');
}

/**
 * What the title sheet takes from the engineer's view. A camera chosen with the canopy does not fit the
 * warehouse without it, and the reverse.
 */
export function kpView3dLook(
  view3d: KpView3d | undefined,
  canopyShown: boolean,
): Pick<KpView3d, 'cam' | 'labels'> | undefined {
  const { cam, labels, canopy = canopyShown } = view3d ?? {};
  const look = {
    ...(cam && canopy === canopyShown && { cam }),
    ...(labels && Object.keys(labels).length > 0 && { labels }),
  };
  return look.cam || look.labels ? look : undefined;
}

/** What is stored of a view; nothing where the program shows the object by itself. */
export function view3dSetting({ cam, labels = {}, canopy, by }: KpView3d): KpView3d | undefined {
  const changed = Object.entries(labels).filter(([, { hide, off }]) => hide || off?.some((way) => way !== 0));
  if (!cam && changed.length === 0) return undefined;
  return {
    ...(cam && { cam, ...(canopy !== undefined && { canopy }), ...(by && { by }) }),
    ...(changed.length > 0 && { labels: Object.fromEntries(changed) }),
  };
}

export function withView3d({ view3d: _, ...kp }: KpState, view3d: KpView3d | undefined): KpState {
  return view3d ? { ...kp, view3d } : kp;
}
