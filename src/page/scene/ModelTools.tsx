/*
 * Draws a row of buttons that turn and zoom a camera kept outside. A press passes `onView` a
 * function from the present camera to the next: a view puts a whole new camera in its place, while
 * the zoom buttons work from the one they are given. What the caller passes as `children` follows
 * in the same row.
 */
import type { ReactNode } from 'react';
import { Button } from '../kit/Button.tsx';
import { ZOOM_STEP } from '../kit/gestures.ts';
import { translate } from '../kit/texts/translate.ts';
import styles from './Model3dView.module.css';
import { type ModelCamera, VIEWS, zoomCamera } from './modelCamera.ts';

export interface ModelToolsProps {
  compact: boolean;
  /** Width of the picture, px. */
  width: number;
  /**
   * The standard views ignore `now` and also set zoom to 1 and pan to 0, so nothing of an earlier
   * zoom or shift remains.
   */
  onView: (change: (now: ModelCamera) => ModelCamera) => void;
  children: ReactNode;
}

/** The standard views and the zoom; what else can be done with the model stands behind them. */
export function ModelTools({ compact, width, onView, children }: ModelToolsProps) {
  const inTitle = translate(compact ? 'c3d.inCompact' : 'c3d.in');
  const outTitle = translate(compact ? 'c3d.outCompact' : 'c3d.out');
  return (
    <div className={styles.tools}>
      {VIEWS.map(({ title, yaw, pitch }) => (
        <Button
          key={title}
          look="quiet"
          onClick={() => onView(() => ({ yaw, pitch, zoom: 1, pan: { x: 0, y: 0 } }))}
        >
          {title}
        </Button>
      ))}
      <Button
        look="quiet"
        aria-label={inTitle}
        title={inTitle}
        onClick={() => onView((now) => zoomCamera(now, ZOOM_STEP, width))}
      >
        +
      </Button>
      <Button
        look="quiet"
        aria-label={outTitle}
        title={outTitle}
        onClick={() => onView((now) => zoomCamera(now, 1 / ZOOM_STEP, width))}
      >
        −
      </Button>
      {children}
    </div>
  );
}
