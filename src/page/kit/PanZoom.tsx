import {
  type CSSProperties,
  createContext,
  type MouseEvent,
  type ReactNode,
  useContext,
  useRef,
} from 'react';
import { ZOOM_STEP } from './gestures.ts';
import styles from './PanZoom.module.css';
import { gridCellPx, zoomStep } from './panZoomView.ts';
import { type CoveredCorner, usePanZoom } from './usePanZoom.ts';
import { ZoomButtons } from './ZoomButtons.tsx';

export interface PanZoomProps {
  /** A new value shows the whole drawing again. */
  resetKey?: unknown;
  /** A click beside everything drawn. */
  onEmpty?: (() => void) | undefined;
  /** Part of the frame's upper left corner that something covers, px: the whole drawing is shown clear of it. */
  corner?: CoveredCorner | undefined;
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

/** The frame of a flat drawing: wheel, drag and buttons zoom and move it. */
export function PanZoom({ resetKey, onEmpty, corner, paper = false, children }: PanZoomProps) {
  const frame = useRef<HTMLDivElement>(null);
  const layer = useRef<HTMLDivElement>(null);
  const { view, fit, smooth, panning, showAll, zoom, handlers } = usePanZoom({
    frame,
    resetKey,
    corner,
    paper,
  });
  const click = ({ target }: MouseEvent) => {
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
      {...handlers}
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
        onOut={() => zoom(1 / ZOOM_STEP)}
        onIn={() => zoom(ZOOM_STEP)}
        onFit={showAll}
      />
    </div>
  );
}
