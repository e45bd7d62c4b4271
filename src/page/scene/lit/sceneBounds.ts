// What of a scene is drawn, and how much room that takes. No 3D library: a picture's proportions are known before it
// is drawn.
import { memoByRef } from '../../../core/memo.ts';
import type { ModelElement, ModelPoint, ModelSpan } from '../../../core/plan/modelElement.ts';
import { endsOf, spanOf } from '../../../core/plan/modelSpan.ts';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import { layerOf } from './elementLayer.ts';

export interface SceneBounds {
  /** The span of all that is drawn; absent: there is nothing to draw. */
  box?: ModelSpan;
  /** The same without the walls and columns of the building that the rooms stand in. */
  content?: ModelSpan;
  /** The condensing units on the ground. */
  units: ModelPoint[];
}

/** Ground works end here where no canopy tells the level of the ground, m. */
const GROUND = -0.3;
const BELOW_GROUND = -0.05;
const WORKS: readonly ModelElement['layer'][] = ['foundations', 'curb', 'floor'];

/** The element as far as it is seen; nothing for what lies in the ground. */
export function seenElement(element: ModelElement, ground = GROUND): ModelElement | undefined {
  if (element.kind === 'face') return element.pts.length < 3 ? undefined : element;
  if (element.kind === 'bar') {
    const { a, b, w } = element;
    const length = Math.hypot(b[0] - a[0], b[1] - a[1], b[2] - a[2]);
    return w <= 0 || length < 0.001 || Math.max(a[2], b[2]) < BELOW_GROUND ? undefined : element;
  }
  const { layer, min, max } = element;
  if (!WORKS.includes(layer)) return element;
  if (max[2] <= ground + 0.02) return undefined;
  return { ...element, min: [min[0], min[1], Math.max(min[2], ground)] };
}

export const sceneBounds = memoByRef(({ els, rooms, ground }: SceneDescription): SceneBounds => {
  const points: ModelPoint[] = [];
  const ofBuilding: ModelPoint[] = [];
  const units: ModelPoint[] = [];
  for (const element of els) {
    const seen = seenElement(element, ground);
    if (!seen) continue;
    (layerOf(seen) === 'building' ? ofBuilding : points).push(...endsOf(seen));
    if (seen.kind === 'box' && seen.layer === 'units') {
      const { min, max } = seen;
      units.push([(min[0] + max[0]) / 2, (min[1] + max[1]) / 2, min[2]]);
    }
  }
  for (const { floor, walls, roof } of rooms) {
    points.push(...floor, ...[...walls, ...roof].flatMap(({ pts }) => pts));
  }
  const content = spanOf(points);
  const box = spanOf([...points, ...ofBuilding]);
  return { units, ...(box && { box, content: content ?? box }) };
});
