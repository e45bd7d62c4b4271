import {
  type CSSProperties,
  createContext,
  type PointerEvent,
  type MouseEvent as ReactMouseEvent,
  type ReactNode,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { isDoubleClick, isDrag, pointIn, wheelZoomFactor, ZOOM_STEP } from './gestures.ts';
import styles from './PanZoom.module.css';
import {
  fitDrawing,
  gridCellPx,
  type PanZoomFit,
  type PanZoomView,
  zoomAbout,
  zoomStep,
} from './panZoomView.ts';
import { useWheel } from './useWheel.ts';
import { ZoomButtons } from './ZoomButtons.tsx';

export interface PanZoomProps {
  /** A new value shows the whole drawing again. */
  resetKey?: unknown;
  /** A click beside everything drawn. */
  onEmpty?: (() => void) | undefined;
  /** Of the frame's upper left corner something covers this much, px: the whole drawing is shown clear of it. */
  corner?: { w: number; h: number } | undefined;
  /** A printed sheet: it is enlarged with its lines and texts, on the page's own ground. */
  paper?: boolean;
  /**
   * One SVG, directly or one level down, drawn in pixels. Unless it is paper, its lines and texts keep their
   * size on the screen, like any group with `data-keep-size`. A turned text stands in a turned group of its own.
   */
  children: ReactNode;
}

const UnitsPerPixel = createContext(1);

/**
 * Units of the drawing that make a pixel of the screen, following the zoom in steps: with them a drawing leaves its
 * texts the room that they take.
 */
export function useUnitsPerPixel(): number {
  return useContext(UnitsPerPixel);
}

interface Drag {
  pointerId: number;
  start: { x: number; y: number };
  from: { x: number; y: number };
  moved: boolean;
}

/** The frame of a flat drawing: wheel, drag and buttons zoom and move it. */
export function PanZoom({ resetKey, onEmpty, corner, paper = false, children }: PanZoomProps) {
  const frame = useRef<HTMLDivElement>(null);
  const layer = useRef<HTMLDivElement>(null);
  const [moved, setMoved] = useState<PanZoomView>();
  // Until it is moved the drawing follows what covers its frame; then it must not jump.
  const covered = useRef(corner);
  if (!moved) covered.current = corner;
  const fit = useFit(frame, covered.current);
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

  const zoomFromButton = (factor: number) => {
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
  const filterClick = (event: ReactMouseEvent) => {
    if (!swallowClick.current) return;
    swallowClick.current = false;
    event.stopPropagation();
  };
  const click = ({ target }: ReactMouseEvent) => {
    const bare = target === frame.current || target === layer.current || target instanceof SVGSVGElement;
    if (bare) onEmpty?.();
  };

  const { k, x, y } = view;
  const cell = gridCellPx(k);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the buttons do the same from the keyboard
    // biome-ignore lint/a11y/useKeyWithClickEvents: the same
    <div
      ref={frame}
      className={paper ? `${styles.frame} ${styles.paper}` : styles.frame}
      data-panning={panning || undefined}
      data-smooth={smooth || undefined}
      onPointerDown={press}
      onPointerMove={move}
      onPointerUp={release}
      onPointerCancel={release}
      onMouseDown={(event) => event.button === 1 && event.preventDefault()}
      onClickCapture={filterClick}
      onClick={click}
    >
      {!paper && (
        <div
          className={styles.grid}
          data-layer="grid"
          style={{ backgroundSize: `${cell}px ${cell}px`, backgroundPosition: `${x}px ${y}px` }}
        />
      )}
      <div
        ref={layer}
        className={paper ? styles.sheet : styles.layer}
        style={
          {
            '--k': k,
            '--x': `${x}px`,
            '--y': `${y}px`,
            '--left': `${fit.left}px`,
            '--top': `${fit.top}px`,
            '--unscale': 1 / (k * fit.scale),
          } as CSSProperties
        }
      >
        <UnitsPerPixel value={1 / (fit.scale * zoomStep(k))}>{children}</UnitsPerPixel>
      </div>
      <ZoomButtons
        className={styles.buttons}
        onOut={() => zoomFromButton(1 / ZOOM_STEP)}
        onIn={() => zoomFromButton(ZOOM_STEP)}
        onFit={showAll}
      />
    </div>
  );
}

/** Follows the frame's size, the drawing's own and the covered corner. */
function useFit(
  frame: { current: HTMLDivElement | null },
  { w, h }: { w: number; h: number } = { w: 0, h: 0 },
): PanZoomFit {
  const [fit, setFit] = useState<PanZoomFit>({ scale: 1, left: 0, top: 0 });
  useLayoutEffect(() => {
    const element = frame.current!;
    const measure = () => {
      const drawing = element.querySelector<SVGSVGElement>(`.${styles.layer} svg[viewBox]`);
      if (!drawing) return;
      const box = { width: element.clientWidth, height: element.clientHeight };
      const next = fitDrawing(box, drawing.viewBox.baseVal, { width: w, height: h });
      const isSame = (now: PanZoomFit) =>
        now.scale === next.scale && now.left === next.left && now.top === next.top;
      setFit((now) => (isSame(now) ? now : next));
    };
    measure();
    const resized = new ResizeObserver(measure);
    resized.observe(element);
    const redrawn = new MutationObserver(measure);
    redrawn.observe(element, { subtree: true, childList: true, attributeFilter: ['viewBox'] });
    return () => {
      resized.disconnect();
      redrawn.disconnect();
    };
  }, [frame, w, h]);
  return fit;
}
