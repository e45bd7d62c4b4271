import { type MouseEvent, type PointerEvent, useMemo, useRef, useState } from 'react';
import { memoByContent } from '../../core/memo.ts';
import type { ElementRef } from '../../core/plan/elementRef.ts';
import type { ModelElement, ModelLayer, ModelSpan } from '../../core/plan/modelElement.ts';
import { fixed } from '../../core/text/numbers.ts';
import { Slider } from '../kit/fields/Switches.tsx';
import { translate } from '../kit/texts/translate.ts';
import styles from './Model3dView.module.css';
import { ModelAxes, type ModelAxis } from './ModelAxes.tsx';
import { ModelLayers } from './ModelLayers.tsx';
import { ModelShapes, shapeAt } from './ModelShapes.tsx';
import { ModelTip } from './ModelTip.tsx';
import { ModelTools } from './ModelTools.tsx';
import { PICTURE_HEIGHT, VIEWS } from './modelCamera.ts';
import { modelPicture, pressedItem, reachRank } from './modelPicture.ts';
import { StillShapes } from './StillShapes.tsx';
import { useModelCamera } from './useModelCamera.ts';

/** How a viewer opens. */
export interface Model3dInitial {
  yaw?: number;
  pitch?: number;
  zoom?: number;
  /** Layers that are hidden. */
  off?: readonly ModelLayer[];
  /** 0 … 0.95: how much of the length is cut away. */
  cut?: number;
  /** 0 … 1: how far the layers are taken apart. */
  explode?: number;
}

export interface Model3dViewProps {
  model: readonly ModelElement[];
  /** What the whole picture has to show. */
  box: ModelSpan;
  /** The accessible name of the picture. */
  label: string;
  bubbles?: readonly ModelAxis[];
  /** Between these x the model can be cut; without them it has no section. */
  cutRange?: readonly [from: number, to: number];
  /** What is written under a section at this x. */
  cutLabel?: (x: number) => string;
  initial?: Model3dInitial;
  /** Small, inside a page that scrolls: without sliders, and the wheel zooms only with Ctrl. */
  compact?: boolean;
  /** The viewer is only a picture, for a printed sheet. */
  still?: boolean;
  /** A sentence after the hint of the viewer. */
  hint?: string;
  /** What this model calls its layers, where that differs. */
  titles?: Partial<Record<ModelLayer, string>>;
  /** The layers are switched from outside, by `data-layer`: the viewer has no list of its own. */
  outerLayer?: (element: ModelElement) => string | undefined;
  /** The room that alone is drawn in full. */
  focus?: string | undefined;
  /** A click on a room, or beside everything. */
  onPick?: ((roomId: string | undefined) => void) | undefined;
  onMenu?: ((event: MouseEvent, element: ElementRef) => void) | undefined;
}

/** Less than this of the length cuts nothing. */
const LEAST_CUT = 0.001;

/** The screen of the proposal, its first sheet and the paper show the same model alike: it is worked out once. */
const pictureOf = memoByContent(modelPicture);

/** A model that can be turned, zoomed, cut and taken apart, drawn as vectors. */
export function Model3dView(props: Model3dViewProps) {
  const {
    model,
    box,
    label,
    bubbles = [],
    cutRange,
    cutLabel,
    initial = {},
    compact = false,
    still = false,
  } = props;
  const { hint, titles = {}, outerLayer, focus, onPick, onMenu } = props;
  const frame = useRef<HTMLDivElement>(null);
  const [iso] = VIEWS;
  const { yaw = iso.yaw, pitch = iso.pitch, zoom = 1 } = initial;
  const wheel = still ? 'none' : compact ? 'withCtrl' : 'every';
  const gestures = useModelCamera(frame, { yaw, pitch, zoom, pan: { x: 0, y: 0 } }, wheel);
  const { camera, setCamera, width, unitsPerPixel, moved } = gestures;
  const [hidden, setHidden] = useState<ReadonlySet<ModelLayer>>(() => new Set(initial.off));
  const [cut, setCut] = useState(initial.cut ?? 0);
  const [explode, setExplode] = useState(initial.explode ?? 0);
  const [hover, setHover] = useState<{ element: ModelElement; x: number; y: number }>();
  const [pin, setPin] = useState<ModelElement>();

  const cutAt = cutRange && cut > LEAST_CUT ? cutRange[0] + cut * (cutRange[1] - cutRange[0]) : undefined;
  const picture = useMemo(
    () => pictureOf(model, { span: box, camera, width, hidden: [...hidden], cutAt, explode, focus }),
    [model, box, camera, width, hidden, cutAt, explode, focus],
  );
  const pinned = useMemo(() => pin && sameIn(model, pin), [model, pin]);
  const hovered = hover && model.includes(hover.element) ? hover : undefined;
  const current = pinned ?? hovered?.element;

  const elementAt = ({ target, clientX, clientY }: MouseEvent) => {
    const elementOf = (node: EventTarget) => {
      const shape = shapeAt(node, picture.shapes);
      return shape && model[shape.index];
    };
    const first = elementOf(target);
    if (!first || reachRank(first, focus) === 0) return first;
    const under = document.elementsFromPoint(clientX, clientY).flatMap((node) => elementOf(node) ?? []);
    return under.sort((a, b) => reachRank(a, focus) - reachRank(b, focus))[0] ?? first;
  };
  const click = (event: MouseEvent) => {
    if (moved.current) return;
    const element = elementAt(event);
    const item = element && pressedItem(element);
    const room = item?.kind === 'chamber' ? item.id : undefined;
    if (onPick && (room || !element)) {
      setPin(undefined);
      onPick(room);
    } else setPin(element === pinned ? undefined : element);
  };
  const move = (event: PointerEvent) => {
    gestures.move(event);
    const element = gestures.isDragging() ? undefined : elementAt(event);
    const { left, top } = frame.current!.getBoundingClientRect();
    setHover(element && { element, x: event.clientX - left, y: event.clientY - top });
  };
  const release = (event: PointerEvent) => {
    gestures.release();
    if (event.button !== 2 || moved.current) return;
    // The menu opens at the release, not at the press as in some systems: the press may become a drag.
    const element = elementAt(event);
    const item = element && pressedItem(element);
    if (item) onMenu?.(event, item);
  };

  const svg = (
    <svg className={styles.picture} viewBox={`0 0 ${width} ${PICTURE_HEIGHT}`} role="img" aria-label={label}>
      {still ? (
        <StillShapes shapes={picture.shapes} width={width} />
      ) : (
        <ModelShapes model={model} shapes={picture.shapes} current={current} outerLayer={outerLayer} />
      )}
      {!hidden.has('grid') && <ModelAxes axes={bubbles} at={picture.at} scale={unitsPerPixel} />}
      {cutAt !== undefined && cutLabel && (
        <text
          className={styles.cutNote}
          transform={`translate(0 ${PICTURE_HEIGHT}) scale(${unitsPerPixel}) translate(12 -12)`}
        >
          {cutLabel(cutAt)}
        </text>
      )}
    </svg>
  );
  if (still) {
    return (
      <div ref={frame} className={styles.still}>
        {svg}
      </div>
    );
  }

  return (
    <div className={styles.view}>
      <ModelTools compact={compact} onView={setCamera} width={width}>
        {cutRange && !compact && (
          <Slider
            className={styles.slider}
            label="Разрез по длине"
            min={0}
            max={0.95}
            step={0.005}
            value={cut}
            onChange={setCut}
            text={cutAt === undefined ? 'нет' : `${fixed(cutAt - cutRange[0], 1)} м`}
          />
        )}
        {!compact && (
          <Slider
            className={styles.slider}
            label="Разнести по слоям"
            min={0}
            max={1}
            step={0.01}
            value={explode}
            onChange={setExplode}
          />
        )}
        {!outerLayer && <ModelLayers model={model} titles={titles} hidden={hidden} onHidden={setHidden} />}
      </ModelTools>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: rooms are also chosen in their list */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the same */}
      <div
        ref={frame}
        className={styles.frame}
        data-picks={onPick && ''}
        onPointerDown={gestures.press}
        onPointerMove={move}
        onPointerUp={release}
        onPointerCancel={gestures.release}
        onPointerLeave={() => setHover(undefined)}
        onMouseDown={(event) => event.button === 1 && event.preventDefault()}
        onContextMenu={(event) => event.preventDefault()}
        onClick={click}
      >
        {svg}
        {current && (
          <ModelTip element={current} at={pinned ? undefined : hovered} onClose={() => setPin(undefined)} />
        )}
      </div>
      <p className={styles.hint}>
        {translate(compact ? 'c3d.hintCompact' : 'c3d.hint')} {hint}
      </p>
    </div>
  );
}

/** The element in a model that was made anew: a pin belongs to what it was put on. */
function sameIn(model: readonly ModelElement[], pin: ModelElement): ModelElement | undefined {
  if (model.includes(pin)) return pin;
  const key = ({ kind, title, item }: ModelElement) => JSON.stringify([kind, title, item]);
  const wanted = key(pin);
  return model.find((element) => element.title === pin.title && key(element) === wanted);
}
