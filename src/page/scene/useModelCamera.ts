// The camera of a model's picture, and what the pointer and the wheel do to it.
import { type PointerEvent, type RefObject, useRef, useState } from 'react';
import { clamp } from '../../core/text/numbers.ts';
import { isDoubleClick, pointIn, wheelZoomFactor } from '../kit/gestures.ts';
import { useWheel } from '../kit/useWheel.ts';
import { type ModelCamera, PICTURE_HEIGHT, turnCamera, zoomCamera } from './modelCamera.ts';
import { useFrameSize } from './useFrameSize.ts';

interface Drag {
  start: { x: number; y: number };
  from: ModelCamera;
  pans: boolean;
}

/** A press that went further turned or moved the model, px along both sides. */
const CLICK_PX = 4;

export interface ModelCameraGestures {
  camera: ModelCamera;
  setCamera: (change: (now: ModelCamera) => ModelCamera) => void;
  /** Units of the picture across; it is as wide as the frame allows. */
  width: number;
  /** Factor by which texts grow, so that a small frame does not make them smaller. */
  unitsPerPixel: number;
  /** Whether the last press was a drag: then its click means nothing. */
  moved: RefObject<boolean>;
  isDragging: () => boolean;
  press: (event: PointerEvent) => void;
  move: (event: PointerEvent) => void;
  release: () => void;
}

/** Size of the frame until it is known: that of the first sheet's picture, which need not be drawn twice then. */
const FIRST_SIZE = { width: 688, height: 310 };
const WIDTH_STEP = 10;

/** The camera of a model with the gestures that move it. `wheel`: which turns zoom; the others scroll the page. */
export function useModelCamera(
  frame: RefObject<HTMLElement | null>,
  start: ModelCamera,
  wheel: 'every' | 'withCtrl' | 'none',
): ModelCameraGestures {
  const [camera, setCamera] = useState(start);
  const size = useFrameSize(frame, FIRST_SIZE);
  // In steps: frames that differ by a pixel share a picture.
  const width =
    WIDTH_STEP * Math.round((PICTURE_HEIGHT / WIDTH_STEP) * clamp(size.width / size.height, 1, 4));
  const drag = useRef<Drag | undefined>(undefined);
  const moved = useRef(false);
  const lastMiddlePress = useRef(0);

  /** Screen pixels per unit of the picture. */
  const pixels = () => {
    const { offsetWidth, offsetHeight } = frame.current!;
    return Math.min(offsetWidth / width, offsetHeight / PICTURE_HEIGHT) || 1;
  };

  useWheel(
    frame,
    (event, point) => {
      const { offsetWidth, offsetHeight } = frame.current!;
      const at = {
        x: width / 2 + (point.x - offsetWidth / 2) / pixels(),
        y: PICTURE_HEIGHT / 2 + (point.y - offsetHeight / 2) / pixels(),
      };
      setCamera((now) => zoomCamera(now, wheelZoomFactor(event), width, at));
    },
    (event) => wheel === 'every' || (wheel === 'withCtrl' && (event.ctrlKey || event.metaKey)),
  );

  return {
    camera,
    setCamera,
    width,
    unitsPerPixel: Math.max(1, PICTURE_HEIGHT / size.height, width / size.width),
    moved,
    isDragging: () => drag.current !== undefined,
    press(event) {
      moved.current = false;
      if (event.button === 1 && isDoubleClick(lastMiddlePress)) {
        setCamera((now) => ({ ...now, zoom: 1, pan: { x: 0, y: 0 } }));
        return;
      }
      const pans = event.button !== 0 || event.shiftKey;
      drag.current = { start: pointIn(frame.current!, event), from: camera, pans };
    },
    move(event) {
      const now = drag.current;
      if (!now) return;
      if (event.buttons === 0) {
        drag.current = undefined;
        return;
      }
      const point = pointIn(frame.current!, event);
      const [dx, dy] = [point.x - now.start.x, point.y - now.start.y];
      if (!moved.current) {
        if (Math.abs(dx) + Math.abs(dy) <= CLICK_PX) return;
        moved.current = true;
        frame.current!.setPointerCapture(event.pointerId);
      }
      const { from } = now;
      if (!now.pans) setCamera(() => turnCamera(from, dx, dy));
      else {
        const pan = { x: from.pan.x + dx / pixels(), y: from.pan.y + dy / pixels() };
        setCamera(() => ({ ...from, pan }));
      }
    },
    release() {
      drag.current = undefined;
    },
  };
}
