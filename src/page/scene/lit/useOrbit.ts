// The pointer over a lit picture: a drag turns or moves it, the wheel zooms, a press without a drag is a click. Arrows
// turn it, too, and + and − zoom.
import { type KeyboardEvent, type PointerEvent, type RefObject, useRef } from 'react';
import type { ViewCamera } from '../../../core/records.ts';
import { isDrag, pointIn, wheelZoomFactor, ZOOM_STEP } from '../../kit/gestures.ts';
import { useWheel } from '../../kit/useWheel.ts';
import { type OrbitRules, orbit, shift, zoomAt } from './orbit.ts';

/** A point of the frame, px. */
export interface FramePoint {
  x: number;
  y: number;
}

/** Something in the picture that a press has taken hold of instead of the camera. */
export interface Grip {
  move: (to: FramePoint) => void;
  /** `moved`: false after a mere click. */
  drop: (moved: boolean) => void;
}

export interface OrbitHandlers {
  /** The camera as it is now. */
  cam: ViewCamera;
  onCam: (change: (now: ViewCamera) => ViewCamera) => void;
  rules: OrbitRules;
  onClick: (at: FramePoint) => void;
  onMenu: (event: PointerEvent, at: FramePoint) => void;
  grab?: (at: FramePoint) => Grip | undefined;
  /** The pointer moves without a press. */
  onHover?: (at: FramePoint) => void;
}

interface Press {
  start: FramePoint;
  from: ViewCamera;
  pans: boolean;
  moved: boolean;
  grip: Grip | undefined;
}

type Step = (cam: ViewCamera, rules: OrbitRules) => ViewCamera;
/** Turns the camera like a drag of so many pixels. */
const turn =
  (right: number, down: number): Step =>
  (cam, rules) =>
    orbit(cam, right, down, rules);
const zoom =
  (factor: number): Step =>
  (cam, rules) =>
    zoomAt(cam, factor, { x: 0, y: 0 }, rules);
const KEYS = new Map<string, Step>([
  ['ArrowLeft', turn(-30, 0)],
  ['ArrowRight', turn(30, 0)],
  ['ArrowUp', turn(0, -30)],
  ['ArrowDown', turn(0, 30)],
  ['+', zoom(ZOOM_STEP)],
  ['=', zoom(ZOOM_STEP)],
  ['-', zoom(1 / ZOOM_STEP)],
]);

export function useOrbit(frame: RefObject<HTMLElement | null>, handlers: OrbitHandlers) {
  const { cam, onCam, rules, onClick, onMenu, grab, onHover } = handlers;
  const press = useRef<Press | undefined>(undefined);
  useWheel(frame, (event, { x, y }) => {
    const { offsetWidth, offsetHeight } = frame.current!;
    const at = { x: x / offsetWidth - 0.5, y: 0.5 - y / offsetHeight };
    onCam((now) => zoomAt(now, wheelZoomFactor(event), at, rules));
  });
  return {
    onPointerDown(event: PointerEvent) {
      const start = pointIn(frame.current!, event);
      const pans = event.button !== 0 || event.shiftKey;
      press.current = { start, from: cam, pans, moved: false, grip: pans ? undefined : grab?.(start) };
      frame.current!.setPointerCapture(event.pointerId);
    },
    onPointerMove(event: PointerEvent) {
      const now = press.current;
      const at = pointIn(frame.current!, event);
      if (!now) return onHover?.(at);
      const { start, from, pans, grip } = now;
      if (!now.moved && !isDrag(start, at)) return;
      now.moved = true;
      const [dx, dy] = [at.x - start.x, at.y - start.y];
      if (grip) grip.move(at);
      else if (pans) {
        const { offsetWidth, offsetHeight } = frame.current!;
        onCam(() => shift(from, dx / offsetWidth, -dy / offsetHeight, rules));
      } else onCam(() => orbit(from, dx, dy, rules));
    },
    onPointerUp(event: PointerEvent) {
      const done = press.current;
      press.current = undefined;
      if (!done) return;
      done.grip?.drop(done.moved);
      if (done.moved) return;
      // The menu opens at the release, not at the press as in some systems: the press may become a drag.
      if (event.button === 2) onMenu(event, done.start);
      else if (!done.pans) onClick(done.start);
    },
    onPointerCancel() {
      press.current?.grip?.drop(false);
      press.current = undefined;
    },
    tabIndex: 0,
    onKeyDown(event: KeyboardEvent) {
      const step = KEYS.get(event.key);
      if (!step || event.ctrlKey || event.altKey || event.metaKey) return;
      event.preventDefault();
      onCam((now) => step(now, rules));
    },
    /** The middle button would scroll the page. */
    onMouseDown: (event: { button: number; preventDefault(): void }) =>
      event.button === 1 && event.preventDefault(),
    onContextMenu: (event: { preventDefault(): void }) => event.preventDefault(),
  };
}
