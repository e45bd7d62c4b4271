// How a model is looked at: turned, from above, in parallel projection. The picture has units of its own: it is
// 600 of them high, and its box on the screen decides how wide.
import type { ModelPoint, ModelSpan } from '../../core/plan/modelElement.ts';
import { boxCorners } from '../../core/plan/modelSpan.ts';
import { clamp } from '../../core/text/numbers.ts';

export const PICTURE_HEIGHT = 600;

export interface ModelCamera {
  /** Degrees around the vertical, and above the horizon. */
  yaw: number;
  pitch: number;
  zoom: number;
  /** How far the picture is moved, in its units. */
  pan: { x: number; y: number };
}

export interface StandardView {
  title: string;
  yaw: number;
  pitch: number;
}

export const VIEWS: readonly [StandardView, ...StandardView[]] = [
  { title: 'Аксонометрия', yaw: 35, pitch: 28 },
  { title: 'Сверху', yaw: 0, pitch: 89.9 },
  { title: 'Торец', yaw: 90, pitch: 0.1 },
  { title: 'Вдоль', yaw: 0, pitch: 0.1 },
];

const LEAST_PITCH = 0.1;
const GREATEST_PITCH = 89.9;
const LEAST_ZOOM = 0.4;
const GREATEST_ZOOM = 30;

export interface ProjectedPoint {
  x: number;
  y: number;
  /** Depth of the point: greater ones lie farther from the viewer. */
  depth: number;
}

export interface Projection {
  project: (point: Readonly<ModelPoint>) => ProjectedPoint;
  /** Whether what looks in this direction is seen from its front. */
  isFacing: (direction: Readonly<ModelPoint>) => boolean;
}

/** Takes metres of the model to metres on the picture, y downwards. */
export function projection(yaw: number, pitch: number, centre: Readonly<ModelPoint>): Projection {
  const [sinYaw, cosYaw] = [Math.sin((yaw * Math.PI) / 180), Math.cos((yaw * Math.PI) / 180)];
  const [sinPitch, cosPitch] = [Math.sin((pitch * Math.PI) / 180), Math.cos((pitch * Math.PI) / 180)];
  return {
    project([x, y, z]) {
      const [dx, dy, dz] = [x - centre[0], y - centre[1], z - centre[2]];
      const away = dx * sinYaw + dy * cosYaw;
      return {
        x: dx * cosYaw - dy * sinYaw,
        y: -(dz * cosPitch + away * sinPitch),
        depth: away * cosPitch - dz * sinPitch,
      };
    },
    isFacing: ([x, y, z]) => (x * sinYaw + y * cosYaw) * cosPitch - z * sinPitch < 0,
  };
}

export interface PicturePlan extends Pick<Projection, 'isFacing'> {
  /** Units of the picture per metre. */
  scale: number;
  /** Where a point of the model lies in the picture. */
  at: (point: Readonly<ModelPoint>) => ProjectedPoint;
}

/**
 * Fits the whole span into the picture, however the camera is turned. `lift` lets its lower and upper end move apart.
 */
export function fitPicture(
  { min, max }: ModelSpan,
  { yaw, pitch, zoom, pan }: ModelCamera,
  width: number,
  lift: readonly [low: number, high: number] = [0, 0],
): PicturePlan {
  const centre: ModelPoint = [(min[0] + max[0]) / 2, (min[1] + max[1]) / 2, (min[2] + max[2]) / 2];
  const { project, isFacing } = projection(yaw, pitch, centre);
  const lifted: ModelSpan = {
    min: [min[0], min[1], min[2] + lift[0]],
    max: [max[0], max[1], max[2] + lift[1]],
  };
  const corners = boxCorners(lifted).map(project);
  const [left, right] = ends(corners.map(({ x }) => x));
  const [top, bottom] = ends(corners.map(({ y }) => y));
  const whole = Math.min(width / (right - left || 1), PICTURE_HEIGHT / (bottom - top || 1));
  const scale = whole * 0.94 * zoom;
  const [dx, dy] = [
    width / 2 - ((left + right) / 2) * scale + pan.x,
    PICTURE_HEIGHT / 2 - ((top + bottom) / 2) * scale + pan.y,
  ];
  return {
    isFacing,
    scale,
    at(point) {
      const { x, y, depth } = project(point);
      return { x: x * scale + dx, y: y * scale + dy, depth };
    },
  };
}

/** Zooms about a point of the picture, or about its middle; at a limit nothing jumps. */
export function zoomCamera(
  camera: ModelCamera,
  factor: number,
  width: number,
  at: { x: number; y: number } = { x: width / 2, y: PICTURE_HEIGHT / 2 },
): ModelCamera {
  const zoom = clamp(camera.zoom * factor, LEAST_ZOOM, GREATEST_ZOOM);
  const r = zoom / camera.zoom;
  const { x, y } = camera.pan;
  return {
    ...camera,
    zoom,
    pan: { x: (at.x - width / 2) * (1 - r) + x * r, y: (at.y - PICTURE_HEIGHT / 2) * (1 - r) + y * r },
  };
}

/** The camera turned by a drag of so many pixels. */
export function turnCamera(camera: ModelCamera, dx: number, dy: number): ModelCamera {
  const pitch = clamp(camera.pitch + 0.3 * dy, LEAST_PITCH, GREATEST_PITCH);
  return { ...camera, yaw: camera.yaw + 0.4 * dx, pitch };
}

export function ends(values: readonly number[]): [least: number, greatest: number] {
  return [Math.min(...values), Math.max(...values)];
}
