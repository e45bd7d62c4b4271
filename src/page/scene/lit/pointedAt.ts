// What lies under a point of a lit picture: the first thing that one sees there. Into rooms one looks through their
// ceilings, into existing ones through their walls, too.
import { memoByRef } from '../../../core/memo.ts';
import type { ModelElement, ModelPoint, ModelSpan } from '../../../core/plan/modelElement.ts';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import type { SceneWall } from '../../../core/scene/sceneRooms.ts';
import { layerOf, type SceneLayer } from './elementLayer.ts';
import { dot, frameHeight } from './sceneCamera.ts';
import type { SceneFrame } from './sceneFrame.ts';

export interface Pointed {
  /** The room, or the one that the element serves. */
  roomId: string;
  /** The element; absent: the room itself. */
  element?: ModelElement;
}

/** A point of the picture, px, with the width of all of it. */
interface Point {
  x: number;
  y: number;
  width: number;
}

/** A ray with the points `eye + at × way`; at 1 it is as far as the middle of the picture. */
interface Ray {
  eye: ModelPoint;
  way: ModelPoint;
}

interface Volume extends ModelSpan {
  roomId: string;
  layer: SceneLayer;
  walls: readonly SceneWall[];
}

/** Pipes are thin: the pointer may miss them by so many pixels. */
const PIPE_REACH = 4;
/** A point this far before a wall or a floor shows whose inside it is, m. */
const BEFORE = 0.01;

export function pointedAt(
  scene: SceneDescription,
  { camera, height, labels }: SceneFrame,
  { x, y, width }: Point,
  hidden: ReadonlySet<string>,
): Pointed | undefined {
  const named = labels.findLast(({ x0, x1, y0, y1 }) => x >= x0 && x <= x1 && y >= y0 && y <= y1);
  if (named) return { roomId: named.label.id };
  const { target, right, up, back, distance } = camera;
  const perPixel = frameHeight(camera, distance) / height;
  const [dx, dy] = [(x - width / 2) * perPixel, (height / 2 - y) * perPixel];
  const ray: Ray = {
    eye: target.map((value, i) => value + distance * back[i]!) as ModelPoint,
    way: right.map((value, i) => value * dx + up[i]! * dy - distance * back[i]!) as ModelPoint,
  };

  const { volumes, served } = solids(scene);
  let nearest = Infinity;
  let found: Pointed | undefined;
  for (const { element, roomId } of served) {
    if (hidden.has(layerOf(element))) continue;
    const at = reached(ray, element, PIPE_REACH * perPixel);
    if (at >= nearest) continue;
    nearest = at;
    found = layerOf(element) === 'doors' ? { roomId } : { roomId, element };
  }
  const shown = volumes.filter(({ layer }) => !hidden.has(layer));
  for (const volume of shown) {
    const at = Math.min(floorAt(ray, volume), ...volume.walls.map((wall) => wallAt(ray, wall)));
    if (at >= nearest) continue;
    nearest = at;
    const before = pointOf(ray, at - BEFORE / Math.hypot(...ray.way));
    found = { roomId: (shown.find((one) => isWithin(before, one)) ?? volume).roomId };
  }
  if (found) return found;
  const crossed = shown.find((volume) => entry(ray, volume) < Infinity);
  return crossed && { roomId: crossed.roomId };
}

/** What can be pointed at: rooms, and what serves them. Steel and old walls cannot. */
const solids = memoByRef(({ rooms, els }: SceneDescription) => {
  const volumes = rooms.map(({ id, floor, walls, roof }): Volume => {
    const points = [...floor, ...[...walls, ...roof].flatMap(({ pts }) => pts)];
    const ends = (pick: (...values: number[]) => number) =>
      [0, 1, 2].map((i) => pick(...points.map((point) => point[i]!))) as ModelPoint;
    return { roomId: id, layer: 'chambers', min: ends(Math.min), max: ends(Math.max), walls };
  });
  const served: { element: ModelElement; roomId: string }[] = [];
  for (const element of els) {
    const roomId = roomOf(element);
    if (roomId === undefined) continue;
    if (element.kind === 'box' && element.item?.kind === 'chamber') {
      volumes.push({ roomId, layer: layerOf(element), min: element.min, max: element.max, walls: [] });
    } else served.push({ element, roomId });
  }
  return { volumes, served };
});

/** The room that an element is, fills or serves. */
export function roomOf({ item, group }: ModelElement): string | undefined {
  if (item) return 'id' in item ? item.id : undefined;
  return group && /^[cdsu]-/.test(group) ? group.slice(2) : undefined;
}

function reached(ray: Ray, element: ModelElement, reach: number): number {
  if (element.kind === 'box') return entry(ray, element);
  return element.kind === 'bar' ? barAt(ray, element.a, element.b, element.w / 2, reach) : Infinity;
}

function pointOf({ eye, way }: Ray, at: number): ModelPoint {
  return eye.map((value, i) => value + at * way[i]!) as ModelPoint;
}

function isWithin(point: ModelPoint, { min, max }: ModelSpan): boolean {
  return point.every((value, i) => value >= min[i]! && value <= max[i]!);
}

/** Where a ray enters a box; Infinity: nowhere. */
function entry({ eye, way }: Ray, { min, max }: ModelSpan): number {
  let [from, to] = [0, Infinity];
  for (const i of [0, 1, 2] as const) {
    const [a, b] = [(min[i] - eye[i]) / way[i], (max[i] - eye[i]) / way[i]];
    from = Math.max(from, Math.min(a, b));
    to = Math.min(to, Math.max(a, b));
  }
  return from <= to ? from : Infinity;
}

function floorAt(ray: Ray, { min, max }: ModelSpan): number {
  return entry(ray, { min, max: [max[0], max[1], min[2]] });
}

function wallAt(ray: Ray, { pts, n }: SceneWall): number {
  const [foot, end] = [pts[0]!, pts[1]!];
  const at = dot(minus(foot, ray.eye), n) / dot(ray.way, n);
  if (!(at > 0)) return Infinity;
  const run = minus(end, foot);
  const onWall = (point: ModelPoint) => [dot(minus(point, foot), run), point[2]] as const;
  const [u, z] = onWall(pointOf(ray, at));
  let isOn = false;
  for (const [i, point] of pts.entries()) {
    const [[u0, z0], [u1, z1]] = [onWall(point), onWall(pts[(i + 1) % pts.length]!)];
    if (u0 > u !== u1 > u && z < z0 + ((u - u0) / (u1 - u0)) * (z1 - z0)) isOn = !isOn;
  }
  return isOn ? at : Infinity;
}

/** Where a ray meets a pipe. `reach`: how far from a pipe one may point, m in the middle of the picture. */
function barAt({ eye, way }: Ray, a: ModelPoint, b: ModelPoint, radius: number, reach: number): number {
  const [along, from] = [minus(b, a), minus(eye, a)];
  const [ww, wa, aa] = [dot(way, way), dot(way, along), dot(along, along)];
  const [wf, af] = [dot(way, from), dot(along, from)];
  const share = Math.min(1, Math.max(0, (ww * af - wa * wf) / (ww * aa - wa * wa) || 0));
  const at = (wa * share - wf) / ww;
  const away = from.map((value, i) => value + at * way[i]! - share * along[i]!);
  return at > 0 && Math.hypot(...away) <= Math.max(radius, reach * at) ? at : Infinity;
}

function minus(a: Readonly<ModelPoint>, b: Readonly<ModelPoint>): ModelPoint {
  return [a[0] - b[0], a[1] - b[1], a[2] - b[2]];
}
