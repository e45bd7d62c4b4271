// How much room the pieces of a 3D model take.
import type { ModelElement, ModelPoint, ModelSpan } from './modelElement.ts';

/** The span of the points; nothing without any. */
export function spanOf(points: readonly Readonly<ModelPoint>[]): ModelSpan | undefined {
  const span = emptySpan();
  for (const point of points) extendSpan(span, point);
  return points.length > 0 ? span : undefined;
}

/** A span to be extended: it holds no point yet. */
export function emptySpan(): ModelSpan {
  return { min: [Infinity, Infinity, Infinity], max: [-Infinity, -Infinity, -Infinity] };
}

/** Changes the span so that it holds the point. */
export function extendSpan({ min, max }: ModelSpan, point: Readonly<ModelPoint>): void {
  for (const axis of [0, 1, 2] as const) {
    min[axis] = Math.min(min[axis], point[axis]);
    max[axis] = Math.max(max[axis], point[axis]);
  }
}

/** The points that an element lies between; of a polygon all its corners. */
export function endsOf(element: ModelElement): readonly ModelPoint[] {
  if (element.kind === 'face') return element.pts;
  return element.kind === 'bar' ? [element.a, element.b] : [element.min, element.max];
}

/** The corners of a box, numbered 4x + 2y + z, each 0 at the lower and 1 at the upper end. */
export function boxCorners({ min, max }: ModelSpan): ModelPoint[] {
  return [min[0], max[0]].flatMap((x) =>
    [min[1], max[1]].flatMap((y) => [min[2], max[2]].map((z): ModelPoint => [x, y, z])),
  );
}
