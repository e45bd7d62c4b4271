import { type MouseEvent, type ReactNode, useEffect, useRef, useState } from 'react';
import type { ElementRef } from '../../../core/plan/elementRef.ts';
import type { ModelElement } from '../../../core/plan/modelElement.ts';
import type { LayerId } from '../../../core/project/workspace.ts';
import { camText, normCam } from '../../../core/proposal/view3d.ts';
import type { ViewCamera } from '../../../core/records.ts';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import { Button } from '../../kit/Button.tsx';
import { classes } from '../../kit/classes.ts';
import { translate } from '../../kit/texts/translate.ts';
import { tip } from '../../kit/tip.ts';
import model from '../Model3dView.module.css';
import { ModelTip } from '../ModelTip.tsx';
import { useFrameSize } from '../useFrameSize.ts';
import type { SceneLayer } from './elementLayer.ts';
import { isSameCamera, OBJECT_ORBIT } from './orbit.ts';
import styles from './Scene3dViewer.module.css';
import { sceneBounds } from './sceneBounds.ts';
import { autoCamera } from './sceneCamera.ts';
import type { SceneLook } from './sceneFrame.ts';
import { type FramePoint, useOrbit } from './useOrbit.ts';
import { pixelRatio, pixels } from './useRenderer.ts';
import { useSceneRenderer } from './useSceneRenderer.ts';

export interface Scene3dViewerProps {
  scene: SceneDescription;
  /** What a room is, for its tip. */
  describeRoom: (roomId: string) => ModelElement | undefined;
  /** How the proposal shows the object. */
  look?: SceneLook | undefined;
  /** The open room. */
  activeId?: string | undefined;
  /** Layers of the editor that are switched off. */
  hidden: readonly string[];
  onPick: (roomId: string) => void;
  /** A click beside all rooms. */
  onEmpty: () => void;
  onMenu?: (event: MouseEvent, element: ElementRef) => void;
  /** Takes the camera for the proposal. */
  onToKp?: (cam: ViewCamera) => void;
  /** What is shown where there is no WebGL. */
  fallback: ReactNode;
}

/** What the pointer rests on, and in which picture. */
interface Hover {
  element: ModelElement;
  at: FramePoint;
  cam: ViewCamera;
  scene: SceneDescription;
}

/** What a layer of the editor hides. */
const SCENE_LAYER_GROUPS: Partial<Record<LayerId, readonly SceneLayer[]>> = {
  building: [
    'building',
    'columns',
    'trusses',
    'purlins',
    'bracing',
    'hangers',
    'roof',
    'foundations',
    'floor',
    'curb',
    'grid',
  ],
  doors: ['doors'],
  storage: ['storage'],
  coolers: ['coolers'],
  units: ['units'],
  routes: ['route'],
  labels: ['labels'],
};

const UNKNOWN = { width: 0, height: 0 };

/** The lit object to be turned: a click opens a room, and the view can be given to the proposal. */
export function Scene3dViewer(props: Scene3dViewerProps) {
  const { scene, describeRoom, look, activeId, hidden, onPick, onEmpty, onMenu, onToKp, fallback } = props;
  const frame = useRef<HTMLDivElement>(null);
  const size = useFrameSize(frame, UNKNOWN);
  const { renderer, hasFailed } = useSceneRenderer(frame, scene, size);
  const [cam, setCam] = useState(look?.cam);
  const shown = cam ?? autoCamera(scene);
  const [hover, setHover] = useState<Hover>();
  // Under a pointer that turns or zooms the view lies something else with every step.
  const hovered = hover?.cam === shown && hover.scene === scene ? hover : undefined;

  const labels = look?.labels;
  useEffect(() => {
    if (!renderer) return;
    let stop = () => {};
    const drawing = requestAnimationFrame(() => {
      const { width, height } = pixels(size);
      renderer.resize(width, height);
      renderer.setHidden(new Set(hidden.flatMap((layer) => SCENE_LAYER_GROUPS[layer as LayerId] ?? [])));
      renderer.setActive(activeId);
      stop = renderer.follow({ cam: shown, ...(labels && { labels: allShown(labels) }) });
    });
    return () => {
      cancelAnimationFrame(drawing);
      stop();
    };
  }, [renderer, size, hidden, activeId, shown, labels]);

  const pointedAt = ({ x, y }: FramePoint) => renderer?.pick(x * pixelRatio(), y * pixelRatio());
  const gestures = useOrbit(frame, {
    cam: shown,
    onCam: (change) => setCam((now) => change(now ?? shown)),
    rules: OBJECT_ORBIT,
    onClick(at) {
      const id = pointedAt(at)?.roomId;
      if (id) onPick(id);
      else onEmpty();
    },
    onMenu(event, at) {
      const id = pointedAt(at)?.roomId;
      if (id) onMenu?.(event, { kind: 'chamber', id });
    },
    onHover(at) {
      const pointed = pointedAt(at);
      const element = pointed && (pointed.element ?? describeRoom(pointed.roomId));
      setHover(element && { element, at, cam: shown, scene });
    },
  });

  if (hasFailed) return fallback;
  return (
    <div className={model.view}>
      <div
        ref={frame}
        className={classes(model.frame, styles.frame)}
        role="img"
        aria-label="Объёмный вид склада"
        aria-busy={!renderer}
        {...gestures}
        onPointerLeave={() => setHover(undefined)}
        onDoubleClick={() => setCam(look?.cam)}
      >
        {!sceneBounds(scene).box && (
          <p className={styles.empty}>Здесь появится склад: добавьте помещение на плане.</p>
        )}
        {hovered && <ModelTip element={hovered.element} at={hovered.at} />}
      </div>
      <ProposalCamera cam={cam} inKp={look?.cam} onCam={setCam} onToKp={onToKp} />
    </div>
  );
}

/** The names as the engineer sees them: every one, also those that his customer does not. */
function allShown(labels: NonNullable<SceneLook['labels']>): NonNullable<SceneLook['labels']> {
  return Object.fromEntries(Object.entries(labels).map(([id, { off }]) => [id, off ? { off } : {}]));
}

interface ProposalCameraProps {
  /** Camera of the view; absent: the automatic one. */
  cam: ViewCamera | undefined;
  inKp: ViewCamera | undefined;
  onCam: (cam: ViewCamera | undefined) => void;
  onToKp: ((cam: ViewCamera) => void) | undefined;
}

/** Gives the view to the proposal, or takes it from there. */
function ProposalCamera({ cam, inKp, onCam, onToKp }: ProposalCameraProps) {
  const isSame = isSameCamera(cam, inKp);
  return (
    <div className={styles.bar}>
      <span {...tip(translate('cad.scene3d.inKpTitle'))}>
        {translate('cad.scene3d.inKp', { cam: camText(inKp) })}
      </span>
      {onToKp && (
        <Button
          title={translate('cad.scene3d.toKpTitle')}
          disabled={!cam || isSame}
          onClick={() => cam && onToKp(normCam(cam))}
        >
          {translate('cad.scene3d.toKp')}
        </Button>
      )}
      <Button
        look="quiet"
        title={translate('cad.scene3d.asKpTitle')}
        disabled={isSame}
        onClick={() => onCam(inKp)}
      >
        {translate('cad.scene3d.asKp')}
      </Button>
      <Button
        look="quiet"
        title={translate('cad.scene3d.autoTitle')}
        disabled={!cam}
        onClick={() => onCam(undefined)}
      >
        {translate('cad.scene3d.auto')}
      </Button>
      <span className={styles.hint}>{translate('cad.scene3d.hint')}</span>
    </div>
  );
}
