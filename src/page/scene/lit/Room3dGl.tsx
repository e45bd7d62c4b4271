import { type ReactNode, useEffect, useRef, useState } from 'react';
import { keepDoorOnWall } from '../../../core/placement/wallRuns.ts';
import type { ElementRef } from '../../../core/plan/elementRef.ts';
import type { ViewCamera } from '../../../core/records.ts';
import { dimensionsText } from '../../../core/room/roof.ts';
import { wallLen } from '../../../core/room/surfaces.ts';
import { wallDoors } from '../../../core/scene/roomModel.ts';
import { clamp, roundTo } from '../../../core/text/numbers.ts';
import { classes } from '../../kit/classes.ts';
import { translate } from '../../kit/texts/translate.ts';
import model from '../Model3dView.module.css';
import type { Room3dProps } from '../room3dProps.ts';
import { useFrameSize } from '../useFrameSize.ts';
import type { MovedDoor } from '../useRoom3dDrag.ts';
import type { OrbitRules } from './orbit.ts';
import type { RoomHit } from './room3dScene.ts';
import styles from './Scene3dViewer.module.css';
import { type FramePoint, type Grip, useOrbit } from './useOrbit.ts';
import { pixelRatio, useRenderer } from './useRenderer.ts';

const CHAMBER_CAMERA: ViewCamera = { az: -55, el: 30 };
const RULES: OrbitRules = {
  perPixel: { az: 0.4, el: 0.3 },
  zoom: [0.15, 8],
  tidy: (cam) => ({ ...cam, el: clamp(cam.el, -10, 85) }),
};
const UNKNOWN = { width: 0, height: 0 };

export interface Room3dGlProps extends Room3dProps {
  /** What is shown where there is no WebGL. */
  fallback: ReactNode;
}

/** One room, lit, with what lies behind its surfaces; its doors can be dragged along their walls. */
export function Room3dGl({ fallback, ...props }: Room3dGlProps) {
  const { input, chamberId, chamberName = translate('cad.room3d.chamber') } = props;
  const { selected, onSelect, panels, neighbors, onNeighbor, onDoorMove, onMenu } = props;
  const frame = useRef<HTMLDivElement>(null);
  const size = useFrameSize(frame, UNKNOWN);
  const [cam, setCam] = useState(CHAMBER_CAMERA);
  const [moved, setMoved] = useState<MovedDoor>();
  const { renderer, hasFailed } = useRenderer(frame, size.width > 0, undefined, async () => {
    const { RoomRenderer } = await import('./RoomRenderer.ts');
    return new RoomRenderer(pixelRatio());
  });

  useEffect(() => {
    renderer?.show({ input, neighbors, panels, selected, name: chamberName, moved });
  }, [renderer, input, neighbors, panels, selected, chamberName, moved]);
  // After every change above, too.
  useEffect(() => {
    if (!renderer) return;
    const drawing = requestAnimationFrame(() => renderer.render(cam, size.width, size.height));
    return () => cancelAnimationFrame(drawing);
  });

  const hitAt = ({ x, y }: FramePoint) => renderer?.hit(x / size.width, y / size.height);
  const grab = (start: FramePoint): Grip | undefined => {
    const hit = onDoorMove && hitAt(start);
    const door = hit && 'door' in hit && wallDoors(input).find(({ index }) => index === hit.door);
    if (!door) return undefined;
    const run = wallLen(door.wall, input.room);
    const placeAt = ({ x, y }: FramePoint) =>
      renderer?.alongWall(door.wall, input.room, x / size.width, y / size.height);
    const from = placeAt(start);
    const { position = 0.5, width } = door.door;
    let now = position;
    return {
      move(to) {
        const at = placeAt(to);
        if (at === undefined || from === undefined || width >= run) return;
        now = keepDoorOnWall(position + (at - from) / run, width, run);
        setMoved({ index: door.index, position: now });
      },
      drop(wasMoved) {
        setMoved(undefined);
        const rounded = roundTo(now, 0.01);
        if (wasMoved && rounded !== position) onDoorMove!(door.index, rounded);
      },
    };
  };
  const gestures = useOrbit(frame, {
    cam,
    onCam: setCam,
    rules: RULES,
    grab,
    onClick(at) {
      const hit = hitAt(at);
      if (!hit) return;
      if ('neighbor' in hit) onNeighbor?.(hit.neighbor);
      else if ('face' in hit) onSelect(hit.face);
      // A press on a door is one on its wall.
      else onSelect(wallDoors(input).find(({ index }) => index === hit.door)!.wall);
    },
    onMenu(event, at) {
      const element = elementOf(hitAt(at), chamberId);
      if (element && !(element.kind === 'surface' && input.existingRoom)) onMenu?.(event, element);
    },
    onHover(at) {
      const hit = hitAt(at);
      frame.current!.style.cursor = hit ? ('door' in hit && onDoorMove ? 'ew-resize' : 'pointer') : '';
    },
  });

  if (hasFailed) return fallback;
  const dims = dimensionsText(input, 2).replaceAll(' ', '');
  return (
    <div className={model.view}>
      <div
        ref={frame}
        className={classes(model.frame, styles.frame)}
        role="img"
        aria-label={translate('cad.room3d.aria')}
        aria-busy={!renderer}
        {...gestures}
        onDoubleClick={() => setCam(CHAMBER_CAMERA)}
      />
      <p className={styles.bar}>
        {translate('cad.room3d.hint', { dims })}
        {onDoorMove && translate('cad.room3d.hintDoor')}
      </p>
    </div>
  );
}

function elementOf(hit: RoomHit | undefined, id: string): ElementRef | undefined {
  if (!hit) return undefined;
  if ('door' in hit) return { kind: 'door', id, i: hit.door };
  return 'face' in hit ? { kind: 'surface', id, s: hit.face } : { kind: 'chamber', id: hit.neighbor };
}
