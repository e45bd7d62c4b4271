/*
 * Checks the arithmetic behind wheel, press and fit with plain numbers, without a DOM. Expected
 * values are worked out by hand, so a changed constant in the gestures or the view shows up here
 * as a failure.
 */
import { expect, it } from 'vitest';
import { isDoubleClick, wheelZoomFactor } from './gestures.ts';
import { fitDrawing, gridCellPx, PAN_ZOOM_MAX, PAN_ZOOM_MIN, zoomAbout } from './panZoomView.ts';

it('zooms by the wheel alike in pixels, lines and pages', () => {
  // e^(−0.15) for a notch of 100 pixels downwards.
  expect(wheelZoomFactor({ deltaY: 100, deltaMode: 0 })).toBeCloseTo(0.8607, 4);
  // Three lines of 33 pixels make 99, and 0.0015 × 99 = 0.1485; turning upwards enlarges.
  expect(wheelZoomFactor({ deltaY: -3, deltaMode: 1 })).toBeCloseTo(Math.exp(0.1485), 9);
  expect(wheelZoomFactor({ deltaY: 1, deltaMode: 2 })).toBeCloseTo(Math.exp(-0.6), 9);
  // With Ctrl a notch is a notch, a small turn two fingers 1 % further apart.
  expect(wheelZoomFactor({ deltaY: 100, deltaMode: 0, ctrlKey: true })).toBeCloseTo(0.8607, 4);
  // Below 50 pixels with Ctrl the divisor is 100: e^0.00995 ≈ 1.01.
  expect(wheelZoomFactor({ deltaY: -0.995, deltaMode: 0, ctrlKey: true })).toBeCloseTo(1.01, 4);
});

it('takes two presses within 400 ms for one double press, a third for a new first', () => {
  const last = { current: 0 };
  // Gaps of 399 ms count as double and 400 ms don't. The press at 1_000_500 comes 101 ms after a
  // completed pair, yet is a first one because the pair reset `last` to 0.
  const times = [1_000_000, 1_000_399, 1_000_500, 1_000_900, 1_001_299];
  expect(times.map((now) => isDoubleClick(last, now))).toEqual([false, true, false, false, true]);
});

it('keeps the point under the pointer in place, also at a limit', () => {
  const at = { x: 300, y: 200 };
  const whole = { k: 1, x: 0, y: 0 };
  const under = ({ k, x, y }: typeof whole) => [(at.x - x) / k, (at.y - y) / k];
  let view = { k: 2, x: -40, y: 30 };
  const before = under(view);
  // The factors 100 and 0.001 run into the limits on purpose.
  for (const factor of [1.25, 3, 100, 0.001, 1.7]) {
    view = zoomAbout(view, factor, at);
    expect(under(view)[0]).toBeCloseTo(before[0]!, 9);
    expect(under(view)[1]).toBeCloseTo(before[1]!, 9);
  }
  const largest = zoomAbout(whole, 1000, at);
  expect(largest.k).toBe(PAN_ZOOM_MAX);
  expect(zoomAbout(largest, 1.25, at)).toEqual(largest);
  expect(zoomAbout(whole, 0.1, at).k).toBe(PAN_ZOOM_MIN);
});

// The cells fit 24 px times the zoom, quartered while too large: 50.4 gives 12.6, and 960 gives 15
// after three quarterings.
it.each([
  [2, 48],
  [2.1, 12.6],
  [0.5, 12],
  [40, 15],
])('draws the grid at zoom %s in cells of %s px', (k, cell) => {
  expect(gridCellPx(k)).toBeCloseTo(cell, 9);
});

it.each([
  // A covered corner of 250 × 380 px; all drawings are 400 × 300.
  { frame: [900, 300], scale: 1, left: 0, top: 0 }, // in the middle, 250 px from both sides
  { frame: [890, 300], scale: 1, left: 250, top: 0 },
  { frame: [1050, 600], scale: 2, left: 250, top: 0 },
  { frame: [800, 980], scale: 2, left: 0, top: 380 },
])('shows a whole drawing clear of the covered corner of a frame of $frame px', ({ frame, ...fit }) => {
  const [width, height] = frame as [number, number];
  expect(fitDrawing({ width, height }, DRAWING, { width: 250, height: 380 })).toEqual(fit);
});

it.each([
  // At its full size it would reach under the buttons, 190 × 40 px in the upper right corner.
  { frame: [900, 600], scale: 560 / 300, top: 40 },
  { frame: [1200, 600], scale: 2, top: 0 },
  { frame: [800, 700], scale: 2, top: 0 },
])('shows a whole drawing clear of the buttons of a frame of $frame px', ({ frame, ...fit }) => {
  const [width, height] = frame as [number, number];
  // At 1200 px the doubled drawing leaves 200 px on each side, enough for 190.
  const buttons = { width: 190, height: 40 };
  expect(fitDrawing({ width, height }, DRAWING, undefined, buttons)).toEqual({ ...fit, left: 0 });
});

it('fits a drawing by its tighter side', () => {
  expect(fitDrawing({ width: 800, height: 900 }, DRAWING).scale).toBe(2);
  // A drawing without size gets scale 1, not a division by zero.
  expect(fitDrawing({ width: 800, height: 900 }, { width: 0, height: 0 }).scale).toBe(1);
});

const DRAWING = { width: 400, height: 300 };
