// Which room lies under a point of a lit picture. Rooms and equipment count as the boxes around them.
import type { ModelPoint, ModelSpan } from '../../../core/plan/modelElement.ts';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import { layerOf } from './elementLayer.ts';
import { frameHeight } from './sceneCamera.ts';
import type { SceneFrame } from './sceneFrame.ts';

/**
 * A box that can be hit, with the id that `roomAt` returns for it.
 */
interface Picked extends ModelSpan {
  id: string;
}

/** A point of the picture, px, with the width of all of it. */
interface Point {
  x: number;
  /**
   * Counted downwards from the top edge, which is why `roomAt` turns its sign.
   */
  y: number;
  width: number;
}

/**
 * Labels are tried first, as they lie over the picture; then a ray from the eye looks for the
 * nearest box.
 */
export function roomAt(
  scene: SceneDescription,
  { camera, height, labels }: SceneFrame,
  { x, y, width }: Point,
  hidden: ReadonlySet<string>,
): string | undefined {
  // Where labels overlap, the last in the list wins.
  const named = labels.findLast(({ x0, x1, y0, y1 }) => x >= x0 && x <= x1 && y >= y0 && y <= y1);
  if (named) return named.label.id;
  const { target, right, up, back, distance } = camera;
  // Metres per pixel in the plane through the target. The same scale serves both directions: at
  // 0.02, a point 100 px right of the middle lies 2 m to the right.
  const perPixel = frameHeight(camera, distance) / height;
  const [dx, dy] = [(x - width / 2) * perPixel, (height / 2 - y) * perPixel];
  const eye = target.map((value, i) => value + distance * back[i]!) as ModelPoint;
  // Reaches from the eye to that plane and is not normalized, so 1 means the plane itself.
  const way = right.map((value, i) => value * dx + up[i]! * dy - distance * back[i]!) as ModelPoint;
  let nearest: { id: string; at: number } | undefined;
  for (const { id, min, max } of boxesOf(scene, hidden)) {
    const at = entry(eye, way, min, max);
    // On a tie the earlier box stays, and rooms are listed before equipment.
    if (at !== undefined && (!nearest || at < nearest.at)) nearest = { id, at };
  }
  return nearest?.id;
}

function boxesOf({ rooms, els }: SceneDescription, hidden: ReadonlySet<string>): Picked[] {
  const built = hidden.has('chambers')
    ? []
    : rooms.map(({ id, floor, walls, roof }): Picked => {
        // Roof points count too, so the box of a pitched roof reaches up to its highest point.
        const points = [...floor, ...[...walls, ...roof].flatMap(({ pts }) => pts)];
        const ends = (pick: (...values: number[]) => number) =>
          [0, 1, 2].map((i) => pick(...points.map((point) => point[i]!))) as ModelPoint;
        return { id, min: ends(Math.min), max: ends(Math.max) };
      });
  const others = els.flatMap((element): Picked[] => {
    if (element.kind !== 'box' || hidden.has(layerOf(element))) return [];
    const { item, group, min, max } = element;
    // Without an item that has an id, the group's prefix is cut off: `u-12` gives `12`.
    const id = item && 'id' in item ? item.id : group?.replace(/^[a-z]-/, '');
    return id ? [{ id, min, max }] : [];
  });
  return [...built, ...others];
}

/** How far along a ray it enters a box, in lengths of `way`. */
function entry(eye: ModelPoint, way: ModelPoint, min: ModelPoint, max: ModelPoint): number | undefined {
  // Starting at 0 leaves out boxes behind the eye; from inside a box the answer is 0.
  let [from, to] = [0, Infinity];
  for (const i of [0, 1, 2] as const) {
    // With the eye at 10, a way of -5 and a box from 0 to 5, the ray enters at 1 and leaves at 2.
    // A way of 0 gives infinities, which either set no limit or rule the box out.
    const [a, b] = [(min[i] - eye[i]) / way[i], (max[i] - eye[i]) / way[i]];
    from = Math.max(from, Math.min(a, b));
    to = Math.min(to, Math.max(a, b));
  }
  return from <= to ? from : undefined;
}
