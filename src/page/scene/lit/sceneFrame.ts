// A lit picture before it is drawn: its height, its camera and the places of its names.
import { memoByRef } from '../../../core/memo.ts';
import type { ModelPoint, ModelSpan } from '../../../core/plan/modelElement.ts';
import { boxCorners } from '../../../core/plan/modelSpan.ts';
import { normCam } from '../../../core/proposal/view3d.ts';
import type { KpView3d, ViewCamera } from '../../../core/records.ts';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import type { SceneLabel } from '../../../core/scene/sceneLabels.ts';
import { clamp } from '../../../core/text/numbers.ts';
import { type LabelPlace, placeSceneLabels } from './labelPlaces.ts';
import { LABEL_HEIGHT, type LabelForm, labelText } from './labelText.ts';
import { sceneBounds } from './sceneBounds.ts';
import {
  type Axes,
  autoCamera,
  axesOf,
  extentOf,
  type FitPoint,
  fitCamera,
  frameHeight,
  type Margins,
  moved,
  project,
  type Standpoint,
} from './sceneCamera.ts';

/** How a picture is taken: from where, and which names the engineer has moved or hidden. */
export type SceneLook = Pick<KpView3d, 'cam' | 'labels'>;

export interface FrameOptions {
  width: number;
  height: number;
  /** The picture takes all of the height, however low the object. */
  fill?: boolean;
  /** Height of a name, px; left out: what suits the picture. */
  labelPx?: number;
}

export interface FramedLabel {
  label: SceneLabel;
  /** Place of its lower middle. */
  at: ModelPoint;
  /** Height in the scene, m. */
  height: number;
  /** Place on the picture, px. */
  x0: number;
  x1: number;
  y0: number;
  y1: number;
}

export interface SceneFrame {
  camera: Standpoint;
  height: number;
  labels: FramedLabel[];
}

/** No picture is lower than this share of its width. */
const LEAST_HEIGHT = 0.36;
/** Space around the rooms, for their doors and what leans on the walls, m. */
const AROUND = 2;
const MARGINS: Margins = { x: 0.96, y: 0.93 };
/** Names of many rooms get smaller, then shorter, until all have a place: parts of the picture's width. */
const LABEL_STYLES: readonly { part: number; form: LabelForm }[] = [
  { part: 28, form: 'full' },
  { part: 34, form: 'full' },
  { part: 39, form: 'full' },
  { part: 45, form: 'full' },
  { part: 45, form: 'name' },
  { part: 52, form: 'name' },
  { part: 45, form: 'number' },
  { part: 56, form: 'number' },
];
/** A name takes at most this share of the picture's width. */
const WIDEST_LABEL = 1 / 3;

/** How a scene lies in its picture; nothing for a scene without anything to draw. */
export function frameScene(
  scene: SceneDescription,
  size: FrameOptions,
  look: SceneLook = {},
  showsLabels = true,
): SceneFrame | undefined {
  const cam = normCam(look.cam ?? autoCamera(scene));
  const box = shownBox(scene, cam);
  if (!box) return undefined;
  const names = showsLabels ? namesOf(scene, look, labelStyle(scene, size)) : [];
  return withCamera(framed(box, names, size, axesOf(cam)), look);
}

/** What the camera has to show whole. */
function shownBox(scene: SceneDescription, { near }: ViewCamera): ModelSpan | undefined {
  const { box, content } = sceneBounds(scene);
  return near ? content : box;
}

export interface LabelStyle {
  px: number;
  form: LabelForm;
  /** How many times its height a name may be wide. */
  most: number;
}

/** How names are written. It is decided once for a scene, or names would change as it turns. */
export function labelStyle(
  scene: SceneDescription,
  { width, height, fill = false, labelPx = 0 }: FrameOptions,
): LabelStyle {
  return styleOnce(scene, width, height, fill, labelPx);
}

const styleOnce = memoByRef(
  (scene: SceneDescription, width: number, height: number, fill: boolean, labelPx: number): LabelStyle => {
    const cam = autoCamera(scene);
    const box = shownBox(scene, cam);
    const axes = axesOf(cam);
    const styles = LABEL_STYLES.map(({ part, form }): LabelStyle => {
      // In a low, wide picture the object is no larger for its width.
      const px = labelPx || Math.round(Math.min(width, 1.8 * height) / part);
      return { px, form, most: (WIDEST_LABEL * width) / px };
    });
    const fits = (style: LabelStyle) =>
      !box ||
      framed(box, namesOf(scene, {}, style), { width, height, fill }, axes).places.every(
        ({ isGood }) => isGood,
      );
    return styles.find(fits) ?? styles.at(-1)!;
  },
);

/** The name of a room at its size. */
interface Name {
  label: SceneLabel;
  at: ModelPoint;
  w: number;
  h: number;
  isFixed: boolean;
}

interface Framing {
  camera: Standpoint;
  frame: Frame;
  names: readonly Name[];
  places: readonly LabelPlace[];
}

function namesOf({ labels }: SceneDescription, look: SceneLook, { px: h, form, most }: LabelStyle): Name[] {
  return labels.flatMap((label) => {
    const { hide, off = [0, 0, 0] } = look.labels?.[label.id] ?? {};
    if (hide) return [];
    const w = (labelText(label, form, most).width / LABEL_HEIGHT) * h;
    const at = label.at.map((value, axis) => value + off[axis]!) as ModelPoint;
    return [{ label, at, w, h, isFixed: off.some((value) => value !== 0) }];
  });
}

/** The object with its names, as near as it gets. */
function framed({ min, max }: ModelSpan, names: readonly Name[], size: FrameOptions, axes: Axes): Framing {
  const { width } = size;
  const corners = boxCorners({
    min: [min[0] - AROUND, min[1] - AROUND, Math.min(0, min[2])],
    max: [max[0] + AROUND, max[1] + AROUND, max[2]],
  });
  const pointsAt = (height: number): FitPoint[] => [
    ...corners.map((at) => ({ at })),
    ...names.map(({ at, w, h }) => ({ at, halfWidth: w / width, height: (2 * h) / height })),
  ];
  const fit = (height: number, margins: Margins) =>
    fitCamera(axes, pointsAt(height), width / height, margins);

  let { height } = size;
  let camera = fit(height, MARGINS);
  if (!size.fill) {
    const { y } = extentOf(camera, pointsAt(height));
    const needed = Math.round((height * (y[1] - y[0] + 0.1)) / 2);
    height = clamp(needed, Math.round(LEAST_HEIGHT * width), height);
    camera = fit(height, MARGINS);
  }
  // Names that had to step aside may need more room.
  const frame = { width, height, onScreen: size.labelPx !== undefined };
  let margins = MARGINS;
  let places = placedIn(camera, names, frame);
  for (let pass = 0; pass < 4; pass++) {
    const { x, y } = overshoot(names, places, frame);
    if (x <= 0 && y <= 0) break;
    margins = { x: margins.x - (x > 0 ? x + 0.01 : 0), y: margins.y - (y > 0 ? y + 0.01 : 0) };
    if (margins.x < 0.5 || margins.y < 0.5) break;
    camera = fit(height, margins);
    places = placedIn(camera, names, frame);
  }
  return { camera, frame, names, places };
}

interface Frame {
  width: number;
  height: number;
  /** The picture is on the screen, where the object is turned: a name that is hidden now comes back. */
  onScreen: boolean;
}

function placedIn(camera: Standpoint, names: readonly Name[], frame: Frame): LabelPlace[] {
  return placeSceneLabels(
    names.map(({ at, ...name }) => ({ ...name, ...pixelOf(camera, at, frame) })),
    frame,
    frame.onScreen,
  );
}

function pixelOf(camera: Standpoint, at: ModelPoint, { width, height }: Omit<Frame, 'onScreen'>) {
  const { x, y } = project(camera, at);
  return { x: ((1 + x) / 2) * width, y: ((1 - y) / 2) * height };
}

/** How far names reach over the margin of the picture, in halves of its width and height. */
function overshoot(names: readonly Name[], places: readonly LabelPlace[], { width, height }: Frame) {
  let [x, y] = [0, 0];
  for (const [i, { w, h, isFixed }] of names.entries()) {
    const place = places[i]!;
    if (isFixed || !place.isShown) continue;
    x = Math.max(x, 8 - (place.x - w / 2), place.x + w / 2 - (width - 8));
    y = Math.max(y, 6 - (place.y - h), place.y - (height - 6));
  }
  return { x: (2 * x) / width, y: (2 * y) / height };
}

/** The picture with the engineer's zoom and shift on top of it. */
function withCamera({ camera, frame, names, places }: Framing, { cam }: SceneLook): SceneFrame {
  const { zoom = 1, panX = 0, panY = 0 } = cam ? normCam(cam) : {};
  const { height } = frame;
  const distance = camera.distance / zoom;
  const high = frameHeight(camera, distance);
  const target = moved(camera.target, camera, -panX * high * camera.aspect, -panY * high);
  const now: Standpoint = { ...camera, distance, target };
  const isMoved = zoom !== 1 || panX !== 0 || panY !== 0;
  const found = isMoved ? placedIn(now, names, frame) : places;
  return {
    camera: now,
    height,
    labels: names.flatMap(({ label, at, w, h }, i) => {
      const place = found[i]!;
      if (!place.isShown) return [];
      const anchor = pixelOf(now, at, frame);
      const perPixel = frameHeight(now, Math.max(0.5, project(now, at).depth)) / height;
      return {
        label,
        at: moved(at, now, (place.x - anchor.x) * perPixel, (anchor.y - place.y) * perPixel),
        height: h * perPixel,
        x0: place.x - w / 2,
        x1: place.x + w / 2,
        y0: place.y - h,
        y1: place.y,
      };
    }),
  };
}
