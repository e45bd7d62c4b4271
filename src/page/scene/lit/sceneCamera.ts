// From where a scene is looked at, and how its camera stands so that all of it is in the picture.
import { memoByRef } from '../../../core/memo.ts';
import type { ModelPoint, ModelSpan } from '../../../core/plan/modelElement.ts';
import { normCam } from '../../../core/proposal/view3d.ts';
import type { ViewCamera } from '../../../core/records.ts';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import { sumOf } from '../../../core/text/numbers.ts';
import { sceneBounds } from './sceneBounds.ts';

/** Degrees from the lower to the upper edge of the picture. */
export const FIELD_OF_VIEW = 22;
/** Half of the picture's height at a distance of one. */
const HALF = halfHeight(FIELD_OF_VIEW);

export function halfHeight(fieldOfView: number): number {
  return Math.tan((fieldOfView / 2) * (Math.PI / 180));
}

/** The camera from the side on which the condensing units stand, a little to the left of it. */
export const autoCamera = memoByRef((scene: SceneDescription): ViewCamera => {
  const { box, units } = sceneBounds(scene);
  const el = scene.canopy ? 30 : 42;
  if (!box) return { az: 0, el, near: true };
  const [cx, cy] = centreOf(box);
  const [lx, ly] = [box.max[0] - box.min[0], box.max[1] - box.min[1]];
  const mean = (axis: 0 | 1) => sumOf(units.map((unit) => unit[axis])) / units.length;
  const [px, py] = units.length > 0 ? [mean(0) - cx, mean(1) - cy] : [0, -1];
  const isXSide = Math.abs(px) / Math.max(lx, 1) > Math.abs(py) / Math.max(ly, 1);
  const side = isXSide ? (px > 0 ? 0 : 180) : py > 0 ? 90 : 270;
  const isAlongLongSide = isXSide ? lx > ly : ly > lx;
  const turn = scene.canopy ? 38 : isAlongLongSide ? 55 : 34;
  return normCam({ az: side + turn, el, near: true });
});

export function centreOf({ min, max }: ModelSpan): ModelPoint {
  return [(min[0] + max[0]) / 2, (min[1] + max[1]) / 2, (min[2] + max[2]) / 2];
}

/** Length of the diagonal. */
export function sizeOf({ min, max }: ModelSpan): number {
  return Math.hypot(max[0] - min[0], max[1] - min[1], max[2] - min[2]);
}

/** The directions of a picture: to its right, up, and towards the viewer. */
export interface Axes {
  right: ModelPoint;
  up: ModelPoint;
  back: ModelPoint;
}

export function axesOf({ az, el }: ViewCamera): Axes {
  const [a, e] = [(az * Math.PI) / 180, (el * Math.PI) / 180];
  return {
    right: [-Math.sin(a), Math.cos(a), 0],
    up: [-Math.cos(a) * Math.sin(e), -Math.sin(a) * Math.sin(e), Math.cos(e)],
    back: [Math.cos(a) * Math.cos(e), Math.sin(a) * Math.cos(e), Math.sin(e)],
  };
}

/** A camera in its place. */
export interface Standpoint extends Axes {
  /** The middle of the picture. */
  target: ModelPoint;
  distance: number;
  /** Width over height. */
  aspect: number;
  /** Half of the picture's height at a distance of one. */
  half: number;
}

/** Something that has to be in the picture; in halves of its width and height, which distance does not change. */
export interface FitPoint {
  at: ModelPoint;
  halfWidth?: number;
  height?: number;
}

/** Shares of the half picture that may be used. */
export interface Margins {
  x: number;
  y: number;
}

export interface OnPicture {
  /** Place from −1 to 1, from left to right and from the lower to the upper edge. */
  x: number;
  y: number;
  /** Distance from the viewer, m. */
  depth: number;
}

export function project(
  { right, up, back, target, distance, aspect, half }: Standpoint,
  at: ModelPoint,
): OnPicture {
  const r: ModelPoint = [at[0] - target[0], at[1] - target[1], at[2] - target[2]];
  const depth = distance - dot(r, back);
  return { x: dot(r, right) / (depth * half * aspect), y: dot(r, up) / (depth * half), depth };
}

/** The picture's height at a distance, m. */
export function frameHeight({ half }: Standpoint, depth: number): number {
  return 2 * half * depth;
}

/** How near the viewer can come with all points in the picture, and them in its middle. */
export function fitCamera(
  axes: Axes,
  points: readonly FitPoint[],
  aspect: number,
  margins: Margins,
  half = HALF,
): Standpoint {
  let camera: Standpoint = { ...axes, aspect, half, target: points[0]!.at, distance: 0 };
  for (let pass = 0; pass < 4; pass++) {
    camera = { ...camera, distance: leastDistance(camera, points, margins) };
    const { x, y } = extentOf(camera, points);
    const high = frameHeight(camera, camera.distance) / 2;
    const [dx, dy] = [((x[0] + x[1]) / 2) * high * aspect, ((y[0] + y[1]) / 2) * high];
    camera = { ...camera, target: moved(camera.target, axes, dx, dy) };
  }
  return { ...camera, distance: leastDistance(camera, points, margins) };
}

/** Shares of the picture still free for what has a size of its own, however wide it is. */
const LEAST_SHARE = 0.15;

function leastDistance(
  { right, up, back, target, aspect, half }: Standpoint,
  points: readonly FitPoint[],
  { x, y }: Margins,
) {
  return Math.max(
    ...points.map(({ at, halfWidth = 0, height = 0 }) => {
      const r: ModelPoint = [at[0] - target[0], at[1] - target[1], at[2] - target[2]];
      const [across, above] = [Math.abs(dot(r, right)), dot(r, up)];
      const freeX = Math.max(LEAST_SHARE, x - halfWidth);
      const freeY = above > 0 ? Math.max(LEAST_SHARE, y - height) : y;
      return dot(r, back) + Math.max(across / (half * aspect * freeX), Math.abs(above) / (half * freeY), 0.1);
    }),
  );
}

/** What the points take of the picture. */
export function extentOf(camera: Standpoint, points: readonly FitPoint[]) {
  const ends = { x: [Infinity, -Infinity], y: [Infinity, -Infinity] } as {
    x: [number, number];
    y: [number, number];
  };
  for (const { at, halfWidth = 0, height = 0 } of points) {
    const { x, y } = project(camera, at);
    ends.x = [Math.min(ends.x[0], x - halfWidth), Math.max(ends.x[1], x + halfWidth)];
    ends.y = [Math.min(ends.y[0], y), Math.max(ends.y[1], y + height)];
  }
  return ends;
}

/** A point moved to the right and up in the picture, m. */
export function moved(from: ModelPoint, { right, up }: Axes, dx: number, dy: number): ModelPoint {
  return [0, 1, 2].map((i) => from[i]! + right[i]! * dx + up[i]! * dy) as ModelPoint;
}

export function dot(a: ModelPoint, b: ModelPoint): number {
  return a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
}
