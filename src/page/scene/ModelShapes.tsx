import { memo, type ReactElement, useId, useMemo, useState } from 'react';
import type { ModelElement } from '../../core/plan/modelElement.ts';
import type { ModelShape } from './elementShapes.ts';
import { lightsUpWith } from './modelPicture.ts';

export interface ModelShapesProps {
  model: readonly ModelElement[];
  /** Shapes of the picture, the farthest first. */
  shapes: readonly ModelShape[];
  /** The element that is pointed at or pinned. */
  current: ModelElement | undefined;
  /** The layer by which a shape is hidden from outside. */
  outerLayer?: ((element: ModelElement) => string | undefined) | undefined;
}

/** Shapes of a group; only groups with something lit up are drawn anew. */
const GROUP = 100;

/**
 * The picture itself. Its thousands of shapes share a few looks: as classes these cost the browser half of what
 * attributes do.
 */
export const ModelShapes = memo(({ model, shapes, current, outerLayer }: ModelShapesProps) => {
  const id = useId();
  // The map only grows, so that a shape keeps the class of its look while the model turns.
  const [looks] = useState(() => new Map<string, string>());
  const { groups, drawGroup } = useMemo(() => {
    const classOf = (look: string) => {
      const known = looks.get(look) ?? `${id}${looks.size}`;
      looks.set(look, known);
      return known;
    };
    const drawGroup = (from: number, isLit?: readonly boolean[]) => (
      <g key={from} data-from={from}>
        {shapes.slice(from, from + GROUP).map((shape, place) => {
          const look = isLit?.[shape.index] ? litLook(shape) : shape.look;
          const element = model[shape.index]!;
          return drawShape(shape, place, classOf(look), element, outerLayer?.(element));
        })}
      </g>
    );
    const starts = Array.from({ length: Math.ceil(shapes.length / GROUP) }, (_, i) => i * GROUP);
    return { groups: starts.map((from) => drawGroup(from)), drawGroup };
  }, [model, shapes, outerLayer, looks, id]);

  let shown = groups;
  if (current) {
    const isLit = model.map((element) => lightsUpWith(element, current));
    const litGroups = new Set(shapes.flatMap(({ index }, i) => (isLit[index] ? Math.floor(i / GROUP) : [])));
    shown = groups.map((group, i) => (litGroups.has(i) ? drawGroup(i * GROUP, isLit) : group));
  }
  return (
    <>
      <style>{[...looks].map(([look, name]) => `.${name}{${look}}`).join('')}</style>
      {shown}
    </>
  );
});

/** The shape that a pointer event is about. */
export function shapeAt(target: EventTarget, shapes: readonly ModelShape[]): ModelShape | undefined {
  const { parentElement: group } = target as Element;
  const from = group?.getAttribute('data-from');
  return from ? shapes[Number(from) + Array.prototype.indexOf.call(group!.children, target)] : undefined;
}

function drawShape(
  { points, isLine, isDashed }: ModelShape,
  place: number,
  look: string,
  { item }: ModelElement,
  layer: string | undefined,
): ReactElement {
  // A closed line would run back between its own dashes.
  const Shape = isDashed ? 'polyline' : 'polygon';
  return (
    // The key is the place in the drawing order: turning changes the order, and no node has to move.
    <Shape
      key={place}
      points={points}
      className={look}
      data-room={!isLine && item?.kind === 'chamber' ? item.id : undefined}
      data-layer={layer}
    />
  );
}

function litLook({ isLine, width }: ModelShape): string {
  return isLine
    ? `stroke:var(--model-lit-line);stroke-width:${width + 2}`
    : `fill:var(--model-lit);fill-opacity:.85;stroke:var(--model-lit-edge);stroke-width:${width}`;
}
