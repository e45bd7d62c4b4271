import { memo, type ReactElement, useMemo } from 'react';
import type { ModelElement } from '../../core/plan/modelElement.ts';
import styles from './Model3dView.module.css';
import { lightsUpWith, type ModelShape } from './modelPicture.ts';

export interface ModelShapesProps {
  model: readonly ModelElement[];
  /** The farthest first. */
  shapes: readonly ModelShape[];
  /** The element that is pointed at or pinned. */
  current: ModelElement | undefined;
  /** The layer by which a shape is hidden from outside. */
  outerLayer?: ((element: ModelElement) => string | undefined) | undefined;
}

/** The picture itself. What lights up is drawn anew, all other shapes stay as they are. */
export const ModelShapes = memo(({ model, shapes, current, outerLayer }: ModelShapesProps) => {
  const drawn = useMemo(
    () => shapes.map((shape, place) => drawShape(shape, place, model[shape.index]!, outerLayer)),
    [model, shapes, outerLayer],
  );
  if (!current) return drawn;
  const isLit = model.map((element) => lightsUpWith(element, current));
  return drawn.map((element, place) => {
    const shape = shapes[place]!;
    if (!isLit[shape.index]) return element;
    return drawShape(lit(shape), place, model[shape.index]!, outerLayer);
  });
});

/** The place of the shape's element in the model. */
export function shapeIndex(target: EventTarget): number | undefined {
  const index = (target as Element).getAttribute('data-index');
  return index === null ? undefined : Number(index);
}

function drawShape(
  { index, d, fill, fillOpacity, stroke, strokeOpacity, width, dash, takesPointer }: ModelShape,
  place: number,
  element: ModelElement,
  outerLayer: ModelShapesProps['outerLayer'],
): ReactElement {
  const { item } = element;
  return (
    // The key is the place in the drawing order: turning changes the order, and no node has to move.
    <path
      key={place}
      d={d}
      fill={fill ?? 'none'}
      fillOpacity={fillOpacity}
      stroke={stroke}
      strokeOpacity={strokeOpacity}
      strokeWidth={width}
      strokeDasharray={dash}
      className={takesPointer ? undefined : styles.behind}
      data-index={index}
      data-room={fill && item?.kind === 'chamber' ? item.id : undefined}
      data-layer={outerLayer?.(element)}
    />
  );
}

function lit(shape: ModelShape): ModelShape {
  if (shape.isLine) {
    return { ...shape, stroke: 'var(--model-lit-line)', strokeOpacity: 1, width: shape.width + 2 };
  }
  return { ...shape, fill: 'var(--model-lit)', fillOpacity: 0.85, stroke: 'var(--model-lit-edge)' };
}
