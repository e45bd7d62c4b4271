// What wheel, drag and buttons do to the view of a flat drawing.
import { type MouseEvent, type PointerEvent, useLayoutEffect, useRef, useState } from 'react';
import { isDoubleClick, isDrag, pointIn, wheelZoomFactor } from './gestures.ts';
import styles from './PanZoom.module.css';
import { fitDrawing, type PanZoomFit, type PanZoomView, zoomAbout } from './panZoomView.ts';
import { useWheel } from './useWheel.ts';

/** Part of the frame's upper left corner that something covers, px. */
export interface CoveredCorner {
  w: number;
  h: number;
}

export interface PanZoomOptions {
  frame: { current: HTMLDivElement | null };
  /** A new value shows the whole drawing again. */
  resetKey: unknown;
  corner: CoveredCorner | undefined;
  /** A printed sheet: its styles place it in the frame. */
  paper: boolean;
}

interface Drag {
  pointerId: number;
  start: { x: number; y: number };
  from: { x: number; y: number };
  moved: boolean;
}

export function usePanZoom({ frame, resetKey, corner, paper }: PanZoomOptions) {
  const [moved, setMoved] = useState<PanZoomView>();
  // Until it is moved the drawing follows what covers its frame; then it must not jump.
  const covered = useRef(corner);
  if (!moved) covered.current = corner;
  const fitOfDrawing = useFit(frame, covered.current);
  const fit = paper ? UNFITTED : fitOfDrawing;
  const whole: PanZoomView = { k: 1, x: fit.left, y: fit.top };
  const view = moved ?? whole;
  const shown = useRef(view);
  shown.current = view;
  const [smooth, setSmooth] = useState(false);
  const [panning, setPanning] = useState(false);
  const drag = useRef<Drag | undefined>(undefined);
  const swallowClick = useRef(false);
  const lastMiddlePress = useRef(0);

  const showAll = () => {
    setSmooth(true);
    setMoved(undefined);
  };
  const [shownKey, setShownKey] = useState(resetKey);
  if (!Object.is(shownKey, resetKey)) {
    setShownKey(resetKey);
    showAll();
  }

  const zoom = (factor: number) => {
    const { offsetWidth, offsetHeight } = frame.current!;
    setSmooth(true);
    setMoved(zoomAbout(view, factor, { x: offsetWidth / 2, y: offsetHeight / 2 }));
  };

  useWheel(frame, (event, at) => {
    setSmooth(true);
    // Two turns may come before the next picture.
    shown.current = zoomAbout(shown.current, wheelZoomFactor(event), at);
    setMoved(shown.current);
  });

  const press = (event: PointerEvent) => {
    swallowClick.current = false;
    if (event.button > 1 || (event.target as Element).closest(`.${styles.buttons}`)) return;
    if (event.button === 1 && isDoubleClick(lastMiddlePress)) return showAll();
    const { x, y } = view;
    drag.current = {
      pointerId: event.pointerId,
      start: pointIn(frame.current!, event),
      from: { x, y },
      moved: false,
    };
    setSmooth(false);
  };
  const move = (event: PointerEvent) => {
    const now = drag.current;
    if (!now || event.pointerId !== now.pointerId) return;
    if (event.buttons === 0) return release();
    const point = pointIn(frame.current!, event);
    if (!now.moved) {
      if (!isDrag(now.start, point)) return;
      now.moved = true;
      setPanning(true);
      frame.current!.setPointerCapture(event.pointerId);
    }
    setMoved({
      k: view.k,
      x: now.from.x + point.x - now.start.x,
      y: now.from.y + point.y - now.start.y,
    });
  };
  const release = () => {
    swallowClick.current = drag.current?.moved ?? false;
    drag.current = undefined;
    setPanning(false);
  };
  /** Hears a click before the drawing does: the one that ends a drag selects nothing. */
  const filterClick = (event: MouseEvent) => {
    if (!swallowClick.current) return;
    swallowClick.current = false;
    event.stopPropagation();
  };
  return {
    view,
    fit,
    smooth,
    panning,
    showAll,
    /** Zooms about the middle of the frame. */
    zoom,
    handlers: {
      onPointerDown: press,
      onPointerMove: move,
      onPointerUp: release,
      onPointerCancel: release,
      onMouseDown: (event: MouseEvent) => event.button === 1 && event.preventDefault(),
      onClickCapture: filterClick,
    },
  };
}

const UNFITTED: PanZoomFit = { scale: 1, left: 0, top: 0 };

/**
 * Fit of the drawing measured last. A new one is first drawn with it, and measured before it is seen: the next picture
 * of the same rooms mostly lies alike, and need not be drawn twice.
 */
let lastFit = UNFITTED;

/** Gap between the buttons, the edge of the frame and the drawing, px. */
const AROUND_BUTTONS = 12;

function drawingIn(frame: HTMLElement): SVGSVGElement | null {
  return frame.querySelector<SVGSVGElement>(`.${styles.layer} svg[viewBox]`);
}

/** Follows the frame's size, the drawing's own and the covered corner. */
function useFit(
  frame: { current: HTMLDivElement | null },
  { w, h }: CoveredCorner = { w: 0, h: 0 },
): PanZoomFit {
  const [fit, setFit] = useState(lastFit);
  useLayoutEffect(() => {
    const element = frame.current!;
    let measured: string | null | undefined;
    const measure = () => {
      const drawing = drawingIn(element);
      measured = drawing?.getAttribute('viewBox');
      if (!drawing) return;
      const box = { width: element.clientWidth, height: element.clientHeight };
      const buttons = element.querySelector<HTMLElement>(`.${styles.buttons}`)!;
      const covered = {
        width: buttons.offsetWidth + AROUND_BUTTONS,
        height: buttons.offsetHeight + AROUND_BUTTONS,
      };
      const next = fitDrawing(box, drawing.viewBox.baseVal, { width: w, height: h }, covered);
      lastFit = next;
      const isSame = (now: PanZoomFit) =>
        now.scale === next.scale && now.left === next.left && now.top === next.top;
      setFit((now) => (isSame(now) ? now : next));
    };
    measure();
    const resized = new ResizeObserver(measure);
    resized.observe(element);
    // What changes in the drawing leaves its fit as it is: then nothing is measured, which costs a layout of the page.
    const redrawn = new MutationObserver(() => {
      if (drawingIn(element)?.getAttribute('viewBox') !== measured) measure();
    });
    redrawn.observe(element, { subtree: true, childList: true, attributeFilter: ['viewBox'] });
    return () => {
      resized.disconnect();
      redrawn.disconnect();
    };
  }, [frame, w, h]);
  return fit;
}
