import { expect, it } from 'vitest';
import { DEFAULT_KP } from './kpDefaults.ts';
import { camText, kpView3dLook, normCam, view3dSetting, withView3d } from './view3d.ts';

it.each([
  { given: { az: -30, el: 1 }, cam: { az: 330, el: 3 } },
  { given: { az: 359.96, el: 95, zoom: 1 }, cam: { az: 0, el: 89 } },
  { given: { az: 720, el: 45, zoom: 8, panX: 0.0004 }, cam: { az: 0, el: 45, zoom: 4 } },
  { given: { az: 30, el: 40, near: true }, cam: { az: 30, el: 40, near: true } },
  { given: { az: 10.05, el: 30, zoom: 0.1, panY: -0.2 }, cam: { az: 10.1, el: 30, zoom: 0.5, panY: -0.2 } },
])('brings $given to $cam', ({ given, cam }) => {
  expect(normCam(given)).toEqual(cam);
  expect(normCam(cam)).toEqual(cam);
});

it.each([
  [undefined, 'авто (со стороны агрегатов)'],
  [{ az: 30, el: 35.5, zoom: 1.25 }, 'поворот 30°, наклон 35,5°, ×1,25'],
  [{ az: 0, el: 3, panY: -0.2 }, 'поворот 0°, наклон 3°, со сдвигом'],
])('says %o as "%s"', (cam, text) => {
  expect(camText(cam)).toBe(text);
});

it('uses a camera only for the scene it was chosen in', () => {
  const cam = { az: 30, el: 40 };
  const labels = { c1: { hide: true } } as const;
  expect(kpView3dLook(undefined, true)).toBeUndefined();
  expect(kpView3dLook({ cam, canopy: true, labels: {} }, false)).toBeUndefined();
  expect(kpView3dLook({ cam, canopy: true, labels }, false)).toEqual({ labels });
  expect(kpView3dLook({ cam, canopy: true, labels }, true)).toEqual({ cam, labels });
  expect(kpView3dLook({ cam }, false)).toEqual({ cam });
});

it('stores only what differs from the automatic view', () => {
  const cam = { az: 30, el: 40 };
  const labels = { c1: { hide: true }, c2: { off: [0, 0, 0] }, c3: {}, c4: { off: [1, 0, 0] } } as const;
  const changed = { c1: labels.c1, c4: labels.c4 };
  const setting = { canopy: true, by: 'engineer' } as const;
  expect(view3dSetting({ ...setting, cam, labels: structuredClone(labels) as never })).toEqual({
    ...setting,
    cam,
    labels: changed,
  });
  expect(view3dSetting({ ...setting, labels: structuredClone(labels) as never })).toEqual({
    labels: changed,
  });
  expect(view3dSetting({ ...setting, labels: { c3: {} } })).toBeUndefined();
  expect(withView3d({ ...DEFAULT_KP, view3d: { cam } }, undefined)).not.toHaveProperty('view3d');
});
