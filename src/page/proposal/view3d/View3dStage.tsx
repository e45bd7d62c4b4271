/*
 * Shows the renderer's picture in a frame and turns pointer actions on it into changes of the
 * camera or of the names. It keeps no view of its own: changes go up through onCam and onLabels,
 * come back as props, and an effect hands them to the renderer. Points on the screen are scaled to
 * pixels of the picture before they are compared with the label boxes.
 */
import { type PointerEvent, type RefObject, useEffect, useState } from 'react';
import type { ViewCamera } from '../../../core/records.ts';
import { classes } from '../../kit/classes.ts';
import { pointIn } from '../../kit/gestures.ts';
import { OBJECT_ORBIT } from '../../scene/lit/orbit.ts';
import type { SceneRenderer } from '../../scene/lit/SceneRenderer.ts';
import { type FramePoint, useOrbit } from '../../scene/lit/useOrbit.ts';
import type { LabelEdits } from './labelEdits.ts';
import styles from './View3dDialog.module.css';

export interface View3dStageProps {
  /** The element that the renderer's picture stands in. */
  frame: RefObject<HTMLDivElement | null>;
  renderer: SceneRenderer | undefined;
  cam: ViewCamera;
  onCam: (change: (now: ViewCamera) => ViewCamera) => void;
  labels: LabelEdits;
  onLabels: (change: (now: LabelEdits) => LabelEdits) => void;
  /** The renderer draws something else. */
  isBusy: boolean;
}

/** Distance around a name at which it can still be taken, px of the picture: small names are hard to hit. */
const REACH = 4;

/** The picture as it will be printed: a drag turns it, or moves a name. */
export function View3dStage(props: View3dStageProps) {
  const { frame, renderer, cam, onCam, labels, onLabels, isBusy } = props;
  const [isOnLabel, setOnLabel] = useState(false);

  useEffect(() => {
    // While something else draws, this view lets go of the renderer. When isBusy turns false the
    // effect runs again and brings the view back.
    if (!renderer || isBusy) return;
    let stop = () => {};
    // Waiting for a frame joins quick changes: each new camera cancels the drawing still pending,
    // so only the last one before the frame is followed.
    const drawing = requestAnimationFrame(() => {
      stop = renderer.follow({ cam, labels });
    });
    // Cleanup may come before or after the frame has run. Before it, cancelling matters and `stop`
    // does nothing; after it, `stop` ends the following.
    return () => {
      cancelAnimationFrame(drawing);
      stop();
    };
  }, [renderer, cam, labels, isBusy]);

  /** Pixels of the picture for one of the screen. */
  const ratio = () => (renderer ? renderer.width / frame.current!.offsetWidth : 1);
  const labelAt = ({ x, y }: FramePoint) => {
    // A picture 1400 wide shown at 700 has ratio 2, so the point (100, 50) on the screen is looked
    // up at (200, 100).
    const [px, py] = [x * ratio(), y * ratio()];
    return renderer?.labelBoxes.findLast(
      ({ x0, x1, y0, y1 }) => px >= x0 - REACH && px <= x1 + REACH && py >= y0 - REACH && py <= y1 + REACH,
    );
  };
  const gestures = useOrbit(frame, {
    cam,
    onCam,
    rules: OBJECT_ORBIT,
    onClick() {},
    onMenu(_, at) {
      const label = labelAt(at);
      // Merges into the existing edit, so a name that was moved keeps its offset while hidden.
      if (label) onLabels((now) => ({ ...now, [label.id]: { ...now[label.id], hide: true } }));
    },
    grab(from) {
      const label = labelAt(from);
      if (!label || !renderer) return undefined;
      // The offset is read once, at the press. Each move adds the whole way from there, so
      // rounding to hundredths does not pile up: 1 plus 0.256 gives 1.26, however many moves led
      // to it.
      const { id, off } = label;
      return {
        move(to) {
          const way = renderer.screenToWorld((to.x - from.x) * ratio(), (to.y - from.y) * ratio());
          const moved = off.map((value, axis) => Math.round((value + way[axis]!) * 100) / 100);
          onLabels((now) => ({ ...now, [id]: { ...now[id], off: moved as [number, number, number] } }));
        },
        drop() {},
      };
    },
  });
  // Keeps the two angles and drops the rest of the camera.
  const fit = () => onCam(({ az, el }) => ({ az, el }));

  return (
    <div
      ref={frame}
      className={classes(styles.picture, isOnLabel && styles.onLabel)}
      role="img"
      aria-label="Общий вид, каким он встанет на первый лист"
      aria-busy={!renderer || isBusy}
      {...gestures}
      onPointerMove={(event: PointerEvent) => {
        gestures.onPointerMove(event);
        // Looks for a name only while no button is pressed, so the cursor does not flicker when a
        // drag crosses names.
        if (event.buttons === 0) setOnLabel(labelAt(pointIn(frame.current!, event)) !== undefined);
      }}
      onDoubleClick={fit}
    />
  );
}
